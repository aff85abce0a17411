#include "engine/scene/engine.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {
struct Actor : Component {
    std::string log;
    Steps blow(std::string name)
    {
        log += name + "1 ";
        co_await seconds(.5);
        log += name + "2 ";
    }
    Steps attack()
    {
        co_await blow("hit");
        co_await seconds(.25);
        co_await blow("back");
        log += "done ";
    }
    Steps failing()
    {
        co_await nextFrame();
        throw std::runtime_error("lost");
    }
};

struct Unfolds : Component {
    void onStart() override
    {
        node().setScale({0, 1});
        scaleXTo(node(), 1, .2);
    }
};

class Times : public testing::Test {
protected:
    void TearDown() override { World::clear(); }
    static void pass(double time)
    {
        for (; time > 1e-9; time -= .05) World::frame(.05);
    }
    Node& node = (World::clear(), Node::make("n"));
};
}

TEST_F(Times, StepsTakeTheirTimeAndEndWithTheirOwner)
{
    auto& actor = node.add<Actor>();
    actor.run(actor.attack());
    EXPECT_EQ(actor.log, "hit1 ");
    pass(.5);
    EXPECT_EQ(actor.log, "hit1 hit2 ");
    pass(.25);
    EXPECT_EQ(actor.log, "hit1 hit2 back1 ");
    setTimeScale(0);
    pass(2);
    EXPECT_EQ(actor.log, "hit1 hit2 back1 ");
    setTimeScale(1);
    pass(.55);
    EXPECT_EQ(actor.log, "hit1 hit2 back1 back2 done ");
    actor.run(actor.attack());
    destroy(node);
    pass(1);
}

TEST_F(Times, AnErrorInStepsIsNotSwallowed)
{
    LogCapture log;
    Actor &actor = node.add<Actor>(), &other = Node::make("other").add<Actor>();
    actor.run(actor.failing());
    other.run(other.failing());
    EXPECT_THROW(pass(.05), std::runtime_error);
    EXPECT_EQ(log.count("lost"), 1); // the second one
}

TEST_F(Times, StepsWaitForSignalsAndTweens)
{
    auto& actor = node.add<Actor>();
    Signal signal;
    actor.run([](Handle<Actor> a, Signal s) -> Steps {
        co_await s;
        a->log += "told ";
        co_await moveLocalTo(a->node(), {1, 0}, .2);
        a->log += "moved ";
    }(actor, signal));
    pass(.1);
    signal.tell();
    EXPECT_EQ(actor.log, "");
    pass(.05);
    EXPECT_EQ(actor.log, "told ");
    pass(.2);
    EXPECT_EQ(actor.log, "told moved ");
    EXPECT_EQ(node.localPosition().x, 1);
}

TEST_F(Times, StepsOfAnotherObjectMayBeAwaited)
{
    Actor &waiting = node.add<Actor>(), &board = Node::make("board").add<Actor>();
    const auto attend = [&](Steps steps) {
        waiting.run([](Handle<Actor> waiting, Signal ended) -> Steps {
            co_await ended;
            waiting->log += "on ";
        }(waiting, runOn(board, std::move(steps))));
    };
    attend(board.blow("a"));
    attend(board.failing());
    EXPECT_THROW(pass(.05), std::runtime_error);
    EXPECT_EQ(std::exchange(waiting.log, {}), "on "); // the error is the board's
    pass(.45);
    EXPECT_EQ(std::exchange(waiting.log, {}), "on ");
    attend([]() -> Steps {
        throw std::runtime_error("lost at once");
        co_return;
    }());
    EXPECT_THROW(pass(.05), std::runtime_error);
    EXPECT_EQ(std::exchange(waiting.log, {}), "on ");
    attend(board.attack());
    destroy(board.node());
    pass(.1);
    EXPECT_EQ(std::exchange(waiting.log, {}), "on ");
}

TEST_F(Times, AnErrorCostsOnlyWhatWasAttempted)
{
    auto& actor = node.add<Actor>();
    actor.run([](Handle<Actor> a) -> Steps {
        co_await a->attempt(a->failing());
        a->attempt([] { throw std::logic_error("wrong"); });
        a->log += "on ";
        a->node().setScale({2, 2});
    }(actor));
    LogCapture log;
    try {
        pass(.05);
        ADD_FAILURE() << "nobody hears of it";
    } catch (const std::exception& error) {
        EXPECT_STREQ(error.what(), "lost");
        EXPECT_TRUE(wasKept());
    }
    EXPECT_EQ(actor.log, "on ");
    EXPECT_TRUE(log.has("wrong"));
    pass(.05);
    try {
        throw std::runtime_error("in a frame's own work");
    } catch (...) {
        EXPECT_FALSE(wasKept());
    }
}

TEST_F(Times, NewerTweensTakeOverWhenTheyStart)
{
    int ended = 0;
    auto first = moveLocalTo(node, {10, 10}, 1).ease(Ease::Linear).then([&] { ++ended; });
    moveLocalXTo(node, 0, .2).delay(.5).ease(Ease::Linear);
    pass(.5);
    EXPECT_NEAR(node.localPosition().x, 5, .01);
    EXPECT_TRUE(isMoving(node));
    pass(.5);
    EXPECT_NEAR(node.localPosition().x, 0, .01);
    EXPECT_NEAR(node.localPosition().y, 10, .01);
    EXPECT_EQ(ended, 1);
    first.then([&] { ++ended; });
    EXPECT_EQ(ended, 2);
    EXPECT_FALSE(isMoving(node));
}

TEST_F(Times, TweensFinishStopRepeatAndPause)
{
    int ended = 0;
    moveLocalBy(node, {4, 0}, 1).then([&] { ++ended; }).finish();
    EXPECT_EQ(node.localPosition().x, 4);
    EXPECT_EQ(ended, 1);
    auto endless = scaleTo(node, 2, .1).ease(Ease::Linear).repeat(-1);
    pass(.15);
    EXPECT_NEAR(node.scale().x, 1.5f, .01);
    endless.pause();
    pass(.4);
    EXPECT_NEAR(node.scale().x, 1.5f, .01);
    endless.resume();
    pass(.05);
    EXPECT_NEAR(node.scale().x, 1, .01);
    stopTweens(node);
    EXPECT_FALSE(endless.running());
    setTimeScale(0);
    auto real = moveLocalXTo(node, 0, .1).inRealTime();
    pass(.1);
    EXPECT_EQ(node.localPosition().x, 0);
}

TEST_F(Times, WhatUnfoldsBeginsWithNothingAtAll)
{
    node.add<Unfolds>();
    pass(.05);
    EXPECT_EQ(node.scale().x, 0) << "a sliver is drawn, and thousands of times larger than it is";
    pass(.05);
    EXPECT_GT(node.scale().x, .1f);
}

TEST_F(Times, EffectsLeaveTheNumbersOfTheRulesAlone)
{
    Random::game().seed(5);
    const int expected = Random::game().range(0, 1000000);
    Random::game().seed(5);
    shake(node, {1, 1}, .2);
    pass(.2);
    EXPECT_EQ(Random::game().range(0, 1000000), expected);
}

TEST(TypedText, KeepsTagsWhole)
{
    const std::string text = "a<color=#ff0000>b你</color>c";
    EXPECT_EQ(firstLetters(text, 1), "a<color=#ff0000></color>");
    EXPECT_EQ(firstLetters(text, 3), "a<color=#ff0000>b你</color>");
    EXPECT_EQ(firstLetters(text, 9), text);
}

TEST_F(Times, EachWaitHasItsClock)
{
    auto& actor = node.add<Actor>();
    setTimeScale(.5f);
    actor.run([](Handle<Actor> a) -> Steps { co_await seconds(.1), a->log += "game "; }(actor));
    actor.run([](Handle<Actor> a) -> Steps { co_await realSeconds(.1), a->log += "real "; }(actor));
    actor.run([](Handle<Actor> a) -> Steps { co_await nextFrame(), a->log += "frame "; }(actor));
    actor.run([](Handle<Actor> a) -> Steps { co_await seconds(0), a->log += "none "; }(actor));
    const char* after[] = {"frame none ", "frame none real ", "frame none real ", "frame none real game "};
    for (const char* log : after) {
        pass(.05);
        EXPECT_EQ(actor.log, log);
    }
}

TEST_F(Times, EachTweenMovesWhatItSays)
{
    Node& parent = Node::make("parent");
    parent.setLocalPosition({10, 20, 0});
    parent.setSize({100, 100});
    struct Case {
        const char* name;
        std::function<Tween(Node&)> begin;
        Vec3 local;
        Vec2 scale{1, 1}, size{10, 10};
        float turn = 0;
    };
    // Each begins at 1,2,3, a corner anchor 50,50 away from there.
    const Case cases[] = {
        {"moveTo",
         [](Node& n) {
             return moveTo(n, {12, 24, 5}, .1);
         },
         {2, 4, 5}},
        {"moveXTo", [](Node& n) { return moveXTo(n, 12, .1); }, {2, 2, 3}},
        {"moveYTo", [](Node& n) { return moveYTo(n, 24, .1); }, {1, 4, 3}},
        {"moveBy",
         [](Node& n) {
             return moveBy(n, {1, 0}, .1);
         },
         {2, 2, 3}},
        {"moveLocalTo",
         [](Node& n) {
             return moveLocalTo(n, {7, 8, 9}, .1);
         },
         {7, 8, 9}},
        {"moveLocalXTo", [](Node& n) { return moveLocalXTo(n, 7, .1); }, {7, 2, 3}},
        {"moveLocalYTo", [](Node& n) { return moveLocalYTo(n, 8, .1); }, {1, 8, 3}},
        {"moveLocalBy",
         [](Node& n) {
             return moveLocalBy(n, {0, 5}, .1);
         },
         {1, 7, 3}},
        {"moveAnchoredTo",
         [](Node& n) {
             return moveAnchoredTo(n, {50, 50}, .1);
         },
         {0, 0, 3}},
        {"moveAnchoredXTo", [](Node& n) { return moveAnchoredXTo(n, 50, .1); }, {0, 2, 3}},
        {"moveAnchoredYTo", [](Node& n) { return moveAnchoredYTo(n, 50, .1); }, {1, 0, 3}},
        {"moveAnchoredBy",
         [](Node& n) {
             return moveAnchoredBy(n, {1, 1}, .1);
         },
         {2, 3, 3}},
        {"scaleTo", [](Node& n) { return scaleTo(n, 3, .1); }, {1, 2, 3}, {3, 3}},
        {"scaleXTo", [](Node& n) { return scaleXTo(n, 3, .1); }, {1, 2, 3}, {3, 1}},
        {"scaleYTo", [](Node& n) { return scaleYTo(n, 3, .1); }, {1, 2, 3}, {1, 3}},
        {"turnTo", [](Node& n) { return turnTo(n, 90, .1); }, {1, 2, 3}, {1, 1}, {10, 10}, 90},
        {"sizeTo",
         [](Node& n) {
             return sizeTo(n, {4, 6}, .1);
         },
         {1, 2, 3},
         {1, 1},
         {4, 6}},
        {"shake",
         [](Node& n) {
             return shake(n, {5, 5}, .1);
         },
         {1, 2, 3}},
    };
    for (const Case& c : cases) {
        Node& n = Node::make(c.name, &parent);
        n.setBox({.anchorMin = {0, 0}, .anchorMax = {0, 0}, .extra = {10, 10}});
        n.setLocalPosition({1, 2, 3});
        const Tween tween = c.begin(n);
        pass(.05);
        EXPECT_TRUE(tween.running()) << c.name;
        pass(.1);
        EXPECT_FALSE(tween.running()) << c.name;
        const Vec3 off = n.localPosition() + c.local * -1;
        EXPECT_NEAR(std::hypot(off.x, off.y, off.z), 0, 1e-4) << c.name;
        EXPECT_EQ(n.scale(), c.scale) << c.name;
        EXPECT_EQ(n.size(), c.size) << c.name;
        EXPECT_EQ(n.turn(), c.turn) << c.name;
    }
    auto& sprite = node.add<Sprite>();
    colorTo(sprite, {0, .5f, 0, 1}, .1);
    fadeTo(node, .25f, .1); // takes the alpha over and leaves the rest
    pass(.15);
    EXPECT_EQ(sprite.color(), (Color{0, .5f, 0, .25f}));
}

TEST(Easings, HaveTheirShapes)
{
    struct Case {
        Ease ease;
        float quarter, half, threeQuarters;
    };
    const Case cases[] = {
        {Ease::Linear, .25f, .5f, .75f},        {Ease::InSine, .0761f, .2929f, .6173f},   {Ease::OutSine, .3827f, .7071f, .9239f},
        {Ease::InOutSine, .1464f, .5f, .8536f}, {Ease::InQuad, .0625f, .25f, .5625f},     {Ease::OutQuad, .4375f, .75f, .9375f},
        {Ease::InOutQuad, .125f, .5f, .875f},   {Ease::InBack, -.0641f, -.0877f, .1826f}, {Ease::OutBack, .8174f, 1.0877f, 1.0641f}};
    for (const Case& c : cases) {
        EXPECT_NEAR(eased(c.ease, 0), 0, 1e-5);
        EXPECT_NEAR(eased(c.ease, .25f), c.quarter, 1e-3);
        EXPECT_NEAR(eased(c.ease, .5f), c.half, 1e-3);
        EXPECT_NEAR(eased(c.ease, .75f), c.threeQuarters, 1e-3);
        EXPECT_NEAR(eased(c.ease, 1), 1, 1e-5);
    }
}
