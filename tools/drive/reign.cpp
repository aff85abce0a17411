#include "drive/reign.h"

#include "battlemode/bm_global.h"
#include "battlemode/diplomacy_manage.h"
#include "battlemode/game_controller.h"
#include "battlemode/muster.h"
#include "battlemode/purse.h"
#include "drive/lead.h"
#include "drive/look_map.h"
#include "driver/script.h"

#include <filesystem>
#include <ostream>
#include <sstream>

namespace {
class Ruler {
public:
    struct Manner {
        std::string folder{};
        bool skips = false, untilRebels = false, onBoard = false;
    };

    Ruler(Driver& driver, Manner manner, std::ostream& out) :
        driver_(driver), out_(out), game_(*GameController::instance()), folder_(std::move(manner.folder)), skips_(manner.skips),
        untilRebels_(manner.untilRebels), onBoard_(manner.onBoard)
    {
        if (!folder_.empty()) std::filesystem::create_directories(folder_);
    }

    void rule(int turns)
    {
        const int last = game_.mCurrentTurn + turns;
        while (untilMyTurn() && game_.mCurrentTurn < last) {
            look("turn");
            restore();
            for (auto order = next(); order.legion && !isOver(); order = next()) {
                carryOut(order);
                if (!untilMyTurn()) return;
            }
            look("ordered");
            const auto country = game_.getPlayerCountryData();
            out_ << fmt::format("turn {}: {} cities, {} legions, {} gold, {} wood, {} iron\n", game_.mCurrentTurn + 1, country->cityCount(),
                                game_.getLegionsByCountryId(country->mCountryId).size(), country->mGold, country->mWood, country->mIron);
            driver_.tap("btn_exitTurn");
            driver_.wait(1);
        }
    }

private:
    struct Order {
        GameController::LegionRef legion;
        int to = -1;
    };

    [[nodiscard]] bool isOver() const { return game_.mState == State_scenarioEnd; }

    void look(const std::string& what)
    {
        if (!folder_.empty())
            driver_.savePicture(fmt::format("{}/{:03}_turn{:02}_{}.png", folder_, ++pictures_, game_.mCurrentTurn + 1, what));
    }

    // Reads and closes what has come up; false when there is nothing.
    bool answer()
    {
        if (driver_.find("btn_handle"))
            fight();
        else if (driver_.find("newSettle/btn_battle")) {
            look("settled");
            driver_.tap("newSettle/btn_battle");
            driver_.wait(1);
        } else if (driver_.find("btnParent/btnOk")) {
            driver_.wait(.6);
            look("rebels");
            if (untilRebels_) return false;
            driver_.tap("btnParent/btnOk");
        } else if (driver_.find("ui_BattleModeStartGuid") && !game_.canCommand()) {
            look("adviser");
            driver_.tap(Vec2{});
            driver_.wait(1.2);
        } else if (skips_ && driver_.find("btnSkip"))
            driver_.tap("btnSkip");
        else
            return false;
        return true;
    }

    void fight()
    {
        constexpr int every = 4;
        const bool staff = !onBoard_ || fights_++ % every != 0;
        if (BMGlobal::mIsChoseAutoBattle != staff) driver_.tap("bg/auto"), driver_.wait(.3);
        look("fight");
        driver_.tap("btn_handle");
        if (!staff) return leadBattle(driver_, skips_, out_);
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

    // Legions that have lost men recover, as long as there is money.
    void restore()
    {
        for (const auto& legion : game_.getLegionsByCountryId(game_.mPlayerCountryId)) {
            const Muster muster(legion);
            const Purse::Recovery price = Purse::recovery(*legion);
            if (legion->getHpPercent() > .8f || !muster.canPay({int(price.money)}, int(price.people))) continue;
            tap(legion->mCityId);
            if (game_.mCurSelectedCity != legion->mCityId) tap(legion->mCityId);
            driver_.tap("btn_troop");
            driver_.wait(1.2);
            driver_.tap("btn_restore");
            driver_.wait(.8);
            look("restored");
            driver_.tap("btn_return");
            driver_.wait(1.2);
        }
    }

    // The best odds against an enemy beside one of the legions that can march.
    Order next()
    {
        constexpr float enough = 1.25f;
        Order best;
        float odds = enough;
        std::vector<int> enemies;
        DiplomacyManage::Instance().getAllEnemy(game_.getPlayerCountryId(), enemies);
        for (const auto& legion : game_.canMoveLegions)
            for (const int id : game_.canMoveCitys(legion->mCityId)) {
                const auto city = game_.getCityDataByCityId(id);
                const bool enemy = std::ranges::count(enemies, city->mCountryId) > 0 || BMGlobal::isRebelCountry(city->mCountryId);
                const float now = legion->getLegionBattleVal() / std::max(1.f, city->getBattleValue(true));
                if (enemy && now > odds) odds = now, best = {legion, id};
            }
        return best;
    }

    void tap(int city)
    {
        tapCity(driver_, city);
        driver_.wait(.7);
    }

    void carryOut(const Order& order)
    {
        const int from = order.legion->mCityId;
        tap(from);
        if (game_.mCurSelectedCity != from) tap(from); // it was chosen already
        if (game_.mCurSelectedCity != from) throw DriverError(fmt::format("city {} isn't chosen by a tap", from));
        look("chosen");
        tap(order.to);
        if (game_.canCommand() && !order.legion->isLegionMoved())
            look("refused"), throw DriverError(fmt::format("nobody marches to {}", order.to));
    }

    Driver& driver_;
    std::ostream& out_;
    GameController& game_;
    std::string folder_;
    bool skips_ = false, untilRebels_ = false, onBoard_ = false;
    int pictures_ = 0, fights_ = 0;
};

void reign(Driver& driver, const std::string& rest, std::ostream& out)
{
    std::istringstream in(rest);
    std::string turns;
    in >> turns;
    Ruler::Manner manner;
    manner.untilRebels = turns == "rebels";
    for (std::string word; in >> word;)
        if (word == "skip")
            manner.skips = true;
        else if (word == "board")
            manner.onBoard = true;
        else
            manner.folder = word;
    const int most = manner.untilRebels ? 1000 : std::stoi(turns);
    Ruler(driver, std::move(manner), out).rule(most);
}
}

void addReign() { engine::addCommand("reign", reign); }
