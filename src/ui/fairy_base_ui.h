#pragma once
// A view whose layout tells itself how it comes and goes: its main part has Transitions named "open" and "close", and a child "full_bg"
// that covers the whole screen.
#include "ui/base_ui.h"

// A movement with a name. "in": its object comes from there to where it stands; otherwise it goes there.
class Transition : public Component {
public:
    static void fields(Fields& f);
    Tween play();
    [[nodiscard]] const std::string& name() const { return name_; }

private:
    std::string name_;
    bool in_ = false;
    Vec2 move_;
    float scale_ = 1;
    double time_ = .4;
    Ease ease_ = Ease::OutQuad;
};

class FairyBaseUI : public BaseUI {
public:
    void onStart() override;
    void showExitAnimation(Callback<> exitTweenCallback) override;
    virtual void setFullScreen();

    Handle<Node> mMainView; // set before the start-up

private:
    [[nodiscard]] Transition* transition(std::string_view name) const;
};
