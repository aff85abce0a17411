#include "drive/gallery.h"

#include "board/screens/cinema_view.h"
#include "data/game_xml_loader.h"
#include "driver/script.h"
#include "foundation/text.h"
#include "ui/buy_dialog.h"
#include "ui/guid_view.h"
#include "ui/msg_dialog.h"
#include "ui/purchase_helper.h"
#include "ui/toast.h"
#include "ui/top_toast.h"
#include "ui/ui_tips_view.h"
#include "ui/ui_top_component.h"

#include <cstdlib>
#include <iomanip>
#include <sstream>

namespace {
void load()
{
    Language::init(Platform::systemLanguage());
    Msg::init("xmlData/msg_" + Language::getLanguageCode());
    GameXmlLoader::loadAll();
}

void put(uiParam& bag, const std::string& key, const std::string& value)
{
    int number = 0;
    bool flag = false;
    if (parse(value, number))
        bag.setValue(key, number);
    else if (parse(value, flag))
        bag.setValue(key, flag);
    else
        bag.setValue(key, value);
}

uiParam bagOf(std::istringstream& words)
{
    uiParam bag;
    for (std::string key, value; std::getline(words >> std::ws, key, '=');) {
        if (words.peek() == '"') {
            words >> std::quoted(value);
            bag.setValue(key, value);
        } else {
            words >> value;
            put(bag, key, value);
        }
    }
    return bag;
}

void fillDialog(BaseUI& view, const uiParam& bag)
{
    if (auto* story = dynamic_cast<CinemaView*>(&view)) story->setCinemaId(bag.getValue("story", 0));
    if (auto* message = dynamic_cast<MsgDialog*>(&view)) {
        message->m_dialogType = DialogType(bag.getValue("type", 1));
        message->m_showMessage = bag.getValue("message", "");
        message->m_rewardType = RewardType(bag.getValue("currency", -1));
        message->m_time = bag.getValue("time", "");
    }
    if (auto* offer = dynamic_cast<BuyDialog*>(&view)) {
        offer->m_rewardType = RewardType(bag.getValue("currency", 1));
        offer->m_showMessage = bag.getValue("message", "");
        offer->m_costNum = bag.getValue("cost", 0);
    }
}

Node& front(Driver& driver)
{
    const auto canvases = Canvas::inOrder();
    if (canvases.empty()) throw DriverError("nothing is open");
    driver.wait(.1);
    return canvases.back()->node();
}

void open(Driver& driver, const std::string& rest, bool full)
{
    prepareViews();
    std::istringstream words(rest);
    int number = -1;
    words >> number;
    const uiParam bag = bagOf(words);
    BaseUI* view = full ? UIManager::loadView(number, bag) : UIManager::LoadDialg(number, bag);
    if (!view) throw DriverError("there is no such view");
    fillDialog(*view, bag);
    driver.wait(1);
}
}

void prepareViews()
{
    if (!Msg::IsInit()) load();
    if (!ui_topComponent::mCountryMaterials) // without a strategic map
        ui_topComponent::mCountryMaterials = [](bool) {
            return ui_topComponent::CountryMaterials{{12345, 999999, 1234567}, {100, 5, 2000}, {180, 1500, 0}};
        };
    if (UIManager::instance.alive()) return;
    Node::make("Main Camera").add<Camera>();
    Node::make("UIManager").add<UIManager>();
}

void addGallery()
{
    // Nothing is loaded yet: the scene that follows may bring the game's own start-up.
    addCommand("language", [](Driver&, const std::string& code, std::ostream&) { ::setenv("MARSHAL_LANGUAGE", code.c_str(), 1); });
    addCommand("iphone", [](Driver&, const std::string&, std::ostream&) { Platform::kind = Platform::Kind::iphone; });
    addCommand("view", [](Driver& driver, const std::string& rest, std::ostream&) { open(driver, rest, false); });
    addCommand("full", [](Driver& driver, const std::string& rest, std::ostream&) { open(driver, rest, true); });
    addCommand("toast", [](Driver& driver, const std::string& text, std::ostream&) {
        Toast::show(text);
        driver.wait(1);
    });
    addCommand("notice", [](Driver& driver, const std::string& text, std::ostream&) {
        TopToast::add(text);
        driver.wait(1);
    });
    addCommand("help", [](Driver& driver, const std::string& number, std::ostream&) {
        Node& canvas = front(driver);
        makeFrom("Prefabs/uiPrefab/ui_tipsView", &canvas).the<ui_tipsView>().setTipsViewConfig(PanelTab(std::stoi(number)), canvas);
        driver.wait(1);
    });
    addCommand("point", [](Driver& driver, const std::string& rest, std::ostream&) {
        const auto blank = rest.find(' ');
        Node& canvas = front(driver);
        auto& guide = makeFrom("Prefabs/teachPanel", &canvas).the<GuidView>();
        guide.setTargetObject(driver.get(rest.substr(0, blank)), canvas);
        guide.setDescrib(rest.substr(std::min(rest.size(), blank + 1)));
        driver.wait(2);
    });
    addCommand("buy", [](Driver& driver, const std::string& product, std::ostream&) {
        prepareViews();
        PurchaseHelper::buy(std::stoi(product));
        driver.wait(1);
    });
    addCommand("close", [](Driver& driver, const std::string&, std::ostream&) {
        UIManager::DestoryCurActived();
        driver.wait(1);
    });
}
