#pragma once
// Darkness with a hole. It stops all touches but those in the hole.
#include "engine/stage/widget.h"
#include "foundation/types.h"

namespace zem::UI {

class GuideHighlightMask : public Widget {
public:
    static void fields(Fields& f);
    void onCreate() override { setCatches(true); }
    void onAnimate() override;
    void paint(Painter& painter, Area area) const override;
    [[nodiscard]] bool holds(Vec2 point) const override;

    void setClip(Node& clip, bool keepUpdating);
    void setUpdateClip() { mNeedUpdate = true; }
    // The hole serves to reach this. While it is hidden, gone or off the screen there is no darkness, and touches go everywhere; so it is
    // when something has lain over it for a moment, or a list has cut it off. Whatever only passes changes nothing.
    void aimAt(Node& target);
    [[nodiscard]] bool lostTarget() const;

    Handle<Node> mrectclip;   // the hole is as large as this object, and where it is; none: no hole, and touches go everywhere
    bool mNeedUpdate = false; // the hole moves
    bool disTouch = false;    // stops touches in the hole as well

private:
    [[nodiscard]] bool isOnScreen() const;
    [[nodiscard]] bool isOnItsWay() const;
    [[nodiscard]] bool isReached() const; // by a tap into its middle, were it not for this darkness
    [[nodiscard]] Area hole() const;      // in its own space
    Handle<Node> target_;
    bool aimed_ = false, drawnLost_ = false;
    double reached_ = 0; // when it was last
    mutable bool asks_ = false; // what lies behind it
    Area drawn_;
};

}
