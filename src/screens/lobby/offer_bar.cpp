#include "screens/lobby/offer_bar.h"

#include "engine/scene/tween.h"
#include "foundation/audio_manager.h"
#include "foundation/broadcast.h"
#include "foundation/constant_data.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "ui/base_ui.h"
#include "ui/ui_manager.h"
#include "ui/view_id.h"

REGISTER_COMPONENT(OfferBar)

namespace {
using P = PlayerData;

struct Offer {
    const char *name, *sign, *key;
    bool (*there)();
    bool (*fresh)();           // it bears a dot
    void (*open)(uiParam bag); // which holds "targetPos", the button, and "closeEvent", for what has changed then
};

constexpr Offer offers[] = {
    {"btn_firstCharge", "gift", "key_thanks", [] { return P::mFirstChargeState != gotReward; },
     [] { return P::mFirstChargeState == hadCharge; }, [](uiParam bag) { UIManager::LoadDialg(int(View_Id::ui_firstCharge), bag); }},
    {"btn_warsupplies", "wagon", "key_supplies", [] { return P::mFirstChargeState == gotReward; }, [] { return !P::isClickWarSupply; },
     [](uiParam bag) {
         if (!std::exchange(P::isClickWarSupply, true)) P::saveToFile();
         UIManager::LoadDialg(int(View_Id::ui_giftDialog), bag.setValue("shopIdx", int(shopItem_63)));
     }},
};
}

void OfferBar::onCreate()
{
    arrow_->clicked.add(*this, [this] { keyIconBar(); });
    BroadcastCenter::addListener(ConstantData::BUY_SUCCESS,
                                 BroadcastListener(*this, [this](const std::string&, DataBundle*) { refresh(); }));
    refresh();
    bar_->setAnchoredPosition({window_->size().x, 0});
}

void OfferBar::refresh()
{
    std::vector<const Offer*> now;
    for (const Offer& offer : offers)
        if (offer.there()) now.push_back(&offer);
    BaseUI::fillList(*bar_, "Prefabs/Item/offerItem", now, [this](Node& button, const Offer* offer, int) {
        button.setName(offer->name);
        button.the<Image>("sign").setPicture(std::string("UI/sign/") + offer->sign);
        button.the<Text>("Text").setText(Msg::getMsgByKey(offer->key));
        button.at("img_reddot").setShown(offer->fresh());
        button.the<Button>().clicked.add(*this, [this, offer, &button] {
            AudioManager::playAudio("Click_normal");
            offer->open(
                uiParam().setValue("targetPos", button.position()).setValue("closeEvent", Callback<>(*this, [this] { refresh(); })));
        });
    });
    dot_->setShown(std::ranges::any_of(now, [](const Offer* offer) { return offer->fresh(); }));
    node().setShown(!now.empty());
}

void OfferBar::keyIconBar()
{
    AudioManager::playAudio("Click_normal");
    slide(!open_);
}

void OfferBar::slide(bool out)
{
    if (std::exchange(open_, out) == out) return;
    const float away = bar_->size().x;
    stopTweens(*bar_);
    if (bar_->anchoredPosition().x > away) bar_->setAnchoredPosition({away, 0});
    moveAnchoredTo(*bar_, {open_ ? 0 : away, 0}, .5).ease(open_ ? Ease::OutBack : Ease::InBack);
}
