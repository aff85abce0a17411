#include "board/screens/mission_goals.h"

#include "board/progress.h"
#include "board/screens/game_ui.h"
#include "board/teach_manager.h"
#include "foundation/audio_manager.h"
#include "foundation/main_camera.h"
#include "foundation/text.h"
#include "ui/guid_view.h"
#include "ui/top_toast.h"

using namespace BoardTask;

REGISTER_COMPONENT(MissionGoals)

namespace {
constexpr float length = 340; // of the curtain

class BranchTaskCell : public Cell {
public:
    Child<Text> text{this, "txt_detail"};
    Child<Button> check{this, "btn_check"};
    Child<Node> lens{check, "img_checkMark"}, tick{check, "img_gou"};
};
REGISTER_COMPONENT(BranchTaskCell)
}

void MissionGoals::begin(GameUI& ui)
{
    ui_ = ui;
    ui.on(m_arrow, [this] { toggle(); });
    ui.on(button_, [this] { toggle(); });
    ui.on(mainCheck_, [this] { visit(-1); });
    button_.node().setShown(ui.inMission());
    m_arrow.node().setShown(false);
    curtain_->setShown(false);
    curtain_->setSize({curtain_->size().x, 0});
}

// ---------------------------------------------------------------- texts
void MissionGoals::updateMainTaskMsg()
{
    const auto& tasks = ui_->mBoardLogic->mGoals.m_GameTask;
    if (tasks.empty() || tasks[0].m_taskType < 0) return;
    const Goals::GameTaskData& task = tasks[0];
    mainText_->setText(ui_->mBoardLogic->mGoals.textOf(task));
    const int left = targetsLeft(*ui_->mBoardLogic, task);
    if (left > 0 && left < std::exchange(targetsLeft_, left))
        TopToast::add(Msg::getMsgByKey("key_targetsLeft", left, int(task.m_objList.size())));
    mainCheck_.node().setShown(task.m_taskType != GameMianTask_clearEnemy);
}

void MissionGoals::updateTaskPanel()
{
    const BoardLogic& board = *ui_->mBoardLogic;
    updateMainTaskMsg(); // it may count, too
    noTasks_->setShown(board.mGoals.mBranchTask.empty());
    BaseUI::fillList<BranchTaskCell>(*tasks_, "Prefabs/uiPrefab/branchTask_cell", board.mGoals.mBranchTask,
                                     [&](BranchTaskCell& cell, const Goals::BranchTaskData& task, int number) {
                                         const bool hasPlace = !task.m_objList.empty() || !task.m_tileList.empty();
                                         const bool missed = board.mGoals.isMissed(task);
                                         cell.text->setText(board.mGoals.textOf(task));
                                         cell.text->setAlpha(missed ? .45f : 1);
                                         cell.check.node().setShown((hasPlace && !missed) || task.iscomplete);
                                         cell.check->setInteractable(!task.iscomplete);
                                         cell.lens->setShown(!task.iscomplete);
                                         cell.tick->setShown(task.iscomplete);
                                         ui_->on(cell.check, [this, number] { visit(number); });
                                     });
}

// ---------------------------------------------------------------- the curtain
void MissionGoals::toggle()
{
    if (!TeachManager::isTeaching()) setOpen(!open_); // it would hide what is taught
}

void MissionGoals::setOpen(bool open)
{
    if (std::exchange(open_, open) == open) return;
    AudioManager::playAudio(open ? "slide_open" : "slide_close");
    if (open) node().the<CommanderSkill>().closeCard();
    finishTweens(*curtain_);
    curtain_->setShown(true);
    m_arrow.node().setShown(false);
    sizeTo(*curtain_, {curtain_->size().x, open ? length : 0}, .5).ease(open ? Ease::OutBack : Ease::InBack).then(*this, [this, open] {
        curtain_->setShown(open);
        m_arrow.node().setShown(open);
    });
}

// ---------------------------------------------------------------- tours
void MissionGoals::visit(int sideTask)
{
    if (std::exchange(touring_, true)) return;
    AudioManager::playAudio("Click_normal");
    run(tour(sideTask));
}

// There and back again.
Steps MissionGoals::tour(int sideTask)
{
    setOpen(false);
    const Vec3 from = MianCamera::mInstance->node().position();
    Signal seen;
    const Callback<> done = [seen]() mutable { seen.tell(); };
    BoardLogic& board = *ui_->mBoardLogic;
    if (sideTask < 0)
        board.mGoals.CameraMoveMainTaskPoint(0, done);
    else
        board.mGoals.checkBranchTask(sideTask, done);
    co_await seen;
    co_await seconds(sideTask < 0 ? .5 : 1.5);
    co_await moveTo(MianCamera::mInstance->node(), from, .5);
    touring_ = false;
    setOpen(!ui_->watches());
}

// ---------------------------------------------------------------- the tutorial
// Told by a tap anywhere on it; nothing on it answers meanwhile.
Signal MissionGoals::tapOn(Node& part)
{
    Node& cover = Node::make("cover", &part);
    cover.setBox({.anchorMin = {0, 0}, .anchorMax = {1, 1}});
    auto& image = cover.add<Image>();
    image.setPicture("UI/theme/white");
    image.setAlpha(0);
    image.setCatches(true);
    Signal tapped;
    cover.add<Button>().clicked.add(cover, [&cover, tapped]() mutable {
        tapped.tell();
        destroy(cover);
    });
    return tapped;
}

Steps MissionGoals::teach()
{
    while (ui_->isPaused()) co_await nextFrame(); // the light would lie above the pause, and nothing below it could be tapped
    ui_->holdTouches(true);                       // nor may anything else open now
    setOpen(true);
    co_await seconds(.6);
    ui_->holdTouches(false);
    const Handle<GuidView> guide = ui_->spotlight(*main_, Msg::getMsgByKey("key_gameTaskTeach1"));
    guide->keepClear(*curtain_);
    co_await tapOn(*main_);
    guide->setTargetObject(*side_, ui_->m_Canvas->node());
    guide->setDescrib(Msg::getMsgByKey("key_gameTaskTeach2"));
    co_await tapOn(*side_);
    destroy(guide->node());
    setOpen(false);
}
