#include "ui/general_sheet.h"

#include "data/game_config_data.h"
#include "profile/player_data.h"
#include "ui/ability_chart.h"
#include "ui/skill_slot.h"
#include "ui/ui_get_general.h"

REGISTER_COMPONENT(GeneralSheet)

std::string GeneralSheet::nameOf(int generalId)
{
    const auto owned = PlayerData::getGeneralById(generalId);
    return owned ? owned->getGeneralName() : GameConfigData::mGeneralDatas.at(generalId)->m_name;
}

std::string GeneralSheet::iconOf(int generalId)
{
    const auto owned = PlayerData::getGeneralById(generalId);
    return owned ? owned->getIcon() : GameConfigData::mGeneralDatas.at(generalId)->m_icon;
}

void GeneralSheet::show(BaseUI& screen, int generalId, int country, Node& bubble, int leadsWith, bool liftsMorale)
{
    const GeneralData& data = *GameConfigData::mGeneralDatas.at(generalId);
    const auto owned = PlayerData::getGeneralById(generalId);
    const int level = std::max(leadsWith, owned ? int(owned->Level) : 0);
    m_icon->setPicture(iconOf(generalId));
    frame_->setPicture(ui_getGeneral::getGeneralBox(data));
    ground_->setPicture(ui_getGeneral::getGeneralGround(data));
    m_name->setText(nameOf(generalId));
    m_level->setText(toText(level + 1));
    if (const CountryConfg* flag = GameConfigData::mCountryConfig.find(country)) m_flag->setPicture(flag->mFlagTexture + "_g");
    m_flag->setNativeSize();
    showAbilities(data, level, liftsMorale);
    std::vector<SkillSlot::Skill> skills;
    for (int i = 0; i < int(data.skillidx.size()); ++i)
        skills.push_back(
            {owned ? owned->getSkillIdxBySortIdx(i) : data.skillidx[std::size_t(i)], owned ? owned->getSkillLevelBySortIdx(i) : leadsWith});
    SkillSlot::showRow(screen, *skills_, bubble, skills);
}

void GeneralSheet::showAbilities(const GeneralData& data, int level, bool liftsMorale)
{
    AbilityChart::Corners now = AbilityChart::of(data, level), atTop = AbilityChart::atTop(data);
    for (int i = 0; i < int(data.m_Ability.size()); ++i) {
        const bool none = i == AbilityChart::morale && !liftsMorale;
        words_->child(i)->the<Text>("txt_bonus/txt_num").setText(none ? "-" : AbilityChart::gain(i, data.getStarNum(i, level)).text());
        if (none) now[std::size_t(i)] = atTop[std::size_t(i)] = 0;
    }
    AbilityChart::draw(*radar_, now, atTop);
}
