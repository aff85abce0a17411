#include "screens/roster/ui_troopgeneral_detail.h"

#include "data/game_config_data.h"
#include "foundation/constant_data.h"
#include "foundation/text.h"
#include "screens/roster/abilities.h"
#include "ui/skill_slot.h"
#include "ui/ui_get_general.h"
#include "ui/unit_sheet.h"

REGISTER_COMPONENT(ui_troopgeneralDetail)

void ui_troopgeneralDetail::onStart()
{
    overlayAtWar();
    View::onStart();
    const int type = m_paramSession.getValue("rewardType", -1);
    const std::string reward = m_paramSession.getValue("rewardId", "-1");
    int id = -1; // a troop's is followed by what else comes with it
    if (type == -1 || !parse(reward.substr(0, reward.find('|')), id) || id == -1) return close();
    closeEvent.add(m_paramSession.getValue("closeEvent", Callback<>()));
    on(close_, [this] { keyClose(); });
    m_troopPanel->setShown(type == TYPE_TROOP);
    m_generalPanel->setShown(type == TYPE_GENERAL);
    frame_.node().setShown(type == TYPE_GENERAL);
    if (type == TYPE_GENERAL) updateGeneralPanel(id);
    if (type == TYPE_TROOP) updateTroopPanel(id);
}

void ui_troopgeneralDetail::updateGeneralPanel(int generalId)
{
    const GeneralData& general = *GameConfigData::mGeneralDatas.at(generalId);
    m_icon->setPicture(general.m_icon.substr(0, general.m_icon.find(','))); // the player's own has several
    m_icon->setNativeSize();
    frame_->setPicture(ui_getGeneral::getGeneralBox(general));
    light_->setPicture(ui_getGeneral::getGeneralGround(general));
    m_name->setText(general.m_name);
    showAbilityStars(*m_generalPanel, general, general.m_maxjunxian - 1);
}

void ui_troopgeneralDetail::updateTroopPanel(int pieceId)
{
    const PiecesConfig& type = GameConfigData::mPiecesConfig.at(pieceId);
    m_icon->setPicture(type.mIcon + "_lh");
    m_icon->setNativeSize();
    m_name->setText(type.mName);
    const auto now = UnitValues::of(type).base, atTop = UnitValues::atTop(type).base;
    for (std::size_t i = 0; i < now.size(); ++i) {
        const int joins = int(now[i]), becomes = int(atTop[i]);
        m_troopPanel->the<Text>(UnitSheet::plainNames[i])
            .setText(becomes > joins ? Msg::getMsgByKey("key_valueGrows", joins, becomes) : toText(joins));
    }
    showSkills(type);
}

// Those that it has, then those that it may learn.
void ui_troopgeneralDetail::showSkills(const PiecesConfig& type)
{
    const auto skills = type.getShowSkillIdx();
    const std::size_t count = skills.size() + std::size(ConstantData::Get_Skill_Lv);
    for (std::size_t i = 0; i < std::size_t(skills_->childCount()); ++i) {
        Node& cell = *skills_->child(int(i));
        cell.setShown(i < count);
        if (i >= count) continue;
        if (i >= skills.size()) {
            cell.the<Image>("skill_img").setPicture("UI/common/box/box_skill_2");
            const int level = ConstantData::Get_Skill_Lv[i - skills.size()] + 1;
            bubbleWhilePressed(cell.the<CustomButton>(), *bubble_, [level] { return Msg::getMsgByKey("key_unlockLv", level); });
            continue;
        }
        const auto skill = GameConfigData::m_skillData.at(skills[i]);
        cell.the<Image>("skill_img").setPicture(skill->m_icon);
        bubbleWhilePressed(cell.the<CustomButton>(), *bubble_, [skill] { return SkillSlot::tell(*skill, 0); });
    }
}

void ui_troopgeneralDetail::closeOnTap()
{
    close_.node().setShown(false);
    tap_.node().setShown(true);
    joins_->setShown(true);
    auto& everywhere = m_root->parent()->add<Button>();
    everywhere.setSound("Click_negative");
    on(everywhere, [this] { keyClose(); });
}

void ui_troopgeneralDetail::keyClose()
{
    CloseEvent closed = closeEvent;
    close();
    closed();
}
