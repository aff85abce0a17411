// A map under the fingers of somebody at the window.
#include "driver/driver.h"
#include "engine/stage/widgets.h"
#include "folders.h"
#include "foundation/finger_control.h"
#include "foundation/global.h"

#include <SDL.h>
#include <gtest/gtest.h>

namespace {
// Loads the scene once both packages are mounted, and afterwards clears the world before they are
// unmounted.
class MapOnTheTable : public testing::Test {
protected:
    MapOnTheTable()
    {
        Resources::mount(PACKAGE_FOLDER);
        Resources::mount(std::string(SOURCE_FOLDER) + "/tests/start/sample");
        Global::m_initRes = true; // no tables are needed here
        loadScene("map");
    }
    ~MapOnTheTable() override
    {
        World::clear();
        Resources::unmountAll();
    }
    // Sets the edges at each call, so a test must call it before it relies on where the map ends.
    static MianCamera& camera()
    {
        MianCamera& camera = *MianCamera::mInstance;
        camera.setCameraEdge(-10, 10, -6, 6);
        return camera;
    }
};
}

TEST_F(MapOnTheTable, GoesWithAFingerButNotUnderAButton)
{
    Driver driver;
    driver.wait(.1);
    const Node& eye = camera().node();
    driver.drag("btn", {-50, 0});
    // The wait would reveal a camera that sets off late or glides after the finger is gone.
    driver.wait(1);
    EXPECT_EQ(eye.position().x, 0);
    // The finger goes left and the camera right. It must be past 3.9 on release; the rest of the
    // way is the glide. It ends at 5.2, which leaves 4.8 to the edge at 10 for half of the
    // picture's width.
    driver.drag(Vec2{200, 0}, Vec2{-200, 0}, .5);
    EXPECT_GT(eye.position().x, 3.9);
    driver.wait(1);
    EXPECT_NEAR(eye.position().x, 5.2, .001); // it glided to the edge
    const float size = Camera::main()->size();
    driver.wheel("btn", 1);
    EXPECT_EQ(Camera::main()->size(), size);
    driver.wheel(Vec2{200, 0}, 1);
    // One notch divides the size by 1.12 and a notch back multiplies it again, so the old size
    // returns.
    EXPECT_NEAR(Camera::main()->size(), size / 1.12f, .01f);
    driver.wheel(Vec2{200, 0}, -1);
    EXPECT_NEAR(Camera::main()->size(), size, .01f);
}

TEST_F(MapOnTheTable, IsZoomedWithTheWheelOfTheMouse)
{
    // SDL reads these when it starts, so they are set before the stage is made.
    SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    Stage stage({.framesPerSecond = 1000});
    struct Wheel : Component {
        int frame = 0;
        float before = 0, after = 0;
        void onFrame() override
        {
            // The event goes through SDL's own queue, and the size has twelve frames to change
            // before it is read again.
            if (++frame == 3) {
                before = camera().curCamera().size();
                SDL_Event e{};
                e.type = SDL_MOUSEWHEEL;
                e.wheel.preciseY = 1;
                SDL_PushEvent(&e);
            }
            if (frame < 15) return;
            after = camera().curCamera().size();
            World::askToQuit();
        }
    };
    Node& node = Node::make("wheel");
    // The component is read after run() has returned, so its node has to outlive a change of
    // scene.
    surviveScenes(node);
    const auto& wheel = node.add<Wheel>();
    stage.run();
    EXPECT_LT(wheel.after, wheel.before * .95f);
    EXPECT_GT(wheel.after, 2);
}
