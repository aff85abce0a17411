#pragma once
// Explains a screen step by step: everything darkens but one control, a bubble beside it tells what it is for, and a tap leads on.
// It hangs in the view that it explains, made from "Prefabs/uiPrefab/ui_tipsView".
#include "data/missions.h"
#include "foundation/constant_data.h"
#include "ui/guide_highlight_mask.h"
#include "ui/view.h"

class ui_tipsView : public View<ui_tipsView, View_Id::ui_tipsView> {
public:
    void onStart() override;
    void onAnimate() override;
    void setTipsViewConfig(PanelTab helpId, Node& view); // right after it was made
    void showHelpTips();                                 // the next step, or the end
    void leave();
    void setTarget(const std::string& path);
    void updateClip(const Node& target); // the hole frames it
    void setTxtBg();                     // the bubble as high as its text needs

    PanelTab currrentHelpId = PanelTab::ui_panelType_none;
    Handle<Node> m_targetView; // what the steps' paths start from

private:
    void showText(const TipsFrameData& frame);
    void aim(); // at the shown step's target, where it lies now
    void placeBubble(const Node& target, int step);
    void placeHint(const Node& target); // that a tap leads on: below, or above where that would cover what is explained

    const TipsData* tipsData_ = nullptr;
    std::vector<std::string> paths_;
    int curStep = 0; // the next one
    Handle<Node> aimed_;
    int aimedStep_ = 0;
    Area aimedArea_;
    Child<Node> m_TipsBg{this, "img_txtBg"};
    Child<Text> m_tipsTitle{m_TipsBg, "bg_title/txt_title"}, m_tipsContent{m_TipsBg, "Text"};
    Child<Button> m_btnNextStep{this, "btn_nextStep"}, mBtnClose{this, "btn_close"};
    Child<Node> mClip{this, "clip"}, restore_{this, "bg_restore"}, hint_{m_btnNextStep, "band"};
    Child<GuideHighlightMask> mMaskPanel{this, "mask"};
};
