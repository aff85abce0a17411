// Battles out of files, as the loading screen starts them.
#include "board/battle_start.h"
#include "folders.h"
#include "foundation/file_utils.h"
#include "small_battle.h"

#include <gtest/gtest.h>

namespace {
class Start : public testing::Test {
protected:
    Start()
    {
        loadCatalogue();
        PlayerData::resetToInitial();
        BoardLogic::bare = true;
        Resources::mount(PACKAGE_FOLDER);
        Node::make("AIDatas").add<AIDatas>();
    }
    ~Start() override
    {
        PieceManager::Destory();
        World::clear();
        Resources::unmountAll();
        PlayerData::resetToInitial();
        BoardLogic::bare = false;
    }

    static void enter(BoardLogic& board)
    {
        board.node().setShown(true);
        World::frame(.02);
    }
    static void letTurnPass(BoardLogic& board)
    {
        board.startAiControl();
        do board.setNextCountryTurn();
        while (board.isAiContral() && !board.isDecided());
    }

    Battle battle{.mission = {CampType::type_France, 0, game_DiffcultMode_easy}};
    const DataFolder data;
};
}

TEST_F(Start, AMissionSavesItselfAndGoesOn)
{
    const auto troop = PlayerData::addSpecialTroop(CountryType::type_France, "Old hands", 104, 1);
    battle.troops[0] = troop->m_idx;
    troop->setHpPercent(.5f);
    BoardLogic* board = &BattleStart::make(battle);
    EXPECT_EQ(board->CurrentGameState(), gameState_loadPieces) << "it waits for its scene";
    enter(*board);
    EXPECT_EQ(board->CurrentGameState(), gameState_runing);
    EXPECT_TRUE(board->troopTmpDic.contains(troop->m_idx)) << "who was not placed takes a free tile";
    const auto& ours = PieceManager::mInstance->getPiecesByCountry(board->m_CurrentPlayerCountry);
    const Unit there = *std::ranges::find(ours, troop->m_idx, [](const Unit& u) { return u->TroopId(); });
    EXPECT_FLOAT_EQ(there->getCurHp(), there->getMaxHp() / 2) << "with its old wounds";
    EXPECT_FALSE(PlayerData::isTroopUsed(troop->m_idx));
    EXPECT_FALSE(FileUtils::fileExists(battle.mission.record())) << "not in the first round";
    const auto strike = [&](Unit striker, float damage) {
        for (const auto& [country, units] : PieceManager::mInstance->mPieces)
            for (const Unit& u : units)
                if (u->CountryCamp() != striker->CountryCamp() && u->marches()) return void(u->excuteDamage(damage, striker, true));
    };
    strike(there, 20);
    const float attack = there->getAttack({});
    board->troopTmpDic.at(troop->m_idx).m_level += 5;
    EXPECT_EQ(there->getAttack({}), attack);
    board->setNextCountryTurn();
    EXPECT_GT(there->getAttack({}), attack) << "it strikes back with all that it has learnt";
    EXPECT_EQ(troop->getLevel(), 0) << "which may be forgotten";
    letTurnPass(*board);
    ASSERT_TRUE(FileUtils::fileExists(battle.mission.record()));
    EXPECT_TRUE(PlayerData::isTroopUsed(troop->m_idx));
    const int units = PieceManager::mInstance->getPiecesCount();
    EXPECT_EQ(troop->m_mainAtkDamage, 20);
    const auto kept = engine::readFile(data.profile);
    PlayerData::saveToFile();
    EXPECT_EQ(engine::readFile(data.profile), kept) << "with the record";

    strike(there, 7);
    const int experience = troop->getExp();
    board->troopTmpDic.at(troop->m_idx).m_exp += 50;
    there->excuteDamage(there->getMaxHp(), {}, false);
    board->setNextCountryTurn();
    EXPECT_EQ(std::tuple(troop->getExp(), troop->getHpPercent(), troop->m_mainAtkDamage), std::tuple(experience, .5f, 20))
        << "it may be fought again";
    destroyNow(board->node());
    troop->setExp(1000); // saved later than the record
    PlayerData::m_playTime = 0;
    battle.goesOn = true;
    board = &BattleStart::make(battle);
    enter(*board);
    EXPECT_EQ(board->RoundCount(), 2);
    EXPECT_EQ(troop->getExp(), experience);
    EXPECT_EQ(PieceManager::mInstance->getPiecesCount(), units);
    EXPECT_FALSE(board->continues()) << "the banner has been closed";
    letTurnPass(*board);
    EXPECT_EQ(board->RoundCount(), 3);
    strike(*std::ranges::find(PieceManager::mInstance->getPiecesByCountry(board->m_CurrentPlayerCountry), troop->m_idx,
                              [](const Unit& u) { return u->TroopId(); }),
           5);
    board->troopTmpDic.at(troop->m_idx).m_hpPercent = 0;
    board->mRecord.deleteRecord();
    EXPECT_EQ(troop->m_mainAtkDamage, 25) << "also what the last round has seen";
    EXPECT_TRUE(troop->getIsNeedRecuit()) << "he fell in the last round";
    EXPECT_FALSE(FileUtils::fileExists(battle.mission.record()));
    EXPECT_FALSE(PlayerData::isTroopUsed(troop->m_idx));
}

TEST_F(Start, WhatIsBrokenIsToldByNameAndSetAside)
{
    const auto complaint = [this] {
        try {
            static_cast<void>(BattleStart::make(battle));
        } catch (const BadResource& error) {
            return std::string(error.what());
        }
        return std::string("nothing");
    };
    BoardLogic& board = BattleStart::make(battle);
    enter(board);
    letTurnPass(board);
    auto bytes = *engine::readFile(battle.mission.record());
    destroyNow(board.node());
    PlayerData::addUsedTroop(3, int(CountryType::type_France));

    MissionFile record = MissionFile::read(bytes);
    record.pieces.back().piece.data.mTileId = 90'090;
    const Bytes otherBoard = record.write();
    const Bytes cut(bytes.begin(), bytes.begin() + 900);
    for (const Bytes& broken : {otherBoard, cut, Bytes{}}) {
        engine::writeFile(battle.mission.record(), broken);
        battle.goesOn = true;
        EXPECT_NE(complaint().find("Level_0_0_game_DiffcultMode_easy"), std::string::npos);
        EXPECT_FALSE(FileUtils::fileExists(battle.mission.record()));
        EXPECT_FALSE(PlayerData::isTroopUsed(3));
    }
    EXPECT_FALSE(findNode("Level_0_0(Clone)"));
    battle.goesOn = false;
    enter(BattleStart::make(battle)); // anew

    engine::writeFile(battle.mission.record(), bytes);
    Resources::unmountAll();
    for (const bool goesOn : {false, true}) {
        battle.goesOn = goesOn;
        EXPECT_NE(complaint().find("Level_0_0"), std::string::npos) << "no files at all";
    }
    EXPECT_EQ(engine::readFile(battle.mission.record()), bytes);
}
