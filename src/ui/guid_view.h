#pragma once
// Leads the player to one thing on the screen: everything darkens but a hole that shrinks onto it, an arrow goes there and points at it
// from the side where it covers nothing, and a text unfolds beside both. It is made from "Prefabs/teachPanel"; BaseUI::spotlight does that.
//
// The screen removes it when the step is done. Until then its being there means that a step is running.
#include "engine/stage/text.h"
#include "engine/stage/touches.h"
#include "ui/child.h"
#include "ui/guide_highlight_mask.h"

class GuidView : public Component, public HasChildren, public Pressable {
public:
    void onCreate() override;
    void onAnimate() override;
    void onPress(const Finger& finger) override; // beside the target, where nothing else answers: the arrow leaps

    // On a target that is moving it waits until it stands.
    void setTargetObject(Node& target, Node& canvas, bool flag = false); // flag: only sets the clip; the caller goes on with updateClip
    void updateClip();                                                   // the target has moved or grown
    void setDescrib(const std::string& text, float extraDelay = 0);
    void setArrowAnimation() {} // it beckons by itself
    void setMaskColor(Color color);
    void setTextPanelPos(float x, float y); // before or after it has a target; otherwise the text finds its place
    void keepClear(Node& part);             // arrow and text cover none of this, either

    Child<Node> mArrow{this, "arrow"}, mArrowLead{mArrow, "lead"}; // the arrow stands so far from the target's middle
    Child<Node> mTxtPanel{this, "imgtxtbg|txtPanel"};
    Child<Text> mDescrib{mTxtPanel, "Text"};
    Child<Node> mClip{this, "clip"};
    Child<GuideHighlightMask> mMaskPanel{this, ""};
    Handle<Node> mTarget, m_Canvas;
    bool mUpdateclip = false; // the hole is shrinking
    float delatTime = .5f;    // seconds before anything moves

private:
    void keepInList(); // where a finger or the window's new shape would take it away
    void place(float startScale);
    void placeArrow();
    void placeText(); // beside target and arrow, unless the screen has put it somewhere
    [[nodiscard]] std::vector<Area> surroundings() const;
    void clipScaleEnd();
    [[nodiscard]] Vec2 fittingScale() const; // of the clip
    bool waiting_ = false;                   // for the target to stand still
    bool speaks_ = false;                    // arrow and text are gone while the target is
    Area aimed_;                             // where the target lay
    Area arrow_;                             // where the arrow lies
    Vec3 textPlace_;                         // where the text was put last
    Handle<Node> clear_;
};
