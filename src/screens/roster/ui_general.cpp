#include "screens/roster/ui_general.h"

#include "foundation/audio_manager.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/general_roster.h"
#include "profile/player_data.h"
#include "screens/roster/own_general.h"
#include "ui/msg_dialog.h"

REGISTER_COMPONENT(ui_general)

void ui_general::onStart()
{
    overlayAtWar();
    View::onStart();
    m_title->initTitle("key_GeneralInfo");
    m_title->addReturnCallBack(Callback<>(*this, [this] { keyReturn(); }));
    bind();
    bindPage();
    initGeneralData();
    excuteDelayTime(.1f, Callback<>(*this, [this] { startTeach(); }));
}

void ui_general::onReAppear()
{
    if (std::ranges::count_if(generalIds, PlayerData::hasGeneral) == serving_) return;
    showList();
    if (m_generalBigPanel.node().shownSelf()) m_generalBigPanel->refresh();
}

void ui_general::bind()
{
    m_skillUpgradePanel->trainingWanted.add(*this, [this] { keyTrainSkill(); });
    SkillTraining& training = *training_;
    training.upgradeWanted.add(*this, [this] { keyUpgradeSkill(false); });
    training.listOpened.add(*this, [this] {
        if (!tour_->points()) return;
        tour_->end();
        excuteDelayTime(.05f, Callback<>(*this, [this] { tour_->trainersListed(*training_); })); // when the rows have their places
    });
    training.trainerChosen.add(*this, [this] { tour_->trainerChosen(*training_); });
    training.learned.add(*this, [this] { m_generalBigPanel->refresh(); });
    training.lessonBegun.add(*this, [this] { tour_->end(); });
}

void ui_general::bindPage()
{
    GeneralPage& page = *m_generalBigPanel;
    page.turned.add(*this, [this](int by) { keyArrow(by); });
    page.bought.add(*this, [this](int) { showList(); });
    page.skillsWanted.add(*this, [this](bool training) {
        keyUpgradeSkill(!training);
        if (training) keyTrainSkill();
    });
    page.aboutOwn.add(*this, [this] { keyCustomGeneralInfo(); });
    page.commandWanted.add(*this, [this] { showChangeCustomGeneralSkill(); });
}

// ---------------------------------------------------------------- the list
void ui_general::initGeneralData()
{
    training_->close();
    m_skillUpgradePanel.node().setShown(false);
    m_generalBigPanel.node().setShown(false);
    m_generalListPanel->setShown(true);
    showList();
}

// The last row is full, with places for those who are still to come; on the strategic map there are none.
void ui_general::showList()
{
    constexpr float pitch = 176, gap = 8; // from cell to cell, and between them
    generalIds = generalsOnShow();
    serving_ = std::ranges::count_if(generalIds, PlayerData::hasGeneral);
    collected_->setText(Msg::getMsgByKey("key_inService", int(serving_), int(generalIds.size())));
    auto places = generalIds;
    const auto columns = std::size_t(std::max(1.f, (m_cellParTransform->size().x + gap) / pitch));
    if (Global::mCurGameMode != GameMode::Battle)
        places.resize(std::max(2 * columns, (places.size() + columns - 1) / columns * columns), -1);
    fillList<GeneralCell>(*m_cellParTransform, "Prefabs/Item/ui_generalListPart", places, [this](GeneralCell& cell, int id, int) {
        if (id < 0) return cell.showFree();
        cell.show(id);
        on(cell.button, [this, id] {
            if (isMoving(m_generalBigPanel.node())) return;
            AudioManager::playAudio("Click_normal");
            showGeneralDetail(id, true);
        });
    });
}

void ui_general::startTeach()
{
    const auto first = std::ranges::find(generalIds, GeneralTour::firstGeneral());
    if (first == generalIds.end() || m_generalBigPanel.node().shownSelf()) return;
    tour_->point(*m_cellParTransform->child(int(first - generalIds.begin())),
                 GeneralTour::due() == GeneralTour::Kind::own ? Msg::getMsgByKey("key_teachCustomGeneral") : "", &m_title.node());
}

// ---------------------------------------------------------------- one of them
Tween ui_general::drop(Node& panel)
{
    finishTweens(panel);
    const Vec2 home = panel.anchoredPosition();
    panel.setShown(true);
    panel.setAnchoredPosition(home + Vec2{0, Screen::reference().y});
    return moveAnchoredTo(panel, home, .5).ease(Ease::OutBack);
}

void ui_general::showGeneralDetail(int general, bool animated)
{
    tour_->end();
    m_generalBigPanel.node().setShown(true);
    m_generalBigPanel->show(general);
    if (!animated) return;
    drop(m_generalBigPanel.node()).then(*this, [this] {
        const bool covered = m_skillUpgradePanel.node().shownSelf() || training_->isOpen(); // by who taps faster than the page falls
        if (!covered) tour_->pageOpened(*m_generalBigPanel);
    });
}

void ui_general::keyArrow(int by)
{
    const auto now = std::ranges::find(generalIds, m_generalBigPanel->general()) - generalIds.begin();
    const auto count = std::ptrdiff_t(generalIds.size());
    showGeneralDetail(generalIds[std::size_t((now + by + count) % count)], false);
}

void ui_general::keyCustomGeneralInfo()
{
    tour_->end();
    MsgDialog::tell(Msg::getMsgByKey("key_customGeneralInfo"), Callback<>(*this, [this] { tour_->aboutOwnRead(*m_generalBigPanel); }));
}

void ui_general::showChangeCustomGeneralSkill()
{
    tour_->end();
    auto own = std::dynamic_pointer_cast<CustomGeneral>(PlayerData::getGeneralById(m_generalBigPanel->general()));
    if (auto* dialog = m_changeMainSkill::showDialog(own))
        dialog->addExitListener(Callback<BaseUI&>(*this, [this](BaseUI&) {
            m_generalBigPanel->refresh();
            tour_->commandChosen(*m_generalBigPanel);
        }));
}

// ---------------------------------------------------------------- his skills
void ui_general::keyUpgradeSkill(bool animated)
{
    training_->m_choseTrainerPanel->setShown(false);
    m_skillUpgradePanel.node().setShown(true);
    m_skillUpgradePanel->show(m_generalBigPanel->general());
    if (!animated) return;
    m_generalBigPanel->skillButton->setInteractable(false);
    drop(m_skillUpgradePanel.node()).then(*this, [this] {
        m_generalBigPanel->skillButton->setInteractable(true);
        tour_->skillsOpened(*m_skillUpgradePanel);
    });
}

void ui_general::keyTrainSkill()
{
    finishTweens(m_skillUpgradePanel.node());
    m_skillUpgradePanel.node().setShown(false);
    training_->open(m_generalBigPanel->general());
    tour_->trainingOpened(*training_);
}

// ---------------------------------------------------------------- back
void ui_general::keyReturn()
{
    if (training_->back()) return;
    if (m_skillUpgradePanel.node().shownSelf() || training_->isOpen()) {
        training_->close();
        m_skillUpgradePanel.node().setShown(false);
        m_generalBigPanel->refresh();
    } else if (m_generalBigPanel.node().shownSelf())
        initGeneralData();
    else
        backToMap();
}
