#include "board/battle_purse.h"
#include "board/small_battle.h"
#include "units/science_manager.h"

#include <gtest/gtest.h>

namespace {
constexpr int general = 1, french = 104, hussars = 107, prussian = 204;
using State = GeneralManager::CommandSkillState;

// The player's commander, with a skill that only this test knows.
struct Command {
    explicit Command(MainSkillData skill)
    {
        loadCatalogue();
        PlayerData::resetToInitial();
        PlayerData::addGeneral(general);
        const int id = GameConfigData::mGeneralDatas.at(general)->skillidx[0];
        std::shared_ptr<BaseSkillData>& row = GameConfigData::m_skillData.at(id);
        skill.m_id = id;
        skill.m_maxLv = 5;
        before_ = std::exchange(row, std::make_shared<MainSkillData>(skill));
    }
    ~Command()
    {
        GameConfigData::m_skillData.at(before_->m_id) = before_;
        PlayerData::resetToInitial();
    }

private:
    std::shared_ptr<BaseSkillData> before_;
};

MainSkillData skillOf(attribute_type attribute, valueType type, skillTrigger trigger, BattleCamp camp, float value)
{
    MainSkillData s;
    s.m_retainRound = 2;
    s.m_attributs = {attribute};
    s.m_valueTypes = {type};
    s.m_triggers = {trigger};
    s.m_camps = {camp};
    s.m_baseValues = {value};
    s.m_coeValues = {0};
    return s;
}

TEST(Commander, HisSkillLastsItsRounds)
{
    struct {
        int useCondition;
        State after;
    } rows[] = {{0, State::CommandSkillState_ready}, {1, State::CommandSkillState_end}, {2, State::CommandSkillState_ready}};
    for (const auto& row : rows) {
        MainSkillData skill = skillOf(attribute_type_atk, valueType_pecent, skillTrigger_none, BattleCamp::Friend, .2f);
        skill.m_useCondition = row.useCondition;
        const Command command(skill);
        SmallBattle b(3, 1, {{french, 0, 0}, {prussian, 1, 2}});
        GeneralManager::activeCommanderSkill();
        EXPECT_EQ(GeneralManager::getState(), State::CommandSkillState_none) << "nobody commands";
        GeneralManager::setCommanderGeneral(general);
        const int before = b.at(0)->getAttack({});
        GeneralManager::activeCommanderSkill();
        EXPECT_EQ(b.at(0)->getAttack({}), int(1.2f * float(before)));
        GeneralManager::onTurnStart(1, false);
        GeneralManager::onTurnStart(0, true); // the battle was left and goes on
        EXPECT_EQ(GeneralManager::getTurnLeft(), 2);
        GeneralManager::onTurnStart(0, false);
        EXPECT_EQ(GeneralManager::getState(), State::CommandSkillState_active);
        GeneralManager::onTurnStart(0, false);
        EXPECT_EQ(GeneralManager::getState(), row.after);
        EXPECT_EQ(b.at(0)->getAttack({}), before);
    }
}

TEST(Commander, WhomHeHelpsAndWhomHeHurts)
{
    for (const BattleCamp camp : {BattleCamp::Friend, BattleCamp::Enemy}) {
        MainSkillData skill = skillOf(attribute_type_move, valueType_num, skillTrigger_none, camp, 15);
        skill.m_linkPieces = {pieces_type_qibing};
        const Command command(skill);
        SmallBattle b(5, 1, {{french, 0, 0}, {hussars, 0, 1}, {hussars, 1, 2}});
        const auto distances = [&] {
            return std::array{b.at(0)->getMoveDistance(), b.at(1)->getMoveDistance(), b.at(2)->getMoveDistance()};
        };
        const auto before = distances();
        GeneralManager::setCommanderGeneral(general);
        EXPECT_EQ(distances(), before);
        GeneralManager::activeCommanderSkill();
        const bool helps = camp == BattleCamp::Friend;
        EXPECT_EQ(distances(), (std::array{before[0], before[1] + (helps ? 15 : 0), before[2] + (helps ? 0 : 15)}));
    }
}

TEST(Commander, StrikesTheWeakestAtTheEndOfTheTurn)
{
    MainSkillData skill = skillOf(attribute_type_Damage30, valueType_num, skillTrigger_endTurn, BattleCamp::Enemy, 1);
    skill.m_damage = 30;
    const Command command(skill);
    constexpr int ally = 2, enemy = 3;
    for (const bool allied : {false, true}) {
        std::vector<SmallBattle::Placed> units{{french, 0, 0}, {prussian, enemy, 1}, {prussian, enemy, 2}};
        if (allied) units.insert(units.begin() + 1, {prussian, ally, 1000}); // who acts before the enemy
        SmallBattle b(5, 2, units, {ally});
        b.start();
        b.at(2)->setHp(50);
        GeneralManager::setCommanderGeneral(general);
        GeneralManager::activeCommanderSkill();
        const float whole = b.at(1)->getCurHp();
        b.endTurn();
        EXPECT_EQ(b.at(2)->getCurHp(), 20) << allied;
        EXPECT_EQ(b.at(1)->getCurHp(), whole) << allied;
    }
}

TEST(Commander, WhatIsRaisedCostsLess)
{
    const Command command(skillOf(attribute_type_cityResource, valueType_pecent, skillTrigger_none, BattleCamp::Friend, -.15f));
    SmallBattle b(5, 1, {{french, 0, 0}, {prussian, 1, 4}});
    const PiecesConfig& type = GameConfigData::mPiecesConfig.at(hussars);
    const BattlePurse::Price full = BattlePurse::full(type);
    EXPECT_EQ(BattlePurse::price(type, b.at(0).get()), full);
    GeneralManager::setCommanderGeneral(general);
    GeneralManager::activeCommanderSkill();
    const BattlePurse::Price price = BattlePurse::price(type, b.at(0).get());
    for (std::size_t i = 0; i < full.size(); ++i) EXPECT_EQ(price[i], int(.85f * float(full[i]))) << i;
    EXPECT_EQ(BattlePurse::full(type), full) << "as it is shown";

    for (std::size_t i = 0; i < price.size(); ++i) b.board.addMaterial(materials(i), price[i]);
    EXPECT_FALSE(BattlePurse::lacking(b.board, price));
    EXPECT_EQ(BattlePurse::lacking(b.board, full), materials_qian);
    BattlePurse::pay(b.board, price);
    EXPECT_EQ(b.board.getMaterialNum(materials_steel), 0);
}

TEST(Commander, NewUnitsMayActAtOnce)
{
    struct {
        attribute_type order;
        bool moves, attacks;
    } const rows[] = {
        {attribute_type_moveAngin, true, false}, {attribute_type_AttackAngin, false, true}, {attribute_type_ActionAngin, true, true}};
    for (const auto& row : rows) {
        const Command command(skillOf(row.order, valueType_num, skillTrigger_onProduct, BattleCamp::Friend, 1));
        SmallBattle b(5, 1, {{french, 0, 0}, {prussian, 1, 4}});
        GeneralManager::setCommanderGeneral(general);
        for (const bool active : {false, true}) {
            if (active) GeneralManager::activeCommanderSkill();
            const Unit unit = b.board.BuildPieces(french, 0, b.tile(active ? 1 : 2), false);
            EXPECT_EQ(std::pair(!unit->IsMoved(), !unit->IsAttack()), std::pair(active && row.moves, active && row.attacks)) << row.order;
        }
        const CommanderRecord record = GeneralManager::onSaveToFile();
        GeneralManager::init(b.board);
        GeneralManager::onLoadToFile(record);
        EXPECT_EQ(GeneralManager::getState(), State::CommandSkillState_active);
        EXPECT_EQ(GeneralManager::getCommanderGeneralId(), general);
    }
}

TEST(Commander, ASavedMissionKeepsItsOrder)
{
    loadCatalogue();
    PlayerData::resetToInitial();
    PlayerData::addGeneral(CustomGeneral::id);
    const auto own = std::dynamic_pointer_cast<CustomGeneral>(PlayerData::getGeneralById(CustomGeneral::id));
    const auto& choice = GameConfigData::mGeneralDatas.at(CustomGeneral::id)->mMianSkillIdx;
    own->setMainSkill(choice[0]);
    own->setSkillLevel(0, 2);
    SmallBattle b(3, 1, {{french, 0, 0}, {prussian, 1, 2}});
    GeneralManager::setCommanderGeneral(CustomGeneral::id);
    const CommanderRecord record = GeneralManager::onSaveToFile();
    const OrderRecord order = GeneralManager::order();
    EXPECT_EQ(std::pair(order.skill, order.level), std::pair(choice[0], 2));

    own->setMainSkill(choice[1]);
    GeneralManager::init(b.board);
    GeneralManager::onLoadToFile(record, order);
    EXPECT_EQ(GeneralManager::commandersSkill()->m_id, choice[0]);
    EXPECT_EQ(GeneralManager::order().level, 2);
    own->setMainSkill(choice[0]);
    own->setSkillLevel(0, 3);
    own->setMainSkill(choice[1]);
    GeneralManager::init(b.board);
    GeneralManager::onLoadToFile(record, order);
    EXPECT_EQ(GeneralManager::order().level, 3) << "trained since then";
    GeneralManager::init(b.board);
    GeneralManager::onLoadToFile(record);
    EXPECT_EQ(GeneralManager::commandersSkill()->m_id, choice[1]) << "older records leave it to the roster";
    PlayerData::resetToInitial();
}

TEST(Commander, BadGroundDoesHisTroopsNoHarm)
{
    const Command command(skillOf(attribute_type_dxjc_clearHarmful, valueType_num, skillTrigger_none, BattleCamp::Friend, 1));
    SmallBattle b(3, 1, {{french, 0, 0}, {prussian, 1, 2}});
    GeneralManager::setCommanderGeneral(general);
    EXPECT_EQ(GeneralManager::getSkillTerrainMole(*b.at(0), -.2f, true), -.2f);
    GeneralManager::activeCommanderSkill();
    for (const auto& [ground, left] : {std::pair{-.2f, 0.f}, {.2f, .2f}})
        EXPECT_EQ(GeneralManager::getSkillTerrainMole(*b.at(0), ground, true), left);
    EXPECT_EQ(GeneralManager::getSkillTerrainMole(*b.at(2), -.2f, true), -.2f) << "an enemy";
}

TEST(Research, HelpsTheSideThatKnowsIt)
{
    loadCatalogue();
    PlayerData::resetToInitial();
    constexpr int cadence = 1, ramrod = 4; // strength and attack of line infantry, in percent
    const auto percent = [](int technology) { return GameConfigData::mScienceData.at(technology).m_Value * 100; };
    PlayerData::addScienceByCountry(cadence, CountryType::type_France);
    SmallBattle b(7, 1, {{french, 0, 0}, {prussian, 1, 1}, {102, 0, 2}}, {}, {.mission = {.campaign = CampType::type_France}});
    b.board.m_enemyTech = {ramrod};
    for (const int turn : {0, 1}) {
        b.board.m_trunData.m_curRoundCountry = turn;
        EXPECT_FLOAT_EQ(ScienceManager::checkBaseScience(*b.at(0), attribute_type_hp, 100), percent(cadence)) << "whoever's turn it is";
        EXPECT_EQ(ScienceManager::checkBaseScience(*b.at(0), attribute_type_atk, 100), 0);
        EXPECT_FLOAT_EQ(ScienceManager::checkBaseScience(*b.at(1), attribute_type_atk, 100), percent(ramrod));
        EXPECT_EQ(ScienceManager::checkBaseScience(*b.at(2), attribute_type_hp, 100), 0) << "light infantry has its own";
    }
    b.board.mBattle.city.emplace();
    EXPECT_EQ(ScienceManager::checkBaseScience(*b.at(0), attribute_type_hp, 100), 0);
    PlayerData::resetToInitial();
}
}
