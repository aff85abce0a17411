// Turns and battles that the computer plays, for both sides.
#include "board/small_battle.h"
#include "foundation/record_stream.h"

#include <gtest/gtest.h>

namespace {
constexpr int france = 0, austria = 4;

// Both armies are alike, with a town behind each.
std::vector<SmallBattle::Placed> armies()
{
    constexpr int town = 1003, line = 104, grenadiers = 105, hussars = 107, cannon = 115, skirmishers = 102;
    std::vector<SmallBattle::Placed> units{{town, france, 3000}, {town, austria, 3012}};
    int row = 1;
    for (const int type : {line, line, grenadiers, hussars, cannon, skirmishers}) {
        units.push_back({type, france, row * 1000 + 1});
        units.push_back({type, austria, row * 1000 + 11});
        ++row;
    }
    return units;
}

struct War {
    explicit War(std::uint64_t seed, const std::shared_ptr<BattleView>& view = {}) : battle((PiecesLogic::m_maxpGuid = 1, 14), 8, armies())
    {
        for (const Unit& u : PieceManager::mInstance->getPiecesByCountry(france)) u->mPiecesData.m_isPlayerAi = true;
        battle.start();
        board.mRandom.seed(seed);
        board.mView = view;
    }
    void frame()
    {
        if (!board.isAiContral()) board.startAiControl();
        SmallBattle::frame();
        ++frames;
    }
    void play(int rounds)
    {
        while (!board.isDecided() && board.RoundCount() <= rounds && frames < 100000) frame();
    }
    [[nodiscard]] std::string record() const
    {
        ByteWriter out;
        for (const MissionPiece& p : PieceManager::mInstance->saveToBuffer()) RecordWriter{out}(p.piece, p.layer);
        const Bytes bytes = out.take();
        return {bytes.begin(), bytes.end()};
    }
    SmallBattle battle;
    BoardLogic& board = battle.board;
    int frames = 0;
};
}

TEST(Computer, FightsToTheEndAndEachUnitActsOnceInATurn)
{
    War war(2); // neither guns nor badly hurt units are left alone with a town, which they can't take
    std::set<std::array<int, 3>> deeds;
    int doubles = 0, blows = 0;
    AILogic::s_instance->mDeeds.add([&](const AILogic::Deed& d) {
        doubles += !deeds.insert({war.board.RoundCount(), war.board.CurRoundCountry(), d.guid}).second;
        blows += d.blows;
    });
    war.play(60);
    EXPECT_TRUE(war.board.isDecided()) << "round " << war.board.RoundCount();
    EXPECT_EQ(doubles, 0);
    EXPECT_GT(blows, 12);
    EXPECT_GT(deeds.size(), 30);
}

TEST(Computer, BeginsWithTheOrderThatIsWorthMost)
{
    constexpr int line = 104, austrianLine = 504;
    SmallBattle battle(12, 3, {{line, france, 1001}, {line, france, 2000}, {austrianLine, austria, 1010}, {austrianLine, austria, 1002}});
    battle.start();
    battle.at(1001)->setHp(1);
    const int near = battle.at(1002)->GUID();
    std::vector<int> acted;
    AILogic::s_instance->mDeeds.add([&](const AILogic::Deed& d) { acted.push_back(d.guid); });
    battle.board.startAiControl();
    for (int frame = 0; frame < 100 && acted.size() < 2; ++frame) SmallBattle::frame();
    ASSERT_EQ(acted.size(), 2u);
    EXPECT_EQ(acted[0], near) << "who can destroy somebody";
}

TEST(Computer, PlaysAlikeWhetherWatchedSkippedOrNot)
{
    for (const std::uint64_t seed : {1u, 2u}) {
        War silent(seed);
        silent.play(5);
        const std::string end = silent.record();
        const int quick = silent.frames;
        {
            War watched(seed, std::make_shared<SlowView>());
            watched.play(5);
            EXPECT_TRUE(watched.record() == end) << "watched, seed " << seed;
            EXPECT_GT(watched.frames, quick * 50);
        }
        War skipped(seed, std::make_shared<SlowView>());
        while (skipped.board.RoundCount() < 3) skipped.frame();
        while (!AILogic::getCurrentActivePieces()) skipped.frame();
        AILogic::s_instance->m_skipAIEftRecode = true; // as the button does while somebody acts
        const int before = skipped.frames;
        while (skipped.board.RoundCount() < 4) skipped.frame();
        EXPECT_LT(skipped.frames - before, 300) << "only who acted is still shown";
        skipped.play(5);
        EXPECT_TRUE(skipped.record() == end) << "skipped, seed " << seed;
    }
}

TEST(Computer, DoesNoMoreOnceItsMarchHasDecidedTheBattle)
{
    constexpr int town = 1003, line = 104, austrianLine = 504;
    SmallBattle battle(9, 3, {{line, france, 1001}, {town, france, 1002}, {austrianLine, austria, 1003}});
    battle.board.mGoals.m_GameTask = {{BoardTask::GameMianTask_protectedTargets, -1, {battle.at(1002)}, {}}};
    battle.start();
    battle.at(1002)->setHp(0);
    battle.board.mView = std::make_shared<SlowView>();
    battle.board.startAiControl();
    for (int frame = 0; frame < 1000 && !battle.board.isDecided(); ++frame) SmallBattle::frame();
    ASSERT_TRUE(battle.board.isDecided());
    SmallBattle::frame();
    EXPECT_FALSE(AILogic::getCurrentActivePieces()) << "it still waits for its blow";
}

TEST(Computer, EndsWithItsBoard)
{
    War war(1, std::make_shared<SlowView>());
    while (!AILogic::getCurrentActivePieces()) war.frame();
    destroy(war.board.node());
    for (int i = 0; i < 200; ++i) SmallBattle::frame();
    EXPECT_FALSE(AILogic::s_instance);
    EXPECT_FALSE(AILogic::getCurrentActivePieces());
}
