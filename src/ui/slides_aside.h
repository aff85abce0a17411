#pragma once
// What makes room on the screen: it slides aside from its home and back, from wherever it is at the moment. Layouts write
// <SlidesAside by="0,-120"/>; while it is aside, nothing on it answers.
#include "engine/scene/component.h"
#include "engine/scene/tween.h"
#include "engine/stage/widget.h"

class SlidesAside : public engine::Component, public engine::Grouping {
public:
    static void fields(engine::Fields& f);
    void onCreate() override;

    engine::Tween go(bool aside, double seconds = .5);
    [[nodiscard]] bool isAside() const { return aside_; }
    [[nodiscard]] engine::GroupLook groupLook() const override { return {.answers = !aside_}; }

private:
    engine::Vec2 by_, home_;
    bool aside_ = false;
};
