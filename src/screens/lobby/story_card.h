#pragma once
// The story before a mission, small: slide by slide with its two buttons, and large with a tap on the picture.
#include "data/missions.h"
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "foundation/types.h"
#include "ui/child.h"

class StoryCard : public Component, public HasChildren {
public:
    void onCreate() override;
    void tell(int group); // hidden when there is no such story

private:
    void turn(int by);
    int group_ = -1, slide_ = 0;
    Child<Image> picture_{this, "img_inset"};
    Child<Button> large_{this, "img_inset"};
    Child<Text> name_{this, "txt_name"}, words_{this, "txt_des"};
    Child<Button> back_{this, "btn_pre"}, on_{this, "btn_next"};
};
