#pragma once
// Generals and skills.
#include "data/kinds.h"

#include <array>
#include <string>
#include <vector>

namespace zem::Common {

struct BaseSkillData {
    virtual ~BaseSkillData() = default;
    [[nodiscard]] virtual std::string getDescrib(int /*level*/) const { return {}; } // with the value at that level
    [[nodiscard]] virtual std::string getTerms() const { return {}; }                // price and time, where it has them
    [[nodiscard]] std::string getDescribAndTerms(int level) const;

    int m_id = 0;
    std::string m_name, m_icon;
    std::string m_des;                     // "%A" stands for the value
    std::vector<pieces_type> m_linkPieces; // whom it serves; empty: everybody
    int m_maxLv = 0, m_basePrice = 0;
};

// A skill that always works, or whenever something happens.
struct PassiveSkillData : BaseSkillData {
    [[nodiscard]] std::string getDescrib(int level) const override;

    int m_effectid = 0;                  // of several skills with one effect only the strongest counts
    int m_rate = 0;                      // chance in percent that a trainer passes it on
    float m_baseVal = 0, m_valueCoe = 0; // at level 0, and what each level adds; fractions for a percentage
    attribute_type m_attribute = attribute_type_hp;
    valueType m_valueType = valueType_num;
    int m_range = 0; // tiles around; 0: the unit itself
    BattleCamp m_affectCamp = BattleCamp::Friend;
    std::vector<skillTrigger> mTriggers; // empty: always
    std::vector<float> mTriggerValues;   // one for each trigger
    int mtriggerType = 0;                // not 0: all triggers must hold
    int m_instead = -1;                  // the skill that a troop learns whose type can do this from birth
};

// What a commander does once in a while, for a few rounds. The lists have one entry for each effect.
struct MainSkillData : BaseSkillData {
    [[nodiscard]] std::string getDescrib(int level) const override;
    [[nodiscard]] std::string getTerms() const override;
    [[nodiscard]] bool costsHonour() const { return m_useCondition == 2; }

    int m_retainRound = 0, m_useCondition = 0, m_cost = 0;
    float m_damage = 0; // what attribute_type_Damage30 does to each enemy
    std::vector<skillTrigger> m_triggers;
    std::vector<attribute_type> m_attributs;
    std::vector<valueType> m_valueTypes;
    std::vector<BattleCamp> m_camps;
    std::vector<float> m_baseValues, m_coeValues;
};

enum GeneralBuyType : int { canNotBuy, canBuy, buyFromActivity };

struct GeneralData {
    virtual ~GeneralData() = default;
    // Abilities: 0 infantry, 1 cavalry, 2 artillery, 3 ships, 4 morale.
    [[nodiscard]] int getStarNum(int abilityIdx, int level) const;
    [[nodiscard]] float getCoeByPieceType(pieces_type type, int level) const; // for attack and defence of such a unit
    [[nodiscard]] float getMoraleCoe(int level) const;
    [[nodiscard]] float getMoveCoe(int /*level*/) const { return 0; }

    int m_idx = 0;
    std::string m_name, m_describ, m_icon, battleModeIcon, m_flag;
    int m_faceTo = 0; // 1: the portrait looks to the other side
    std::array<int, 5> m_Ability{};
    std::array<std::vector<int>, 5> m_Ability_coe; // levels that bring one more star
    std::vector<int> mSkillNumCoe;                 // levels that bring the player's own general one more skill
    int Price = 0, upgradePrice = 0, TrainPrice = 0;
    int m_maxjunxian = 0;           // highest level
    std::vector<int> mMianSkillIdx; // commander's skills to choose from; empty without a choice
    std::array<int, 5> skillidx{};  // the commander's skill, then four passive ones; -1 for none
    int m_skillNumMax = 0;
    GeneralBuyType m_canBuy = canNotBuy;
    int m_countryId = 0;
    int m_giftIdx = 0;                // the pack that brings him; negative for none
    std::vector<CampType> m_campType; // campaigns that show him
};

// A general for hire on the strategic map. All ids above 10000 are such.
struct RandomGeneralData : GeneralData {
    int weight = 0;
    std::string Cost; // three numbers between commas
    int randomPoolId = 0;
};

}
