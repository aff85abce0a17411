#pragma once
// A figure or motion on the screen; its origin is the widget's pivot.
#include "engine/stage/widget.h"

namespace engine {

class AnimationWidget : public Widget, public AnimationPlayer {
public:
    static void fields(Fields& f);
    void onFieldsSet() override { setUp(); }
    void onAnimate() override;
    void onDisable() override { stopWaiting(); }
    void onAnimationChanged() override { changed(); }
    [[nodiscard]] bool plays() const override { return running(); }
    void paint(Painter& painter, Area area) const override;
    [[nodiscard]] Vec2 bonePosition(std::string_view bone) const; // as Node::position() of widgets

private:
    bool realTime_ = false; // plays on while the game's time stands still
};

}
