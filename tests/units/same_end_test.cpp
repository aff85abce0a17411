#include "board/small_battle.h"
#include "foundation/record_stream.h"

#include <gtest/gtest.h>

namespace {
Unit nearestEnemy(const PiecesLogic& unit)
{
    const Units enemies = PieceManager::mInstance->getPieceDatasByMismatchCamp(unit.CountryCamp());
    const auto nearest = std::ranges::min_element(
        enemies, {}, [&](const Unit& e) { return BoardLogic::getDistanceByTile(*e->mBoardTileLogic, *unit.mBoardTileLogic); });
    return nearest == enemies.end() ? Unit() : *nearest;
}

Steps actOnce(Handle<BoardLogic> board, Unit unit)
{
    const Unit enemy = nearestEnemy(*unit);
    if (!enemy) co_return;
    const Tile there = enemy->mBoardTileLogic;
    if (BoardLogic::getDistanceByTile(*there, *unit->mBoardTileLogic) > unit->getAttackDistance() && !unit->canMoveTo({}) &&
        !unit->moveAblePath.empty()) {
        unit->mDecisionMoveTarget =
            *std::ranges::min_element(unit->moveAblePath, {}, [&](const Tile& t) { return BoardLogic::getDistanceByTile(*t, *there); });
        co_await board->move(unit);
    }
    if (!stands(unit)) co_return;
    unit->getAttackAbleList(unit->mBoardTileLogic, false);
    if (!unit->IsAttack() && !unit->attackAbleTile.empty()) co_await board->attack(unit, unit->attackAbleTile.front(), false);
}

// Both sides march upon one another until the rounds are over.
Steps war(Handle<BoardLogic> board, std::shared_ptr<bool> over)
{
    for (board->m_trunData.m_RoundCount = 1; board->RoundCount() <= 8; ++board->m_trunData.m_RoundCount)
        for (const int country : {0, 1}) {
            board->m_trunData.m_curRoundCountry = country;
            for (const Unit& u : Units(PieceManager::mInstance->getPiecesByCountry(country))) u->newTurnStart(country);
            for (Unit u : Units(PieceManager::mInstance->getPiecesByCountry(country)))
                if (stands(u)) co_await actOnce(board, u);
            for (const Unit& u : Units(PieceManager::mInstance->getPiecesByCountry(country))) u->onTurnEnd(country);
        }
    *over = true;
}

struct End {
    std::string record;
    std::size_t left = 0;
    int frames = 0;
};

End fight(std::uint64_t seed, bool seen, int skippedFrom = -1)
{
    std::vector<SmallBattle::Placed> units;
    for (int i = 0; i < 8; ++i) {
        units.push_back({std::array{104, 105, 107, 110, 113, 115, 106, 102}[std::size_t(i)], 0, 1000 + i});
        units.push_back({std::array{204, 205, 208, 211, 212, 213, 206, 202}[std::size_t(i)], 1, 7000 + i});
    }
    PiecesLogic::m_maxpGuid = 1;
    SmallBattle b(10, 9, units);
    b.board.mRandom.seed(seed);
    b.board.m_trunData.mIsAiControl = true;
    AILogic::s_instance = b.board.node().the<AILogic>();
    if (seen) b.board.mView = std::make_shared<SlowView>();
    const auto over = std::make_shared<bool>(false);
    b.board.run(war(b.board, over));
    End end;
    for (; !*over && end.frames < 100000; ++end.frames) {
        if (end.frames == skippedFrom) AILogic::s_instance->m_skipAIEft = true;
        World::frame(.05);
    }
    EXPECT_TRUE(*over);
    ByteWriter out;
    for (const MissionPiece& p : PieceManager::mInstance->saveToBuffer()) RecordWriter{out}(p.piece, p.layer), ++end.left;
    const Bytes bytes = out.take();
    end.record = {bytes.begin(), bytes.end()};
    return end;
}

TEST(SameEnd, ShownSkippedAndSilent)
{
    for (const std::uint64_t seed : {1u, 2u, 3u}) {
        const End silent = fight(seed, false), shown = fight(seed, true), skipped = fight(seed, true, shown.frames / 2);
        EXPECT_EQ(silent.frames, 0) << "silent steps take no frame";
        EXPECT_GT(shown.frames, 100);
        EXPECT_LT(skipped.frames, shown.frames * 2 / 3);
        EXPECT_LT(silent.left, 14u) << "some have fallen";
        EXPECT_TRUE(silent.record == shown.record) << "seed " << seed;
        EXPECT_TRUE(silent.record == skipped.record) << "seed " << seed;
    }
    EXPECT_FALSE(fight(1, false).record == fight(2, false).record);
}
}
