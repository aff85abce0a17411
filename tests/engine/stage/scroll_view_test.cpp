#include "screen.h"

using namespace engine;

namespace {
class Lists : public OnScreen {
protected:
    // A window of 200 x 100 onto ten rows, each a button of 200 x 40.
    ScrollView& list(const std::string& attributes = "")
    {
        Node& ui = show(R"(<node name="list" size="200,100"><ScrollView )" + attributes + R"(/>
            <node name="Viewport" anchor="fill" margin="0"><node name="Content" anchor="fill-top" pivot=".5,1" size="0,0"><VerticalLayout/>
            <repeat count="10"><node name="row{i}" size="200,40"><Button/></node></repeat></node></node></node>)");
        auto& view = ui.the<ScrollView>("list");
        for (Button* b : ui.allBelow<Button>()) b->clicked.add(*b, [this, b] { clicked = b->node().name(); });
        return view;
    }
    void settle() { frames(180); }
    std::string clicked;
};
}

TEST_F(Lists, ADragOnAButtonScrollsAndClicksNothing)
{
    ScrollView& view = list();
    EXPECT_EQ(view.position(), Vec2(0, 1));
    EXPECT_EQ(view.content().size(), Vec2(200, 400));
    tap({0, 30});
    EXPECT_EQ(clicked, "row0");
    clicked.clear();
    press({0, -30});
    for (int y = -30; y <= 40; y += 10) move({0, float(y)});
    for (int i = 0; i < 10; ++i) frames(1); // held still: it won't glide
    release({0, 40});
    EXPECT_EQ(clicked, "");
    EXPECT_NEAR(view.content().anchoredPosition().y, 60, 11); // but for what it took to be a drag
    const float at = view.content().anchoredPosition().y;
    settle();
    EXPECT_EQ(view.content().anchoredPosition().y, at);
}

TEST_F(Lists, GlidesOnAndSettlesAtItsEnds)
{
    struct Case {
        const char* attributes;
        float from, to;
        bool past, movesOn;
        float ends; // below 0: somewhere on the way
    };
    const Case cases[] = {
        {"", -40, 40, false, true, -1},
        {"inertia=\"false\"", -40, 40, false, false, -1},
        {"", 40, -40, true, true, 1},
        {"elastic=\"false\"", 40, -40, false, false, 1},
    };
    for (const Case& c : cases) {
        ScrollView& view = list(c.attributes);
        press({0, c.from});
        for (int i = 1; i <= 12; ++i) move({0, mix(c.from, c.to, float(i) / 12)});
        EXPECT_EQ(view.position().y > 1, c.past) << c.attributes;
        const float before = view.position().y;
        release({0, c.to});
        frames(10);
        EXPECT_EQ(view.position().y != before, c.movesOn) << c.attributes;
        settle();
        EXPECT_EQ(view.velocity(), Vec2());
        if (c.ends >= 0)
            EXPECT_FLOAT_EQ(view.position().y, c.ends) << c.attributes;
        else
            EXPECT_TRUE(view.position().y > 0 && view.position().y < 1) << c.attributes << view.position().y;
        World::clear();
    }
}

TEST_F(Lists, ATouchStopsAFastGlideAndPressesNothing)
{
    ScrollView& view = list();
    view.setVelocity({0, 600});
    frames(2);
    tap({0, 0});
    EXPECT_EQ(clicked, "");
    EXPECT_EQ(view.velocity(), Vec2());
    tap({0, 0});
    EXPECT_NE(clicked, "");
}

TEST_F(Lists, KeepTheFingerThatLeavesThem)
{
    list();
    press({0, 0});
    move({0, 30});
    move({0, 200}); // above the map that lies there
    EXPECT_TRUE(Input::isOverWidget(0));
    release({0, 200});
    press({0, 200});
    move({0, 230});
    EXPECT_FALSE(Input::isOverWidget(0));
}

TEST_F(Lists, PositionsAndReports)
{
    ScrollView& view = list();
    std::vector<float> reports;
    view.moved.add(view, [&](Vec2 p) { reports.push_back(p.y); });
    frames(2);
    EXPECT_TRUE(reports.empty()); // it was told when the list was first arranged
    view.setVelocity({0, 600});
    view.setPosition({0, .5f}); // where it stays
    EXPECT_FLOAT_EQ(view.content().anchoredPosition().y, 150);
    frames(2);
    EXPECT_EQ(reports, std::vector<float>{.5f});
    press({0, 0});
    move({0, 20});
    for (int i = 0; i < 10; ++i) frames(1);
    reports.clear();
    release({0, 20}); // at rest, but who wants it elsewhere must hear of it
    EXPECT_EQ(reports.size(), 1u);
    view.scrollTo(view.content().at("row9"));
    EXPECT_FLOAT_EQ(view.position().y, 0);
    view.scrollTo(view.content().at("row5"), .2);
    frames(30);
    EXPECT_FLOAT_EQ(view.content().anchoredPosition().y, 5 * 40 + 20 - 50);
    for (int i = 3; i < 10; ++i) destroy(view.content().at("row" + std::to_string(i)));
    settle(); // now it is but a little too long
    EXPECT_FLOAT_EQ(view.position().y, 0);
    EXPECT_FLOAT_EQ(view.content().anchoredPosition().y, 20);
}

TEST_F(Lists, TheFirstReportComesWithTheFirstArrangement)
{
    struct Listener : Component {
        int reports = 0;
        void onStart() override
        {
            node().get<ScrollView>()->moved.add(*this, [this](Vec2) { ++reports; });
        }
    };
    auto& listener = list().node().add<Listener>();
    Node& copy = copyOf(listener.node(), listener.node().parent());
    auto& second = copy.add<Listener>();
    frames(3);
    EXPECT_EQ(listener.reports, 0);
    EXPECT_EQ(second.reports, 1);
}

TEST_F(Lists, TheWheelAndLocks)
{
    ScrollView& view = list();
    EXPECT_TRUE(Touches::wheel({480, 270}, -1));
    settle();
    EXPECT_NEAR(view.content().anchoredPosition().y, 70, 1);
    EXPECT_TRUE(Touches::wheel({480, 270}, 9));
    settle();
    EXPECT_FLOAT_EQ(view.position().y, 1);
    EXPECT_FALSE(Touches::wheel({20, 270}, 1));
    view.setLocked(true);
    EXPECT_FALSE(Touches::wheel({480, 270}, -1));
    drag({0, -20}, {0, 20});
    EXPECT_FLOAT_EQ(view.position().y, 1);
}

// A row of cards that scrolls sideways inside a list that scrolls up and down.
TEST_F(Lists, EachTakesTheDragsAlongItsOwnWay)
{
    Node& ui = show(R"(<node name="list" size="300,200"><ScrollView/><node name="Content" pivot=".5,1" anchor="top" size="300,600">
        <node name="row" size="300,100" anchor="top" at="0,-60"><ScrollView horizontal="true" vertical="false"/>
        <node name="Content" pivot="0,.5" anchor="left" size="900,100"/></node></node></node>)");
    const auto& list = ui.the<ScrollView>("list");
    const auto& row = ui.the<ScrollView>("list/Content/row");
    drag({0, 40}, {-60, 45});
    EXPECT_GT(row.position().x, 0);
    EXPECT_EQ(list.position().y, 1);
    const float x = row.position().x;
    frames(300);
    drag({0, 20}, {5, 80});
    EXPECT_LT(list.position().y, 1);
    EXPECT_GE(row.position().x, x);
}
