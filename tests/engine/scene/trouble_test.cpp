// Hooks, steps and tweens that change or end what is just calling them.
#include "engine/scene/engine.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {
struct Hooked : Component {
    static void fields(Fields& f) { f("friend", &Hooked::companion); }
    void onCreate() override { call("create"); }
    void onEnable() override { call("on"); }
    void onStart() override { call("start"); }
    void onFrame() override { call("frame"); }
    void onDisable() override { call("off"); }
    void onDestroy() override { call("end"); }
    void onPause(bool paused) override { call(paused ? "pause" : "resume"); }
    void onQuit() override { call("quit"); }
    void call(const std::string& hook)
    {
        log += node().name() + ":" + hook + " ";
        if (const auto action = actions.find(hook); action != actions.end()) std::exchange(action->second, [] {})();
    }
    std::map<std::string, std::function<void()>> actions;
    Handle<Hooked> companion;
    static inline std::string log;
};
struct Failing : Component {
    void onCreate() override { throw std::runtime_error("no"); }
    void onDestroy() override { ADD_FAILURE() << "it was never made"; }
};
REGISTER_COMPONENT(Failing)

class Trouble : public testing::Test {
protected:
    void SetUp() override { World::clear(), Hooked::log.clear(); }
    void TearDown() override { World::clear(); }
    static std::string take() { return std::exchange(Hooked::log, {}); }
    static Hooked& make(const char* name, Node* parent = nullptr) { return Node::make(name, parent).add<Hooked>(); }
    static void frame() { World::frame(.02); }
};
}

TEST_F(Trouble, ShowingGoesOnWhenAHookChangesTheTree)
{
    Node& root = Node::make("root");
    root.setShown(false);
    Hooked &a = make("a", &root), &b = make("b", &root), &c = make("c", &root);
    a.actions["on"] = [&] { destroy(a.node()); };
    b.actions["on"] = [&] { b.node().setParent(nullptr), root.setShown(false); };
    take();
    root.setShown(true);
    EXPECT_EQ(take(), "a:on b:on "); // hidden again before its turn
    EXPECT_FALSE(c.running());
    frame();
    EXPECT_EQ(take(), "b:start b:frame a:off a:end ");
}

TEST_F(Trouble, WhatIsBeingDestroyedIsSilentAndStaysOut)
{
    Hooked &a = make("a"), &child = make("child", &a.node()), &other = make("other");
    frame();
    take();
    a.actions["frame"] = [&] {
        destroy(a.node());
        child.node().setParent(&other.node());
        a.node().setParent(&other.node());
        a.node().toFront();
        EXPECT_TRUE(Node::make("late", &a.node()).destroying());
    };
    frame();
    EXPECT_EQ(take(), "a:frame other:frame a:off a:end child:off child:end ");
    EXPECT_EQ(other.node().childCount(), 0);
    EXPECT_EQ(topNodes().size(), 1u);
}

TEST_F(Trouble, DestroyingAtOnceLeavesOthersAlone)
{
    Hooked &a = make("a"), &b = make("b");
    const Handle<Node> dying = a.node(), gone = b.node();
    a.actions["frame"] = [&] { destroy(a.node()), destroyNow(b.node()); };
    frame();
    EXPECT_FALSE(gone);
    EXPECT_FALSE(dying);
    Hooked &c = make("c"), &inner = make("inner", &c.node());
    c.actions["end"] = [&] { destroyNow(inner.node()); };
    inner.actions["off"] = [&] { destroyNow(c.node()); };
    take();
    destroy(c.node());
    frame();
    EXPECT_EQ(take(), "c:off c:end inner:off inner:end ");
}

TEST_F(Trouble, AnErrorInAHookLeavesTheWorldWhole)
{
    Hooked &a = make("a"), &b = make("b");
    a.actions["start"] = [] { throw std::runtime_error("start"); };
    EXPECT_THROW(frame(), std::runtime_error);
    take();
    frame();
    EXPECT_EQ(take(), "b:start a:frame b:frame ");
    a.actions["end"] = [] { throw std::runtime_error("end"); };
    destroy(a.node());
    destroy(b.node());
    EXPECT_THROW(frame(), std::runtime_error);
    EXPECT_EQ(take(), "a:off a:end b:off b:end ");
    frame();
    EXPECT_THROW(Node::make("n").add<Failing>(), std::runtime_error);
    EXPECT_THROW(Template::of("t", "<template><node name='half'><Failing/></node></template>")->make(), std::runtime_error);
    EXPECT_EQ(findNode("half(Clone)"), nullptr);
    frame();
}

TEST_F(Trouble, SwitchedOffAndOnBeforeItsFirstFrame)
{
    Hooked &a = make("a"), &b = make("b");
    a.actions["start"] = [&] { b.setEnabled(false), b.setEnabled(true); };
    b.actions["frame"] = [&] { destroy(b.node()); };
    take();
    frame(), frame();
    EXPECT_EQ(take(), "a:start b:off b:on b:start a:frame b:frame b:off b:end a:frame ");
}

TEST_F(Trouble, PauseAndQuitReachWhatRuns)
{
    Hooked &a = make("a"), &hidden = make("hidden"), &later = make("later");
    hidden.node().setShown(false);
    frame();
    take();
    a.actions["pause"] = [&] { destroy(later.node()); };
    World::pause(true);
    World::pause(false);
    World::quit();
    EXPECT_EQ(take(), "a:pause a:resume a:quit ");
}

TEST_F(Trouble, StepsMayEndThemselvesAndTheirOwner)
{
    std::string log;
    const auto run = [&](Hooked& owner, std::function<void()> action) {
        return owner.run([](std::string& log, std::function<void()> action) -> Steps {
            const std::string kept = "a text too long to lie inside the object that holds it";
            const auto inner = [](std::function<void()>& action) -> Steps {
                co_await nextFrame();
                action();
            };
            co_await inner(action);
            log += kept.substr(0, 7);
            co_await nextFrame();
            log += "never ";
        }(log, std::move(action)));
    };
    Hooked &a = make("a"), &b = make("b"), &c = make("c");
    run(a, [&] { a.stopAllSteps(); });
    const StepsId own = run(b, [&] { b.stop(own); });
    run(c, [&] { destroy(c.node()); });
    for (int i = 0; i < 4; ++i) frame();
    EXPECT_EQ(log, "a text a text a text ");
    // One ends another that is due in the same frame.
    Hooked &first = make("first"), &second = make("second");
    log.clear();
    run(first, [&] { destroy(second.node()); });
    run(second, [&] { log += "never "; });
    frame(), frame();
    EXPECT_EQ(log, "a text never "); // the first one goes on
}

TEST_F(Trouble, TweensSurviveTheEndOfWhatTheyMove)
{
    Node& node = Node::make("n");
    int ended = 0;
    Tween delayed = moveLocalXTo(node, 1, .1).delay(1).then([&] { ++ended; });
    Tween number = numberTo(make("owner"), 0, 1, .1, [&](float n) {
        if (n > .5f) stopTweens(node);
    });
    Tween stops = moveLocalYTo(node, 1, 1);
    stops.then([&] { stops.stop(), ++ended; });
    for (int i = 0; i < 6; ++i) frame();
    EXPECT_FALSE(delayed.running() || stops.running() || number.running());
    stops.then([&] { ++ended; });
    Tween late = moveLocalXTo(node, 1, 5);
    destroyNow(node);
    late.finish();
    EXPECT_FALSE(late.running());
    EXPECT_EQ(ended, 0);
    std::string shown;
    typeText(make("typing"), "a <color=#12", .1, [&](const std::string& text) { shown = text; }).finish();
    EXPECT_EQ(shown, "a <color=#12");
}

TEST_F(Trouble, CopiesBelowTheirOwnSource)
{
    Hooked &a = make("a"), &child = make("child", &a.node());
    destroy(a.node().add<Hooked>()); // one that is gone is not counted
    auto& second = a.node().add<Hooked>();
    second.companion = second;
    child.companion = second;
    Node& copy = copyOf(a.node(), &child.node());
    EXPECT_EQ(copy.childCount(), 1);
    const auto copies = copy.allBelow<Hooked>();
    ASSERT_EQ(copies.size(), 3u);
    EXPECT_EQ(copies[1]->companion.get(), copies[1]);
    EXPECT_EQ(copies[2]->companion.get(), copies[1]);
    Node &wide = Node::make("wide"), &narrow = Node::make("narrow"), &bar = Node::make("bar", &wide);
    wide.setSize({400, 100});
    narrow.setSize({100, 100});
    bar.setBox({.anchorMin = {0, 0}, .anchorMax = {0, 0}, .position = {10, 10}, .extra = {5, 5}});
    EXPECT_EQ(copyOf(bar, &narrow).anchoredPosition(), (Vec2{10, 10}));
}
