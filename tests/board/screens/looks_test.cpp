// The board as a player sees it.
#include "board/screens/battle_pictures.h"
#include "board/screens/minimap_component.h"
#include "board/screens/shown_battle.h"
#include "board/small_battle.h"
#include "foundation/main_camera.h"
#include "ui/views.h"
#include "units/screens/unit_look.h"

#include <gtest/gtest.h>

namespace {
constexpr int france = 0, austria = 4;
constexpr int guard = 106, hussars = 107, guns = 115, austrianLine = 504, austrianGuns = 512, village = 1004;
using Placed = SmallBattle::Placed;

class Looks : public Views {
protected:
    void begin(const std::vector<Placed>& units, bool shown = true)
    {
        battle.reset();
        battle = std::make_unique<SmallBattle>([&] {
            BoardLogic::bare = !shown;
            Resources::mount(PACKAGE_FOLDER);
            Global::m_initRes = true;
            Node& eye = Node::make("Main Camera");
            eye.setTag("MainCamera");
            eye.add<Camera>();
            eye.add<SoundSource>();
            eye.add<MianCamera>();
            BoardLogic& board = BattleStart::make(SmallBattle::levelOf(units), 9, 7);
            if (shown) board.mView = std::make_shared<ShownBattle>(board);
            return &board;
        });
        for (const Placed& p : units) battle->place(p);
        battle->start();
        ASSERT_TRUE(driver.waitUntil([&] { return battle->board.CurrentGameState() == gameState_runing; }));
    }
    void order(int from, int to)
    {
        const Unit unit = battle->at(from);
        battle->order(from, to);
        const auto rests = [&] { return battle->board.screen().isTouchEnable() || !battle->board.mView; };
        EXPECT_TRUE(driver.waitUntil([&] { return rests() && (!unit.alive() || unit->State() != pieces_state::move); })) << from;
    }
    [[nodiscard]] int shown(std::string_view name) const
    {
        return int(std::ranges::count_if(battle->board.node().allBelow<Sprite>(), [&](const Sprite* s) {
            return s->node().shown() && s->color().a > 0 && s->node().name() == std::string(name) + "(Clone)";
        }));
    }
    std::unique_ptr<SmallBattle> battle;
};

// ---------------------------------------------------------------- the same battle
std::string toldOfUnits()
{
    std::string text;
    for (const auto& [country, units] : PieceManager::mInstance->mPieces)
        for (const Unit& u : units) {
            const PiecesData& d = u->mPiecesData;
            text += fmt::format("\n{} of {} on {}: {} hp, morale {}, exp {}, {}{}{}", d.mPiecesIdx, country, d.mTileId, d.m_curHp,
                                d.m_shiqi, d.m_exp, d.m_isMoved, d.m_isAttack, d.m_ishide);
        }
    return text;
}

TEST_F(Looks, AWatchedBattleEndsAsASilentOne)
{
    std::string ends[2];
    for (const bool watched : {false, true}) {
        begin({{guard, france, 3002},
               {guns, france, 4001},
               {hussars, france, 2002},
               {village, -1, 1004},
               {austrianLine, austria, 3003},
               {austrianLine, austria, 4003},
               {austrianGuns, austria, 3006}},
              watched);
        battle->at(4003)->setHp(9);
        for (const auto& [from, to] : {std::pair{3002, 3003}, {4001, 4003}, {2002, 1004}}) order(from, to);
        driver.wait(2); // the fallen go
        ends[watched] = toldOfUnits();
    }
    EXPECT_EQ(ends[0], ends[1]);
    EXPECT_EQ(battle->at(4003), Unit()) << "one fell";
    EXPECT_EQ(battle->tile(1004)->mObjPiece2->CountryIdx(), france) << "the village was taken";
}

// ---------------------------------------------------------------- marks and fog
TEST_F(Looks, MarksTellWhatTheChosenUnitCanStillDo)
{
    begin({{guard, france, 3002}, {austrianLine, austria, 3003}, {austrianLine, austria, 6008}});
    battle->tap(3002);
    driver.wait(1);
    EXPECT_EQ(shown("moveflag"), int(battle->at(3002)->moveAblePath.size()));
    EXPECT_EQ(shown("attackflag"), 1) << "the other one is out of sight";
    battle->tap(3003);
    EXPECT_EQ(shown("moveflag") + shown("attackflag"), 0) << "it has attacked";
}

TEST_F(Looks, WhoLosesHeartInAFightHangsHisHead)
{
    begin({{guard, france, 2002}, {austrianLine, austria, 2003}});
    const Unit beaten = battle->at(2003);
    beaten->mPiecesData.m_shiqi = 1;
    order(2002, 2003);
    EXPECT_TRUE(driver.waitUntil([&] { return UnitLook::of(*beaten)->figure()->current() == ConstantData::lowMoraleAnimation; }));
}

TEST_F(Looks, WhoArrivesIsSeenOnceHeIsDrawnAndMarchesIn)
{
    begin({{guard, france, 3002}});
    const Unit hussar = battle->board.BuildPieces(hussars, france, battle->tile(3003), false);
    battle->board.run(battle->board.screen().arrive(hussar, battle->tile(3004)));
    const Node& look = hussar->node().at("look");
    EXPECT_FALSE(look.shown()) << "an empty ring";
    driver.wait(.01);
    EXPECT_TRUE(look.shown());
    EXPECT_EQ(UnitLook::of(*hussar)->figure()->current(), ConstantData::moveAnimation);
    const auto away = [&] { return (hussar->node().position().xy() - hussar->mBoardTileLogic->node().position().xy()).length(); };
    const float whole = away();
    driver.wait(.5);
    EXPECT_NEAR(away() / whole, .5, .1) << "the way takes him a second, however short it is";
    EXPECT_LT(UnitLook::of(*hussar)->figure()->color().a, 1);
    hussar->mPiecesData.m_isMoved = false;
    order(3003, 1003);
    driver.wait(1);
    EXPECT_EQ(hussar->mBoardTileLogic, battle->tile(1003));
    EXPECT_LT(away(), .1f) << "nothing leads him back";
    battle->board.run(battle->board.screen().arrive(hussar, battle->tile(1004)));
    driver.wait(.9);
    UnitLook::of(*hussar)->figure()->play(ConstantData::attackAnimation);
    driver.wait(.2);
    EXPECT_EQ(UnitLook::of(*hussar)->figure()->current(), ConstantData::attackAnimation) << "he strikes before he has arrived";
    const Unit enemy = battle->board.BuildPieces(austrianLine, austria, battle->tile(3004), false);
    battle->board.run(battle->board.screen().arrive(enemy, battle->tile(3007))); // from where he isn't seen
    driver.wait(.1);
    ASSERT_TRUE(driver.waitUntil([&] { return enemy->node().at("look").shown(); }));
    driver.wait(.01);
    EXPECT_LT(UnitLook::of(*enemy)->figure()->color().a, .2) << "he fades in once he has left the fog";
}

TEST_F(Looks, WhoArrivesWhileTheTurnIsSkippedStandsWhereHeWasSent)
{
    begin({{guard, france, 3002}});
    const Unit enemy = battle->board.BuildPieces(austrianLine, austria, battle->tile(3004), false);
    battle->board.run(battle->board.screen().arrive(enemy, battle->tile(3007))); // from where he isn't seen
    driver.wait(.1);
    battle->board.m_trunData.mIsAiControl = AILogic::s_instance->m_skipAIEft = true;
    ASSERT_FALSE(enemy->reachableTiles().empty());
    enemy->mDecisionMoveTarget = battle->tile(2005);
    enemy->moveToTarget();
    driver.wait(1.5);
    EXPECT_EQ(enemy->getTileId(), 2005);
    EXPECT_EQ(UnitLook::of(*enemy)->figure()->current(), ConstantData::standbyAnimation);
    EXPECT_TRUE(enemy->node().at("look").shown());
}

TEST_F(Looks, AnEnemyShowsWhereHeMayStrike)
{
    begin({{guard, france, 3001}, {austrianLine, austria, 3002}});
    const auto threatened = [&](int tile) {
        battle->board.mOrders.clearSelected();
        battle->tap(tile);
        driver.wait(1);
        return shown("threatflag");
    };
    EXPECT_GT(threatened(3002), 7) << "he marches before";
    EXPECT_EQ(threatened(3001), 0) << "one of ours";
}

// What is seen of a figure before the tiles behind it is his, to the pixel; they keep what is seen of them.
TEST_F(Looks, WhoIsSeenUnderTheFingerIsMeant)
{
    constexpr int lancers = 608; // of the Ottomans: their lances point over the middle of a tile
    struct {
        int type;
        bool left;
        Vec2 at; // from his tile's middle
        bool his;
        int general = -1;
    } rows[] = {
        {guard, false, {0, .4f}, true},         {guard, false, {.14f, .4f}, false},
        {guns, false, {-.14f, .36f}, true}, // the gunner's hat
        {guns, false, {.14f, .36f}, false},     {guns, true, {.14f, .36f}, true},
        {guns, true, {-.14f, .36f}, false},     {lancers, false, {.3125f, .4475f}, false},
        {guard, false, {-.32f, .28f}, true, 8}, // his portrait
    };
    for (const auto& row : rows) {
        begin({{row.type, france, 3002}, {austrianLine, austria, 6008}});
        if (row.general >= 0) battle->at(3002)->addGeneral(row.general);
        battle->at(3002)->mFlipX = row.left;
        battle->board.screen().draw(battle->at(3002), Look::facing);
        const Vec2 point = battle->tile(3002)->node().position().xy() + row.at;
        EXPECT_NE(battle->board.tileAt(point), battle->tile(3002));
        EXPECT_EQ(battle->board.tileMeant(point) == battle->tile(3002), row.his) << row.type << " " << row.at.x;
    }
}

TEST_F(Looks, WhatATaskAsksForIsPinnedUntilItIsDone)
{
    begin({{hussars, france, 2002}, {village, -1, 1004}, {austrianLine, austria, 6008}});
    BoardLogic& board = battle->board;
    board.mGoals.m_GameTask = {{BoardTask::GameMianTask_none, -1, {}, {}}};
    for (const auto& [kind, tile] : {std::pair{BoardTask::BranchTask_Occupy, 1004}, {BoardTask::BranchTask_KillTargetInTurn, 6008}}) {
        Goals::BranchTaskData& task = board.mGoals.mBranchTask.emplace_back();
        task.m_taskType = kind;
        task.m_objList = {battle->at(tile)};
    }
    board.screen().updateTaskPanel();
    EXPECT_EQ(shown("minimapItem3"), 1) << "nobody sees the other one";
    order(2002, 1004);
    board.screen().updateTaskPanel();
    EXPECT_EQ(shown("minimapItem3"), 0);
}

TEST_F(Looks, WhoHasToArriveWearsTheNumberOfHisPlace)
{
    begin({{hussars, france, 2002}, {guard, france, 2004}, {austrianLine, austria, 6008}});
    BoardLogic& board = battle->board;
    board.mGoals.m_GameTask = {
        {BoardTask::GameMianTask_movetToDestination, -1, {battle->at(2002), battle->at(2004)}, {battle->tile(1000), battle->tile(1002)}}};
    board.screen().updateTaskPanel();
    for (const char* picture : {"UI/battle/goal_unit_1", "UI/battle/goal_1", "UI/battle/goal_unit_2", "UI/battle/goal_2"})
        EXPECT_EQ(std::ranges::count_if(board.node().allBelow<Sprite>(), [&](const Sprite* s) { return s->picture() == picture; }), 1);
}

TEST_F(Looks, AShieldGrowsFaintWhileARiderOrAGeneralIsBehindIt)
{
    begin({{hussars, france, 2000}, {guard, france, 2004}, {village, -1, 3003}, {austrianLine, austria, 6008}});
    BoardLogic& board = battle->board;
    Goals::BranchTaskData& task = board.mGoals.mBranchTask.emplace_back();
    task.m_taskType = BoardTask::BranchTask_Occupy;
    task.m_objList = {battle->at(3003)};
    board.screen().updateTaskPanel();
    const auto strength = [&] {
        driver.wait(1);
        return board.node().at("goalMark(Clone)").the<Sprite>("pin").color().a;
    };
    EXPECT_EQ(strength(), 1);
    battle->at(2000)->node().setPosition(battle->tile(2004)->node().position());
    EXPECT_LT(strength(), .5f);
    battle->at(2000)->node().setPosition(battle->tile(2000)->node().position());
    EXPECT_EQ(strength(), 1);
    battle->at(2004)->addGeneral(8);
    EXPECT_LT(strength(), .5f) << "his portrait";
}

TEST_F(Looks, NobodyLooksForTheLastEnemies)
{
    std::vector<Placed> units{{hussars, france, 2002}, {village, austria, 6001}};
    for (int tile = 6003; tile < 6009; ++tile) units.push_back({austrianLine, austria, tile});
    begin(units);
    BoardLogic& board = battle->board;
    board.mGoals.m_GameTask = {{BoardTask::GameMianTask_clearEnemy, -1, {}, {}}};
    board.screen().updateTaskPanel();
    EXPECT_EQ(shown("minimapItem3"), 0);
    battle->at(6003)->excuteDamage(1000, {}, false);
    driver.wait(2);
    EXPECT_EQ(shown("minimapItem3"), 6) << "five out of sight, and their village";
}

TEST_F(Looks, FogFollowsTheTileInTheMiddleOfAFade)
{
    begin({{guard, france, 3002}, {austrianLine, austria, 3003}});
    const Tile far = battle->tile(7), beside = battle->tile(8);
    const auto paper = [&](const Tile& tile) {
        for (const Sprite* s : battle->board.node().allBelow<Sprite>())
            if (s->node().name() == "miwu(Clone)" && (s->node().position().xy() - tile->node().position().xy()).length() < .01f) return s;
        throw std::logic_error("there is no paper");
    };
    EXPECT_EQ(paper(far)->color().a, 1);
    EXPECT_EQ(paper(beside)->mask(), "");
    far->setMiwuCountWithAction(1, 1);
    driver.wait(.5);
    EXPECT_GT(paper(far)->color().a, .1f);
    EXPECT_LT(paper(far)->color().a, .9f);
    far->setMiWuCount(0);
    EXPECT_NE(paper(beside)->mask(), "") << "a straight edge would show";
    driver.wait(1);
    EXPECT_EQ(paper(far)->color().a, 1);
    EXPECT_EQ(paper(beside)->mask(), "");
}

// ---------------------------------------------------------------- the small map
TEST_F(Looks, ATouchOnTheSmallMapLeadsThere)
{
    begin({{guard, france, 3002}, {austrianLine, austria, 3003}});
    Node& screen = Node::make("screen");
    screen.add<Canvas>();
    auto& minimap = makeFrom("Prefabs/minimap", &screen).the<MinimapComponent>();
    driver.wait(.1);
    minimap.init();
    const Node& map = minimap.node().at("map");
    driver.resize(300, 200); // or the whole board is seen anyway
    Camera::main()->setSize(.6f);
    battle->board.screen().setTouchFuntion(false);
    for (const int index : {0, 8, 3004, 6000}) {
        const Tile tile = battle->tile(index);
        const MinimapLayer& layer = *findInScene<MinimapLayer>();
        const Vec2 corner{-map.size().x / 2, -map.size().y / 2}, low = layer.place(corner), high = layer.place(corner * -1);
        const Vec2 share = (tile->node().position().xy() - low) / (high - low).x;
        driver.tap(map.position().xy() + corner + share * map.size().x);
        driver.wait(1);
        EXPECT_TRUE(Camera::main()->view().holds(tile->node().position().xy())) << index;
    }
    EXPECT_FALSE(battle->board.screen().isTouchEnable()) << "as it was before the finger";
    driver.press(map.position().xy());
    battle->board.screen().setTouchFuntion(true); // an order has been carried out
    driver.release();
    EXPECT_TRUE(battle->board.screen().isTouchEnable());
    const float before = minimap.node().anchoredPosition().x;
    minimap.keyCloseAndOpen();
    minimap.keyCloseAndOpen();
    driver.wait(1);
    const float away = minimap.node().anchoredPosition().x;
    EXPECT_GT(away, before) << "once, not back again";

    minimap.stepAside(true); // while the computer plays
    minimap.stepAside(false);
    driver.wait(1);
    EXPECT_EQ(minimap.node().anchoredPosition().x, away) << "the player had put it away";
    minimap.keyCloseAndOpen();
    driver.wait(1);
    minimap.stepAside(true);
    driver.wait(.2);
    minimap.stepAside(false);
    driver.wait(1);
    EXPECT_EQ(minimap.node().anchoredPosition().x, before);
}

TEST_F(Looks, TheSmallMapShowsWhereUnitsFell)
{
    begin({{guard, france, 3002}, {austrianLine, austria, 3003}});
    auto& map = *findInScene<MinimapLayer>();
    map.markFallen({battle->tile(3002), battle->tile(4002)});
    driver.wait(2);
    EXPECT_EQ(shown("minimapDieItem"), 2);
    const Node& second = *map.node().at("fallen").child(1);
    EXPECT_NEAR(second.position().y, battle->tile(4002)->node().position().y, .01f);
    map.markFallen({});
    driver.wait(.1);
    EXPECT_EQ(shown("minimapDieItem"), 0);
}

// ---------------------------------------------------------------- pieces
TEST_F(Looks, EveryPieceHasItsPictures)
{
    begin({{guard, france, 3002}, {austrianLine, austria, 3003}});
    for (const std::string style :
         {"west", "south", "north", "east", "orient", "west_snow", "north_snow", "east_snow", "west_night", "brabant"}) {
        battle->board.mBuildings = style;
        for (const auto& [id, type] : GameConfigData::mPiecesConfig) {
            if (type.mType == pieces_troop || (style != "west" && !type.mSpine.empty())) continue;
            PiecesLogic& piece = battle->place({id, austria, 1001});
            driver.wait(.02);
            for (const Sprite* s : piece.node().allBelow<Sprite>())
                EXPECT_TRUE(!s->node().shown() || Resources::has(s->picture())) << type.mPrefabPath << " " << s->node().path();
            for (const Figure* f : piece.node().allBelow<Figure>()) EXPECT_TRUE(f->data()) << type.mPrefabPath << " " << f->node().path();
            PieceManager::mInstance->removePiece(piece);
            driver.wait(.02);
        }
    }
}
}

TEST_F(Looks, PreparesWhatTheBattleNeeds)
{
    begin({{guard, france, 3002}, {austrianGuns, austria, 3003}});
    const std::vector<std::string> paths = BattlePictures::neededBy(battle->board);
    for (const std::string& path : paths) EXPECT_TRUE(Resources::has(path)) << path;
    for (const Sprite* seen : battle->board.node().allBelow<Sprite>())
        EXPECT_TRUE(!seen->node().shown() || seen->picture().empty() || std::ranges::count(paths, seen->picture()) == 1)
            << seen->picture() << " " << seen->node().path();
    for (const int type : {guard, austrianGuns}) EXPECT_EQ(std::ranges::count(paths, GameConfigData::mPiecesConfig.at(type).mSpine), 1);
}
