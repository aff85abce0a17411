#include "board/screens/commander_skill.h"

#include "board/screens/commander_skill_panel.h"
#include "board/screens/game_ui.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"
#include "ui/general_sheet.h"
#include "units/general_manager.h"

REGISTER_COMPONENT(CommanderSkill)

void CommanderSkill::begin(GameUI& ui)
{
    ui_ = ui;
    GeneralManager::addCommanderSkillStateListener({*this, &CommanderSkill::flushCommanderSkillState});
    ui.on(button_, [this] { open(true); });
    for (const auto* way : {&mCommanderSkillPanel, &cross_}) ui.on(*way, [this] { open(false); });
    ui.on(activate_, [this] { keyCommanderSkillActive(); });
    flushCommander();
    flushCommanderSkillState();
}

void CommanderSkill::flushCommander()
{
    skill_ = GeneralManager::commandersSkill();
    light_.node().setShown(skill_ && ui_->inMission());
    if (!skill_) return;
    buttonIcon_->setPicture(skill_->m_icon);
    m_icon->setPicture(skill_->m_icon);
    general_->setText(GeneralSheet::nameOf(GeneralManager::getCommanderGeneralId()));
    m_name->setText(skill_->m_name);
    m_describ->setText(skill_->getDescrib(GeneralManager::order().level) + "\n<color=#6b4a30>" + skill_->getTerms() + " " +
                       Msg::getMsgByKey("key_honourFrom") + "</color>");
    honour_->setShown(skill_->costsHonour());
}

void CommanderSkill::flushCommanderSkillState()
{
    if (!skill_) return;
    const auto state = GeneralManager::getState();
    const bool ready = state == GeneralManager::CommandSkillState_ready;
    activate_.node().setShown(ready);
    turns_.node().setShown(!ready);
    turns_->setText(state == GeneralManager::CommandSkillState_active
                        ? Msg::getMsgByKey("key_skillTurn_left", GeneralManager::getTurnLeft())
                        : Msg::getMsgByKey("key_commanderSkill_used"));
    light_->setColor(ready && canPay() ? Color{1, 1, 1, 1} : Color{0, 0, 0, 0});
    const int honour = ui_->mBoardLogic->getMaterialNum(materials_honor);
    const bool answers = canPay() && !ui_->mBoardLogic->isAiContral();
    activate_.node().the<Image>().setPicture(answers ? "UI/theme/button_main" : "UI/theme/button_off");
    activateText_->setText(!skill_->costsHonour() ? Msg::getMsgByKey("key_commanderSkill_active")
                           : canPay()             ? toText(skill_->m_cost)
                                                  : fmt::format("{} / {}", honour, skill_->m_cost));
}

bool CommanderSkill::canPay() const
{
    return !skill_->costsHonour() || ui_->mBoardLogic->getMaterialNum(materials_honor) >= skill_->m_cost;
}

// Button and card take each other's place.
void CommanderSkill::open(bool opened)
{
    Node& card = mCommanderSkillPanel.node();
    if (isScaling(card)) return;
    AudioManager::playAudio("Click_normal");
    if (opened) {
        node().the<MissionGoals>().setOpen(false); // it would hide the card
        light_.node().setShown(false);
        card.setShown(true);
        card.setScale(0);
        scaleTo(card, 1, .4).ease(Ease::OutBack);
        return;
    }
    scaleTo(card, 0, .4).then(*this, [this, &card] {
        light_.node().setShown(true);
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
    BoardLogic& board = *ui_->mBoardLogic;
    if (GeneralManager::getState() != GeneralManager::CommandSkillState_ready || board.isAiContral()) return;
    AudioManager::playAudio("Click_normal");
    if (!canPay()) return BaseUI::toastKey("key_needmore_battlepoint");
    if (skill_->costsHonour()) {
        board.addMaterial(materials_honor, -skill_->m_cost);
        board.flushMaterial();
    }
    CommanderSkillPanel::showDialog(GeneralManager::getCommanderGeneralId(), uiParam().setValue("isnewgeneral", 0));
    GeneralManager::activeCommanderSkill();
    if (board.mOrders.takesOrders()) board.mOrders.reselectCurrentTile(); // who is chosen may go farther now
}
