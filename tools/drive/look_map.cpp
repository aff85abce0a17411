#include "drive/look_map.h"

#include "battlemode/bm_global.h"
#include "battlemode/screens/hud/ui_battle_mode_game_ui.h"
#include "battlemode/screens/map/shown_war.h"
#include "battlemode/screens/the_war.h"
#include "data/game_config_data.h"
#include "driver/script.h"
#include "foundation/finger_control.h"
#include "foundation/global.h"
#include "profile/player_data.h"
#include "start/war_for_europe.h"

void tapCity(Driver& driver, int city, float lower)
{
    const Vec2 place = findInScene<BigMapController>()->getCityPosByCityId(city);
    MianCamera::mInstance->CameraMove(Vec3(place + Vec2{0, lower * Camera::main()->size()}), 0);
    driver.wait(.1);
    driver.tap(Screen::toCanvas(Camera::main()->toPixels(place)));
}

void chooseCity(Driver& driver, int city)
{
    const int& chosen = theWar().mCurSelectedCity;
    constexpr const char* back = "ui_topComponent/btn_back";
    if (chosen != city && driver.find(back)) driver.tap(back), driver.wait(.3); // or the chosen legion would march there
    for (int tries = 0; tries < 5 && chosen != city; ++tries) tapCity(driver, city), driver.wait(.3); // a screen may still be closing
    if (chosen != city) throw DriverError(fmt::format("city {} isn't chosen by a tap", city));
}

namespace {
BigMapController& theMap() { return *findInScene<BigMapController>(); }

std::shared_ptr<CityData> cityNumber(int id)
{
    if (auto city = theWar().getCityDataByCityId(id)) return city;
    throw DriverError(fmt::format("there is no city {}; \"war tell\" lists them", id));
}

void addTroops(Legion& legion, std::span<const int> troops)
{
    for (const int id : troops) {
        auto army = std::make_shared<Army>(id, 0, -1);
        army->mHp = army->mCurHp = GameConfigData::mPiecesConfig.at(id).mHp;
        army->mSortId = legion.getArmyCount();
        legion.addArmy(army);
    }
}

void addLegion(CityData& city, int general, std::span<const int> troops)
{
    auto legion = std::make_shared<Legion>(theWar().mNextLegion++, city.mCountryId, city.mId);
    legion->addFirstGeneral(general, 0);
    addTroops(*legion, troops);
    city.addFriendLegion(legion);
}

// In the player's first turn; adviser and banner have been there.
void beginWar(int player, int legions)
{
    prepareWarForEurope();
    GameController& game = theWar();
    game.selectedScenario(0);
    game.restartGame();
    game.onCountrySelected(player);
    for (const auto& city : game.getAllCitys()) legions -= city->friendLegionCount();
    for (const auto& city : game.getAllCitys())
        if (city->canAddFriendLegion() && legions-- > 0) {
            const CountryConfg& country = GameConfigData::mCountryConfig.at(city->mCountryId);
            addLegion(*city, country.generalId, country.defenseTroop.at(0));
        }
    game.gameStart();
    game.mIsWillBornRebelGameStart = false;
    game.mIsHadShowGameStart = true;
}

void look(float size, Vec2 at)
{
    MianCamera::mInstance->node().the<FingerContral>().changeToSize(size);
    MianCamera::mInstance->CameraMove(Vec3(at), 0);
}

void giveTo(const std::shared_ptr<CityData>& city, int country)
{
    GameController& game = theWar();
    game.getCountryData(city->mCountryId)->removeCity(city);
    if (!game.getCountryData(country)) game.addCountry(std::make_shared<CountryData>(country));
    game.getCountryData(country)->addCity(city);
    city->mCountryId = country;
}

// ---------------------------------------------------------------- moments
// The records first, as the rules do it, then what is seen.
void moment(const std::string& what, int from, int to)
{
    GameController& game = theWar();
    const auto home = cityNumber(from), goal = cityNumber(to);
    const bool rising = from == to;
    const auto legion =
        rising ? std::make_shared<Legion>(theWar().mNextLegion++, BMCommonDefine::mRebelCountry, to) : home->getFriendLegionByIndex(0);
    if (!legion) throw DriverError("no legion stands there");
    if (rising) addTroops(*legion, GameConfigData::mRebelConfig.front().mPieces);
    const int player = game.getPlayerCountryId();
    WarFight fight{legion, from, to, legion->mCountryId, goal->mCountryId, legion->mCountryId == player, goal->mCountryId == player};
    fight.strength = legion->getLegionBattleVal();
    for (const auto& army : legion->mArmies) fight.troops.push_back(army->mPiecesId);
    if (what != "repulse") {
        if (!rising) home->removeLegion(legion);
        if (what != "march") giveTo(goal, legion->mCountryId);
        goal->mLegions = {legion};
        legion->mCityId = to;
        game.screen().bordersChanged();
    }
    game.screen().cityChanged(to);
    WarView& view = game.view();
    ShownWar& map = theMap().node().the<ShownWar>();
    map.run(what == "march"     ? view.march(legion, from, to)
            : what == "occupy"  ? view.occupy(fight)
            : what == "repulse" ? view.repulse(fight)
                                : view.conquer(fight));
}

void play(Driver& driver, const std::vector<std::string>& order)
{
    const auto number = [&](std::size_t i) { return std::stoi(order.at(i)); };
    if (order[0] == "look") {
        Vec2 at;
        if (!parse(order.at(2), at)) throw DriverError(order[2] + " is no place");
        look(std::stof(order.at(1)), at);
    } else if (order[0] == "tap") {
        tapCity(driver, number(1));
    } else if (order[0] == "choose") {
        chooseCity(driver, number(1));
    } else if (order[0] == "conquests") {
        Random random(7);
        for (int i = 0; i < number(1); ++i) conquerCity(random.range(0, 48));
    } else if (order[0] == "hurt") {
        const auto city = cityNumber(number(1));
        for (const auto& legion : city->mLegions)
            for (const auto& army : legion->mArmies) army->mCurHp *= .4f;
        theWar().screen().cityChanged(city->mId);
    } else if (order[0] == "labels") {
        theWar().mCurLegionShowState = LegionShowState(number(1));
        theWar().screen().stateChanged();
    } else if (order[0] == "yields") {
        theWar().mCityRes = number(1) != 0;
        BroadcastCenter::BoradCast(BMCommonDefine::BROADCASE_OPENCITYRES);
    } else if (order[0] == "envoys") {
        BroadcastCenter::BoradCast(BMCommonDefine::BROADCAST_DIPLOY, DataBundle::getDefaultBundle()->setValue("enter", number(1) != 0));
    } else if (order[0] == "choice") {
        GameController& game = theWar();
        if (game.mState != State_selectCountry) game.toSelectCountry();
        game.onCountrySelected(number(1));
    } else if (order[0] == "replay") {
        theMap().startPlayEvolve();
    } else if (order[0] == "borders") {
        theMap().showNormalInnerBoardLineEntity();
        if (order.at(1) == "enemies") theMap().beginBlinkInnerBoardLineEntityWar();
        if (order.at(1) == "allies") theMap().beginBlinkInnerBoardLineEntityAlly();
    } else if (order.size() == 3)
        return moment(order[0], number(1), number(2));
    else {
        loadScene("UIScene"); // the first one reads the tables
        driver.wait(.1);
        openMap(number(0), number(1));
        driver.wait(1);
        destroy(findInScene<ui_battleModeGameUI>()->node());
    }
    driver.wait(.1);
}

// war won, war lost: all cities change hands, and the war under way is over
void endWar(bool won)
{
    GameController& game = theWar();
    constexpr int austria = 4;
    const int winner = won ? game.mPlayerCountryId : game.mPlayerCountryId == austria ? 0 : austria;
    for (const auto& city : game.getAllCitys())
        if (city->mCountryId != winner && (won || game.isPlayers(*city))) {
            city->mLegions.clear();
            giveTo(city, winner);
        }
    game.showGameEnd();
}

void cede(int city, int country)
{
    const auto given = cityNumber(city);
    if (!GameConfigData::mCountryConfig.find(country)) throw DriverError(fmt::format("there is no country {}", country));
    given->mLegions.clear();
    giveTo(given, country);
    theWar().tellMoved(city, city, true);
}

void calm(int city, int to)
{
    CityValueManager& values = theWar().cityValues;
    values.addSv(city, to - values.getStabilityValue(city));
}

void fillPurse(int gold, int wood, int iron)
{
    const auto player = theWar().getPlayerCountryData();
    player->mGold = gold, player->mWood = wood, player->mIron = iron;
    BroadcastCenter::BoradCast(BMCommonDefine::BROADCAST_FLUSHMONEY);
}

// war rebels CITY: they are there already, and rise before the player's next turn
void gatherRebels(int cityId)
{
    const auto rebels = std::make_shared<Legion>(theWar().mNextLegion++, BMCommonDefine::mRebelCountry, cityId);
    const RebelConfig& config = GameConfigData::mRebelConfig.front();
    rebels->addFirstGeneral(config.mGeneralId, config.mGeneralLevel);
    addTroops(*rebels, config.mPieces);
    cityNumber(cityId)->addRebel(rebels);
}

void tell(std::ostream& out)
{
    const GameController& game = theWar();
    const auto player = game.getPlayerCountryData();
    out << fmt::format("state {}, turn {}", int(game.mState), game.mCurrentTurn + 1);
    if (player)
        out << fmt::format(", country {}: {} gold, {} wood, {} iron", player->mCountryId, player->mGold, player->mWood, player->mIron);
    for (const auto& [id, country] : game.getAllCountryData()) {
        out << fmt::format("\n  {}:", id);
        for (const auto& city : country->mCities) {
            out << ' ' << city->mId;
            for (const auto& legion : city->mLegions)
                out << fmt::format("({}{})", int(legion->getLegionBattleVal()), legion->isLegionMoved(theWar().mCurrentTurn) ? "" : "*");
        }
    }
    out << '\n';
}

// The choice of a war, for a player who has never been there.
void beginFirstWar(Driver& driver)
{
    loadScene("UIScene"); // the first one reads the tables
    driver.wait(.5);
    Global::mCurGameMode = GameMode::Battle;
    prepareWarForEurope();
    PlayerData::mIsDezivAveroderiTeach = false;
    loadScene("BattleMode");
    driver.wait(1);
}

// war COUNTRY [seed=N]: a war as it begins once the country is chosen
void war(Driver& driver, const std::vector<std::string>& order, std::ostream& out)
{
    if (order.at(0) == "tell") return tell(out);
    if (order.at(0) == "first") return beginFirstWar(driver);
    if (order.at(0) == "won" || order[0] == "lost") return endWar(order[0] == "won");
    if (order[0] == "purse") return fillPurse(std::stoi(order.at(1)), std::stoi(order.at(2)), std::stoi(order.at(3)));
    if (order[0] == "cede") return cede(std::stoi(order.at(1)), std::stoi(order.at(2)));
    if (order[0] == "calm") return calm(std::stoi(order.at(1)), std::stoi(order.at(2)));
    if (order[0] == "rebels") return gatherRebels(std::stoi(order.at(1)));
    loadScene("UIScene"); // the first one reads the tables
    driver.wait(.1);
    Global::mCurGameMode = GameMode::Battle;
    prepareWarForEurope();
    GameController& game = theWar();
    theWar().random.seed(order.size() > 1 ? std::stoul(order[1].substr(5)) : 1805);
    game.selectedScenario(0);
    game.clearAllData();
    game.toSelectCountry();
    game.onCountrySelected(std::stoi(order.at(0)));
    game.gameStart();
    loadScene("BattleMode");
    driver.wait(1);
}
}

void addMap()
{
    Global::m_initBattleMode = prepareWarForEurope;
    addCommand("war", [](Driver& driver, const std::string& rest, std::ostream& out) { war(driver, words(rest), out); });
    addCommand("map", [](Driver& driver, const std::string& rest, std::ostream&) { play(driver, words(rest)); });
}

void openMap(int player, int legions)
{
    beginWar(player, legions);
    loadScene("BattleMode");
}

void conquerCity(int which)
{
    GameController& game = theWar();
    const auto city = game.getAllCitys()[std::size_t(which)];
    const int winner = game.getCityDataByCityId(city->getSurroundingCitiesByIndex(which % city->surroundingCityCount()))->mCountryId;
    giveTo(city, winner);
    for (const auto& legion : city->mLegions) legion->mCountryId = winner;
    game.screen().bordersChanged();
    game.screen().cityChanged(city->mId);
}
