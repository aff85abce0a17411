#include "ui_tips_view.h"

#include "data/game_config_data.h"
#include "ui/bubble.h"

REGISTER_COMPONENT(ui_tipsView)

namespace {
// Places that were chosen by hand: from the target's position to the bubble's, in shares of the target's and the bubble's size and units.
struct Offset {
    PanelTab help;
    int step;
    Vec2 target, bubble, units;
};
constexpr int last = -1;
constexpr PanelTab anyHelp = PanelTab::ui_panelType_max;
const Offset offsets[] = {
    {PanelTab::ui_battleMode_scenario, last, {0, -1}, {.5f, 0}, {-10, -50}},
    {PanelTab::ui_battleMode_country, last, {0, -1}, {.5f, 0}, {-10, -80}},
    {PanelTab::ui_battleMode_map, last, {0, -1}, {.5f, 0}, {-10, -80}},
    {PanelTab::ui_battleMode_general, last, {0, -1}, {.5f, 0}, {0, -80}},
    {anyHelp, last, {0, -1}, {.5f, 0}, {0, -40}},
    {PanelTab::ui_missionSelected, 3, {}, {1, 0}, {-40, 0}},
    {PanelTab::ui_missionSelected, 4, {}, {1, 0}, {-40, 0}},
    {PanelTab::ui_TroopView, 0, {1, 0}, {}, {70, 0}},
    {PanelTab::ui_TroopView, 2, {}, {-1, 0}, {}},
    {PanelTab::ui_TroopView, 4, {}, {-.5f, 0}, {-40, 0}},
    {PanelTab::ui_battleMode_country, 0, {1, 1}, {}, {-290, 60}},
    {PanelTab::ui_battleMode_CreatLegion, 1, {1, 1}, {}, {-300, -300}},
    {PanelTab::ui_battleMode_recruitTroop, 0, {1, 1}, {}, {-990, -180}},
    {PanelTab::ui_battleMode_Tech, 0, {1, 1}, {}, {0, -200}},
};
}

void ui_tipsView::setTipsViewConfig(PanelTab helpId, Node& view)
{
    currrentHelpId = helpId;
    m_targetView = view;
}

void ui_tipsView::onStart()
{
    if (m_manager) View::onStart(); // it may be opened as a view, too
    on(mBtnClose, [this] { leave(); });
    tipsData_ = GameConfigData::mTips.find(int(currrentHelpId));
    const auto* paths = ConstantData::PanelObjNames.find(currrentHelpId);
    m_btnNextStep.node().setShown(tipsData_ && paths);
    if (!tipsData_ || !paths) return;
    paths_ = *paths;
    on(m_btnNextStep, [this] { showHelpTips(); });
    showHelpTips();
}

void ui_tipsView::leave()
{
    if (m_manager)
        close();
    else
        destroy(node());
}

void ui_tipsView::showHelpTips()
{
    const auto hidden = [this](const std::string& path) { // a part of the screen that is not there yet
        const Node* target = m_targetView ? m_targetView->find(path) : nullptr;
        return target && !target->shown();
    };
    while (curStep < int(paths_.size()) && hidden(paths_[std::size_t(curStep)])) ++curStep;
    if (curStep < int(paths_.size())) {
        setTarget(paths_[std::size_t(curStep)]);
        ++curStep;
        return;
    }
    m_btnNextStep->setInteractable(false);
    scaleTo(*m_TipsBg, .9f, .3);
    fadeTo(m_TipsBg->the<Group>(), 0, .3).then(*this, [this] { leave(); });
}

void ui_tipsView::setTarget(const std::string& path)
{
    Node* target = m_targetView ? m_targetView->find(path) : nullptr;
    if (target && currrentHelpId == PanelTab::GeneralPanel_List && curStep == 0) { // the first general of the list
        if (auto* list = target->getAbove<ScrollView>()) list->setPosition({1, 1});
        target = target->child(0);
    }
    if (!target) return;
    aimed_ = target;
    aimedStep_ = curStep;
    if (curStep < int(tipsData_->mFrames.size())) showText(tipsData_->mFrames[std::size_t(curStep)]);
    aim();
}

void ui_tipsView::aim()
{
    aimedArea_ = screenArea(*aimed_);
    updateClip(*aimed_);
    const Node* recruit = currrentHelpId == PanelTab::ui_TroopView && aimedStep_ == 2
                              ? m_targetView->find("Panel/bg/panel_info/panel_right/panel_btn/btn_recruit")
                              : nullptr;
    restore_->setShown(recruit);
    if (recruit) restore_->setPosition(recruit->position());
    placeBubble(*aimed_, aimedStep_);
    placeHint(*aimed_);
}

// What it points at moves with the window.
void ui_tipsView::onAnimate()
{
    if (aimed_.alive() && m_targetView.alive() && screenArea(*aimed_) != aimedArea_) aim();
}

void ui_tipsView::showText(const TipsFrameData& frame)
{
    m_tipsTitle->setText(frame.m_title);
    m_tipsContent->setText(frame.m_content);
    setTxtBg();
}

void ui_tipsView::setTxtBg()
{
    constexpr float around = 50; // its edges and the title
    m_TipsBg->setSize({m_TipsBg->size().x, m_tipsContent->preferredHeight() + around});
}

void ui_tipsView::updateClip(const Node& target)
{
    const Area area = screenArea(target);
    const Vec2 centre = area.centre();
    mClip->setPosition({centre.x, centre.y, mClip->position().z});
    mClip->setSize({area.w, area.h});
    mMaskPanel->setClip(*mClip, true);
}

void ui_tipsView::placeBubble(const Node& target, int step)
{
    const bool atEnd = step + 1 == int(paths_.size());
    const auto fits = [&](const Offset& o) { return (o.help == currrentHelpId || o.help == anyHelp) && o.step == (atEnd ? last : step); };
    const auto chosen = std::ranges::find_if(offsets, fits);
    if (chosen == std::end(offsets)) return placeBeside(*m_TipsBg, target);
    m_TipsBg->setPosition(target.position());
    const Vec3 at = m_TipsBg->localPosition();
    const Vec2 by = chosen->target * target.size() + chosen->bubble * m_TipsBg->size() + chosen->units;
    m_TipsBg->setLocalPosition({at.x + by.x, at.y + by.y, at.z});
    keepOnScreen(*m_TipsBg);
    if (covers(*m_TipsBg, target)) placeBeside(*m_TipsBg, target);
}

void ui_tipsView::placeHint(const Node& target)
{
    const auto stand = [this](float edge) {
        Node::Box box = hint_->box();
        const float fromEdge = std::abs(box.position.y);
        box.anchorMin.y = box.anchorMax.y = edge;
        box.position.y = edge > 0 ? -fromEdge : fromEdge;
        hint_->setBox(box);
    };
    const auto hides = [&] {
        return covers(*hint_, target) || covers(*hint_, *m_TipsBg) || (restore_->shown() && covers(*hint_, *restore_));
    };
    stand(0);
    if (!hides()) return;
    stand(1);
    if (hides()) stand(0);
}
