#include "ai/mind.h"
#include "board/game_event_manager.h"
#include "small_battle.h"

#include <gtest/gtest.h>

namespace {
// Writes down what the player would see; a dialogue takes a second.
struct Witness : BattleView {
    std::string log;
    void mark(Tile at, int range, const std::string&) override
    {
        if (at) log += fmt::format("mark {} {}; ", at->index(), range);
    }
    Steps look(Vec2) override
    {
        log += "look; ";
        co_return;
    }
    Steps cinema(int id, Tiles) override
    {
        log += fmt::format("cinema {}; ", id);
        co_await seconds(1);
    }
    Steps pause(double time) override
    {
        log += fmt::format("pause {}; ", time);
        co_await seconds(time);
    }
};

GameEventRecord cinema(int id)
{
    GameEventRecord action;
    action.m_eventType = GameEvent::GameEventType_Cinema, action.m_cinemaIdx = id;
    return action;
}

EventRecord event(gameEventTrigger_type kind, std::vector<GameEventRecord> actions)
{
    EventRecord e;
    e.m_TriggerType = kind, e.m_eventData = std::move(actions);
    return e;
}

class Events : public testing::Test {
protected:
    SmallBattle battle{7, 5, {{104, 0, 2001}, {104, 0, 2002}, {504, 4, 2004}, {504, 4, 2005}}};
    std::shared_ptr<Witness> witness = std::make_shared<Witness>();
    int begun = 0, ended = 0;

    void SetUp() override
    {
        battle.board.mView = witness;
        battle.board.setGameState(gameState_runing);
    }
    void TearDown() override { GameEventManager::OnDestroy(); }
    void init(std::vector<EventRecord> events)
    {
        GameEventManager::init(battle.board, std::move(events));
        GameEventManager::addStartHandleListener([this] { ++begun; });
        GameEventManager::addHandleCompleteListener([this] { ++ended; });
    }
    std::string seen() { return std::exchange(witness->log, ""); }
    static void pass(double time)
    {
        for (double t = 0; t < time; t += .05) World::frame(.05);
    }
};
}

TEST_F(Events, OfOneReportFollowOneAnother)
{
    GameEventRecord look;
    look.m_eventType = GameEvent::GameEventType_MoveCamera, look.mTargetTileId = 2003;
    look.mTileTipsPrefab = GameEvent::type_red, look.mTileTipsRange = 1, look.m_waitTime = 2;
    EventRecord later = event(gameEventTrigger_type_roundNum, {cinema(3)});
    later.mTurnNum = 4;
    init({event(gameEventTrigger_type_roundNum, {cinema(1), look}), event(gameEventTrigger_type_roundNum, {cinema(2)}), later});
    EXPECT_TRUE(GameEventManager::triggerEvent(gameEventTrigger_type_roundNum, 3));
    EXPECT_EQ(seen(), "cinema 1; ");
    EXPECT_FALSE(GameEventManager::triggerEvent(gameEventTrigger_type_roundNum, 3)) << "each happens once";
    pass(1.2);
    EXPECT_EQ(seen(), "mark 2003 1; look; pause 2; ");
    EXPECT_TRUE(GameEventManager::triggerEvent(gameEventTrigger_type_roundNum, 5)) << "joins the queue";
    pass(5);
    EXPECT_EQ(seen(), "cinema 2; cinema 3; ");
    EXPECT_FALSE(GameEventManager::isEventActive());
    EXPECT_EQ(std::pair(begun, ended), std::pair(1, 1));
}

TEST_F(Events, GoOnWhereSomethingIsMissing)
{
    std::vector<GameEventRecord> lost;
    for (int kind = GameEvent::GameEventType_AddTroop; kind <= GameEvent::GameEventType_closeBlackEdge + 1; ++kind)
        lost.emplace_back().m_eventType = kind;
    lost.push_back(cinema(1));
    init({event(gameEventTrigger_type_roundNum, lost)});
    const engine::LogCapture log;
    EXPECT_TRUE(GameEventManager::triggerEvent(gameEventTrigger_type_roundNum, 1));
    EXPECT_EQ(seen(), "cinema 1; ");
    EXPECT_EQ(log.lines.size(), 1U) << "of a kind that there is not";
    pass(1.2);
    EXPECT_EQ(ended, 1);
}

TEST_F(Events, KnowWhatTheyWaitFor)
{
    const int ours = battle.at(2001)->GUID(), first = battle.at(2004)->GUID(), last = battle.at(2005)->GUID();
    EventRecord stand = event(gameEventTrigger_type_StandHere, {}), deaths = event(gameEventTrigger_type_EnemyDie, {}),
                taken = event(gameEventTrigger_type_Occop, {}), few = event(gameEventTrigger_type_PiecesNum, {});
    stand.mTileId = 2001, deaths.targets = {first, last}, taken.targets = {ours, first}, few.mNumParam = {{1, 1, 3}};
    init({stand, deaths, taken, few});
    const auto reports = [&](gameEventTrigger_type kind, int at) {
        return GameEventManager::triggerEvent(kind, 0, battle.at(at), battle.tile(at));
    };

    EXPECT_FALSE(reports(gameEventTrigger_type_StandHere, 2002));
    EXPECT_FALSE(GameEventManager::triggerEvent(gameEventTrigger_type_StandHere, 0, battle.at(2004), battle.tile(2001))) << "an enemy";
    EXPECT_TRUE(reports(gameEventTrigger_type_StandHere, 2001));

    EXPECT_FALSE(reports(gameEventTrigger_type_EnemyDie, 2004)) << "the other one still stands";
    battle.at(2005)->mState = pieces_state::die;
    EXPECT_TRUE(reports(gameEventTrigger_type_EnemyDie, 2004)) << "the other one is falling, too";

    EXPECT_FALSE(reports(gameEventTrigger_type_Occop, 2001));
    battle.at(2004)->mPiecesData.countryCamp = 0;
    EXPECT_TRUE(reports(gameEventTrigger_type_Occop, 2001));

    battle.board.m_curEnemyNum = 3;
    EXPECT_FALSE(GameEventManager::triggerEvent(gameEventTrigger_type_PiecesNum));
    battle.board.m_curEnemyNum = 2;
    EXPECT_TRUE(GameEventManager::triggerEvent(gameEventTrigger_type_PiecesNum));
}

TEST_F(Events, ChangeSidesBeforeThePlayersEyes)
{
    GameEventRecord change;
    change.m_eventType = GameEvent::GameEventType_ChangeEnemyTroop;
    change.m_taretObjectGuid = battle.at(2004)->GUID(), change.m_CountryIdx = 0;
    change.mTileTipsPrefab = GameEvent::type_green, change.mTileTipsRange = 0;
    battle.start();
    battle.at(2004)->hide();
    init({event(gameEventTrigger_type_roundNum, {change})});
    (void)seen();
    GameEventManager::triggerEvent(gameEventTrigger_type_roundNum, 1);
    EXPECT_EQ(seen(), "look; mark 2004 0; ");
    EXPECT_EQ(battle.at(2004)->CountryCamp(), battle.board.getPlayerCamp());
    EXPECT_TRUE(battle.at(2004)->isShow() && !battle.at(2004)->mSeenTiles.empty()) << "it sees for the player";
}

TEST_F(Events, SendAColumnOnItsWay)
{
    GameEventRecord order;
    order.m_eventType = GameEvent::GameEventType_ChangeAi, order.m_taretObjectGuid = battle.at(2005)->GUID();
    order.m_content = "march", order.mTargetTileId = 4;
    init({event(gameEventTrigger_type_roundNum, {order})});
    GameEventManager::triggerEvent(gameEventTrigger_type_roundNum, 1);
    Mind column(battle.at(2005));
    column.excuteAi();
    EXPECT_EQ(column.m_aiMoveTarget, battle.tile(4));
}

TEST_F(Events, HeartenOrFrightenOneSide)
{
    struct {
        int whom, by, ours, theirs;
    } const rows[] = {{GameEvent::ShiqiType_MyAll, 10, 110, 100}, {GameEvent::ShiqiType_EnemyAll, -10, 110, 90}};
    for (const auto& row : rows) {
        GameEventRecord news;
        news.m_eventType = GameEvent::GameEventType_ChangeShiqi, news.m_ShiQiInfluence = row.whom, news.m_ShiqiChange = row.by;
        init({event(gameEventTrigger_type_roundNum, {news})});
        GameEventManager::triggerEvent(gameEventTrigger_type_roundNum, 1);
        EXPECT_EQ(std::pair(battle.at(2001)->getShiqi(), battle.at(2005)->getShiqi()), std::pair(row.ours, row.theirs)) << row.whom;
    }
}

TEST_F(Events, OfOneGroupOnlyOneHappens)
{
    EventRecord one = event(gameEventTrigger_type_roundNum, {cinema(1)}), other = event(gameEventTrigger_type_roundNum, {cinema(2)});
    one.m_groupIdx = other.m_groupIdx = 2;
    init({one, other});
    GameEventManager::triggerEvent(gameEventTrigger_type_roundNum, 1);
    pass(3);
    EXPECT_EQ(seen(), "cinema 1; ");
}

TEST_F(Events, FollowAnEarlierOneAlsoInAContinuedBattle)
{
    EventRecord first = event(gameEventTrigger_type_roundNum, {}), next = event(gameEventTrigger_type_previouActive, {cinema(1)});
    EventRecord other = event(gameEventTrigger_type_roundNum, {}), lost = event(gameEventTrigger_type_previouActive, {cinema(2)});
    first.mIdx = 7, next.mPreviouId = 7, next.mTurnNum = 3;
    other.mIdx = 8, lost.mPreviouId = 8;
    first.m_groupIdx = other.m_groupIdx = 1;
    init({next, first, other, lost});
    EXPECT_FALSE(GameEventManager::triggerEvent(gameEventTrigger_type_previouActive));
    GameEventManager::triggerEvent(gameEventTrigger_type_roundNum, 4);
    EXPECT_FALSE(GameEventManager::triggerEvent(gameEventTrigger_type_previouActive));
    GameEventManager::init(battle.board, GameEventManager::records(), GameEventManager::happened());
    EXPECT_FALSE(GameEventManager::triggerEvent(gameEventTrigger_type_roundNum, 5));
    EXPECT_FALSE(GameEventManager::triggerEvent(gameEventTrigger_type_previouActive));
    EXPECT_TRUE(GameEventManager::triggerEvent(gameEventTrigger_type_previouActive));
    EXPECT_EQ(seen(), "cinema 1; ") << "nothing follows what another event has made impossible";
}

TEST_F(Events, ThatAreOverAreKnownFromOlderRecordsToo)
{
    MissionFile file;
    file.events.resize(2);
    file.events[0].mIdx = 7, file.events[0].m_isTrigger = true;
    engine::Bytes bytes = file.write();
    bytes.resize(bytes.size() - 4 * sizeof(int)); // they end before the list, which is empty here, the next one, and the commander's order
    EXPECT_EQ(MissionFile::read(bytes).mTriggeredEvent, std::vector{7});
}

TEST_F(Events, AreOverWithTheBattle)
{
    init({event(gameEventTrigger_type_roundNum, {cinema(1)})});
    battle.board.setGameState(gameState_over);
    EXPECT_FALSE(GameEventManager::triggerEvent(gameEventTrigger_type_roundNum, 1));
}

TEST_F(Events, CallOthersBeforeTheVictoryIsTested)
{
    GameEventRecord reserve;
    reserve.m_eventType = GameEvent::GameEventType_AddTroop;
    reserve.m_piecesIdx = 504, reserve.m_CountryIdx = 4, reserve.mTargetTileId = 6, reserve.m_piecesLv = 2;
    EventRecord last = event(gameEventTrigger_type_EnemyDie, {cinema(1), reserve});
    last.targets = {battle.at(2005)->GUID()};
    battle.start();
    init({last});
    battle.at(2004)->excuteDamage(1000, {}, false);
    battle.at(2005)->excuteDamage(1000, {}, false);
    EXPECT_FALSE(battle.board.isDecided());
    pass(1.5);
    EXPECT_FALSE(battle.board.isDecided()) << "the reserve has come";
    EXPECT_EQ(battle.at(6)->Rank(), 2);
    battle.at(6)->excuteDamage(1000, {}, false);
    EXPECT_EQ(battle.board.mWon, true);
}
