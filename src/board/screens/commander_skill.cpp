#include "board/screens/commander_skill.h"

#include "board/screens/commander_skill_panel.h"
#include "board/screens/game_ui.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "ui/general_sheet.h"
#include "units/general_manager.h"

REGISTER_COMPONENT(CommanderSkill)

void CommanderSkill::begin(GameUI& ui)
{
    m_ui = ui;
    GeneralManager::addCommanderSkillStateListener({*this, &CommanderSkill::flushCommanderSkillState});
    ui.on(m_button, [this] { open(true); });
    ui.on(mCommanderSkillPanel, [this] { open(false); });
    ui.on(m_active, [this] { keyCommanderSkillActive(); });
    flushCommander();
    flushCommanderSkillState();
}

void CommanderSkill::flushCommander()
{
    const int commander = GeneralManager::getCommanderGeneralId();
    const auto general = PlayerData::getGeneralById(commander);
    const auto* skill = general ? GameConfigData::m_skillData.find(general->getSkillIdxBySortIdx(0)) : nullptr;
    m_skill = skill ? std::dynamic_pointer_cast<const MainSkillData>(*skill) : nullptr;
    m_light.node().setShown(m_skill && m_ui->inMission());
    if (!m_skill) return;
    m_buttonIcon->setPicture(m_skill->m_icon);
    m_icon->setPicture(m_skill->m_icon);
    m_general->setText(general->getGeneralName());
    m_name->setText(m_skill->m_name);
    m_describ->setText(m_skill->getDescrib(general->getSkillLevelBySortIdx(0)) + "\n<color=#6b4a30>" + m_skill->getTerms() + " " +
                       Msg::getMsgByKey("key_honourFrom") + "</color>");
    m_honour->setShown(m_skill->costsHonour());
}

void CommanderSkill::flushCommanderSkillState()
{
    if (!m_skill) return;
    const auto state = GeneralManager::getState();
    const bool ready = state == GeneralManager::CommandSkillState_ready;
    m_active.node().setShown(ready);
    m_turns.node().setShown(!ready);
    m_turns->setText(state == GeneralManager::CommandSkillState_active
                         ? Msg::getMsgByKey("key_skillTurn_left", GeneralManager::getTurnLeft())
                         : Msg::getMsgByKey("key_commanderSkill_used"));
    m_light->setColor(ready && canPay() ? Color{1, 1, 1, 1} : Color{0, 0, 0, 0});
    const int honour = m_ui->mBoardLogic->getMaterialNum(materials_honor);
    m_active.node().the<Image>().setPicture(canPay() ? "UI/theme/button_main" : "UI/theme/button_off");
    m_activeText->setText(!m_skill->costsHonour() ? Msg::getMsgByKey("key_commanderSkill_active")
                          : canPay()              ? toText(m_skill->m_cost)
                                                  : fmt::format("{} / {}", honour, m_skill->m_cost));
}

bool CommanderSkill::canPay() const
{
    return !m_skill->costsHonour() || m_ui->mBoardLogic->getMaterialNum(materials_honor) >= m_skill->m_cost;
}

// Button and card take each other's place.
void CommanderSkill::open(bool opened)
{
    Node& card = mCommanderSkillPanel.node();
    if (isScaling(card)) return;
    AudioManager::playAudio("Click_normal");
    if (opened) {
        node().the<MissionGoals>().setOpen(false); // it would hide the card
        m_light.node().setShown(false);
        card.setShown(true);
        card.setScale(0);
        scaleTo(card, 1, .4).ease(Ease::OutBack);
        return;
    }
    scaleTo(card, 0, .4).then(*this, [this, &card] {
        m_light.node().setShown(true);
        card.setShown(false);
    });
}

void CommanderSkill::closeCard()
{
    Node& card = mCommanderSkillPanel.node();
    finishTweens(card);
    if (card.shownSelf()) open(false);
}

void CommanderSkill::keyCommanderSkillActive()
{
    BoardLogic& board = *m_ui->mBoardLogic;
    if (GeneralManager::getState() != GeneralManager::CommandSkillState_ready || board.isAiContral()) return;
    AudioManager::playAudio("Click_normal");
    if (!canPay()) return BaseUI::toastKey("key_needmore_battlepoint");
    if (m_skill->costsHonour()) {
        board.addMaterial(materials_honor, -m_skill->m_cost);
        board.flushMaterial();
    }
    CommanderSkillPanel::showDialog(GeneralManager::getCommanderGeneralId(), uiParam().setValue("isnewgeneral", 0));
    GeneralManager::activeCommanderSkill();
    open(false);
}
