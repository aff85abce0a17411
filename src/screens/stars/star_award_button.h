#pragma once
// The way to the star track: it beckons while a reward waits there, and goes when all were collected.
#include "engine/stage/controls.h"
#include "foundation/types.h"
#include "ui/child.h"

class StarAwardButton : public Component, public HasChildren {
public:
    enum class State { waiting, collectable, allCollected };
    [[nodiscard]] static State state(); // of the chosen campaign
    void onCreate() override;
    void updateBtnState();

private:
    StepsId beckoning_ = 0;
    Child<Button> button_{this, ""};
    Child<Image> picture_{this, ""};
    Child<Node> dot_{this, "img_reddot"};
};
