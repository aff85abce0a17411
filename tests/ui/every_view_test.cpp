#include "battlemode/screens/the_war.h"
#include "board/screens/cinema_view.h"
#include "data/game_xml_loader.h"
#include "foundation/platform.h"
#include "languages.h"
#include "ui/base_ui.h"
#include "ui/buy_dialog.h"
#include "ui/msg_dialog.h"
#include "views.h"

#include <fstream>
#include <iterator>
#include <regex>

namespace {
// What the layout of anything on it lacks, or names in vain.
std::string lacks(const Node& made)
{
    std::string all;
    const auto tell = [&](const Component& c, const std::string& what) { all += "\n    " + c.node().path() + ": " + what; };
    for (const Component* c : made.allBelow<Component>()) {
        if (const auto* parent = dynamic_cast<const HasChildren*>(c))
            for (const std::string& child : parent->missingChildren()) tell(*c, child);
        if (const auto* image = dynamic_cast<const Image*>(c); image && !image->picture().empty() && !Resources::has(image->picture()))
            tell(*c, "there is no picture " + image->picture());
        if (const auto* button = dynamic_cast<const Button*>(c);
            button && !button->sound().empty() && button->sound() != "none" && !Resources::has("audios/" + button->sound()))
            tell(*c, "there is no sound " + button->sound());
        if (const auto* text = dynamic_cast<const CustomText*>(c);
            text && text->m_msgTextKey.starts_with("key_") && !Msg::hasKey(text->m_msgTextKey))
            tell(*c, "there is no text " + text->m_msgTextKey);
        if (const auto* text = dynamic_cast<const Text*>(c);
            text && text->node().shown() && !text->node().get<FitText>() && text->drawn() != text->text())
            tell(*c, "only this fits: " + text->drawn());
    }
    return all;
}

std::size_t depth(const BaseUI& view)
{
    const auto all = Canvas::inOrder();
    return std::size_t(std::ranges::find(all, view.m_Canvas.get()) - all.begin());
}

std::string contentsOf(const std::filesystem::path& file)
{
    std::ifstream in(file);
    return {std::istreambuf_iterator<char>(in), {}};
}

class EveryView : public Views, public testing::WithParamInterface<SystemLanguage> {
protected:
    EveryView()
    {
        speak(GetParam());
        theWar().selectedScenario(0);
        theWar().toSelectCountry();
        theWar().onCountrySelected(0);
        theWar().mCurOccupyCountry = 4;
    }
    ~EveryView() override { speak(SystemLanguage::English); }

private:
    static void speak(SystemLanguage language)
    {
        Language::init(language);
        Msg::init("xmlData/msg_" + Language::getLanguageCode());
    }
};
INSTANTIATE_TEST_SUITE_P(In, EveryView, testing::ValuesIn(languages()),
                         [](const auto& info) { return Language::getLanguageCode(info.param); });
}

TEST_P(EveryView, OpensAboveTheOneBefore)
{
    PlayerData::Money = 12400;
    for (const auto& [number, row] : UIManager::m_viewDatas) {
        SCOPED_TRACE(fmt::format("view {}, {}", number, row.m_name));
        for (const bool asDialog : {false, true}) {
            const uiParam bag = uiParam()
                                    .setValue("rewardType", int(TYPE_GENERAL))
                                    .setValue("rewardId", "1")
                                    .setValue("shopIdx", 37) // without one the preview goes
                                    .setValue("StartGuidEnum", 0);
            theWar().mStartGuidStep = 0; // nothing was said yet
            BaseUI* view = asDialog ? UIManager::LoadDialg(number, bag) : UIManager::loadView(number, bag);
            ASSERT_TRUE(view) << "it has no layout, or none with such a class";
            EXPECT_EQ(lacks(view->node()), "");
            if (auto* message = dynamic_cast<MsgDialog*>(view)) {
                message->m_dialogType = DialogType::Check;
                message->m_showMessage = "Attack?";
            }
            if (auto* offer = dynamic_cast<BuyDialog*>(view)) {
                offer->m_showMessage = "Attack?";
                offer->m_rewardType = TYPE_MEDAL;
                offer->m_costNum = 1;
            }
            if (auto* story = dynamic_cast<CinemaView*>(view)) story->setCinemaId(0);
            const Handle<BaseUI> below = asDialog ? UIManager::instance->m_views.front() : Handle<BaseUI>(view), above = view;
            driver.wait(.1);
            if (number == int(View_Id::ui_chrisExchange)) continue; // closes at once
            ASSERT_TRUE(above.alive());
            EXPECT_GE(depth(*above), depth(*below) + (asDialog ? 1 : 0));
            EXPECT_EQ(lacks(view->node()), "") << "after its start";
        }
    }
}

// Whoever taps what a button is called means the button, also where the words hang over its edge or stand beside it.
TEST_F(Views, HaveButtonsThatAnswerToTheirNames)
{
    struct Case {
        const char *layout, *words, *button;
    };
    const Case cases[] = {
        {"uiPrefab/ui_BigMap", "missionPanel/country0/level0/txt_name", "missionPanel/country0/level0"},
        {"uiPrefab/ui_BigMap", "missionPanel/country0/level12/txt_name", "missionPanel/country0/level12"},
        {"uiPrefab/ui_BigMap", "SmallBtnpanel/btn_YunSaveFile/word", "SmallBtnpanel/btn_YunSaveFile"},
        {"uiPrefab/ui_BigMap", "ui_rightPart/img_IconBar/btn_ArrowBar/word", "ui_rightPart/img_IconBar/btn_ArrowBar"},
        {"uiPrefab/ui_BigMap", "ui_rightPart/img_gift1/txt_time", "ui_rightPart/img_gift1/img_icon"},
        {"uiPrefab/ui_battleModeGameUI", "ui_topComponent/left_top_new/txt_country", "ui_topComponent/left_top_new/flag"},
        {"uiPrefab/BuyDialog", "bg/closeText", "bg/btn_close"},
        {"uiPrefab/ui_Facenotice", "RealBg/fansPanel/btn1/name", "RealBg/fansPanel/btn1"},
        {"uiPrefab/ui_facebookWish", "bg/btn_9000reward/open/Text", "bg/btn_9000reward"},
    };
    for (const Case& c : cases) {
        Node& view = makeFrom(std::string("Prefabs/") + c.layout);
        const Node& panel = view.at("Canvas/Panel");
        Node& words = panel.at(c.words);
        for (Node* n = &words; n != &panel; n = n->parent()) n->setShown(true);
        const Area written = words.area();
        EXPECT_TRUE(Touches::reach(panel.at(c.button), toScreen(words, written.centre() - Vec2{0, written.h / 4}))) << c.words;
        destroyNow(view);
    }
}

TEST_P(EveryView, AndCellNamesOnlyWhatIsThere)
{
    for (const std::string& path : Resources::below("Prefabs")) {
        if (path == "Prefabs/theme" || !Resources::file(path, {".xml"})) continue;
        SCOPED_TRACE(path);
        Node& made = makeFrom(path);
        EXPECT_EQ(lacks(made), "");
        for (const std::string& picture : Template::load(path)->pictures()) EXPECT_TRUE(Resources::has(picture)) << picture;
        destroyNow(made);
    }
}

TEST_F(Views, FindsTheKeysAndPathsThatTheCodeNames)
{
    const std::regex key("\"(key_\\w+)\""), path(R"re("((?:UI|PiecesIcon|Prefabs/ui\w+)/[\w/]*[A-Za-z0-9])"(?!\s*\+))re");
    for (const auto& file : std::filesystem::recursive_directory_iterator(std::string(SOURCE_FOLDER) + "/src")) {
        if (!file.is_regular_file()) continue;
        const std::string code = contentsOf(file);
        for (std::sregex_iterator i(code.begin(), code.end(), key), end; i != end; ++i)
            EXPECT_TRUE(Msg::hasKey((*i)[1])) << file.path() << " " << (*i)[1];
        for (std::sregex_iterator i(code.begin(), code.end(), path), end; i != end; ++i)
            EXPECT_TRUE(Resources::has((*i)[1].str())) << file.path() << " " << (*i)[1];
    }
}

TEST_F(Views, HaveAShopOnEveryPhone)
{
    for (const auto kind : {Platform::Kind::android, Platform::Kind::iphone}) {
        Platform::kind = kind;
        OrderedMap<int, ShopData> products;
        GameXmlLoader::ParserShopData(products);
        EXPECT_FALSE(products.empty());
    }
    Platform::kind = Platform::Kind::desktop;
}
