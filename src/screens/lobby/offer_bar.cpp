#include "screens/lobby/offer_bar.h"

#include "engine/scene/tween.h"
#include "engine/services/settings.h"
#include "foundation/broadcast.h"
#include "foundation/constant_data.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "profile/products.h"
#include "profile/weeks_pay.h"
#include "screens/shop/goods.h"
#include "ui/base_ui.h"
#include "ui/beckon.h"
#include "ui/ui_manager.h"
#include "ui/view_id.h"

REGISTER_COMPONENT(OfferBar)

namespace {
using P = PlayerData;
bool never() { return false; }

// ---------------------------------------------------------------- one pack after the other
// The next one comes when the last is bought. Each is new until it was looked at.
struct NextPack {
    ShopItem id;
    const char *picture, *seen; // a key of the settings store
};
constexpr NextPack packs[] = {
    {shopItem_83, "UI/common/battle/battle_op_velmorn", "HasVelmorn"},
    {shopItem_82, "UI/common/battle/battle_op_kaiserhussar", "HasKaiserhussar"},
    {shopItem_81, "UI/common/battle/libao_entry_dravel", "HasDravel"},
    {shopItem_80, "UI/common/battle/libao_op_Sorvanne", "HasSorvanne"},
    {shopItem_79, "UI/common/battle/battle_op_Tresk", "HasTresk"},
    {shopItem_78, "UI/common/battle/battle_op_Holvard", "HasHolvard"},
    {shopItem_77, "UI/common/battle/battle_op_Quennel", "HasQuennel"},
    {shopItem_76, "UI/common/battle/battle_op_Morvask", "HasMorvask"},
    {shopItem_75, "UI/common/battle/battle_op_Lintrow", "HasLintrow"},
    {shopItem_74, "UI/common/battle/battle_op_christmas2022", "Haschristmas2025"},
    {shopItem_73, "UI/common/battle/battle_op_connaught", "HasConnaught"},
    {shopItem_72, "UI/common/battle/battle_op_Caspell", "HasCaspell"},
    {shopItem_71, "UI/common/battle/battle_op_Vossik", "HasShowVossik"},
    {shopItem_65, "UI/common/battle/battle_op_dragoons", "HasShowDragonDay"},
    {shopItem_62, "UI/common/battle/battle_op_spring", "HasShowEaster"},
    {shopItem_66, "UI/common/battle/battle_op_drouot", "isClickBtnBgShopItem66Or67"},
    {shopItem_67, "UI/common/battle/battle_op_yorck", "isClickBtnBgShopItem66Or67"},
    {shopItem_68, "UI/common/battle/battle_op_grenadiers", "isClickBtnBgShopItem68Or69"},
    {shopItem_69, "UI/common/battle/battle_op_highlanders", "isClickBtnBgShopItem68Or69"},
    {shopItem_70, "UI/common/battle/battle_op_moore", "isClickBtnBgShopItem70"},
};
const NextPack* nextPack()
{
    const auto* next = std::ranges::find_if(packs, [](const NextPack& p) { return !P::hasBoughtShopItem(p.id); });
    return next == std::end(packs) ? nullptr : next;
}
void openNextPack(uiParam bag)
{
    engine::Settings::setInt(nextPack()->seen, 1);
    engine::Settings::flush();
    showPack(*Products::find(nextPack()->id), bag);
}

const ShopData* shortOffer() { return Products::find(P::getCurSpecilOfferGift()); }

}

struct OfferBar::Offer {
    const char *name, *sign, *key;
    bool (*there)();
    void (*open)(uiParam bag);          // which holds "targetPos", the button, and "closeEvent", for what has changed then
    bool (*fresh)() = never;            // it bears a dot
    bool (*calls)() = never;            // it wobbles
    const char* (*picture)() = nullptr; // in place of the sign on its disc
    DateTime (*ends)() = nullptr;       // in place of its name it tells how long it is there
};

const OfferBar::Offer OfferBar::offers[] = {
    {"img_spgift", "hourglass", "", [] { return shortOffer() != nullptr; }, [](uiParam bag) { showPack(*shortOffer(), bag, true); }, never,
     [] { return true; }, nullptr, P::getSpecialOfferGiftEndTime},
    {"btn_firstCharge", "gift", "key_thanks", [] { return !shortOffer() && P::mFirstChargeState != gotReward; },
     [](uiParam bag) { UIManager::LoadDialg(int(View_Id::ui_firstCharge), bag); }, [] { return P::mFirstChargeState == hadCharge; }},
    {"btn_warsupplies", "wagon", "key_supplies", [] { return P::mFirstChargeState == gotReward; },
     [](uiParam bag) {
         if (!std::exchange(P::isClickWarSupply, true)) P::saveToFile();
         UIManager::LoadDialg(int(View_Id::ui_giftDialog), bag.setValue("shopIdx", int(shopItem_63)));
     },
     [] { return !P::isClickWarSupply; }},
    {"btn_weekvip", "calendar", "key_weeksPay", [] { return true; }, [](uiParam bag) { showPack(*Products::find(shopItem_20), bag); },
     WeeksPay::waits, WeeksPay::waits},
    {"btn_gift", "", "key_newFaces", [] { return nextPack() != nullptr; }, openNextPack,
     [] { return engine::Settings::getInt(nextPack()->seen) == 0; }, never, [] { return nextPack()->picture; }},
};

void OfferBar::onCreate()
{
    arrow_->clicked.add(*this, [this] { keyIconBar(); });
    BroadcastCenter::addListener(ConstantData::BUY_SUCCESS,
                                 BroadcastListener(*this, [this](const std::string&, DataBundle*) { refresh(); }));
    refresh();
    bar_->setAnchoredPosition({window_->size().x, 0});
}

void OfferBar::showOffer(Node& button, const Offer& offer)
{
    button.setName(offer.name);
    button.at("ground").setShown(!offer.picture);
    Node& sign = button.at("sign");
    if (offer.picture) sign.setSize(button.at("ground").size());
    sign.the<Image>().setPicture(offer.picture ? offer.picture() : std::string("UI/sign/") + offer.sign);
    button.at("img_reddot").setShown(offer.fresh());
    if (offer.calls()) button.the<Button>().run(beckon(button));
    if (offer.ends)
        BaseUI::countDown(button.the<Text>("Text"), offer.ends(), Callback<>(*this, [this] { refresh(); }), hoursToSeconds);
    else
        button.the<Text>("Text").setText(Msg::getMsgByKey(offer.key));
}

void OfferBar::refresh()
{
    std::vector<const Offer*> now;
    for (const Offer& offer : offers)
        if (offer.there()) now.push_back(&offer);
    BaseUI::fillList(*bar_, "Prefabs/Item/offerItem", now, [this](Node& button, const Offer* offer, int) {
        showOffer(button, *offer);
        button.the<Button>().clicked.add(*this, [this, offer, &button] {
            offer->open(
                uiParam().setValue("targetPos", button.position()).setValue("closeEvent", Callback<>(*this, [this] { refresh(); })));
        });
    });
    dot_->setShown(std::ranges::any_of(now, [](const Offer* offer) { return offer->fresh(); }));
    node().setShown(!now.empty());
}

void OfferBar::keyIconBar() { slide(!open_); }

void OfferBar::slide(bool out)
{
    if (std::exchange(open_, out) == out) return;
    const float away = bar_->size().x;
    stopTweens(*bar_);
    if (bar_->anchoredPosition().x > away) bar_->setAnchoredPosition({away, 0});
    moveAnchoredTo(*bar_, {open_ ? 0 : away, 0}, .5).ease(open_ ? Ease::OutBack : Ease::InBack);
}
