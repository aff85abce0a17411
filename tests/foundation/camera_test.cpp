// The camera over a map 20 units wide and 12 high, in a window whose view is 9.6 by 5.4 units at the usual zoom.
#include "engine/scene/engine.h"
#include "foundation/finger_control.h"

#include <fmt/format.h>
#include <gtest/gtest.h>

namespace {
class MapCamera : public testing::Test {
protected:
    MapCamera()
    {
        World::clear();
        Screen::resize(960, 540);
        Input::touches.clear();
        Input::overWidget = {};
        Node& node = Node::make("camera");
        node.add<Camera>();
        node.add<SoundSource>();
        camera = node.add<MianCamera>();
        finger = node.add<FingerContral>();
        camera->setCameraEdge(-10, 10, -6, 6);
        frames(1);
    }
    ~MapCamera() override { World::clear(); }

    void frames(int n) const
    {
        for (int i = 0; i < n; ++i) World::frame(frameLength);
    }
    void touch(std::vector<Touch> touches) const
    {
        Input::touches = std::move(touches);
        World::frame(frameLength);
    }
    // One finger that goes so many pixels in ten frames, rests, and then leaves.
    void drag(Vec2 way, int rest = 0) const
    {
        const Vec2 from{480, 270};
        touch({{0, TouchPhase::began, from, {}}});
        for (int i = 1; i <= 10; ++i) touch({{0, TouchPhase::moved, from + way * (float(i) / 10), way / 10}});
        for (int i = 0; i < rest; ++i) touch({{0, TouchPhase::stayed, from + way, {}}});
        touch({{0, TouchPhase::ended, from + way, {}}});
        Input::touches.clear();
    }
    void pinch(float from, float to) const
    {
        const auto two = [this](TouchPhase phase, float apart) {
            touch({{0, phase, {480 - apart / 2, 270}, {}}, {1, phase, {480 + apart / 2, 270}, {}}});
        };
        two(TouchPhase::began, from);
        two(TouchPhase::moved, to);
        Input::touches.clear();
    }
    [[nodiscard]] Vec2 place() const { return camera->node().position().xy(); }
    [[nodiscard]] float size() const { return camera->curCamera().size(); }
    void expectAt(Vec2 expected) const
    {
        EXPECT_NEAR(place().x, expected.x, .001);
        EXPECT_NEAR(place().y, expected.y, .001);
    }

    Handle<MianCamera> camera;
    Handle<FingerContral> finger;
    double frameLength = 1. / 60;
};
}

TEST_F(MapCamera, AGrowingWindowShowsNothingBeyondTheMap)
{
    camera->CameraMove(Vec3{-10, 0, 0}, 0);
    expectAt({-5.2f, 0});
    Screen::resize(1260, 540);
    frames(1);
    expectAt({-3.7f, 0});
    Screen::resize(960, 540);
    frames(1);
    expectAt({-5.2f, 0}); // what it was sent to is seen again: nobody may pull it there during a lesson
}

TEST_F(MapCamera, FollowsAFingerAndGlidesOn)
{
    drag({-100, 50});
    expectAt({1, -.5f}); // a hundred pixels are a unit
    frames(10);
    const float after = place().x;
    EXPECT_GT(after, 1.3);
    frames(60);
    EXPECT_GT(place().x, after);
    const Vec2 end = place();
    frames(30);
    EXPECT_EQ(place(), end);

    drag({-3000, 0}); // as far as the map goes, and it glides no further
    expectAt({10 - 4.8f, end.y});
    frames(60);
    expectAt({10 - 4.8f, end.y});
}

TEST_F(MapCamera, GlidesNoFurtherAfterALongFrame)
{
    const auto glide = [this](int came, int pulled) { // behind one step of the finger; how many usual frames those two lasted
        const float pixels = 10 * float(std::max(came, pulled));
        camera->CameraMove({-5, 0}, 0);
        frameLength = came / 60.;
        touch({{0, TouchPhase::began, {480, 270}, {}}});
        frameLength = pulled / 60.;
        touch({{0, TouchPhase::moved, {480 - pixels, 270}, {-pixels, 0}}});
        frameLength = 1 / 60.;
        touch({{0, TouchPhase::ended, {480 - pixels, 270}, {}}});
        const float from = place().x;
        touch({});
        frames(40);
        return place().x - from;
    };
    const float usual = glide(1, 1);
    EXPECT_GT(usual, 1);
    EXPECT_NEAR(glide(1, 6), usual, .1);
    EXPECT_NEAR(glide(6, 1), usual, .1) << "he came, pulled and left within the first one";
}

TEST_F(MapCamera, TellsAFingerThatOnlyStopsTheMap)
{
    const struct {
        const char* what;
        float pixels;
        int perSecond, later; // frames
        bool stops;
    } rows[] = {{"it glides", 100, 60, 14, true},
                {"it has become slow", 100, 60, 20, false},
                {"it glides, on a slow machine", 200, 30, 7, true},
                {"it has become slow there", 200, 30, 10, false},
                {"no frame after the finger left, on a very slow one", 400, 10, 0, true},
                {"an unsteady tap before", 12, 60, 6, false},
                {"it has come to its edge", 3000, 60, 6, false}};
    for (const float size : {2.2f, 3.6f})
        for (const auto& row : rows) {
            SCOPED_TRACE(fmt::format("{}, {}", row.what, size));
            finger->changeToSize(size);
            camera->CameraMove({-10, 0}, 0);
            frameLength = 1. / row.perSecond;
            drag({-row.pixels, 0});
            frames(row.later);
            touch({{0, TouchPhase::began, {480, 270}, {}}});
            EXPECT_EQ(FingerContral::stops(), row.stops);
            touch({{0, TouchPhase::ended, {480, 270}, {}}});
            EXPECT_EQ(FingerContral::stops(), row.stops) << "until it has left";
            const Vec2 there = place();
            touch({});
            EXPECT_FALSE(FingerContral::stops());
            frames(40);
            EXPECT_TRUE(!row.stops || place() == there) << "it stays where it was stopped";
        }
}

TEST_F(MapCamera, KeepsUnderTheFingerInWindowsOfAnyHeight)
{
    Screen::resize(1920, 1080);
    drag({-100, 0});
    expectAt({.5f, 0});
}

TEST_F(MapCamera, ZoomsWithTwoFingers)
{
    std::vector<float> told;
    const Callback<float> listener(*camera, [&](float s) { told.push_back(s); });
    finger->addOnCameraSizeChangedCallback(listener);
    struct Case {
        const char* what;
        float from, to, size;
    };
    const Case cases[] = {{"apart", 100, 110, 2.7f / 1.1f},      {"together", 110, 100, 2.7f},      {"as near as it goes", 100, 900, 2.2f},
                          {"as far as it goes", 400, 100, 4.5f}, {"both on one point", 0, 0, 4.5f}, {"from one point", 0, 100, 4.5f}};
    for (const Case& c : cases) {
        SCOPED_TRACE(c.what);
        pinch(c.from, c.to);
        EXPECT_NEAR(size(), c.size, .001);
        EXPECT_FLOAT_EQ(told.back(), size());
    }
    finger->LockScroll = true;
    pinch(100, 300);
    EXPECT_NEAR(size(), 4.5, .001);
    drag({-100, 0}); // one finger still moves it
    EXPECT_GT(place().x, 1);
}

TEST_F(MapCamera, LeavesFingersOnWidgetsAlone)
{
    Input::overWidget = [](int) { return true; };
    drag({-100, 0});
    pinch(100, 200);
    Input::overWidget = {};
    FingerContral::setEnable(false);
    drag({-100, 0});
    FingerContral::setEnable(true);
    expectAt({0, 0});
    EXPECT_NEAR(size(), 2.7, .001);
}

TEST_F(MapCamera, MovesToWhatShouldBeSeen)
{
    int arrived = 0;
    MianCamera::foucs({3, 1}, 2);
    frames(32); // half a second, whatever was asked for
    expectAt({3, 1});
    camera->CameraMove({-50, 50}, 0);
    expectAt({-10 + 4.8f, 6 - 2.7f});
    camera->CameraMove({0, 0}, Callback<>([&] { ++arrived; }), .2f);
    EXPECT_EQ(arrived, 0);
    frames(14);
    EXPECT_EQ(arrived, 1);
    camera->CameraMoveToBottomEdge([&] { ++arrived; });
    EXPECT_EQ(arrived, 2); // before it is there
    frames(32);
    expectAt({0, -6 + 2.7f});
}

TEST_F(MapCamera, SeesTheMiddleOfAMapThatIsSmallerThanTheView)
{
    camera->setCameraEdge(-4, 2, -6, 6);
    drag({-100, 50}); // it still goes up and down
    expectAt({-1, -.5f});
    camera->CameraMove({2, 1}, 0);
    expectAt({-1, 1});
    camera->setCameraEdge(-6, 6, -3, 3);
    camera->CameraMove({9, 9}, 0);
    expectAt({6 - 4.8f, .3f});
    pinch(400, 100); // now it sees all of it
    expectAt({0, 0});
}

TEST_F(MapCamera, ShowsTheOuterRowsBetweenTheBars)
{
    Screen::resize(960, 540);
    camera->bars = {54, 108}; // of 540 units, which are 5.4 on the map
    camera->CameraMove({0, -9}, 0);
    expectAt({0, -6 + 2.7f - 1.08f});
    camera->CameraMove({0, 9}, 0);
    expectAt({0, 6 - 2.7f + .54f});
    camera->lookAt({1, 1});
    frames(32);
    expectAt({1, 1 - .27f});
    camera->CameraMove({0, 9}, 0);
    camera->setBars({108, 108}); // a higher one would hide what it was sent to
    frames(32);
    expectAt({0, 6 - 2.7f + 1.08f});
    drag({0, 50}); // from here on it is the player who looks
    camera->setBars({54, 54});
    frames(32);
    expectAt({0, 6 - 2.7f + .54f});
    camera->bars.left = 50;
    camera->CameraMove({-9, 0}, 0);
    expectAt({-10 + 4.8f - .5f, 0});
    camera->bars.right = 70;
    camera->CameraMove({9, 0}, 0);
    expectAt({10 - 4.8f + .7f, 0});
}

TEST_F(MapCamera, RestsWithTheFinger)
{
    drag({-100, 0}, 30);
    frames(60);
    expectAt({1, 0});
}

TEST_F(MapCamera, MayBeZoomedBeforeTheFirstFrame)
{
    destroyNow(camera->node());
    Node& node = Node::make("camera");
    node.add<Camera>();
    node.add<SoundSource>();
    node.add<MianCamera>();
    node.add<FingerContral>().changeToMaxSize();
    EXPECT_FLOAT_EQ(node.the<Camera>().size(), 4.5f);
}

TEST_F(MapCamera, ShakesForAWhileAndComesToRest)
{
    const auto shaken = [&] { return camera->curCamera().viewport() != Area{0, 0, 1, 1}; };
    struct Case {
        float strength;
        int frames; // at 60 a second
    };
    for (const Case& c : {Case{3, 12}, {6, 24}, {90, 30}}) {
        SCOPED_TRACE(c.strength);
        camera->shake(c.strength);
        frames(c.frames - 2);
        EXPECT_TRUE(shaken());
        frames(4);
        EXPECT_FALSE(shaken());
    }
}
