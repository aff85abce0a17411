#include "screen.h"

using namespace engine;

namespace {
class Widgets : public OnScreen {};
}

// ---------------------------------------------------------------- controls
TEST_F(Widgets, TogglesTellWhoeverSetsThem)
{
    Node& ui = show(R"(<node name="group"><ToggleGroup/>
        <node name="a" at="-50,0" size="40,40"><Toggle on="true"/><node name="mark"/></node>
        <node name="b" at="50,0" size="40,40"><Toggle/><node name="mark"/></node></node>)");
    std::string said;
    for (Toggle* t : ui.allBelow<Toggle>()) t->switched.add(*t, [&said, t](bool on) { said += t->node().name() + (on ? "+" : "-"); });
    const auto take = [&] { return std::exchange(said, {}); };
    auto& group = ui.the<ToggleGroup>("group");
    EXPECT_TRUE(ui.at("group/a/mark").shown());
    tap({50, 0});
    EXPECT_EQ(take(), "a-b+");
    EXPECT_FALSE(ui.at("group/a/mark").shown());
    EXPECT_EQ(group.on()->node().name(), "b");
    tap({50, 0}); // one stays on
    EXPECT_EQ(take(), "");
    ui.the<Toggle>("group/a").setOn(true);
    EXPECT_EQ(take(), "b-a+");
}

TEST_F(Widgets, SlidersFollowTheFinger)
{
    Node& ui = show(
        R"(<node name="s" size="200,20"><Slider most="10" whole="true"/><node name="fill" anchor="fill"/><node name="knob" anchor="left" size="20,20"/></node>)");
    auto& slider = ui.the<Slider>("s");
    std::vector<float> values;
    slider.moved.add(slider, [&](float v) { values.push_back(v); });
    press({0, 0});
    move({41, 100});
    release({500, 0});
    EXPECT_EQ(values, (std::vector<float>{5, 7, 10}));
    slider.setSilently(5);
    EXPECT_EQ(values.size(), 3u);
    EXPECT_FLOAT_EQ(ui.at("s/fill").size().x, 100);
    EXPECT_FLOAT_EQ(ui.at("s/knob").localPosition().x, 0);
    slider.setValue(99);
    EXPECT_EQ(values.back(), 10);
}

// ---------------------------------------------------------------- layouts
TEST_F(Widgets, LayoutsPutTheirChildrenInOrder)
{
    struct Case {
        const char *layout, *size;
        std::vector<Vec2> middles; // of the children
        Vec2 grown;
    };
    const Case cases[] = {
        {R"(VerticalLayout spacing="5" padding="10,20,10,0")", "100,0", {{-20, 35}, {-15, -10}, {-30, -55}}, {100, 140}},
        {R"(VerticalLayout grows="false" align=".5,.5")", "100,200", {{0, 40}, {0, 0}, {0, -40}}, {100, 200}},
        {R"(VerticalLayout stretch="true")", "100,0", {{0, 40}, {0, 0}, {0, -40}}, {100, 110}},
        {R"(HorizontalLayout spacing="10")", "0,100", {{-45, 35}, {10, 25}, {55, 35}}, {130, 100}},
        {R"(HorizontalLayout align="0,.5")", "0,100", {{-35, 0}, {10, 0}, {45, 0}}, {110, 100}},
        {R"(HorizontalLayout grows="false" squeeze="true")", "90,100", {{-25, 35}, {10, 25}, {35, 35}}, {90, 100}},
        {R"(GridLayout cell="20,10" spacing="5,2")", "50,0", {{-15, 6}, {10, 6}, {-15, -6}}, {50, 22}},
        {R"(GridLayout cell="20,10" rows="2")", "0,20", {{-10, 5}, {-10, -5}, {10, 5}}, {40, 20}},
    };
    for (const Case& c : cases) {
        Node& box = show(std::string("<node name=\"box\" size=\"") + c.size + "\"><" + c.layout + R"(/><node name="back" anchor="fill"/>
            <node name="0" size="40,30"/><node size="30,40" shown="false"/><node name="1" size="50,50" pivot="0,0"/><node name="2" size="20,30"/></node>)")
                        .at("box");
        EXPECT_EQ(box.size(), c.grown) << c.layout;
        for (std::size_t i = 0; i < c.middles.size(); ++i) {
            const Node& child = box.at(std::to_string(i));
            EXPECT_EQ(child.localPosition().xy() + child.area().centre(), c.middles[i]) << c.layout << " " << i;
        }
        World::clear();
    }
}

TEST_F(Widgets, LayoutsFollowChangesAndLeaveMovedChildrenAlone)
{
    Node& list = show(R"(<node name="list" size="100,0" pivot=".5,1"><VerticalLayout/><node name="a" size="100,20"/>
        <node name="b" size="100,20"><VerticalLayout/><node name="c" size="50,20"/></node></node>)")
                     .at("list");
    list.at("a").setLocalPosition({7, 7});
    frames(1);
    EXPECT_EQ(list.at("a").localPosition().x, 7);
    list.at("b/c").setSize({50, 60}); // the inner one grows, then the outer one, in the same frame
    frames(1);
    EXPECT_EQ(list.size().y, 80);
    EXPECT_EQ(list.at("a").localPosition().x, 0);
    list.at("a").setShown(false);
    frames(1);
    EXPECT_EQ(list.at("b").localPosition().y, -30);

    Node& sheet = show(R"(<node name="sheet" size="200,100"><node name="grid" anchor="fill-top" size="0,0"><GridLayout cell="90,20"/>
        <node name="c"/><node name="d"/></node></node>)")
                      .at("sheet");
    EXPECT_EQ(sheet.at("grid").size().y, 20);
    sheet.setSize({100, 100}); // a narrower window
    frames(1);
    EXPECT_EQ(sheet.at("grid").size().y, 40);
}

// ---------------------------------------------------------------- texts
TEST_F(Widgets, TextsKnowTheirSizeAndFit)
{
    Node& ui = show(R"(<node name="t" size="100,20"><Text text="The Emperor's Guard attacks at dawn" size="16" fit="true"/></node>
        <node name="f" size="100,0"><Text text="The Emperor's Guard attacks at dawn" size="16"/><FitText extra="0,6"/></node>)");
    const auto& text = ui.the<Text>("t");
    EXPECT_LT(text.style().size, 16);
    const Vec2 fitted = measureText(text.style(), text.text(), 100);
    EXPECT_LE(fitted.y, 20.5f);
    const auto& wrapped = ui.the<Text>("f");
    EXPECT_GT(wrapped.preferredWidth(), 200);
    EXPECT_GT(wrapped.preferredHeight(), 40);
    const auto& shrunk = ui.the<Text>("t");
    EXPECT_LT(shrunk.style().size, 16);
    EXPECT_GT(shrunk.preferredHeight(), 20) << "it asks for its full size, or a place that follows it would shrink more and more";
    EXPECT_FLOAT_EQ(ui.at("f").size().y, wrapped.preferredHeight() + 6);
}

TEST_F(Widgets, ATextThatStaysTooLongIsCut)
{
    Node& ui = show(R"(<node name="t" size="60,20"><Text text="法兰西帝国大军团第一军第二师" size="16" fit="true" wrap="false"/></node>)");
    auto& text = ui.the<Text>("t");
    EXPECT_TRUE(text.drawn().starts_with("法兰西") && text.drawn().ends_with("…")) << text.drawn();
    EXPECT_LE(measureText(text.style(), text.drawn()).x, 60.5f);
    text.setText("法兰西");
    EXPECT_EQ(text.drawn(), "法兰西");
}

TEST_F(Widgets, ChineseLinesRatherEndBehindAMark)
{
    Node& ui = show(
        R"(<node name="t" size="180,200"><Text text="一二三四五六七，八九十一二。&#10;三四五六七八九：十一二三四" size="20" even="true"/></node>)");
    const auto& text = ui.the<Text>("t");
    EXPECT_NEAR(text.evenWidth(), measureText(text.style(), "一二三四五六七，").x, 6) << "in both paragraphs";
}

TEST_F(Widgets, TypingTakesAnyLanguageUpToItsLength)
{
    using Key = TextInput::Key;
    Node& ui = show(R"(<node name="name" size="200,30"><TextInput most="6"/></node>)");
    auto& input = ui.the<TextInput>("name");
    std::string edited;
    input.edited.add(input, [&](const std::string& text) { edited = text; });
    stage->type("lost");
    frames(1);
    EXPECT_EQ(input.text(), "");
    tap({0, 0});
    stage->type("Ney元帅");
    frames(1);
    EXPECT_EQ(input.text(), "Ney元帅");
    stage->type("!?\n");
    frames(1);
    EXPECT_EQ(input.text(), "Ney元帅!");
    struct Case {
        std::vector<Key> keys;
        const char *typed, *text;
    };
    const Case cases[] = {
        {{Key::erase, Key::erase}, "", "Ney元"}, {{Key::home, Key::eraseNext}, "H", "Hey元"}, {{Key::end, Key::left}, "将", "Hey将元"},
        {{Key::selectAll, Key::cut}, "", ""},    {{Key::paste, Key::paste}, "", "Hey将元H"},  {{Key::selectAll}, "x", "x"},
    };
    for (const Case& c : cases) {
        for (const Key key : c.keys) input.press(key);
        input.type(c.typed);
        EXPECT_EQ(input.text(), c.text);
        EXPECT_EQ(edited, c.text);
    }
    tap({0, 200}); // beside it
    EXPECT_EQ(TextInput::focused(), nullptr);
}

// ---------------------------------------------------------------- pictures
TEST_F(Widgets, PicturesTakeTheirNativeSizeAndShowStates)
{
    for (const auto& [name, color] : {std::pair{"b", "r"}, {"b_down", "g"}, {"b_off", "b"}, {"b_main", "w"}})
        make(name, {std::string(4, *color), std::string(4, *color)});
    Node& ui = show(R"(<node name="b" anchor="top-left" pivot="0,1"><Image picture="b" native="true"/><Button sinks="false"/></node>)");
    auto& image = ui.the<Image>("b");
    auto& button = ui.the<Button>("b");
    EXPECT_EQ(ui.at("b").size(), Vec2(4, 2));
    const auto seen = [&] { return look(), at(1, 1); };
    EXPECT_EQ(seen(), 0xff0000u);
    Touches::hover(Vec2{1, 539});
    frames(1);
    Touches::hover({});
    press({-479, 269});
    EXPECT_EQ(seen(), 0x00ff00u);
    move({0, 0});
    EXPECT_EQ(seen(), 0xff0000u);
    button.setInteractable(false);
    EXPECT_EQ(seen(), 0x0000ffu);
    image.setPicture("B_main"); // goes off as "b_off" does
    EXPECT_EQ(seen(), 0x0000ffu);
    button.setInteractable(true);
    EXPECT_EQ(seen(), 0xffffffu);
}
