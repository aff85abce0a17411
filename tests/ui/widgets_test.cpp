#include "engine/stage/pictures.h"
#include "folders.h"
#include "ui/bubble.h"
#include "ui/dark_effect.h"
#include "ui/fairy_base_ui.h"
#include "ui/guid_view.h"
#include "ui/my_ui_polygon.h"
#include "ui/top_toast.h"
#include "ui/ui_tips_view.h"
#include "ui/ui_top_component.h"
#include "ui/view.h"
#include "views.h"

namespace {
class Widgets : public Views {
protected:
    // A screen of this name with the top bar and whatever else it needs.
    Node& screen(const std::string& name, const std::string& inside = "")
    {
        Node& made =
            Template::of("screen", "<template><include path=\"Prefabs/theme\"/><node name=\"" + name +
                                       "\"><node name=\"Canvas\"><Canvas/><desk><top_bar/>" + inside + "</desk></node></node></template>")
                ->make();
        driver.wait(.1);
        return made;
    }
    static ui_topComponent& bar(Node& screen) { return screen.the<ui_topComponent>("Canvas/Panel/ui_topComponent"); }
};

struct Counter : Component {
    int taps = 0;
};

Counter& countTaps(Node& button)
{
    auto& counter = button.add<Counter>();
    button.the<Button>().clicked.add(counter, [&counter] { ++counter.taps; });
    return counter;
}
}

// ---------------------------------------------------------------- the top bar
TEST_F(Widgets, TheBarOffersTheHelpOfItsScreen)
{
    const std::string general =
        R"(<node name="panel_generalList" shown="{}"/><node name="panel_generalBigInfo" shown="{}"/><node name="panel_skillUpgrade" shown="{}"/>
        <node name="panel_choseTrainer" shown="{}"><node name="ui_chooseList" shown="{}"/></node>)";
    const auto panels = [&](std::string_view shown) { // list, info, upgrade, trainer, its list
        std::string layout;
        std::size_t next = 0;
        for (std::size_t i = 0; i < general.size(); ++i) {
            if (general[i] != '{')
                layout += general[i];
            else
                layout += shown[next++] == '1' ? "true" : "false", ++i;
        }
        return layout;
    };
    const struct {
        std::string name, inside;
        bool shown;
        int help;
        PanelTab ofWar = PanelTab::ui_panelType_none;
    } rows[] = {
        {"ui_general", panels("10000"), true, 2},
        {"ui_general", panels("11000"), true, 3},
        {"ui_general", panels("11100"), true, 4},
        {"ui_general", panels("11010"), true, 5},
        {"ui_general", panels("11011"), false, 5},
        {"ui_general", panels("10100"), false, -1},
        {"ui_science", "", true, 6},
        {"ui_troopPage", "<node name=\"bg\"><node name=\"panel_changeInfo\"/></node>", false, 1},
        {"ui_battleModeCountry", "", true, 9, PanelTab::ui_battleMode_country},
        {"UI_BMLegionSelect", "", true, 13, PanelTab::ui_battleMode_CheckLegion},
        {"ui_shop", "", false, -1},
    };
    for (const auto& row : rows) {
        SCOPED_TRACE(row.name + row.inside);
        Node& view = screen(row.name, row.inside);
        bar(view).mHelp = row.ofWar;
        EXPECT_EQ(bar(view).m_tipsBtn.node().shown(), row.shown);
        bar(view).keyShowHelpTips();
        EXPECT_EQ(int(view.getBelow<ui_tipsView>()->currrentHelpId), row.help);
        destroyNow(view);
    }
}

TEST_F(Widgets, TheBarCountsMoneyAndStocks)
{
    PlayerData::Money = 1250;
    Node& view = screen("ui_shop");
    bar(view).initTitle("");
    EXPECT_EQ(bar(view).m_money->text() + bar(view).m_title->text(), "1250");
    PlayerData::Money = 50;
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
    EXPECT_EQ(bar(view).m_money->text(), "50");
    EXPECT_EQ(ui_topComponent::mMoneyPosition, driver.get("panel_money/sign").position()) << "where coins fly to";

    ui_topComponent::mCountryMaterials = [](bool creating) {
        return ui_topComponent::CountryMaterials{{creating ? 7000 : 12345, 999999, 1234567}, {100, 5, 20}, {creating ? 130 : 100, 15, 0}};
    };
    const auto shown = [&] {
        std::string all;
        for (const char* stock : {"UI_Gold", "UI_Wood", "UI_Iron"})
            for (const char* part : {"/txt_Number", "/txt_addNum"})
                all += bar(view).node().the<Text>(std::string(stock) + part).text() + " ";
        return all;
    };
    for (const char* stock : {"UI_Gold", "UI_Wood", "UI_Iron"}) {
        Node& plate = bar(view).node().at(stock);
        plate.setShown(true);
        for (const char* other : {"btn_return", "left_top", "left_top/btn_tips", "panel_money", "panel_medal"})
            EXPECT_FALSE(covers(plate, bar(view).node().at(other))) << stock << " " << other;
    }
    bar(view).refreshBattleMaterial();
    EXPECT_EQ(shown(), "12k +0 999k -10 1.2m +20 ");
    bar(view).refreshBattleMaterial(DataBundle::getDefaultBundle()->setValue("isInCreating", true));
    EXPECT_EQ(shown(), "7000 -30 999k -10 1.2m +20 ");
    ui_topComponent::mCountryMaterials = nullptr;
}

// ---------------------------------------------------------------- help and spotlight
TEST_F(Widgets, HelpLeadsThroughAllSteps)
{
    const char* targets = // without the third one
        R"(<node name="bg_tab" anchor="top" at="-200,-70" size="300,30"/><node name="bg_techContent" at="0,-20" size="860,380"/>)";
    Node& view = screen("ui_science", targets);
    bar(view).init();
    driver.tap("btn_tips");
    driver.wait(.2);
    const auto& frames = GameConfigData::mTips.at(int(PanelTab::ui_TechView)).mFrames;
    ASSERT_EQ(frames.size(), 4U);
    driver.resize(1024, 768); // the hole follows
    driver.wait(.1);
    EXPECT_EQ(screenArea(driver.get("ui_tipsView/clip")), screenArea(view.at("Canvas/Panel/bg_tab")));
    driver.resize(960, 540);
    driver.wait(.1);
    for (const int shows : {0, 1, 1, 3}) { // a step without its target leaves the last one
        EXPECT_EQ(driver.text("img_txtBg/Text"), frames[std::size_t(shows)].m_content);
        const Area bubble = screenArea(driver.get("img_txtBg"));
        EXPECT_TRUE(bubble.x >= -480 && bubble.x + bubble.w <= 480 && bubble.y >= -270 && bubble.y + bubble.h <= 270);
        driver.tap("btn_nextStep");
        driver.wait(.1);
    }
    driver.wait(.4);
    EXPECT_FALSE(driver.find("ui_tipsView"));
}

TEST_F(Widgets, TheSpotlightLetsOnlyItsTargetAnswer)
{
    Node& view = screen("ui_shop", R"(<button name="a" at="-200,0"/><button name="b" at="200,0"/>)");
    Counter &a = countTaps(driver.get("a")), &b = countTaps(driver.get("b"));
    Node& canvas = view.at("Canvas");
    auto& guide = makeFrom("Prefabs/teachPanel", &canvas).the<GuidView>();
    guide.setTargetObject(a.node(), canvas);
    const auto tap = [&] {
        driver.tap(Vec2{-200, 0});
        driver.tap(Vec2{200, 0});
        return std::pair(std::exchange(a.taps, 0), std::exchange(b.taps, 0));
    };
    EXPECT_EQ(tap(), std::pair(0, 0)) << "the hole is still on its way";
    driver.wait(1.1);
    EXPECT_EQ(tap(), std::pair(1, 0));
    driver.wait(.05);
    EXPECT_GT(guide.mArrowLead->scale().x, 1) << "a tap beside it isn't met with silence";
    a.node().setShown(false);
    EXPECT_EQ(tap(), std::pair(0, 1)) << "without its target it holds nobody up";

    a.node().setShown(true);
    a.node().setAnchoredPosition({-2000, 0});
    EXPECT_EQ(tap(), std::pair(0, 1)) << "nor when it has left the screen";
    a.node().setAnchoredPosition({-200, 0});

    moveLocalBy(a.node(), {0, 100}, .5);
    guide.setTargetObject(a.node(), canvas);
    guide.setDescrib("Press here");
    driver.wait(2);
    EXPECT_NEAR(guide.mClip->position().y, 100, 1) << "it waits for a target that moves";
    guide.updateClip();
    driver.wait(.2);
    a.node().setAnchoredPosition({-200, 40});
    driver.wait(1.5);
    EXPECT_NEAR(guide.mArrow->position().y, 40, 1) << "its arrow is still on the way when the target is laid out anew";
    a.node().setAnchoredPosition({-200, 100});
    driver.wait(.5);
    const auto& arrow = guide.node().at("arrow/lead/img");
    EXPECT_FALSE(covers(*guide.mTxtPanel, a.node()) || covers(arrow, a.node()) || covers(arrow, *guide.mTxtPanel));
    for (const bool shown : {false, true}) {
        a.node().setShown(shown);
        driver.wait(.1);
        EXPECT_EQ(driver.find("\"Press here\"") != nullptr, shown) << "its words go with the target";
    }
    Node& neighbour = Node::make("neighbour", &canvas);
    neighbour.setSize({60, 20});
    neighbour.add<Text>().setText("Tuesday");
    neighbour.setPosition(guide.mTxtPanel->position());
    guide.updateClip();
    EXPECT_FALSE(covers(*guide.mTxtPanel, neighbour)) << "the words make room for those that stand there";
    destroyNow(neighbour);
    Node& sheet = Node::make("sheet", &a.node()); // what the player reads beside it
    sheet.setSize({300, 400});
    guide.keepClear(sheet);
    driver.wait(.1);
    EXPECT_FALSE(covers(*guide.mTxtPanel, sheet) || covers(arrow, sheet));
    guide.setTextPanelPos(0, -140);
    guide.updateClip();
    EXPECT_EQ(guide.mTxtPanel->localPosition(), (Vec3{0, -140, 0})) << "where the screen wants it";
    auto& placed = makeFrom("Prefabs/teachPanel", &canvas).the<GuidView>();
    placed.setTextPanelPos(0, 0);
    placed.setTargetObject(b.node(), canvas);
    driver.wait(.1);
    EXPECT_EQ(placed.node().at("imgtxtbg").localPosition(), Vec3());
    destroyNow(placed.node());
    destroyNow(a.node());
    driver.tap(Vec2{200, 0});
    EXPECT_EQ(b.taps, 1);
    guide.mTxtPanel->setShown(false);
    guide.setTargetObject(b.node(), canvas);
    driver.wait(.1);
    EXPECT_FALSE(guide.mTxtPanel->shownSelf()) << "nothing was said about this one";
}

// Whatever lies over the target, or cuts it off: who couldn't tap it may do something else. What only passes by leads nobody astray.
TEST_F(Widgets, TheSpotlightHoldsNobodyWhoCantReachItsTarget)
{
    Node& view = screen("ui_shop", R"(<button name="a" at="-200,0"/><button name="b" at="200,0"/>
        <node name="list" at="0,-150" size="200,90"><ScrollView/><node name="Content" anchor="fill-top" pivot=".5,1" size="0,0"><VerticalLayout/>
        <repeat count="9"><node name="row{i}" size="200,40"><Button/></node></repeat></node></node>)");
    Counter &a = countTaps(driver.get("a")), &b = countTaps(driver.get("b"));
    Node& canvas = view.at("Canvas");
    auto& guide = makeFrom("Prefabs/teachPanel", &canvas).the<GuidView>();
    guide.setTargetObject(a.node(), canvas);
    driver.wait(1.1);
    Node& lid = Node::make("lid", &canvas);
    lid.setPosition(a.node().position());
    lid.setSize({200, 100});
    lid.add<Image>().setCatches(true);
    driver.wait(.5);
    driver.tap(Vec2{200, 0});
    EXPECT_EQ(b.taps, 0) << "it may be passing";
    driver.wait(1);
    driver.tap(Vec2{200, 0});
    EXPECT_EQ(b.taps, 1);
    EXPECT_FALSE(guide.mArrow->shown());
    destroyNow(lid);
    driver.tap(Vec2{200, 0});
    driver.tap(Vec2{-200, 0});
    EXPECT_EQ(std::pair(a.taps, b.taps), std::pair(1, 1)) << "it leads on at once";

    guide.setTargetObject(driver.get("row1"), canvas);
    driver.wait(1.1);
    driver.wheel("row1", -9);
    driver.wait(.5);
    EXPECT_NO_THROW((void)driver.pointOn("row1"));
    EXPECT_TRUE(isInside(driver.get("list"), toScreen(driver.get("row1"), {}))) << "its list brings it back";
}

TEST_F(Widgets, DarknessHasRoomForNineLights)
{
    auto& dark = findNode("Main Camera")->add<DarkEffect>();
    std::vector<Node*> lamps;
    for (int i = 0; i < 10; ++i) lamps.push_back(&Node::make("lamp"));
    lamps[0]->setPosition({1, 0});
    for (Node* l : lamps) dark.addLightItem(*l, 40);
    dark.addLightItem(*lamps[0], 40);
    EXPECT_EQ(dark._items.size(), 9U);
    driver.wait(.05);
    const auto alpha = [&](float x) { // of the picture that covers the screen, at a place right of its middle
        const Pixels& p = *findPicture("darkness of Main Camera")->pixels();
        return p.row(p.height() / 2)[int((480 + x) / 960 * float(p.width()))] >> 24;
    };
    EXPECT_EQ(alpha(100), 0U);
    EXPECT_EQ(alpha(0), 0U);
    EXPECT_EQ(alpha(300), 255U);
    EXPECT_FALSE(Input::isOverWidget(0));
    dark.removeLightItem(*lamps[0]);
    driver.wait(.05);
    EXPECT_EQ(alpha(100), 255U);
    dark.removeLightItemById("lamp");
    driver.wait(.05);
    EXPECT_FALSE(driver.find("DarkEffect"));
}

// ---------------------------------------------------------------- small ones
TEST_F(Widgets, NoticesComeOneAfterAnother)
{
    for (const char* text : {"first", "second"}) TopToast::add(text);
    driver.wait(1);
    EXPECT_TRUE(driver.find("\"first\""));
    const Area notice = screenArea(driver.get("finishItem"));
    EXPECT_FLOAT_EQ(notice.y, 270 - 66);
    driver.wait(2.5);
    EXPECT_FALSE(driver.find("\"first\""));
    EXPECT_TRUE(driver.find("\"second\""));
    driver.resize(960, 720); // the window grows meanwhile
    driver.wait(2.8);
    EXPECT_TRUE(TopToast::s_instance->animComplete);
    EXPECT_GE(screenArea(driver.get("finishItem")).y, Screen::reference().y / 2) << "gone from the screen";
}

TEST_F(Widgets, ACountdownTellsWhenTheMomentHasCome)
{
    Node& view = screen("ui_shop", R"(<node name="time" size="200,20"><Text/></node>)");
    auto& text = view.the<Text>("Canvas/Panel/time");
    int over = 0;
    BaseUI::countDown(text, DateTime::now().plusSeconds(2.5), [&] { ++over; });
    std::string seen;
    for (int i = 0; i < 5; ++i) {
        seen += text.text() + " ";
        driver.wait(1);
    }
    EXPECT_EQ(seen, "00:00:03 00:00:02 00:00:01 00:00:00 00:00:00 ");
    EXPECT_EQ(over, 1);
    BaseUI::countDown(
        text, DateTime::now(), [&] { ++over; }, daysAndTime);
    EXPECT_EQ(over, 2) << "it was over already";
    EXPECT_EQ(daysAndTime(13 * 86400 + 5 * 3600 + 7 * 60) + " " + daysAndTime(86399), "13d: 05h: 07m 23:59:59");
}

TEST_F(Widgets, TextsAndPicturesFollowTheLanguage)
{
    Node& ui = Template::of("t", R"(<template><node name="ui"><Canvas/>
        <node name="key"><CustomText key="key_test_ok"/></node><node name="none"><CustomText key="key_nowhere"/></node><node name="own"><CustomText text="12"/></node>
        <node name="img"><CustomImage picture="UI/en/shop/title" translated="true"/></node><node name="same"><CustomImage picture="UI/en/shop/title"/></node></node></template>)")
                   ->make();
    EXPECT_EQ(ui.the<Text>("key").text() + ui.the<Text>("none").text() + ui.the<Text>("own").text(), "OKkey_nowhere12");
    EXPECT_TRUE(log.has("none->CustomText flushTextKey not found the textKey:key_nowhere"));
    EXPECT_EQ(ui.the<Image>("img").picture(), "UI/en/shop/title");
    Language::init(SystemLanguage::ChineseSimplified);
    const Node& chinese = copyOf(ui);
    Language::init(SystemLanguage::English);
    EXPECT_EQ(chinese.the<Image>("img").picture(), "UI/zh_CN/shop/title");
    EXPECT_EQ(chinese.the<Image>("same").picture(), "UI/en/shop/title");
}

TEST_F(Widgets, EveryPartOfTheThemeCanBeUsed)
{
    Resources::mount(std::string(SOURCE_FOLDER) + "/tests/ui/sample");
    makeFrom("Prefabs/kit");
    driver.wait(.1);
    driver.tap("\"Guns\"");
    driver.tap("far"); // on the shelf, which brings it into view
    EXPECT_EQ(driver.text("btn_hire/txt_price"), "350");
    EXPECT_TRUE(driver.get("tabs").child(2)->the<Toggle>().on());
    EXPECT_EQ(log.count("missing"), 0);
}
