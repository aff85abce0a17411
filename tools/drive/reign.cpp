#include "drive/reign.h"

#include "battlemode/bm_global.h"
#include "battlemode/cabinet.h"
#include "battlemode/screens/legions/ui_battle_general_select.h"
#include "battlemode/screens/legions/ui_battle_mode_troop_choose.h"
#include "battlemode/screens/the_war.h"
#include "drive/lead.h"
#include "drive/look_map.h"
#include "driver/script.h"
#include "warplay/strategist.h"

#include <filesystem>
#include <ostream>
#include <sstream>

namespace {
// The plain plan decides; its orders are given by touch.
class Ruler : Strategist {
public:
    Ruler(Driver& driver, Manner manner, bool untilRebels, std::ostream& out) :
        Strategist(theWar(), 1), driver_(driver), out_(out), manner_(std::move(manner)), untilRebels_(untilRebels)
    {
        if (!manner_.pictures.empty()) std::filesystem::create_directories(manner_.pictures);
    }

    void rule(int turns)
    {
        const int last = game_.mCurrentTurn + turns;
        while (untilMyTurn() && game_.mCurrentTurn < last) {
            look("turn");
            govern();
            if (isOver()) continue;
            look("ordered");
            const CountryData& mine = me();
            out_ << fmt::format("turn {}: {} cities, {} legions, {} gold, {} wood, {} iron\n", game_.mCurrentTurn + 1, mine.cityCount(),
                                legions().size(), mine.mGold, mine.mWood, mine.mIron);
            tap("btn_exitTurn", 1);
        }
    }

private:
    using LegionRef = GameController::LegionRef;

    void govern()
    {
        if (const int enemy = tooStrong(); enemy != -1) makePeace(enemy);
        restoreAndFillUp();
        strike();
        if (isOver()) return;
        closeUp();
        restoreAndFillUp();
        guard();
        if (const int reform = nextReform(); reform != -1) carryOut(reform);
        build();
    }

    [[nodiscard]] bool isOver() const { return game_.mState == State_scenarioEnd; }

    void look(const std::string& what)
    {
        if (!manner_.pictures.empty())
            driver_.savePicture(fmt::format("{}/{:03}_turn{:02}_{}.png", manner_.pictures, ++pictures_, game_.mCurrentTurn + 1, what));
    }

    // As soon as a finger reaches it: what is closing may still lie above it.
    void tap(std::string_view what, double then)
    {
        constexpr int tries = 30;
        for (int i = 1;; ++i) {
            try {
                driver_.tap(what);
                return driver_.wait(then);
            } catch (const DriverError&) {
                if (i == tries) throw;
            }
            driver_.wait(.05);
        }
    }

    void tap(Node& what, double then)
    {
        driver_.tap(driver_.pointOn(what));
        driver_.wait(then);
    }

    void expect(bool done, const std::string& what)
    {
        if (!done) look("refused"), throw DriverError(what);
    }

    // ================================================================ what comes up
    // Reads and closes it; false when there is nothing.
    bool answer()
    {
        if (driver_.find("btn_handle"))
            fight();
        else if (driver_.find("newSettle/btn_battle")) {
            look("settled");
            tap("newSettle/btn_battle", 1);
        } else if (driver_.find("btnParent/btnOk")) {
            driver_.wait(.6);
            look("rebels");
            if (untilRebels_) return false;
            driver_.tap("btnParent/btnOk");
        } else if (driver_.find("ui_BattleModeStartGuid") && !game_.canCommand()) {
            look("adviser");
            driver_.tap(Vec2{});
            driver_.wait(1.2);
        } else if (manner_.skips && driver_.find("btnSkip"))
            driver_.tap("btnSkip");
        else
            return false;
        return true;
    }

    void fight()
    {
        constexpr int every = 4;
        const bool staff = !manner_.onBoard || fights_++ % every != 0;
        if (game_.mIsChoseAutoBattle != staff) tap("bg/auto", .3);
        look("fight");
        driver_.tap("btn_handle");
        if (!staff) return leadBattle(driver_, manner_.skips, out_);
        driver_.wait(3);
        look("fought");
    }

    // False: the war is over, or rebels have risen.
    bool untilMyTurn()
    {
        constexpr double step = .25, patience = 120, glance = 6;
        double waited = 0;
        for (int steps = 0; waited < patience; ++steps) {
            if (isOver() || (untilRebels_ && driver_.find("btnParent/btnOk"))) return look("end"), false;
            if (answer())
                waited = 0;
            else if (game_.canCommand() && driver_.find("btn_exitTurn"))
                return driver_.wait(.5), true;
            driver_.wait(step);
            waited += step;
            if (steps % int(glance / step) == 0 && game_.isInAiControl()) look("others");
        }
        look("stuck");
        throw DriverError("nothing goes on\n" + driver_.tree());
    }

    // ================================================================ legions
    void openLegion(int city)
    {
        chooseCity(driver_, city);
        tap("btn_troop", .3);
    }

    void restoreAndFillUp()
    {
        for (const auto& legion : legions()) {
            const Muster muster(game_, legion);
            const Purse::Recovery price = Purse::recovery(*legion);
            const bool hurt = legion->getHpPercent() < .9f && muster.canPay({int(price.money) + 1}, int(price.people) + 1);
            const int place = freePlace(muster);
            const bool grows =
                isAtBorder(*game_.getCityDataByCityId(legion->mCityId)) && place != -1 && bestTroop(muster, legion->mCityId, place) != -1;
            if (!hurt && !grows) continue;
            openLegion(legion->mCityId);
            if (hurt) tap("btn_restore", .2);
            if (grows) fillUp(legion);
            look("mustered");
            tap("btn_return", .5);
        }
    }

    [[nodiscard]] static int freePlace(const Muster& muster)
    {
        for (int place = 0; place < muster.places(); ++place)
            if (!muster.at(place)) return place;
        return -1;
    }

    void fillUp(const LegionRef& legion)
    {
        const Muster muster(game_, legion);
        for (int place = freePlace(muster); place != -1; place = freePlace(muster)) {
            const int unit = bestTroop(muster, legion->mCityId, place);
            if (unit == -1) return;
            tap(fmt::format("troop{}", place), .4);
            tap(*offerOf(unit), .1);
            tap("btn_recuit", .1);
            expect(muster.at(place) != nullptr, "nobody is recruited by a tap");
        }
    }

    // On the tab of its arm.
    Node* offerOf(int unit)
    {
        const std::string& name = GameConfigData::mPiecesConfig.at(unit).mName;
        for (const char* tab : {"btn_page0", "btn_page1", "btn_page2"}) {
            tap(tab, .1);
            for (const RecruitOffer* offer : allInScene<RecruitOffer>())
                if (offer->node().the<Text>("img_nameBg/txt_unitName").text() == name) return &offer->node();
        }
        expect(false, name + " isn't offered");
        return nullptr;
    }

    // A new legion where the border is open.
    void guard()
    {
        const auto cities = me().mCities;
        for (const auto& city : cities) {
            if (!city->mLegions.empty() || !isAtBorder(*city)) continue;
            const int general = officer(city->mId);
            const Muster first(game_, std::make_shared<Legion>(game_.mNextLegion++, game_.mPlayerCountryId, city->mId));
            if (general == -1 || bestTroop(first, city->mId, 0) == -1) continue;
            openLegion(city->mId);
            appoint(general);
            fillUp(game_.mDraft->legion());
            look("raised");
            if (game_.mDraft->legion()->getArmyCount() > 0) {
                tap("btn_create", .3);
                expect(!city->mLegions.empty(), "no legion is raised by a tap");
            }
            tap("btn_return", .5);
        }
    }

    void appoint(int general)
    {
        tap("general1", .5);
        const auto& offered = findInScene<UI_battleGeneralSelect>()->mGenaralIdxs;
        const auto place = std::ranges::find(offered, general) - offered.begin();
        expect(place < std::ssize(offered), fmt::format("general {} isn't offered", general));
        tap(*driver_.get("panel_generalList/Content").child(int(place)), .3);
        tap(driver_.find("btn_generalUp") ? "btn_generalUp" : "img_RandombuyGeneral", .7);
        expect(game_.mDraft->legion()->mFirstGeneral == general, "nobody is appointed by a tap");
    }

    // ================================================================ marches
    void strike()
    {
        const bool spares = sparesFriends();
        for (const auto all = legions(); const auto& legion : all) {
            if (isOver()) return;
            if (const auto goal = legion->isLegionMoved(game_.mCurrentTurn) ? nullptr : goalOf(*legion, spares)) send(legion, goal->mId);
        }
    }

    void closeUp()
    {
        for (const auto all = legions(); const auto& legion : all) {
            const auto city = game_.getCityDataByCityId(legion->mCityId);
            const int next = legion->isLegionMoved(game_.mCurrentTurn) || isAtBorder(*city) ? -1 : wayToBorder(*city);
            if (next != -1) send(legion, next);
        }
    }

    void send(const LegionRef& legion, int to)
    {
        const int from = legion->mCityId;
        const auto home = game_.getCityDataByCityId(from);
        if (home->indexOfFriendLegion(legion) < 0) return; // it fell
        chooseCity(driver_, from);
        look("chosen");
        const bool asks = game_.beginsWar(to);
        tapCity(driver_, to);
        driver_.wait(.7);
        if (asks) look("asked"), tap("btnok", .7);
        expect(!game_.canCommand() || legion->isLegionMoved(game_.mCurrentTurn), fmt::format("nobody marches from {} to {}", from, to));
        untilMyTurn();
    }

    // ================================================================ at home and abroad
    void carryOut(int reform)
    {
        const TechReformData& row = GameConfigData::mTechReformData.at(reform);
        tap("btn_tech_change", .7);
        tap(fmt::format("topPanel/page{}", row.pageId), .2);
        tap('"' + row.name + '"', .2);
        tap("btn_unlock", .3);
        look("reformed");
        expect(game_.reforms.hasTech(game_.mPlayerCountryId, reform), row.name + " isn't carried out by a tap");
        tap("btn_return", .5);
    }

    void build()
    {
        const auto cities = me().mCities;
        for (const auto& city : cities)
            for (const BuildType type : game_.buildings.getCanBuildList(city->mId))
                if (wants(city->mId, type)) build(city->mId, type);
    }

    void build(int city, BuildType type)
    {
        const BuildManager& buildings = game_.buildings;
        const int before = buildings.getLevel(city, type), sites = buildings.getBuildingCount(city);
        int site = 0;
        while (site < sites && buildings.getBuildByIndex(city, site)->type != type) ++site;
        chooseCity(driver_, city);
        tap("btn_buildinfo", .4);
        tap(fmt::format("left/site{}", site), .4);
        if (site == sites) {
            const auto types = buildings.getCanBuildList(city);
            constexpr std::array offers{"economic/btn_upgrade", "sawmill/btn_upgrade", "steel/btn_upgrade"};
            tap(offers.at(std::size_t(std::ranges::find(types, type) - types.begin())), .5);
        } else
            tap("btns/btn_upgrade", .5);
        tap("btnParent/btnOk", 2.5);
        look("built");
        expect(buildings.getLevel(city, type) == before + 1, fmt::format("nothing is built in {} by a tap", city));
        tap("btn_close", .5);
        tap("btn_close", .5);
    }

    // The two countries' panels hide cities at the map's edge until it is pulled down.
    void turnTo(int country)
    {
        const std::string& name = GameConfigData::mCountryConfig.at(country).mName;
        for (const float lower : {0.f, .5f})
            for (const auto& city : game_.getCountryData(country)->mCities) {
                tapCity(driver_, city->mId, lower);
                driver_.wait(1);
                if (driver_.text("RightBg/CountryName") == name) return;
            }
        expect(false, name + " can't be chosen");
    }

    void makePeace(int enemy)
    {
        tap("btn_diplomacy", 2);
        turnTo(enemy);
        tap("peaceBtn", .8);
        tap("pop/btnParent/btnOk", 3);
        look("peace");
        tap("btn_back", 1.5);
    }

    Driver& driver_;
    std::ostream& out_;
    const Manner manner_;
    const bool untilRebels_;
    int pictures_ = 0, fights_ = 0;
};

void reign(Driver& driver, const std::string& rest, std::ostream& out)
{
    std::istringstream in(rest);
    std::string turns;
    in >> turns;
    const bool untilRebels = turns == "rebels";
    Ruler(driver, Manner(in), untilRebels, out).rule(untilRebels ? 1000 : std::stoi(turns));
}
}

void addReign() { engine::addCommand("reign", reign); }
