#pragma once
// One of two commanders who face each other, before a fight for a city and after it; <commander/> of the layout Prefabs/face_off.
#include "engine/stage/widgets.h"
#include "foundation/types.h"
#include "ui/child.h"

class CommanderPanel : public engine::Component, public HasChildren {
public:
    enum class Stands { left, right };
    void show(int country, int general, bool own, Stands stands); // own: the player's; both look to the middle

    Child<Image> ground{this, "ground"}, portrait{this, "attacker|defender"}, flag{this, "img"};
    Child<Text> name{this, "txt_name"}, country{this, "txt_country"};
};
