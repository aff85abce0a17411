#include "engine/scene/tap.h"
#include "screen.h"

using namespace engine;

namespace {
using Phase = TouchPhase;

// Writes down what fingers do with its object.
struct Recorder : Component, Pressable, Draggable {
    static inline std::string said;
    static std::string take() { return std::exchange(said, {}); }
    void say(const char* what) { said += node().name() + "." + what + " "; }
    void onPress(const Finger&) override { say("press"); }
    void onRelease(const Finger&) override { say("release"); }
    void onClick(const Finger&) override { say("click"); }
    void onDragBegin(const Finger&) override { say("begin"); }
    void onDragEnd(const Finger&) override { say("end"); }
};
REGISTER_COMPONENT(Recorder)

class Press : public OnScreen {
protected:
    void listen(Node& root)
    {
        for (Button* b : root.allBelow<Button>()) b->clicked.add(*b, [this, b] { clicks += b->node().name() + " "; });
    }
    std::string clicks;
};
}

// A button of 100 x 40 in the middle, a plain picture on it, a smaller button on its right end.
constexpr const char* buttons = R"(<node name="big" size="100,40"><Button/>
    <node name="icon" at="-60,0" size="40,40"><Image catches="true"/></node>
    <node name="small" at="40,0" size="20,20"><Button/></node>
    <node name="tiny" at="0,-60" size="8,8"><Button feel="10"/></node>
    <node name="flat" at="0,-120" size="40,8"><Button feel="0,10"/></node></node>)";

TEST_F(Press, EndsInAClickWhereItBegan)
{
    struct Case {
        const char* what;
        std::vector<Vec2> way;
        const char* clicks;
    };
    const Case cases[] = {
        {"tap", {{0, 0}, {0, 0}}, "big "},
        {"wobble", {{0, 0}, {3, 2}, {1, 1}}, "big "},
        {"out", {{0, 0}, {0, 60}}, ""},
        {"out and back", {{0, 0}, {0, 60}, {0, 5}}, "big "},
        {"on a plain child, outside the button itself", {{-70, 0}, {-70, 0}}, "big "},
        {"button on a button", {{40, 0}, {40, 0}}, "small "},
        {"beside a tiny one that feels more", {{13, -60}, {13, -60}}, "tiny "},
        {"below one that feels more only there", {{0, -133}, {0, -133}}, "flat "},
        {"beside the same", {{23, -120}, {23, -120}}, ""},
        {"from one to the other", {{40, 0}, {0, 0}}, ""},
        {"beside", {{0, 100}, {0, 100}}, ""},
    };
    Node& ui = show(buttons);
    listen(ui);
    for (const Case& c : cases) {
        press(c.way.front());
        for (std::size_t i = 1; i + 1 < c.way.size(); ++i) move(c.way[i]);
        release(c.way.back());
        EXPECT_EQ(std::exchange(clicks, {}), c.clicks) << c.what;
    }
}

TEST_F(Press, ButtonsThatCantBeUsedStillTakeIt)
{
    Node& ui = show(buttons);
    listen(ui);
    auto& small = ui.the<Button>("big/small");
    int pressed = 0;
    small.pressed.add(small, [&] { ++pressed; });
    small.setInteractable(false);
    tap({40, 0});
    EXPECT_EQ(clicks, "");
    EXPECT_EQ(pressed, 1);
    small.setEnabled(false); // now it is a plain child
    frames(30);
    tap({40, 0});
    EXPECT_EQ(std::exchange(clicks, {}), "big ");
    small.setEnabled(true);
    small.setInteractable(true);
    press({40, 0});
    small.node().setShown(false);
    release({40, 0});
    EXPECT_EQ(clicks, "");
    frames(30);
    tap({40, 0});
    EXPECT_EQ(clicks, "big ");
}

// The second tap of a double tap is meant for what the first one met.
TEST_F(Press, ADoubleTapDoesNotReachWhatOpenedOrMovedBelowIt)
{
    struct Case {
        const char* what;
        std::function<void(Node& screen)> does;
        const char* clicks;
    };
    const Case cases[] = {
        {"the same one stays", [](Node&) {}, "first first "},
        {"another screen opens", [this](Node&) { listen(show(R"(<node name="other" size="100,40"><Button/></node>)")); }, "first "},
        {"another button takes its place", [](Node& screen) { screen.at("first").setShown(false); }, "first "},
        {"it moves away",
         [](Node& screen) {
             screen.at("first").setPosition({0, 60});
         },
         "first "},
    };
    for (const Case& c : cases) {
        Node& ui = show(R"(<node name="second" size="100,40"><Button/></node><node name="first" size="100,40"><Button/></node>)");
        listen(ui);
        auto& first = ui.the<Button>("first");
        first.clicked.add(first, [&] { c.does(ui); });
        tap({0, 0});
        tap({3, 3});
        EXPECT_EQ(clicks, c.clicks) << c.what;
        if (clicks == "first ") {
            frames(15);
            tap({0, 0});
            frames(15);
            tap({0, 0});
            EXPECT_EQ(clicks, c.clicks) << c.what << ", and the hand goes on";
        }
        clicks.clear();
        frames(30);
        tap({0, 0});
        EXPECT_NE(std::exchange(clicks, {}), "") << c.what << ", a little later";
        World::clear();
        frames(30);
    }
}

// A screen has opened, or a part of it has come up, and the finger was on its way to what lay there.
TEST_F(Press, WhatIsDearIsSoldToNobodyWhoCantHaveReadIt)
{
    struct Case {
        const char* what;
        std::vector<int> frames; // from one tap to the next, sixty a second
        const char* clicks;
    };
    const Case cases[] = {
        {"at once", {12}, ""},
        {"twice", {12, 20}, ""},
        {"he sees it, and taps again", {12, 30}, "dear "},
        {"he goes on until it answers", {12, 16, 16, 16}, "dear dear "},
        {"he has read it", {32}, "dear "},
        {"and wants more", {32, 6, 6}, "dear dear dear "},
    };
    for (const Case& c : cases) {
        Node& ui = show(R"(<node name="page"><node name="dear" size="100,40"><Button dear="true"/></node></node>
            <node name="over" size="300,200" shown="false"><Image catches="true"/></node>)");
        listen(ui);
        for (const char* how : {"newly made", "when it comes back", "when what lay over it leaves"}) {
            for (const int wait : c.frames) {
                frames(wait);
                tap({0, 0});
            }
            EXPECT_EQ(std::exchange(clicks, {}), c.clicks) << c.what << ", " << how;
            Node &page = ui.at("page"), &over = ui.at("over");
            const bool covered = std::string_view(how) == "when it comes back"; // the next time
            page.setShown(covered);
            over.setShown(covered);
            frames(60);
            page.setShown(true);
            over.setShown(false);
        }
        World::clear();
    }
    Node& ui = show(R"(<node name="dear" size="100,40"><Button dear="true"/></node>
        <node name="over" size="300,200" shown="false"><Image catches="true"/></node>
        <node name="veil" size="300,200"><Image color="#000000aa" catches="true"/></node>)");
    listen(ui);
    for (const bool hidden : {false, true}) {
        ui.at("over").setShown(hidden);
        ui.at("veil").setShown(true);
        frames(60);
        ui.at("over").setShown(false);
        ui.at("veil").setShown(false);
        tap({0, 0});
        EXPECT_EQ(std::exchange(clicks, {}), hidden ? "" : "dear ") << "behind a veil he sees it all the time, unless more is there";
    }
}

// A map slides below the finger, or lies bare where a dialog closed.
TEST_F(Press, ADoubleTapDoesNotReachAnotherPlaceOfTheWorld)
{
    Node& ui = show(R"(<node name="dialog" at="200,0" size="100,40"><Button/></node>)");
    Node& eye = Node::make("camera");
    eye.add<Camera>();
    Tap<int> feeling;
    const auto taps = [&](Vec2 at) {
        int tapped = 0;
        for (const Phase phase : {Phase::began, Phase::ended}) {
            touch(phase, at);
            if (!Input::isOverWidget(0)) tapped += feeling.feel(Input::touches.at(0), [] { return 1; });
        }
        return tapped;
    };
    EXPECT_EQ(taps({0, 0}), 1);
    EXPECT_EQ(taps({0, 0}), 1);
    eye.setPosition({1, 0});
    EXPECT_EQ(taps({0, 0}), 0);
    frames(30);
    EXPECT_EQ(taps({0, 0}), 1);
    EXPECT_EQ(taps({200, 0}), 0);
    ui.at("dialog").setShown(false);
    EXPECT_EQ(taps({200, 0}), 0);
    frames(30);
    EXPECT_EQ(taps({200, 0}), 1);
}

TEST_F(Press, NothingAnswersBeforeItIsSeen)
{
    Node& ui = show(R"(<node name="menu"><Group/><node name="start" size="100,40"><Button/></node></node>)");
    listen(ui);
    auto& menu = ui.the<Group>("menu");
    menu.setAlpha(.1f);
    tap({0, 0});
    EXPECT_EQ(clicks, "");
    menu.setAlpha(.8f);
    tap({0, 0});
    EXPECT_EQ(clicks, "start ");
}

TEST_F(Press, SeveralListenersAndTheEndOfTheScreenItself)
{
    Node& ui = show(buttons);
    auto& big = ui.the<Button>("big");
    big.clicked.add(big, [&] { destroy(ui); });
    big.clicked.add(big, [&] { clicks += "second "; });
    tap({0, 0});
    EXPECT_EQ(findNode("ui"), nullptr);
    EXPECT_EQ(clicks, ""); // its owner was gone by then
}

TEST_F(Press, OneFingerIsEnough)
{
    listen(show(buttons));
    touch(Phase::began, {0, 0}, 0);
    touch(Phase::began, {10, 0}, 1);
    touch(Phase::ended, {10, 0}, 1);
    EXPECT_EQ(clicks, "");
    touch(Phase::ended, {0, 0}, 0);
    EXPECT_EQ(clicks, "big ");
}

TEST_F(Press, OfTwoFingersThatAreLetGoAtOnceOneTaps)
{
    listen(show(buttons));
    const std::pair<int, Vec2> fingers[] = {{0, {480, 270}}, {1, {480, 210}}};
    for (const auto phase : {Phase::began, Phase::ended}) {
        for (const auto& [finger, at] : fingers) stage->touch(finger, phase, at);
        frames(1);
    }
    EXPECT_EQ(clicks, "big ");
}

TEST_F(Press, StaysWithItsObjectUntilSomethingElseIsDragged)
{
    Node& ui = show(R"(<node name="outer" size="400,400"><Image catches="true"/><Recorder/>
        <node name="inner" size="100,100"><Image catches="true"/></node></node>)");
    drag({0, 0}, {300, 0});
    EXPECT_EQ(Recorder::take(), "outer.press outer.begin outer.end outer.release ");
    auto& button = ui.at("outer/inner").add<Button>();
    listen(ui);
    drag({0, 0}, {30, 0});
    EXPECT_EQ(Recorder::take(), "outer.begin outer.end ");
    EXPECT_EQ(clicks, "");
    button.setEnabled(false);
    tap({0, 0});
    EXPECT_EQ(Recorder::take(), "outer.press outer.release outer.click ");
}

TEST_F(Press, KeepsTheFingerThatStraysOntoTheMap)
{
    show(R"(<node name="question" size="100,40"><Image catches="true"/></node>)");
    touch(Phase::began, {0, 0});
    touch(Phase::moved, {0, 100});
    EXPECT_TRUE(Input::isOverWidget(0));
    touch(Phase::ended, {0, 100});
    touch(Phase::began, {0, 100});
    EXPECT_FALSE(Input::isOverWidget(0));
}

TEST_F(Press, TheMouseLightsWhatItWouldPress)
{
    Node& ui = show(buttons);
    EXPECT_FALSE(Input::isOverWidget(0));
    Touches::hover(Vec2{480, 270});
    frames(1);
    EXPECT_TRUE(Input::isOverWidget(0));
    const auto version = ui.version();
    frames(1);
    EXPECT_EQ(ui.version(), version);
    Touches::hover({});
    frames(1);
    EXPECT_NE(ui.version(), version); // the light went out
}

// ---------------------------------------------------------------- canvases
TEST_F(Press, GoesToTheFrontCanvas)
{
    struct Case {
        const char *first, *second, *hit;
    };
    const Case cases[] = {
        {"", "", "second"},
        {"order=\"2\"", "order=\"1\"", "first"},
        {"layer=\"Effect\"", "order=\"99\"", "first"},
        {"mode=\"overlay\"", "layer=\"Effect\" order=\"99\"", "first"},
    };
    for (const Case& c : cases) {
        const std::string button = "<node name=\"b\" size=\"50,50\"><Button/></node>";
        Node& first = show(button, c.first);
        Node& second = show(button, c.second);
        first.setName("first");
        second.setName("second");
        const Widget* hit = Touches::widgetAt({480, 270});
        ASSERT_NE(hit, nullptr);
        EXPECT_EQ(hit->node().parent()->name(), c.hit) << c.first << " | " << c.second;
        World::clear();
    }
}

TEST_F(Press, NestedCanvasesTakeAPlaceOfTheirOwnOnceTheyHaveAnOrder)
{
    Node& below = show(R"(<node name="frame" size="50,50"><Group/><node name="top" size="90,90"><Image catches="true"/></node></node>)");
    Node& above = show(R"(<node name="sheet" size="200,200"><Image catches="true"/></node>)", "order=\"5\"");
    Canvas& nested = below.at("frame/top").add<Canvas>();
    const auto hit = [](Vec2 at) {
        const Widget* w = Touches::widgetAt(at + Vec2{480, 270});
        return w ? w->node().name() : "";
    };
    EXPECT_EQ(hit({0, 0}), "sheet");
    nested.setOrder(99);
    EXPECT_EQ(hit({0, 0}), "top");
    EXPECT_EQ(hit({40, 0}), "top");
    auto& group = below.the<Group>("frame");
    group.setClips(true); // still cut off by what is above it
    EXPECT_EQ(hit({40, 0}), "sheet");
    group.setTouches(false);
    EXPECT_EQ(hit({0, 0}), "sheet");
    above.the<Image>("sheet").setCatches(false);
    EXPECT_EQ(hit({0, 0}), "");
}

TEST_F(Press, CanvasesFillTheScreenUnlessTheyHaveARectangle)
{
    Node& ui =
        show(R"(<node name="tips"><node name="inner"><Canvas/></node></node><node name="plate" size="40,20"><Canvas order="3"/></node>)");
    stage->resize(1200, 540);
    EXPECT_EQ(ui.size(), Vec2(1200, 540));
    EXPECT_EQ(ui.at("tips/inner").size(), Vec2(1200, 540));
    EXPECT_EQ(ui.at("plate").size(), Vec2(40, 20));
}

TEST_F(Press, PointsConvertBothWays)
{
    Node& ui =
        show(R"(<node name="a" at="100,50" scale="2" size="10,10"><node name="b" at="5,0" pivot="0,1" size="20,10" turn="90"/></node>)");
    stage->resize(1920, 1080);
    const Node& b = ui.at("a/b");
    const Vec2 pixels = toScreen(b, {3, -2});
    EXPECT_NEAR(pixels.x, 960 + 2 * (100 + 2 * (5 + 2)), .01);
    EXPECT_NEAR(pixels.y, 540 + 2 * (50 + 2 * 3), .01);
    EXPECT_NEAR(toWidget(b, pixels).x, 3, .001);
    EXPECT_TRUE(isInside(b, pixels));
    EXPECT_FALSE(isInside(b, toScreen(b, {-1, -1})));
}
