#include "engine/scene/engine.h"
#include "folder.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {
constexpr const char* soldier = R"(<figure picture="soldier">
  <frame rect="0,0,10,20" at="-5,-20"/><frame rect="10,0,10,20" at="-5,-20"/><frame rect="20,0,10,20" at="-5,-20"/>
  <animation name="stand" fps="10" frames="0 1"/>
  <animation name="attack" fps="10" frames="1 2 2 1">
    <event name="damage" at="0.2" text="20"/><event name="smoke" at="0.25"/>
    <bone name="muzzle" at="8,-10 9,-10 9,-10 8,-10"/>
  </animation>
</figure>)";
constexpr const char* sign = R"(<motion>
  <part name="board" picture="board" at="0,10"/><part name="star" picture="star" parent="board"/>
  <animation name="open" length="1"><keys part="board" at="0 1" scale="0 1" alpha="0 1"/></animation>
  <animation name="swing" length="1"><keys part="board" at="0 0.5 1" x="0 20 0"/></animation>
</motion>)";

class Animations : public testing::Test {
protected:
    void TearDown() override { World::clear(); }
    void play(double time)
    {
        for (; time > 1e-9; time -= .05) World::frame(.05);
    }
    Callback<> say(const std::string& text)
    {
        return Callback<>([this, text] { log += text + " "; });
    }
    std::string take() { return std::exchange(log, {}); }

    LogCapture said;
    Folder folder{{{"soldier.figure.xml", soldier}, {"guard.figure.xml", soldier}, {"sign.motion.xml", sign}}};
    Node& node = Node::make("n");
    Figure& figure = node.add<Figure>();
    std::string log;
};
}

TEST_F(Animations, PlayQueueAndTell)
{
    figure.setSource("soldier");
    figure.onEvent().add(Callback<const AnimationEvent&>([this](const AnimationEvent& e) { log += e.name + e.text + " "; }));
    figure.play("attack").onEnd = say("struck");
    figure.queue("stand", true).onLoop = say("again");
    EXPECT_EQ(figure.timeOf("damage", "attack"), .2);
    EXPECT_EQ(figure.length("attack"), .4);
    play(.2);
    EXPECT_EQ(take(), "damage20 ");
    EXPECT_EQ(figure.frame(), 2);
    node.setLocalPosition({1, 1});
    EXPECT_NEAR(figure.bonePosition("muzzle").x, 1.09f, 1e-5);
    EXPECT_NEAR(figure.bonePosition("muzzle").y, 1.1f, 1e-5);
    play(.65);
    EXPECT_EQ(take(), "smoke struck again again ");
    figure.queue("attack"); // a loop ends with its round
    play(.2);
    EXPECT_EQ(figure.current(), "attack");
    take();
    World::frame(5); // nothing is left out in a long frame
    EXPECT_EQ(take(), "damage20 smoke ");
    EXPECT_EQ(figure.current(), "");
    EXPECT_EQ(figure.frame(), 1); // stays as it ended
    figure.toSetupPose();
    EXPECT_EQ(figure.frame(), 0);
}

TEST_F(Animations, WhatIsCutOffTellsNothingMore)
{
    figure.setSource("soldier");
    figure.onEvent().add(Callback<const AnimationEvent&>([this](const AnimationEvent& e) {
        log += e.name + " ";
        if (e.name == "damage") figure.play("stand").onEnd = say("stood");
    }));
    figure.play("attack").onEnd = say("struck");
    World::frame(1);
    EXPECT_EQ(take(), "damage stood ");
}

// Whatever happens to it, nobody waits for ever.
TEST_F(Animations, AWaitEndsWithTheEventTheAnimationOrTheFigure)
{
    struct Case {
        const char *what, *event;
        double ends;                     // seconds; the steps go on in the frame that begins then
        std::function<void(Node&)> does; // after 0.1 s
    };
    const auto plays = [](const char* animation) { return [animation](Node& n) { n.the<Figure>().play(animation, true); }; };
    const Case cases[] = {
        {"its event", "damage", .2, {}},
        {"its end", "", .4, {}},
        {"an event that never comes", "shout", .4, {}},
        {"another animation", "damage", .15, plays("stand")},
        {"the same once more", "damage", .15, plays("attack")},
        {"stopped", "damage", .15, [](Node& n) { n.the<Figure>().clear(); }},
        {"hidden", "damage", .15, [](Node& n) { n.setShown(false); }},
        {"destroyed", "damage", .2, [](Node& n) { destroy(n); }},
    };
    for (const Case& c : cases) {
        Node& own = Node::make("unit");
        Figure& figure = own.add<Figure>();
        figure.setSource("soldier");
        double ended = -1;
        node.add<Sprite>().run([](Signal signal, double start, double& ended) -> Steps {
            co_await signal;
            ended = gameTime() - start;
        }(figure.play("attack").until(c.event), gameTime(), ended));
        play(.1);
        if (c.does) c.does(own);
        play(.4);
        EXPECT_NEAR(ended, c.ends, 1e-6) << c.what;
    }
    node.setShown(false);
    figure.setSource("soldier");
    EXPECT_TRUE(figure.play("attack").until("damage").told()); // nobody sees it
}

TEST_F(Animations, ADelayCountsFromTheStartOfTheLastOne)
{
    figure.setSource("soldier");
    figure.play("attack").onEnd = say("struck");
    figure.queue("stand", false, .3).onEnd = say("stood");
    play(.3);
    EXPECT_EQ(figure.current(), "stand");
    play(.2);
    EXPECT_EQ(take(), "stood ");
    figure.play("stand", true);
    figure.fadeOut(.1);
    figure.queue("attack", false, .3);
    play(.1);
    EXPECT_EQ(figure.frame(), 0);
    EXPECT_EQ(figure.current(), "");
    play(.2);
    EXPECT_EQ(figure.current(), "attack");
}

TEST_F(Animations, AnotherFigureGoesOnWithTheSameAnimation)
{
    figure.setSource("soldier");
    figure.play("attack").onEnd = say("struck");
    play(.3);
    figure.setSource("guard");
    EXPECT_EQ(figure.current(), "attack");
    play(.3);
    EXPECT_EQ(take(), "");
    play(.1);
    EXPECT_EQ(take(), "struck ");
    figure.setSource("sign");
    EXPECT_EQ(figure.frame(), -1);
    EXPECT_EQ(figure.parts().size(), 2u);
}

TEST_F(Animations, TracksOfAMotionAddUp)
{
    figure.setSource("sign");
    figure.play("open");
    figure.play("swing", true, 1);
    play(.5);
    const auto parts = figure.parts();
    EXPECT_NEAR(parts[0].place.a, .5f, 1e-5);
    EXPECT_NEAR(parts[0].place.e, 20, 1e-4);
    EXPECT_NEAR(parts[1].tint.a, .5f, 1e-5); // rides on the board
    EXPECT_NEAR(figure.bone("star").y, -10, 1e-4);
    figure.clear(1);
    play(2);
    EXPECT_NEAR(figure.parts()[0].place.e, 20, 1e-4);
    figure.fadeOut(.2, 1);
    play(.1);
    EXPECT_NEAR(figure.parts()[0].place.e, 10, 1e-4);
    play(.1);
    EXPECT_NEAR(figure.parts()[0].place.e, 0, 1e-4);
}

TEST_F(Animations, MissingOnesEndAtOnceAndAreLoggedOnce)
{
    figure.setSource("soldier");
    for (int i = 0; i < 3; ++i) figure.play("dance", true).onEnd = say("over");
    figure.queue("stand").onEnd = say("stood");
    World::frame(.01);
    EXPECT_EQ(take(), "over ");
    EXPECT_EQ(said.count("soldier has no animation \"dance\""), 1);
    std::filesystem::remove(folder.path / "guard.figure.xml"); // since it was found
    for (const std::string missing : {"nobody", "guard"}) {
        figure.setSource(missing);
        figure.play("attack").onEnd = say("over");
        World::frame(.01);
        EXPECT_EQ(take(), "over ");
        EXPECT_EQ(said.count(missing + ": this animation is missing"), 1);
    }
}

TEST_F(Animations, BrokenFilesAreNamed)
{
    const std::pair<const char*, const char*> cases[] = {
        {"<figure picture='a'>\n<animation name='x' fps='10' frames='0'/></figure>", ":2: there is no frame 0"},
        {"<figure picture='a'><frame rect='0,0,1,1' at='0,0'/><animation name='x' fps='0' frames='0'/></figure>", ":1: an animation needs"},
        {"<motion><animation name='x' length='1'><keys part='p' at='0'/></animation></motion>", ":1: there is no part \"p\""},
        {"<motion><part name='p'/>\n<animation name='x' length='1'><keys part='p' at='0 1' x='1'/></animation></motion>",
         ":2: each list needs"},
        {"<motion><part name='p'/><animation name='x' length='1'><keys part='p' at='1 0' x='1 2'/></animation></motion>", ":1: the times"},
        {"<motion", ":1: "},
    };
    int n = 0;
    for (const auto& [text, message] : cases) {
        const std::string name = "broken" + std::to_string(n++);
        folder.write(name + (text[1] == 'f' ? ".figure.xml" : ".motion.xml"), text);
        Resources::mount(folder.path.string());
        figure.setSource(name);
        EXPECT_TRUE(said.has(name + message)) << said.lines.back();
        figure.play("x");
        World::frame(.01);
    }
}
