#include "screens/shop/ui_gift_dialog.h"

#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/gifts.h"
#include "profile/player_data.h"
#include "profile/products.h"
#include "profile/rewards.h"
#include "screens/shop/goods.h"
#include "ui/beckon.h"
#include "ui/purchase_helper.h"
#include "ui/ui_item_get.h"
#include "ui/word_picture.h"

REGISTER_COMPONENT(ui_giftDialog)

void ui_giftDialog::onStart()
{
    overlayAtWar();
    View::onStart();
    const ShopData* pack = Products::find(m_paramSession.getValue("shopIdx", -1));
    if (!pack) return close();
    closeEvent.add(m_paramSession.getValue("closeEvent", Callback<>()));
    showGoods(*pack);
    showPreviews(*pack);
    showPrice(*pack);
    showOffer(*pack);
    bind(*pack);
    listen(ConstantData::BUY_SUCCESS, [this](const std::string&, DataBundle*) {
        closeEvent();
        close();
    });
    comeIn(*m_root);
}

// ---------------------------------------------------------------- what it shows
void ui_giftDialog::showGoods(const ShopData& pack)
{
    m_icon->setPicture(pack.m_giftIcon.empty() ? pack.m_icon : pack.m_giftIcon);
    m_name->setText(Products::isHeap(pack) ? things(packedIn(pack)).front().name : pack.m_name);
    about_->setText(pack.m_des);
    otherWay_->setText(Products::canBuy(pack) ? otherWay(pack) : "");
    showThings(*things_, packedIn(pack));
}

// A closer look at each who is in it.
void ui_giftDialog::showPreviews(const ShopData& pack)
{
    auto people = pack.rewards();
    std::erase_if(people, [](const Reward& r) { return r.type != TYPE_GENERAL && r.type != TYPE_TROOP; });
    const std::string panel = fmt::format("btn_num{}", people.size());
    for (const auto& places : panels_) {
        places->setShown(places->name() == panel);
        if (!places->shownSelf()) continue;
        for (std::size_t i = 0; i < people.size(); ++i)
            on((people.size() == 1 ? *places : *places->child(int(i))).the<Button>(), [reward = people[i]] {
                UIManager::LoadDialg(int(View_Id::ui_troopgeneralDetail),
                                     uiParam().setValue("rewardType", int(reward.type)).setValue("rewardId", reward.id));
            });
    }
}

void ui_giftDialog::showPrice(const ShopData& pack)
{
    const bool open = Products::canBuy(pack);
    m_price->setText(open ? Products::price(pack.Price) : Msg::getMsgByKey("key_packTaken"));
    before_->setText(open ? priceOneByOne(pack) : "");
    buy_->setInteractable(open);
    if (!open) buy_.node().the<Image>().setPicture("UI/theme/button_off");
    notify_.node().setShown(open && Global::isWhitePiaoPlayer());
    off_.node().setShown(open && !pack.m_offIcon.empty());
    if (off_.node().shownSelf()) off_->setPicture(pack.m_offIcon);
    soldOut_.node().setShown(Products::soldOut(pack));
    soldOut_->setPicture(wordPicture("shop/shop_sellout"));
}

// A short offer lasts as long as its time; what belongs to one pack alone comes with it.
void ui_giftDialog::showOffer(const ShopData& pack)
{
    m_time->setShown(pack.m_id == PlayerData::getCurSpecilOfferGift());
    if (m_time->shownSelf())
        countDown(m_time->the<Text>("Text"), PlayerData::getSpecialOfferGiftEndTime(), Callback<>(*this, [this] { keyExit(); }),
                  hoursToSeconds);
    egg_.node().setShown(pack.m_id == shopItem_62 && Gifts::easterEgg.ready());
    if (egg_.node().shownSelf()) run(beckon(egg_.node()));
}

void ui_giftDialog::bind(const ShopData& pack)
{
    const bool forFreeSlot = m_paramSession.getValue("showAddTroop", false);
    on(buy_, [id = pack.m_id, goods = forFreeSlot ? PurchaseHelper::Goods::forFreeSlot : PurchaseHelper::Goods::shown] {
        PurchaseHelper::buy(id, goods);
    });
    on(close_, [this] { keyExit(); });
    on(egg_, [this] { keyEgg(); });
    on(getTroop_, [this] { keyTroop(); });
    getTroop_.node().setShown(forFreeSlot);
    if (!forFreeSlot) return;
    constexpr float aside = 92; // both beside one another
    buy_.node().the<Image>().setPicture("UI/theme/button_wood");
    for (Node* part : {&buy_.node(), &before_.node()}) part->setAnchoredPosition(part->anchoredPosition() - Vec2{aside, 0});
    buy_.node().setSize({150, buy_.node().size().y});
}

// ---------------------------------------------------------------- what the player presses
void ui_giftDialog::keyExit()
{
    leave(*m_root, [this] { closeEvent(); });
}

void ui_giftDialog::keyTroop()
{
    leave(*m_root);
    UIManager::LoadDialg(int(View_Id::ui_changeTroop), uiParam().setValue("troopId", -1));
}

void ui_giftDialog::keyEgg()
{
    egg_.node().setShown(false);
    const auto gains = Gifts::easterEgg.collect();
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
    ui_itemGet::showGains(gains);
}
