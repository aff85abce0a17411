#pragma once
// A ring on the board, of which a share is shown: a unit's health or morale.
#include "engine/scene/drawable.h"
#include "foundation/types.h"

class CircleProgress : public Component {
public:
    static void fields(Fields& f);
    void onEnable() override { updatePecent(mProgress); }
    void updatePecent(float progress); // while it is hidden it only remembers
    void setColor(Color c);

    float mFromAngle = 0, mToAngle = 360; // degrees, clockwise from the top
    float mProgress = 0;
    Handle<Sprite> mSpriteRender; // none: that of its own object
};
