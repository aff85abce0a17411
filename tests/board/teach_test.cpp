#include "board/teach_manager.h"
#include "small_battle.h"

#include <gtest/gtest.h>

namespace {
TeachRecord step(teach_step kind, int target = 0, std::string tip = "")
{
    TeachRecord s;
    s.mStep = kind, s.mIntVa = target, s.mTips = std::move(tip);
    return s;
}

struct Board : BattleView { // whose texts wait for a tap
    std::string log;
    Signal tapped;
    Steps teachTip(std::string key, bool waits) override
    {
        if (!key.empty()) log += key + "; ";
        if (waits) co_await tapped;
    }
    Steps pause(double time) override { co_await seconds(time); }
    void teachHand(Tile at) override
    {
        if (at) log += fmt::format("hand {}; ", at->index());
    }
};

class Teaching : public testing::Test {
protected:
    SmallBattle battle{7, 5, {{104, 0, 2001}, {104, 0, 2002}, {504, 4, 2004}}};
    std::shared_ptr<Board> seen = std::make_shared<Board>();

    void SetUp() override
    {
        battle.board.mView = seen;
        battle.board.setGameState(gameState_runing);
        battle.board.mBattle.mission = {CampType::type_France, 0, game_DiffcultMode_easy};
        PlayerData::getOpenMode(CampType::type_France).assign(1, game_DiffcultMode_easy);
    }
    void TearDown() override { TeachManager::exitGame(); }
    void begin(std::vector<TeachRecord> steps)
    {
        TeachManager::init(battle.board, std::move(steps));
        TeachManager::start();
    }
    std::string log() { return std::exchange(seen->log, ""); }
    bool can(int tile) { return TeachManager::canSelectedTile(*battle.tile(tile)); }
};
}

TEST_F(Teaching, TakesOneThingAfterTheOther)
{
    TeachRecord choose = step(teach_selectTile, 2001, "choose");
    choose.mNextDelta = 1;
    begin({choose, step(teach_moveToTarget, 2003, "march"), step(teach_attackTarget, battle.at(2004)->GUID(), "attack"),
           step(teach_none, 0, "well done")});
    EXPECT_EQ(log(), "choose; hand 2001; ");
    EXPECT_TRUE(can(2001));
    EXPECT_FALSE(can(2002));
    TeachManager::onTileSelected(*battle.tile(2002));
    EXPECT_EQ(TeachManager::getCurrentStep(), teach_selectTile);

    TeachManager::onTileSelected(*battle.tile(2001));
    EXPECT_EQ(TeachManager::getCurrentStep(), teach_moveToTarget);
    EXPECT_FALSE(can(2003)) << "not before the pause is over";
    World::frame(1.1);
    EXPECT_EQ(log(), "march; hand 2003; ");
    EXPECT_TRUE(can(2003));

    PiecesLogic& unit = *battle.at(2001);
    TeachManager::onPiecesMoved(unit);
    EXPECT_EQ(TeachManager::getCurrentStep(), teach_moveToTarget) << "it moved elsewhere";
    unit.setCurBoardTileLogic(battle.tile(2003));
    TeachManager::onPiecesMoved(unit);
    EXPECT_EQ(log(), "attack; hand 2004; ");
    TeachManager::onAttackEvent(unit, battle.at(2004));
    EXPECT_EQ(log(), "well done; ");
    EXPECT_EQ(TeachManager::getCurrentStep(), teach_none);
    EXPECT_TRUE(can(2002)) << "a word keeps nobody from playing";
    seen->tapped.tell();
    World::frame(.1);
    EXPECT_TRUE(can(2001));
}

TEST_F(Teaching, PassesOverWhatIsGone)
{
    battle.at(2004)->mState = pieces_state::die;
    begin({step(teach_selectTile, 99000), step(teach_attackTarget, battle.at(2004)->GUID()), step(teach_attackTarget, 12345),
           step(teach_selectCMD), step(teach_showCinema, -5), step(teach_step(77)), step(teach_none),
           step(teach_selectTile, 2002, "here")});
    EXPECT_EQ(log(), "here; hand 2002; ");
}

TEST_F(Teaching, EndsWithTheTurnWhateverStillWaits)
{
    begin({step(teach_none, 0, "well done"), step(teach_selectTile, 2001, "choose")});
    TeachManager::onTurnEnd();
    World::frame(.1);
    EXPECT_EQ(log(), "well done; ");
    EXPECT_TRUE(can(2002));
}

TEST_F(Teaching, IsForTheNewestDifficulty)
{
    PlayerData::getOpenMode(CampType::type_France).at(0) = game_DiffcultMode_normal;
    begin({step(teach_selectTile, 2001, "choose")});
    EXPECT_EQ(log(), "");
    EXPECT_TRUE(can(2002));
    battle.board.mBattle.mission.difficulty = game_DiffcultMode_normal;
    TeachManager::start();
    EXPECT_EQ(log(), "choose; hand 2001; ");
}
