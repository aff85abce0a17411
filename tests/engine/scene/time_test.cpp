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
    auto& actor = node.add<Actor>();
    actor.run(actor.failing());
    EXPECT_THROW(pass(.1), std::runtime_error);
}

TEST_F(Times, StepsWaitForSignalsAndTweens)
{
    auto& actor = node.add<Actor>();
    Signal signal;
    actor.run([](Actor& a, Signal& s) -> Steps {
        co_await s;
        a.log += "told ";
        co_await moveLocalTo(a.node(), {1, 0}, .2);
        a.log += "moved ";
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
    auto endless = scaleTo(node, 2, .1).ease(Ease::Linear).repeat(-1, true);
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

TEST(TypedText, KeepsTagsWhole)
{
    const std::string text = "a<color=#ff0000>b你</color>c";
    EXPECT_EQ(firstLetters(text, 1), "a<color=#ff0000></color>");
    EXPECT_EQ(firstLetters(text, 3), "a<color=#ff0000>b你</color>");
    EXPECT_EQ(firstLetters(text, 9), text);
}

TEST_F(Times, AnimationsPlayQueueAndTell)
{
    struct Player : AnimationPlayer {} player;
    std::string log;
    player.play("missing").onEnd = Callback<>([&] { log += "missing "; });
    player.queue("next").onEnd = Callback<>([&] { log += "next "; });
    player.advance(.02);
    EXPECT_EQ(log, "missing next ");
    EXPECT_EQ(player.frame(), -1);
}
