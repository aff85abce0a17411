#include "package.h"
#include "ui/base_ui.h"
#include "ui/bubble.h"
#include "ui/toast.h"
#include "ui/view.h"
#include "views.h"

namespace {
std::string told; // what happened to the views, by their names

// A view that tells. Its number is 900 and more: the hundreds say how it moves.
class Teller : public View<Teller, View_Id(900)> {
public:
    static void fields(Fields& f)
    {
        BaseUI::fields(f);
        f("called", &Teller::called);
    }
    void tell(std::string_view what) const { told += fmt::format("{} {}, ", called, what); }
    void onCreate() override { tell("made"); }
    void initView(const uiParam& param) override
    {
        tell(fmt::format("starts with {}", param.getValue("n", 0)));
        if (param.getValue("broken", false)) throw std::runtime_error("broken");
        m_initTweenerCallback = Callback<>(*this, [this] { tell("is in"); });
    }
    void onReAppear() override { tell("appears"); }
    void onDisAppear() override { tell("disappears"); }
    void onDestroy() override
    {
        View::onDestroy();
        tell("is gone");
    }
    std::string called;
    int taps = 0;
};
REGISTER_COMPONENT(Teller)

Node* makeTeller(int number)
{
    if (number < 900 || number > 905) return nullptr;
    const std::string layout =
        fmt::format(R"(<template><node name="{0}"><Teller called="{0}" {1}/><node name="Canvas"><Canvas/>
        <node name="Panel" anchor="fill"><Image color="#000000c0" catches="true"/><node name="bg" size="300,200"><Button/></node></node></node></node></template>)",
                    char('A' + number - 900), number >= 903 ? "tweenType=\"sale\" tweenTransform=\"Canvas/Panel/bg\"" : "");
    return &Template::of("teller", layout)->make();
}

struct CoinCell : Cell {
    Child<Image> coin{this, ""};
};
REGISTER_COMPONENT(CoinCell)

class Stack : public Views {
protected:
    Stack()
    {
        static const bool added = (UIManager::m_onViewLoadDelegate.insert(UIManager::m_onViewLoadDelegate.begin(), makeTeller), true);
        (void)added;
        told.clear();
    }
    static Teller* teller(BaseUI* view) { return dynamic_cast<Teller*>(view); }
    // What happened meanwhile.
    std::string after(double seconds)
    {
        driver.wait(seconds);
        return std::exchange(told, {});
    }
    static std::string stack() // from the bottom, with the orders of their canvases, and the next one's
    {
        std::string all;
        for (const auto& v : UIManager::instance->m_views)
            all += fmt::format("{}{}{} ", teller(v.get())->called, v->m_Canvas->order(), v->m_hasFocus ? "*" : "");
        return all + std::to_string(UIManager::m_maxCanvasSortLayer);
    }
};
}

TEST_F(Stack, ADialogThatCantBeBuiltGoesAway)
{
    Teller::showView(900);
    after(1);
    Teller::showDialog(uiParam().setValue("broken", true), 903);
    EXPECT_THROW(driver.wait(.1), std::runtime_error);
    EXPECT_EQ(after(.1), "D made, A disappears, D appears, D starts with 0, A appears, D is gone, ");
    EXPECT_EQ(stack(), "A0* 1");
}

TEST_F(Stack, AViewLivesInThisOrder)
{
    Teller* a = Teller::showView(uiParam().setValue("n", 7), 900);
    ASSERT_TRUE(a);
    EXPECT_EQ(after(0), "A made, A appears, ");
    EXPECT_EQ(after(1), "A starts with 7, ");

    Teller* d = Teller::showDialog(903);
    d->m_exitListener.add(*a, [&](BaseUI& view) { a->tell("hears of " + teller(&view)->called); });
    EXPECT_EQ(after(0), "D made, A disappears, D appears, ");
    EXPECT_EQ(after(.1), "D starts with 0, ");
    EXPECT_EQ(after(1), "D is in, ");
    EXPECT_EQ(stack(), "A0 D1* 2");

    UIManager::DestoryView(*d);
    EXPECT_EQ(after(.4), "D disappears, ");
    EXPECT_EQ(after(.2), "A appears, A hears of D, D is gone, ");

    Teller::showDialog(901);
    Teller::showDialog(902);
    after(.1);
    EXPECT_TRUE(Teller::showView(904));
    EXPECT_EQ(after(0), "C disappears, B disappears, A disappears, E made, E appears, ");
    EXPECT_EQ(after(.1), "E starts with 0, C is gone, B is gone, A is gone, ");
    EXPECT_EQ(stack(), "E0* 1");

    EXPECT_FALSE(UIManager::loadView(899)) << "nobody knows this number";
    EXPECT_EQ(stack(), "0");
    UIManager::m_viewDatas[898].m_path = "Assets/Resources/Prefabs/nowhere.prefab";
    EXPECT_FALSE(UIManager::LoadDialg(898)) << "its layout is missing";
    UIManager::m_viewDatas.erase(898);
}

TEST_F(Stack, DialogsCloseInEveryOrder)
{
    const struct {
        const char *order, *first, *second;
    } rows[] = {{"CBA", "A0 B1* 2", "A0* 1"}, {"CAB", "A0 B1* 2", "B0* 1"}, {"BCA", "A0 C1* 2", "A0* 1"},
                {"BAC", "A0 C1* 2", "C0* 1"}, {"ABC", "B1 C1* 2", "C0* 1"}, {"ACB", "B1 C1* 2", "B0* 1"}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.order);
        std::map<char, Handle<BaseUI>> views{
            {'A', UIManager::loadView(900)}, {'B', UIManager::LoadDialg(901)}, {'C', UIManager::LoadDialg(902)}};
        driver.wait(.1);
        ASSERT_EQ(stack(), "A0 B1 C2* 3");
        UIManager::DestoryView(*views[row.order[0]]);
        EXPECT_EQ(stack(), row.first);
        UIManager::DestoryView(*views[row.order[1]]);
        EXPECT_EQ(stack(), row.second);
        UIManager::DestoryView(*views[row.order[2]]);
        EXPECT_EQ(stack(), "0");
    }
}

TEST_F(Stack, ADialogLiesAboveWhateverIsOpen)
{
    const struct {
        Canvas::Mode mode;
        const char* layer;
        int order;
    } rows[] = {{Canvas::Mode::overlay, "", 0}, {Canvas::Mode::camera, "Effect", 0}, {Canvas::Mode::overlay, "", 4}};
    for (const auto& row : rows) {
        BaseUI* screen = UIManager::loadView(900);
        screen->canvasRenderMode = row.mode;
        driver.wait(.1);
        screen->m_Canvas->setLayer(row.layer);
        screen->m_Canvas->setOrder(row.order);
        BaseUI* between = UIManager::LoadDialg(901);
        BaseUI* dialog = UIManager::LoadDialg(902);
        driver.wait(.1);
        UIManager::DestoryView(*between);
        EXPECT_EQ(Canvas::inOrder().back(), dialog->m_Canvas.get()) << row.layer << row.order;
    }
}

TEST_F(Stack, ClosingTwiceIsClosingOnce)
{
    UIManager::DestoryCurActived(); // nothing is open
    UIManager::loadView(900);
    Teller* d = Teller::showDialog(903);
    driver.wait(1);
    int taps = 0;
    auto& button = d->node().the<Button>("Canvas/Panel/bg");
    button.clicked.add(button, [&] { ++taps; });
    driver.tap(Vec2{});
    EXPECT_EQ(taps, 1);

    told.clear();
    driver.press(Vec2{});
    d->close();
    driver.release();
    d->close();
    driver.tap(Vec2{});
    EXPECT_EQ(taps, 1) << "what leaves answers no more";
    EXPECT_EQ(after(1), "D disappears, A appears, D is gone, ");
    EXPECT_EQ(stack(), "A0* 1");

    auto& stray = makeTeller(901)->the<Teller>();
    UIManager::DestoryView(stray); // was never on the stack
    EXPECT_EQ(after(.1), "B made, B is gone, ");
}

TEST_F(Stack, TheMaskTurnsBlackBeforeTheViewsChange)
{
    Teller::showView(900);
    driver.wait(.1);
    EXPECT_FALSE(UIManager::loadView(901, {}, true));
    driver.wait(.45);
    EXPECT_EQ(stack(), "A0* 2"); // the mask took an order, too
    driver.wait(.1);
    EXPECT_EQ(stack(), "B0* 1");
    const Node& mask = driver.get("ui_maskPanel");
    EXPECT_GT(mask.the<Image>("Canvas/Panel/black").color().a, .8f);
    EXPECT_EQ(&Canvas::inOrder().back()->node(), &mask.at("Canvas"));
    EXPECT_TRUE(mask.the<Image>("Canvas/Panel/black").catches());
    driver.wait(.2);
    EXPECT_FALSE(mask.the<Image>("Canvas/Panel/black").catches()) << "the view is seen behind it";
    driver.wait(.4);
    EXPECT_FALSE(driver.find("ui_maskPanel"));
}

TEST_F(Stack, WhenTheSceneEndsNothingOpens)
{
    bool opened = false;
    Teller::showView(900)->addExitListener([&](BaseUI&) { opened = UIManager::LoadDialg(901) || UIManager::loadView(901); });
    driver.wait(.1);
    World::clear();
    EXPECT_FALSE(opened);
    EXPECT_FALSE(UIManager::instance);
    EXPECT_EQ(UIManager::m_maxCanvasSortLayer, 0);
}

TEST_F(Stack, TheBagKeepsTheFirstValueOfAKey)
{
    int calls = 0;
    const uiParam bag = uiParam()
                            .setValue("a", 1)
                            .setValue("a", 2)
                            .PutBoolValue("yes", true)
                            .setValue("act", [&] { ++calls; })
                            .setValue("confirmEvent", [&](int more) { calls += more; })
                            .setValue("id", View_Id::ui_shop);
    EXPECT_EQ(bag.getValue("a", 0), 1);
    EXPECT_TRUE(log.has("重复的key值"));
    EXPECT_EQ(bag.getValue("A", 5), 5);
    EXPECT_TRUE(log.has("没有key值为：A的相关内容"));
    EXPECT_EQ(bag.GetIntValue("id", 0), 19);
    bag.getValue("act", Callback<>())();
    bag.getValue("confirmEvent", Callback<int>())(10);
    EXPECT_EQ(calls, 11);
}

// ---------------------------------------------------------------- what every view can do
TEST_F(Stack, ObjectsAreFoundByPathOrDepthFirst)
{
    Node& tree =
        Template::of(
            "t", R"(<template><node name="root"><node name="a"><node name="x" tag="deep"/></node><node name="x" tag="near"><Group/></node>
        <node name="b"><node name="x" tag="under b"><Group/></node></node></node></template>)")
            ->make();
    EXPECT_EQ(BaseUI::Find(tree, "b/x")->tag(), "under b");
    EXPECT_EQ(BaseUI::Find(tree, "x")->tag(), "near");
    EXPECT_EQ(BaseUI::Find(tree, "x", true)->tag(), "deep");
    EXPECT_EQ(BaseUI::Find<Group>(tree, "x", true)->node().tag(), "near") << "the first one that has it";
    EXPECT_EQ(BaseUI::Find<Group>(tree, "a/x"), nullptr);
    EXPECT_EQ(BaseUI::Find(tree, "a/y"), nullptr);
}

TEST_F(Stack, ToastsRiseAndFadeWhateverTheGamesSpeed)
{
    UIManager::loadView(900);
    driver.wait(.1);
    setTimeScale(0);
    BaseUI::toast("");
    for (int tap = 0; tap < 2; ++tap) BaseUI::toast("Not enough coins");
    EXPECT_EQ(allInScene<Toast>().size(), 1U) << "the same words stand there once";
    EXPECT_EQ(driver.get("toastText").position().y, 200 - 270);
    driver.wait(1.1);
    EXPECT_NEAR(driver.get("toastText").position().y, 400 - 270, .1);
    EXPECT_EQ(driver.get("toastbg").the<Image>().color().a, 1);
    driver.wait(1.1);
    EXPECT_FALSE(driver.find("toast"));
    setTimeScale(1);
    BaseUI::toast("First of all, your progress could not be saved");
    driver.wait(.5);
    for (int tap = 0; tap < 5; ++tap) BaseUI::toast("Second");
    UIManager::loadView(902);
    UIManager::LoadDialg(901);
    driver.wait(.8);
    EXPECT_LT(driver.get("\"First\"").position().y, 450 - 270) << "it makes room once";
    EXPECT_TRUE(driver.find("\"Second\""));
    EXPECT_FALSE(covers(driver.get("\"First\""), driver.get("\"Second\"")));
    EXPECT_EQ(&Canvas::inOrder().back()->node(), driver.get("\"Second\"").parent()->parent());

    bool ran = false;
    UIManager::loadView(900)->excuteDelayTime(.5f, [&] { ran = true; });
    UIManager::loadView(901);
    driver.wait(1);
    EXPECT_FALSE(ran) << "its view was gone before";
    EXPECT_TRUE(driver.find("\"First\"")) << "it takes so long to read";
}

TEST_F(Stack, ListsAndTabsAreFilledFromRows)
{
    BaseUI* view = UIManager::loadView(900);
    Node& tree = Template::of("t", R"(<template><include path="Prefabs/theme"/><node name="root"><Canvas/><list name="list"/>
        <node name="tabs"><ToggleGroup/><tab text="a" on="true"/><tab text="b" at="130,0"/><tab text="c" at="260,0"/></node></node></template>)")
                     ->make();
    std::string chosen;
    view->useTabs(tree.at("tabs"), [&](int tab) { chosen += std::to_string(tab); });
    driver.wait(.1);
    driver.tap("\"b\"");
    driver.tap("\"b\"");
    BaseUI::showTab(tree.at("tabs"), 2);
    EXPECT_EQ(chosen, "1") << "only taps count";
    EXPECT_EQ(tree.the<ToggleGroup>("tabs").on(), tree.at("tabs").child(2)->get<Toggle>());

    Node& content = tree.at("list/Viewport/Content");
    for (const int count : {3, 2}) {
        BaseUI::fillList(content, "Prefabs/uiEffect/itemGetSkel", std::vector<int>(std::size_t(count), 7),
                         [](Node& cell, int row, int number) { cell.setName(std::to_string(row + number)); });
        EXPECT_EQ(content.childCount(), count);
        EXPECT_EQ(content.child(count - 1)->name(), std::to_string(6 + count));
    }
    const Package cells{{"coinCell.xml", "<template><node name=\"coinCell\" size=\"20,20\"><CoinCell/><Image/></node></template>"}};
    BaseUI::fillList<CoinCell>(content, "coinCell", std::vector<std::string>{"a", "b"},
                               [](CoinCell& cell, const std::string& row, int) { cell.coin->setPicture(row); });
    EXPECT_EQ(content.child(1)->the<Image>().picture(), "b");
}
