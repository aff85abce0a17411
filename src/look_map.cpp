#include "look_map.h"

#include "battlemode/bm_global.h"
#include "battlemode/build_manager.h"
#include "battlemode/city_value_manager.h"
#include "battlemode/game_controller.h"
#include "battlemode/screens/map/shown_war.h"
#include "data/game_config_data.h"
#include "driver/script.h"
#include "engine/scene/xml.h"
#include "foundation/finger_contral.h"
#include "foundation/global.h"
#include "start/war_for_europe.h"

#include <fstream>
#include <iterator>

namespace {
BigMapController& theMap() { return *findInScene<BigMapController>(); }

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
    auto legion = std::make_shared<Legion>(city.mCountryId, city.mId);
    legion->addFirstGeneral(general, 0);
    addTroops(*legion, troops);
    city.addFriendLegion(legion);
}

std::vector<int> numbersOf(std::string_view text)
{
    std::vector<int> all;
    for (const std::string& part : split(text, ',')) all.push_back(std::stoi(part));
    return all;
}

void addCity(const XmlFile& file, pugi::xml_node from, CountryData& country)
{
    auto city = std::make_shared<CityData>(file.get<int>(from, "id"), country.mCountryId);
    for (const int neighbour : numbersOf(file.get<std::string>(from, "neighbours"))) city->addSurroundingCity(neighbour);
    for (const auto legion : from.children("Legion"))
        addLegion(*city, numbersOf(legion.attribute("generals").value())[0], numbersOf(legion.attribute("troops").value()));
    country.addCity(std::move(city));
}

void beginWar(int player, int legions)
{
    GameController::init();
    GameController& game = *GameController::instance();
    game.mCountriesData = {};
    game.selectedScenario(0);
    game.mPlayerCountryId = player;
    std::ifstream in("content/levels/europe_1805.xml");
    const XmlFile file("europe_1805.xml", {std::istreambuf_iterator<char>(in), {}});
    for (const auto from : file.root().children("Country")) {
        const auto country = std::make_shared<CountryData>(file.get<int>(from, "id"));
        for (const auto city : from.children("City")) addCity(file, city, *country);
        game.addCountry(country);
    }
    for (const auto& city : game.getAllCitys()) legions -= city->friendLegionCount();
    for (const auto& city : game.getAllCitys())
        if (city->canAddFriendLegion() && legions-- > 0) {
            const CountryConfg& country = GameConfigData::mCountryConfig.at(city->mCountryId);
            addLegion(*city, country.generalId, country.defenseTroop.at(0));
        }
    BuildManager::Instance().init();
    CityValueManager::Instance().initFromConfig();
    game.setState(State_playerControl);
}

void look(float size, Vec2 at)
{
    MianCamera::mInstance->node().the<FingerContral>().changeToSize(size);
    MianCamera::mInstance->CameraMove(Vec3(at), 0);
}

void giveTo(const std::shared_ptr<CityData>& city, int country)
{
    GameController& game = *GameController::instance();
    game.getCountryData(city->mCountryId)->removeCity(city);
    if (!game.getCountryData(country)) game.addCountry(std::make_shared<CountryData>(country));
    game.getCountryData(country)->addCity(city);
    city->mCountryId = country;
}

// ---------------------------------------------------------------- moments
// The records first, as the rules do it, then what is seen.
void moment(const std::string& what, int from, int to)
{
    GameController& game = *GameController::instance();
    const auto home = game.getCityDataByCityId(from), goal = game.getCityDataByCityId(to);
    const bool rising = from == to;
    const auto legion = rising ? std::make_shared<Legion>(BMCommonDefine::mRebelCountry, to) : home->getFriendLegionByIndex(0);
    if (!legion) throw DriverError("no legion stands there");
    if (rising) addTroops(*legion, GameConfigData::mRebelConfig.front().mPieces);
    const WarFight fight{.attacker = legion, .from = from, .to = to, .attackers = legion->mCountryId, .owner = goal->mCountryId};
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
            : what == "occupy"  ? view.occupy(legion, from, to)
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
    } else if (order[0] == "conquests") {
        Random random(7);
        for (int i = 0; i < number(1); ++i) conquerCity(random.range(0, 48));
    } else if (order[0] == "labels") {
        GameController::instance()->mCurLegionShowState = LegionShowState(number(1));
        GameController::instance()->screen().stateChanged();
    } else if (order[0] == "yields") {
        BMGlobal::mCityRes = number(1) != 0;
        BroadcastCenter::BoradCast(BMCommonDefine::BROADCASE_OPENCITYRES);
    } else if (order[0] == "envoys") {
        BroadcastCenter::BoradCast(BMCommonDefine::BROADCAST_DIPLOY, DataBundle::getDefaultBundle()->setValue("enter", number(1) != 0));
    } else if (order.size() == 3)
        return moment(order[0], number(1), number(2));
    else {
        loadScene("BattleMode");
        driver.wait(.1);
        openMap(number(0), number(1));
        driver.wait(.5);
    }
    driver.wait(.1);
}

// war COUNTRY [seed=N]: a war as it begins once the country is chosen
void war(Driver& driver, const std::vector<std::string>& order)
{
    loadScene("UIScene"); // the first one reads the tables
    driver.wait(.1);
    Global::mCurGameMode = GameMode::Battle;
    prepareWarForEurope();
    GameController& game = *GameController::instance();
    BMGlobal::random().seed(order.size() > 1 ? std::stoul(order[1].substr(5)) : 1805);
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
    addCommand("war", [](Driver& driver, const std::string& rest, std::ostream&) { war(driver, words(rest)); });
    addCommand("map", [](Driver& driver, const std::string& rest, std::ostream&) { play(driver, words(rest)); });
}

BigMapController& openMap(int player, int legions)
{
    beginWar(player, legions);
    auto& map = makeFrom("BattleMode/map_01").the<BigMapController>();
    map.setTouchEnable(true);
    return map;
}

void conquerCity(int which)
{
    GameController& game = *GameController::instance();
    const auto city = game.getAllCitys()[std::size_t(which)];
    const int winner = game.getCityDataByCityId(city->getSurroundingCitiesByIndex(which % city->surroundingCityCount()))->mCountryId;
    giveTo(city, winner);
    for (const auto& legion : city->mLegions) legion->mCountryId = winner;
    game.screen().bordersChanged();
    game.screen().cityChanged(city->mId);
}
