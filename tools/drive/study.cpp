#include "drive/study.h"

#include "data/game_config_data.h"
#include "drive/gallery.h"
#include "driver/script.h"
#include "engine/scene/template.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "ui/ui_top_component.h"

#include <algorithm>
#include <sstream>

namespace {
// ---------------------------------------------------------------- parts of a layout
Node& at(const Node& node, std::string_view path)
{
    if (Node* found = node.find(path)) return *found;
    throw DriverError("no " + std::string(path) + " below " + node.name());
}
void say(const Node& node, std::string_view path, const std::string& words) { at(node, path).the<Text>().setText(words); }
void draw(const Node& node, std::string_view path, const std::string& picture) { at(node, path).the<Image>().setPicture(picture); }
void show(const Node& node, std::string_view path, bool shown = true) { at(node, path).setShown(shown); }

std::string words(const std::string& key) { return Msg::getMsgByKey(key); }
std::string grouped(int number) { return number < 1000 ? std::to_string(number) : fmt::format("{},{:03}", number / 1000, number % 1000); }
std::string language() { return Language::getLanguageCode(); }
std::string money(int hundredths) { return fmt::format("{}{:g}", language() == "zh_CN" ? "¥" : "$", hundredths / 100.); }

Node& opened(const char* layout)
{
    prepareViews();
    PlayerData::Money = 12400;
    PlayerData::Medal = 86;
    return makeFrom(fmt::format("Prefabs/uiPrefab/{}", layout));
}

// ---------------------------------------------------------------- the winter fair
void fillWare(Node& ware, const AnniversaryExChangeConfig& row, int balance, bool taken)
{
    const bool troop = row.mType == 2, medals = row.mType == 1;
    const PiecesConfig* piece = troop ? &GameConfigData::mPiecesConfig.at(row.mItemId) : nullptr;
    say(ware, "img_qualify/txt_name", troop ? piece->mName : words(medals ? "key_shopMedal" : "key_shopCash"));
    draw(ware, "img_qualify", fmt::format("UI/common/easter/easter_quality{}", row.mQulity));
    draw(ware, "bg", row.mQulity > 0 ? "UI/common/Xmas/cm_bg03" : "UI/common/celebration/celebration_box02");
    draw(ware, "img_icon",
         troop ? piece->mIcon : fmt::format("UI/common/shop_gift/libao_{}_{}", medals ? "medals" : "coins", row.mCount >= 100 ? 3 : 1));
    say(ware, "gain_bg/gain_count", troop ? "" : grouped(row.mCount));
    const bool enough = balance >= row.mExpendCount && !taken;
    show(ware, "txt_cost", enough);
    show(ware, "txt_cost_gray", !enough);
    for (const char* cost : {"txt_cost", "txt_cost_gray"}) say(ware, cost, grouped(row.mExpendCount));
    show(ware, "tag", enough);
    at(ware, "img_egg").the<Image>().setColor(enough ? Color::bytes(255, 255, 255) : Color::bytes(128, 128, 128));
    show(ware, "btn_info", troop);
    show(ware, "img_stockbg", row.mStock > 1 && !taken);
    say(ware, "img_stockbg/txt_stock", std::to_string(row.mStock));
    show(ware, "mask", taken);
}

void fillGuest(Node& panel, const AnniversaryExChangeConfig& row, int balance)
{
    const GeneralData& guest = *GameConfigData::mGeneralDatas.at(row.mItemId);
    Node& card = at(panel, "exchange/rightBigItemPos/easterBigItem");
    draw(panel, "guest", "UI/fair/guest");
    say(card, "img_qualify/txt_name", guest.m_name);
    at(card, "way/fill").the<Image>().setShare(std::min(1.f, float(balance) / float(row.mExpendCount)));
    say(card, "txt_cost", fmt::format("{} / {}", grouped(balance), grouped(row.mExpendCount)));
    show(card, "txt_cost_gray", false);
    const int missing = row.mExpendCount - balance;
    say(card, "txt_role", missing > 0 ? fmt::format(fmt::runtime(words("key_guestIn")), (missing + 299) / 300) : words("key_guestReady"));
}

void fillThanks(Node& row, const AnniversaryPayRewardConfig& step, int paid)
{
    draw(row, "img_recharge", "UI/" + language() + "/easter/easter_txt01");
    say(row, "txt_havePay", money(language() == "zh_CN" ? step.mYuan : step.mDollar));
    say(row, "txt_gainCount", fmt::format("X {}", step.mGainItemCount));
    const bool reached = paid >= step.mDollar;
    say(row, "btn_buy/txt_num", words(reached ? "key_btnGet" : "key_btnGoTo"));
    draw(row, "btn_buy", reached ? "UI/theme/button_good" : "UI/theme/button_wood");
}

Node& market(Driver& driver, const std::string& balance)
{
    const int had = std::stoi(balance);
    Node& panel = at(opened("ui_christmasday"), "Canvas/Panel/bg");
    for (const auto& [id, row] : GameConfigData::mAnniversaryExChangeConfig)
        if (id > 0) fillWare(at(panel, fmt::format("exchange/Content/easterItem{}", id)), row, had, id == 1 && had > 1200);
    fillGuest(panel, GameConfigData::mAnniversaryExChangeConfig.at(0), had);
    say(panel, "eggInfo/eggCount", grouped(had));
    say(panel, "board/sources/tasks/gain", "+100");
    say(panel, "board/sources/wins/gain", "+50");
    say(panel, "board/sources/videos/gain", "+10");
    say(panel, "board/today", fmt::format(fmt::runtime(words("key_gingerbreadToday")), 120, 300));
    say(panel, "text_totalfreeItem", grouped(4200 - had));
    draw(panel, "image_xm_text", "UI/" + language() + "/Xmas/xm_txt");
    at(panel, "image_xm_text").the<Image>().setNativeSize();
    const Vec2 place = at(panel, "image_xm_text").anchoredPosition();
    at(panel, "text_totalfreeItem").setAnchoredPosition({place.x + at(panel, "image_xm_text").size().x / 2 + 33, place.y + 5});
    draw(panel, "title/img_title", "UI/" + language() + "/Xmas/cm_title");
    draw(panel, "btn_AnniversaryCelebration/Image", "UI/" + language() + "/Xmas/gift_xm_title");
    driver.wait(.1);
    return panel;
}
void fair(Driver& driver, const std::string& balance) { market(driver, balance); }

void thanks(Driver& driver, const std::string& paid)
{
    Node& panel = market(driver, "1460");
    show(panel, "exchange", false);
    show(panel, "reward");
    draw(panel, "LeftPanel/toggle1", "UI/theme/button_wood");
    draw(panel, "LeftPanel/toggle2", "UI/theme/button_main");
    for (const auto& [id, step] : GameConfigData::mAnniversaryPayRewardConfig)
        fillThanks(at(panel, fmt::format("reward/Content/easterRewardItem{}", id)), step, std::stoi(paid));
}
}

void addStudy()
{
    addCommand("study", [](Driver& driver, const std::string& rest, std::ostream&) {
        const std::map<std::string, void (*)(Driver&, const std::string&)> screens = {{"fair", fair}, {"thanks", thanks}};
        std::istringstream in(rest);
        std::string name, value;
        in >> name >> value;
        const auto found = screens.find(name);
        if (found == screens.end()) throw DriverError("there is no study of " + name);
        found->second(driver, value);
        driver.wait(1);
    });
}
