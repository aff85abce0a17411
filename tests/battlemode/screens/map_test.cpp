// The map of Europe as it is shipped, with countries that own every third city.
#include "battlemode/cabinet.h"
#include "battlemode/screens/map/shown_war.h"
#include "battlemode/screens/the_war.h"
#include "battlemode/screens/war_scene.h"
#include "data/game_config_data.h"
#include "engine/stage/picture_reader.h"
#include "foundation/finger_control.h"
#include "start/table.h"

namespace {
class MapOfEurope : public AtTheTable {
protected:
    MapOfEurope()
    {
        enter("BattleMode");
        UIManager::instance->clearAllViews(); // the picker's
        game.mCountriesData = {};
        game.selectedScenario(0);
        game.mPlayerCountryId = 0;
        for (const int country : {0, 1, 2}) game.addCountry(std::make_shared<CountryData>(country));
        for (const auto& [id, city] : GameConfigData::mCityConfig)
            game.getCountryData(id % 3)->addCity(std::make_shared<CityData>(id, id % 3));
        map = WarScene::makeMap();
        map->setTouchEnable(true);
        BroadcastCenter::registerBroadcast(BMCommonDefine::BROADCAST_SELECTCITY);
        BroadcastCenter::addListener(
            BMCommonDefine::BROADCAST_SELECTCITY,
            BroadcastListener(*map, [this](const std::string&, DataBundle* bundle) { chosen = bundle->getValue("cityId", 0); }));
        driver.wait(.1);
    }
    int tap(Vec2 place)
    {
        chosen = 0;
        MianCamera::mInstance->CameraMove(Vec3(place), 0);
        driver.tap(driver.look(seen(place)));
        driver.wait(.1);
        return chosen;
    }
    std::shared_ptr<Legion> legionAt(int city, int type = 101)
    {
        const auto home = game.getCityDataByCityId(city);
        auto legion = std::make_shared<Legion>(theWar().mNextLegion++, home->mCountryId, city);
        auto army = std::make_shared<Army>(type, 0, -1);
        army->mHp = army->mCurHp = 50;
        legion->addArmy(std::move(army));
        home->addFriendLegion(legion);
        game.screen().cityChanged(city);
        return legion;
    }
    static Steps tellAfter(Steps steps, bool* done)
    {
        co_await steps;
        *done = true;
    }
    std::shared_ptr<Pixels> look()
    {
        const std::string file = data.path / "map.png";
        driver.savePicture(file);
        return readPixels(file, file);
    }
    // The most that a colour changes there, of 255.
    static int difference(const Pixels& a, const Pixels& b, int x, int y)
    {
        std::uint32_t one = 0, other = 0;
        a.copyRow(x, y, 1, &one), b.copyRow(x, y, 1, &other);
        int most = 0;
        for (const int byte : {0, 8, 16}) most = std::max(most, std::abs(int(one >> byte & 255) - int(other >> byte & 255)));
        return most;
    }
    static Vec2 seen(Vec2 place) { return Screen::toCanvas(Camera::main()->toPixels(place)); }

    GameController& game = theWar();
    Handle<BigMapController> map;
    int chosen = 0;
};
}

TEST_F(MapOfEurope, TakesTapsOnCitiesAndTheirIslands)
{
    for (const CityLogic* city : map->getAllCitys()) EXPECT_EQ(tap(city->BuildingPos()), city->mCityId);
    constexpr Vec2 corsica{-3.54f, -6.21f}, sicily{-.48f, -10.35f}, zealand{-1.92f, 5.85f}, ireland{-13.5f, 3.78f}, sea{-5.5f, -7.5f};
    for (const auto& [place, city] : {std::pair{corsica, 41}, {sicily, 9}, {zealand, 8}, {ireland, 16}, {sea, 0}})
        EXPECT_EQ(tap(place), city);
    game.buildings.init();
    map->flushAll();
    driver.wait(.1);
    int abroad = 0;
    for (const CityLogic* city : map->getAllCitys()) {
        const Node& building = city->node().at("city/building");
        const Vec2 place = building.toWorld({0, .06f}); // on its roof
        if (!building.shown()) continue;
        EXPECT_EQ(map->cityUnder(place), city->mCityId);
        abroad += map->lines().cityAt(place) != city->mCityId;
    }
    EXPECT_GT(abroad, 0) << "some stand on a neighbour's ground, or in the sea";
}

TEST_F(MapOfEurope, TakesNoPullForATap)
{
    const Vec2 paris = map->getCityPosByCityId(48);
    EXPECT_EQ(tap(paris), 48);
    chosen = 0;
    driver.drag(seen(paris), seen(paris) + Vec2{16, 0}, .1);
    driver.wait(.1);
    EXPECT_EQ(chosen, 0);
    driver.drag(seen(paris), seen(paris) + Vec2{13, 0}, .1);
    driver.wait(.1);
    EXPECT_EQ(chosen, 48);
    chosen = 0;
    MianCamera::mInstance->CameraMove(Vec3(paris + Vec2{6, 0}), .5f);
    driver.press(seen(paris));
    driver.wait(.4);
    driver.release();
    driver.wait(.1);
    EXPECT_EQ(chosen, 48) << "the map slid on below the finger";
}

// Beside these cities pieces stand on their neighbours' ground.
TEST_F(MapOfEurope, TakesATapForWhatIsSeenThere)
{
    constexpr int line = 104, hussars = 107, guns = 115, strasbourg = 47, freiburg = 46, hanover = 43;
    const std::pair<int, int> legions[] = {{strasbourg, guns}, {freiburg, hussars}, {hanover, line}};
    for (const auto& [city, type] : legions) legionAt(city, type);
    MianCamera::mInstance->node().the<FingerContral>().changeToSize(4); // a soldier and a plate, without signs beside them
    for (const auto& [city, type] : legions) {
        driver.wait(.1);
        Node& piece = map->legions().boxesAt(city).at(0)->node();
        MianCamera::mInstance->CameraMove(piece.position(), 0);
        const auto with = look();
        piece.setShown(false);
        const auto without = look();
        piece.setShown(true);
        const Vec2 middle = Camera::main()->toPixels(piece.position().xy());
        constexpr int covered = 130; // what is half seen through changes by less
        int hidden = 0;
        for (int x = int(middle.x) - 60; x < int(middle.x) + 60; x += 3)
            for (int y = int(middle.y) - 60; y < int(middle.y) + 60; y += 3) {
                const int change = difference(*with, *without, x, with->height() - 1 - y);
                const Vec2 place = Camera::main()->toWorld({float(x) + .5f, float(y) + .5f});
                hidden += change > covered;
                if (change > 0 && change <= covered) continue; // an edge, or a shadow
                EXPECT_EQ(map->cityUnder(place), change == 0 ? map->lines().cityAt(place) : city) << x << ", " << y;
            }
        EXPECT_GT(hidden, 10) << city;
    }
}

TEST_F(MapOfEurope, TakesNoArrowForAnotherOrder)
{
    constexpr int strasbourg = 47, london = 18;
    game.mState = State_playerControl;
    for (const auto& [from, goals] : {std::pair{strasbourg, std::vector{46, 32, 42, 48}}, {london, {44, 39, 16, 15}}}) {
        const auto home = game.getCityDataByCityId(from);
        home->mSurroundingCities = goals;
        const auto legion = legionAt(from);
        game.mPlayerCountryId = home->mCountryId;
        game.onCitySelected(from);
        driver.wait(.1);
        for (const int goal : goals) {
            const Road road = map->road(from, goal);
            for (float t = road.begin + .02f; t < road.end; t += .02f) {
                if (map->legions().cityAt(road.at(t))) continue; // a piece stands before it
                const int meant = map->cityUnder(road.at(t));
                const bool atSea = map->lines().cityAt(road.at(t)) == 0; // nobody else can be meant there
                EXPECT_TRUE(meant == goal || (meant == 0 && !atSea)) << goal << " at " << t << ": " << meant;
            }
        }
        game.RemoveLegion(legion);
        EXPECT_EQ(map->node().at("arrows").childCount(), 0) << "it was sent home";
        game.onRevertSelected();
    }
}

TEST_F(MapOfEurope, ForgetsTheGoalOfALegionWhenThePlayerLooksForTheNext)
{
    constexpr int paris = 48, strasbourg = 47;
    game.buildings.init();
    const auto legion = legionAt(paris);
    legionAt(45);
    game.mState = State_playerControl;
    game.mPlayerCountryId = legion->mCountryId;
    game.getCityDataByCityId(strasbourg)->mCountryId = legion->mCountryId;
    driver.wait(.1);
    game.onLegionOrdered(legion, strasbourg);
    driver.wait(.3);
    ASSERT_FALSE(game.canCommand());
    const Handle<Node> light(map->lines().node().find("blink"));
    EXPECT_EQ(tap(map->getCityPosByCityId(45)), 45);
    EXPECT_TRUE(light) << "he isn't told that the next one is chosen";
    game.moveToNextCanMoveLegion(0);
    driver.wait(.1);
    EXPECT_TRUE(light) << "nor by the button";
    EXPECT_EQ(map->legions().cityAt(map->getCityLogic(strasbourg)->garrisonPos()), strasbourg) << "its garrison waits for the legion";
    ASSERT_TRUE(driver.waitUntil([&] { return game.canCommand(); }));
    EXPECT_EQ(game.mCurSelectedCity, -1);
    const Handle<Node> next(map->lines().node().find("blink"));
    EXPECT_TRUE(next && !light) << "now it is lit";
    ASSERT_TRUE(game.canUndoMove());
    game.handleEventMoveRetreat();
    driver.wait(.1);
    EXPECT_FALSE(next) << "the light goes home with the legion";
}

TEST_F(MapOfEurope, ShowsBuildingsAgainFromNear)
{
    game.buildings.init();
    auto& fingers = MianCamera::mInstance->node().the<FingerContral>();
    fingers.changeToMaxSize();
    game.screen().cityChanged(48);
    driver.wait(.1);
    fingers.changeToSize(fingers.MinOrthographicSize);
    EXPECT_TRUE(map->getCityLogic(48)->node().at("city/building").shown());
}

TEST_F(MapOfEurope, ShowsWhatAReformYields)
{
    constexpr int landRegister = 401;
    game.buildings.init();
    game.cityValues.initFromConfig();
    game.reforms.countryTech[0] = {};
    game.mCityRes = true;
    Purse::gain(game, *game.getPlayerCountryData(), {9000, 9000, 9000});
    MianCamera::mInstance->node().the<FingerContral>().changeToSize(3);
    driver.wait(.1);
    const WorldText& gold = *map->getCityLogic(48)->node().at("city/CityResource").allBelow<WorldText>().at(0);
    const std::string before = gold.text();
    ASSERT_EQ(Cabinet(game).reform(landRegister), Cabinet::Answer::done);
    driver.wait(.1);
    EXPECT_NE(gold.text(), before);
    game.mCityRes = false;
}

TEST_F(MapOfEurope, HoldsAConquestBackUntilItIsSeen)
{
    const auto attacker = legionAt(48), defender = legionAt(47);
    driver.wait(.1);
    DrawBoardLineManage& lines = map->lines();
    const Color before = lines.colorOf(47), victors = lines.colorOf(48);
    ASSERT_NE(before, victors);
    const auto city = game.getCityDataByCityId(47);
    const WarFight fight{attacker, 48, 47, attacker->mCountryId, city->mCountryId};
    game.getCityDataByCityId(48)->removeLegion(attacker); // the records first, as the rules do it
    game.getCountryData(city->mCountryId)->removeCity(city);
    city->cityDefeated({attacker});
    game.getCountryData(city->mCountryId)->addCity(city);
    game.screen().bordersChanged();
    bool seen = false;
    map->run(tellAfter(game.view().conquer(fight), &seen));
    driver.wait(.5);
    EXPECT_EQ(lines.colorOf(47), before);
    EXPECT_NE(map->legions().find(defender), nullptr);
    ASSERT_TRUE(driver.waitUntil([&] { return seen; }));
    driver.wait(2);
    EXPECT_EQ(lines.colorOf(47), victors);
    EXPECT_EQ(map->legions().find(defender), nullptr);
    EXPECT_EQ(map->legions().boxesAt(47).size(), 1u);
}

TEST_F(MapOfEurope, BlinksBesideItsBordersAndNowhereElse)
{
    std::vector<Vec2> corners;
    for (const auto* land : allInScene<PolygonCollider>())
        if (land->node().tag() == "getzi")
            for (const Vec2 p : land->points) corners.push_back(land->node().position().xy() + p);
    std::vector<int> all;
    for (const int country : {0, 1, 2}) all.push_back(DrawBoardLineManage::coutryIdToOriginalLineIndex(country));
    map->lines().beginBlinkInnerBoardLineEntity(all, true);
    int lines = 0;
    for (const Node* line : map->node().children()) {
        if (line->name() != "iconBoardLine") continue;
        ++lines;
        for (const Vec2 p : line->the<Line>().points())
            EXPECT_TRUE(std::ranges::any_of(corners, [p](Vec2 corner) { return (corner - p).length() < .18f; })) << p.x << ", " << p.y;
    }
    EXPECT_GT(lines, 20);
}

TEST_F(MapOfEurope, ShowsHowACityFallsWithoutDefenders)
{
    const auto effect = [](const char* source) {
        const auto figures = allInScene<Figure>();
        return std::ranges::any_of(figures, [source](const Figure* f) { return f->source().ends_with(source); });
    };
    for (const int player : {0, 1, 2}) { // who takes it, who loses it, and who only watches
        game.mPlayerCountryId = player;
        const auto attacker = legionAt(48);
        bool seen = false;
        map->run(tellAfter(game.view().occupy({attacker, 48, 46, 0, 1, player == 0, player == 1}), &seen));
        EXPECT_TRUE(driver.waitUntil([&] { return effect("LegionEffOnMap"); })) << "the fight";
        EXPECT_TRUE(driver.waitUntil([&] { return effect("LegionAttackResultEff"); })) << "its end";
        EXPECT_TRUE(driver.waitUntil([&] { return seen; }));
        driver.wait(2);
        game.getCityDataByCityId(48)->removeLegion(attacker);
    }
}

TEST_F(MapOfEurope, LetsNobodyWaitWhenItsSceneGoes)
{
    const auto legion = legionAt(48);
    Node& host = Node::make("host");
    surviveScenes(host);
    bool told = false;
    host.add<SoundSource>().run(tellAfter(game.view().march(legion, 48, 47), &told));
    driver.wait(.3);
    EXPECT_FALSE(told);
    enter("UIScene");
    EXPECT_TRUE(told);
}
