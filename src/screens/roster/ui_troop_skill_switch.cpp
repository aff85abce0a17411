#include "screens/roster/ui_troop_skill_switch.h"

#include "data/game_config_data.h"
#include "foundation/audio_manager.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"

REGISTER_COMPONENT(ui_troopSkillSwitch)

void ui_troopSkillSwitch::offer(int troopIdx, int slot, Callback<> chosen)
{
    const auto troop = PlayerData::getTroopData(troopIdx);
    const auto type = Global::getMainPieceType(GameConfigData::mPiecesConfig.at(troop->m_piecesId).mType);
    const auto& skills = ConstantData::troopSkillDic.at(type);
    const auto lesson = [&](int entry) { return SpecialTroop::lessonFor(troop->m_piecesId, skills.at(std::size_t(2 * slot + entry))); };
    showDialog(uiParam()
                   .setValue("troopId", troopIdx)
                   .setValue("skillId1", lesson(0))
                   .setValue("skillId2", lesson(1))
                   .setValue("slotIdx", slot)
                   .setValue("closeEvent", std::move(chosen)));
}

void ui_troopSkillSwitch::onStart()
{
    View::onStart();
    closeEvent.add(m_paramSession.getValue("closeEvent", Callback<>()));
    showSkill(0, m_paramSession.getValue("skillId1", -1));
    showSkill(1, m_paramSession.getValue("skillId2", -1));
    on(exit_, [this] { close(); });
    const int slot = m_paramSession.getValue("slotIdx", -1);
    const auto troop = PlayerData::getTroopData(m_paramSession.getValue("troopId", -1));
    const bool open = troop && slot >= 0 && troop->getLevel() >= ConstantData::Get_Skill_Lv[slot];
    save_->node().the<Text>("Text").setText(open ? Msg::getMsgByKey("key_save")
                                                 : Msg::getMsgByKey("key_unlockLv", slot < 0 ? 0 : ConstantData::Get_Skill_Lv[slot] + 1));
    if (open)
        on(save_, [this] { keySave(); });
    else
        save_->node().the<Image>().setPicture("UI/theme/button_off");
}

void ui_troopSkillSwitch::showSkill(int entry, int skill)
{
    Node& card = *list_->child(entry);
    card.setShown(skill >= 0);
    if (skill < 0) return;
    const BaseSkillData& data = *GameConfigData::m_skillData.at(skill);
    card.the<Image>("tb01").setPicture(data.m_icon);
    card.the<Text>("Text_title").setText(data.m_name);
    card.the<Text>("Text").setText(data.getDescrib(0));
    on(card.the<Button>("k01"), [this, entry] { choose(entry); });
}

void ui_troopSkillSwitch::choose(int entry)
{
    m_curselectIdx = entry;
    for (int i = 0; i < 2; ++i) list_->child(i)->the<Image>("k01").setPicture(i == entry ? "UI/theme/row_on" : "UI/theme/row");
}

void ui_troopSkillSwitch::keySave()
{
    if (m_curselectIdx < 0) return toastKey("key_selectSkillTip");
    AudioManager::playAudio("Click_postive");
    const int skill = m_paramSession.getValue(m_curselectIdx == 0 ? "skillId1" : "skillId2", -1);
    PlayerData::getTroopData(m_paramSession.getValue("troopId", -1))->addExtraSkillId(m_paramSession.getValue("slotIdx", 0), skill);
    closeEvent();
    PlayerData::saveToFile();
    close();
}
