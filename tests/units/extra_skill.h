#pragma once
// A skill that only a test knows, in place of those of one unit type; a second one joins it.
#include "profile/player_files.h"

class ExtraSkill {
public:
    static constexpr int id = 999'999;

    ExtraSkill(int unitType, PassiveSkillData skill) :
        type_((loadCatalogue(), GameConfigData::mPiecesConfig.at(unitType))), before_(type_.skillIdxs)
    {
        skill.m_id = id + count_++;
        skill.m_maxLv = 5;
        GameConfigData::m_skillData[skill.m_id] = std::make_shared<PassiveSkillData>(skill);
        if (before_.empty() || before_.back() < id) type_.skillIdxs.clear();
        type_.skillIdxs.push_back(skill.m_id);
    }
    ~ExtraSkill()
    {
        type_.skillIdxs = before_;
        GameConfigData::m_skillData.erase(id + --count_);
    }
    ExtraSkill(const ExtraSkill&) = delete;

private:
    static inline int count_ = 0;
    PiecesConfig& type_;
    std::vector<int> before_;
};

// All of its triggers must hold.
[[nodiscard]] inline PassiveSkillData skillOf(attribute_type attribute, valueType type, float value, BattleCamp camp = BattleCamp::MySelf,
                                              std::vector<skillTrigger> triggers = {skillTrigger_none}, std::vector<float> limits = {0})
{
    PassiveSkillData s;
    s.m_attribute = attribute;
    s.m_valueType = type;
    s.m_baseVal = value;
    s.m_affectCamp = camp;
    s.mTriggers = std::move(triggers);
    s.mTriggerValues = std::move(limits);
    s.mtriggerType = 1;
    return s;
}
