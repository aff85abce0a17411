#include "engine/scene/engine.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {
std::string calls;

struct Probe : Component {
    std::string name;
    Handle<Node> target;
    static void fields(Fields& f)
    {
        f("name", &Probe::name);
        f("target", &Probe::target);
    }
    void say(const char* what) { calls += name + what + " "; }
    void onCreate() override { say(":create"); }
    void onEnable() override { say(":on"); }
    void onStart() override { say(":start"); }
    void onFrame() override { say(":frame"); }
    void onDisable() override { say(":off"); }
    void onDestroy() override { say(":end"); }
};
REGISTER_COMPONENT(Probe)

class Nodes : public testing::Test {
protected:
    void SetUp() override { World::clear(), calls.clear(); }
    void TearDown() override { World::clear(); }
    static std::string take() { return std::exchange(calls, {}); }
};
}

TEST_F(Nodes, HooksRunInOrder)
{
    Node& shown = Node::make("a");
    Node& hidden = Node::make("b");
    hidden.setShown(false);
    hidden.add<Probe>().name = "b";
    shown.add<Probe>().name = "a";
    EXPECT_EQ(take(), ":create :create :on ");
    World::frame(.02);
    EXPECT_EQ(take(), "a:start a:frame ");
    hidden.setShown(true);
    World::frame(.02);
    EXPECT_EQ(take(), "b:on b:start a:frame b:frame ");
    shown.get<Probe>()->setEnabled(false);
    World::frame(.02);
    EXPECT_EQ(take(), "a:off b:frame ");
    const Handle<Node> gone = hidden;
    destroy(hidden);
    EXPECT_TRUE(gone && gone->destroying() && !gone.alive());
    EXPECT_EQ(findNode("b"), nullptr);
    World::frame(.02);
    EXPECT_EQ(take(), "b:off b:end ");
    EXPECT_FALSE(gone);
    EXPECT_THROW((void)gone->name(), std::logic_error);
}

TEST_F(Nodes, FindByPathAndName)
{
    Node& root = Node::make("root");
    Node& cell = Node::make("troopHP&EXP (Clone)", &Node::make("Scroll View", &root));
    Node& deep = Node::make("x", &Node::make("first", &root));
    Node::make("x", &root);
    EXPECT_EQ(root.find("Scroll View/troopHP&EXP (Clone)"), &cell);
    EXPECT_EQ(root.findBelow("x"), &deep);
    EXPECT_EQ(root.find("Scroll View/none"), nullptr);
    EXPECT_EQ(findNode("root/Scroll View"), cell.parent());
    EXPECT_THROW((void)root.at("a/b"), std::logic_error);
    cell.setParent(&root);
    cell.toBack();
    EXPECT_EQ(root.child(0), &cell);
    EXPECT_EQ(cell.index(), 0);
    EXPECT_EQ(root.child(9), nullptr);
    EXPECT_THROW(root.setParent(&cell), std::logic_error);
}

TEST_F(Nodes, WorldPlaceSurvivesANewParent)
{
    Node& parent = Node::make("parent");
    parent.setLocalPosition({3, 1, -2});
    parent.setScale({2, 2});
    parent.setTurn(90);
    Node& child = Node::make("child");
    child.setLocalPosition({5, 5, 1});
    child.setScale({-1, 1});
    const Vec2 corner = child.toWorld({1, 0});
    child.setParent(&parent);
    EXPECT_NEAR(child.position().x, 5, 1e-4);
    EXPECT_NEAR(child.position().z, 1, 1e-4);
    EXPECT_NEAR((child.toWorld({1, 0}) - corner).length(), 0, 1e-4);
    EXPECT_NEAR(child.localPosition().x, 2, 1e-4);
    EXPECT_LT(child.scale().x, 0);
}

TEST_F(Nodes, BoxesHangOnTheirAnchors)
{
    Node& canvas = Node::make("canvas");
    canvas.setBox({.screen = true});
    Node& bar = Node::make("bar", &canvas);
    bar.setBox({.anchorMin = {0, 1}, .anchorMax = {1, 1}, .pivot = {.5f, 1}, .position = {0, -10}, .extra = {-20, 32}});
    EXPECT_EQ(bar.size(), (Vec2{940, 32}));
    EXPECT_EQ(bar.localPosition().xy(), (Vec2{0, 260}));
    Screen::resize(1200, 540);
    EXPECT_EQ(bar.size(), (Vec2{1180, 32}));
    Screen::resize(960, 540);
    bar.setLocalPosition({0, 100});
    EXPECT_EQ(bar.anchoredPosition(), (Vec2{0, -170}));
}

TEST_F(Nodes, CopiesKeepFieldsAndInnerLinks)
{
    Node& unit = Node::make("unit");
    Node& flag = Node::make("flag", &unit);
    Node& other = Node::make("other");
    auto& inner = unit.add<Probe>();
    auto& outer = unit.add<Probe>();
    inner.name = "i";
    inner.target = flag;
    outer.target = other;
    Node& copy = copyOf(unit, &other);
    const auto probes = copy.allBelow<Probe>();
    ASSERT_EQ(probes.size(), 2u);
    EXPECT_EQ(copy.name(), "unit(Clone)");
    EXPECT_EQ(probes[0]->name, "i");
    EXPECT_EQ(probes[0]->target.get(), copy.find("flag"));
    EXPECT_EQ(probes[1]->target.get(), &other);
}

TEST_F(Nodes, TemplatesWithPartsAndStyles)
{
    const auto file = Template::of("test", R"(
        <template>
          <style name="loud"><Probe name="loud"/></style>
          <part name="badge" text="none" count="1">
            <node name="badge" size="10,10"><Probe name="{text}{count}"/><children/></node>
          </part>
          <node name="view" shown="false">
            <Probe target="list/badge"/>
            <node name="list" anchor="fill" margin="1,2,3,4">
              <badge text="hi" at="5,6" name="badge"><node name="inside"/></badge>
              <repeat count="2"><node name="slot{i}"><Probe style="loud" target=""/></node></repeat>
            </node>
          </node>
        </template>)");
    Node& view = file->make();
    EXPECT_EQ(view.name(), "view(Clone)");
    const Node& badge = view.at("list/badge");
    EXPECT_EQ(badge.the<Probe>().name, "hi1");
    EXPECT_EQ(badge.anchoredPosition(), (Vec2{5, 6}));
    EXPECT_TRUE(badge.find("inside"));
    EXPECT_EQ(view.the<Probe>().target.get(), &badge);
    EXPECT_EQ(view.the<Probe>("list/slot1").name, "loud");
    EXPECT_EQ(view.at("list").box().extra, (Vec2{-4, -6}));
    EXPECT_EQ(calls.find("start"), calls.npos);
}

TEST_F(Nodes, BrokenTemplatesNameFileAndLine)
{
    const std::pair<const char*, const char*> cases[] = {
        {"<template>\n<node><Nonsense/></node></template>", "t:2: there is no class or part \"Nonsense\""},
        {"<template><node><Probe nam=\"x\"/></node></template>", "t:1: Probe has no field \"nam\""},
        {"<template><node>\n\n<Probe target=\"a/b\"/></node></template>", "t:3: target=\"a/b\" does not fit Probe"},
        {"<template><node size=\"wide\"/></template>", "t:1: size=\"wide\" can't be read"},
        {"<template><node></template>", "t:1: Start-end tags mismatch"},
        {"<template><include path=\"none\"/></template>", "t:1: there is no \"none\" to include"},
    };
    for (const auto& [text, message] : cases) {
        try {
            Template::of("t", text)->make();
            ADD_FAILURE() << text;
        } catch (const BadResource& error) {
            EXPECT_STREQ(error.what(), message);
        }
    }
}

TEST_F(Nodes, CallbacksEndWithTheirOwner)
{
    Event<int> event;
    Node& node = Node::make("n");
    auto& probe = node.add<Probe>();
    int sum = 0;
    Callback<int> once([&](int n) { sum += n; });
    event.add(once);
    event.add(Callback<int>(probe, [&](int n) { sum += 10 * n, event.remove(once); }));
    event(1);
    event(1);
    EXPECT_EQ(sum, 21);
    destroy(node);
    event(1);
    EXPECT_EQ(sum, 21);
    EXPECT_TRUE(event.empty());
}

TEST_F(Nodes, ThingsDestroyedByTheirOwnButton)
{
    Node& node = Node::make("n");
    Event<> pressed;
    pressed.add(Callback<>(node, [&] { destroy(node), destroy(node), node.add<Probe>(); }));
    pressed();
    World::frame(.02);
    EXPECT_EQ(take(), ":create :end ");
}
