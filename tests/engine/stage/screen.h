#pragma once
// A hidden screen of 960 x 540 with widgets written as a layout, and the fingers to use them.
#include "engine/stage/widgets.h"
#include "stage_fixture.h"

namespace engine {

class OnScreen : public StageTest {
protected:
    // What stands inside the canvas.
    Node& show(const std::string& inside, const std::string& canvas = "")
    {
        if (!stage) open();
        Node& node = Template::of("test", "<template><node name=\"ui\"><Canvas " + canvas + "/>" + inside + "</node></template>")->make();
        frames(1);
        return node;
    }
    void frames(int count)
    {
        for (int i = 0; i < count; ++i) stage->frame(1 / 60.);
    }
    // Units from the middle of the screen, which has one pixel a unit.
    void touch(TouchPhase phase, Vec2 at, int finger = 0)
    {
        stage->touch(finger, phase, at + Vec2{480, 270});
        frames(1);
    }
    void press(Vec2 at) { touch(TouchPhase::began, at); }
    void move(Vec2 at) { touch(TouchPhase::moved, at); }
    void release(Vec2 at) { touch(TouchPhase::ended, at); }
    void tap(Vec2 at)
    {
        press(at);
        release(at);
    }
    void drag(Vec2 from, Vec2 to, int steps = 8)
    {
        press(from);
        for (int i = 1; i <= steps; ++i) move(mix(from, to, float(i) / float(steps)));
        release(to);
    }
};

}
