#include "screen.h"

using namespace engine;

using AnimationWidgets = OnScreen;

// One file, one interface: on the screen and in the world, which has a hundred units to one of its own.
TEST_F(AnimationWidgets, ShowWhatFiguresOfTheWorldShow)
{
    make("man", {std::string(20, 'r') + std::string(20, 'b')});
    make("star", std::vector<std::string>(10, std::string(10, 'g')));
    writeFile((folder / "man.figure.xml").string(),
              std::string_view(R"(<figure picture="man"><frame rect="0,0,20,1" at="0,0"/><frame rect="20,0,20,1" at="0,0"/>
        <animation name="turn" fps="10" frames="0 1"><bone name="hand" at="5,-5 15,-5"/></animation></figure>)"));
    writeFile((folder / "star.motion.xml").string(), std::string_view(R"(<motion><part name="star" picture="star"/>
        <animation name="rise" length="0.2"><keys part="star" at="0 0.1" y="0 -40"/></animation></motion>)"));
    open();
    Node& camera = Node::make("camera");
    camera.add<Camera>();
    Node& ui = show(R"(<node name="left" at="-100,0"><AnimationWidget realTime="true"/></node>)");
    Node &left = ui.at("left"), &right = Node::make("right");
    right.setPosition({1, 0, 0});
    auto& widget = left.the<AnimationWidget>();
    auto& figure = right.add<Figure>();
    for (AnimationPlayer* player : {static_cast<AnimationPlayer*>(&widget), static_cast<AnimationPlayer*>(&figure)}) {
        player->setSource("man");
        player->play("turn");
    }
    frames(1);
    look();
    EXPECT_EQ(at(390, 270), 0xff0000u);
    EXPECT_EQ(at(590, 270), 0xff0000u);
    frames(6);
    look();
    EXPECT_EQ(at(390, 270), 0xffu);
    EXPECT_EQ(at(590, 270), 0xffu);
    EXPECT_EQ(widget.bonePosition("hand"), (Vec2{-85, 5}));
    EXPECT_NEAR((figure.bonePosition("hand") - Vec2{1.15f, .05f}).length(), 0, 1e-5);

    setTimeScale(0);
    for (AnimationPlayer* player : {static_cast<AnimationPlayer*>(&widget), static_cast<AnimationPlayer*>(&figure)}) {
        player->setSource("star");
        player->play("rise");
    }
    frames(12);
    look();
    EXPECT_EQ(at(380, 230), 0xff00u); // goes on in real time
    EXPECT_EQ(at(580, 270), 0xff00u);
    widget.setAlpha(.5f);
    look();
    EXPECT_NEAR(int(at(380, 230) >> 8), 0x80, 3);
}
