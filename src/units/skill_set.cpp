#include "units/skill_set.h"

#include "profile/player_data.h"
#include "units/pieces_logic.h"

void SkillGroup::add(std::vector<UnitSkill>& list, const UnitSkill& skill)
{
    list.push_back(skill);
    const auto attribute = std::size_t(skill.data->m_attribute);
    if (attribute < attributes.size()) attributes.set(attribute);
}

const SkillGroup& SkillSet::of(const PiecesLogic& unit, bool area)
{
    const PiecesData& d = unit.mPiecesData;
    const Source now{d.mPiecesIdx, d.m_GeneralId, d.m_GeneralLevl, d.m_troopId, d.countryIdx, d.m_isPlayerAi};
    if (source_ != now) {
        collect(unit);
        source_ = now;
    }
    return area ? area_ : holder_;
}

void SkillSet::collect(const PiecesLogic& unit)
{
    holder_ = area_ = {};
    if (const auto* data = GameConfigData::mGeneralDatas.find(unit.GeneralIdx())) {
        const auto mine = unit.IsAi() ? nullptr : PlayerData::getGeneralById(unit.GeneralIdx());
        for (int slot = 1; slot < ConstantData::m_maxSkillNum; ++slot)
            if (mine)
                add(mine->getSkillIdxBySortIdx(slot), mine->getSkillLevelBySortIdx(slot), &SkillGroup::general);
            else
                add((*data)->skillidx[std::size_t(slot)], unit.GeneralLevel(), &SkillGroup::general);
    }
    const std::vector<int>& ofType = unit.ConfigData().skillIdxs;
    if (ofType.empty()) return; // its troop's skills build on those of its type
    for (const int id : ofType) add(id, 0, &SkillGroup::own);
    if (SpecialTroop* troop = unit.getTroopData())
        for (const int id : troop->getExtraSkillId()) add(id, 0, &SkillGroup::own);
}

void SkillSet::add(int skillId, int level, std::vector<UnitSkill> SkillGroup::*list)
{
    if (skillId < 0) return;
    const auto* found = GameConfigData::m_skillData.find(skillId);
    const auto* skill = found ? dynamic_cast<const PassiveSkillData*>(found->get()) : nullptr;
    if (!skill) throw std::out_of_range(fmt::format("{} is no passive skill", skillId));
    SkillGroup& group = skill->m_range > 0 && skill->m_affectCamp != BattleCamp::MySelf ? area_ : holder_;
    group.add(group.*list, {skill, std::min(level, skill->m_maxLv)});
}
