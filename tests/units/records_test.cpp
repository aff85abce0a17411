#include "ai/product_ai.h"
#include "board/small_battle.h"
#include "foundation/record_stream.h"
#include "profile/player_data.h"

#include <gtest/gtest.h>

namespace {
// What a mission's record would hold of the whole battle.
std::string written(const std::vector<MissionPiece>& pieces)
{
    ByteWriter out;
    for (const MissionPiece& p : pieces) RecordWriter{out}(p.piece.data.mPiecesIdx, p.piece, p.layer);
    const Bytes bytes = out.take();
    return {bytes.begin(), bytes.end()};
}

TEST(Records, ABattleComesBackAsItWas)
{
    std::vector<MissionPiece> saved;
    {
        SmallBattle b(5, 2, {{1003, 0, 0}, {104, 0, 0}, {112, 0, 1}, {1011, 0, 2}, {1015, 1, 3}, {118, 0, 4}, {204, 1, 1000}});
        const Unit builder = b.at(1), site = b.at(2), ship = b.at(4);
        builder->mBuildData = site->mBuildData = PiecesLogic::mBuildList.emplace_back(
            std::make_shared<BuildData>(BuildData{builder->GUID(), builder->GUID(), 1, site->GUID(), 2, 1, 3}));
        PiecesLogic& cargo = b.place({102, 0, 1001});
        b.tile(1001)->mObjPiece = nullptr;
        cargo.setCurBoardTileLogic({});
        ship->Zhuangzai(cargo);
        b.at(0)->mPiecesData.m_shiqi = 33;
        b.at(0)->mDieNum = 1;
        b.tile(0)->mObjPiece2->node().add<ProductAI>().mRecord.mRoundDelta = 5;
        saved = PieceManager::mInstance->saveToBuffer();
        PiecesLogic::mBuildList.clear();
    }
    SmallBattle b(5, 2, {});
    b.board.mCountries = {0, 1}, b.board.mCountrySide = {0, 1}, b.board.m_CurrentPlayerCountry = 0;
    PiecesLogic::m_maxpGuid = 1;
    PieceManager::mInstance->loadFromBuffer(saved);
    PieceManager::mInstance->begin();
    EXPECT_TRUE(written(PieceManager::mInstance->saveToBuffer()) == written(saved));

    EXPECT_EQ(b.at(0)->getShiqi(), 33);
    EXPECT_EQ(b.tile(0)->mObjPiece2->node().the<ProductAI>().mRecord.mRoundDelta, 5);
    EXPECT_EQ(b.at(1)->mBuildData, b.at(2)->mBuildData);
    EXPECT_EQ(PiecesLogic::mBuildList.size(), 1u);
    EXPECT_EQ(b.board.curPlayerUnitNum, 3) << "the sappers at work too, and nobody aboard";
    ASSERT_EQ(b.at(4)->getCurZhuangzaiNum(), 1);
    EXPECT_FALSE(b.at(4)->m_zhuangzai[0]->node().shown());
    EXPECT_TRUE(b.tile(3)->mObjPiece3);
    EXPECT_GT(PiecesLogic::m_maxpGuid, b.at(4)->m_zhuangzai[0]->GUID());
    PiecesLogic::mBuildList.clear();

    for (const int nowhere : {7007, -1, -1001}) {
        saved[0].piece.data.mTileId = nowhere;
        EXPECT_THROW(PieceManager::mInstance->loadFromBuffer(saved), BadBytes) << nowhere;
    }
    saved[0].piece.data.mTileId = 0;
    saved[0].piece.data.m_guid = std::numeric_limits<int>::max(); // no other could follow it
    EXPECT_THROW(PieceManager::mInstance->loadFromBuffer(saved), BadBytes);
}

TEST(Records, WhoWasPromotedMeanwhileLeadsBetter)
{
    constexpr int ney = 5;
    loadCatalogue();
    PlayerData::addGeneral(ney);
    std::vector<MissionPiece> saved;
    {
        SmallBattle b(5, 1, {{104, 0, 0}, {104, 0, 1}, {204, 1, 2}});
        b.at(0)->addGeneral(ney);
        b.at(2)->mPiecesData.m_GeneralId = ney; // the enemy has one of the same name
        saved = PieceManager::mInstance->saveToBuffer();
    }
    PlayerData::getGeneralById(ney)->Level = 4;
    SmallBattle b(5, 1, {});
    b.board.mCountries = {0, 1}, b.board.mCountrySide = {0, 1}, b.board.m_CurrentPlayerCountry = 0;
    PieceManager::mInstance->loadFromBuffer(saved);
    PieceManager::mInstance->begin();
    EXPECT_EQ(b.at(0)->GeneralLevel(), 4);
    EXPECT_EQ(b.at(2)->GeneralLevel(), 0);
    PlayerData::resetToInitial();
}

TEST(Records, APieceCountsWhereItBelongs)
{
    SmallBattle b(5, 2, {{104, 0, 0}, {102, 0, 1}, {204, 1, 2}, {1011, 1, 3}, {1015, 0, 4}, {304, 2, 1000}}, {2});
    BoardLogic& board = b.board;
    EXPECT_EQ(board.m_curEnemyNum, 1);
    EXPECT_EQ(board.curPlayerUnitNum, 3) << "an ally's unit too, no mine";
    PieceManager::mInstance->onPiecesCountryChanged(*b.at(2), 1, 0);
    EXPECT_EQ(board.m_curEnemyNum, 0);
    EXPECT_EQ(board.curPlayerUnitNum, 4);
    EXPECT_EQ(b.at(2)->CountryCamp(), board.getPlayerCamp());
    EXPECT_EQ(PieceManager::mInstance->getPiecesByCountry(0).size(), 4u);
    EXPECT_EQ(PieceManager::mInstance->getPiecesByCountry(1).size(), 1u);
}
}
