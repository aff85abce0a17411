#include "screens/offers/ui_weekvip_dialog.h"

#include "foundation/audio_manager.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"
#include "profile/products.h"
#include "profile/rewards.h"
#include "profile/weeks_pay.h"
#include "screens/shop/goods.h"
#include "ui/purchase_helper.h"
#include "ui/ui_item_get.h"

REGISTER_COMPONENT(ui_weekvipDialog)

void ui_weekvipDialog::onStart()
{
    overlayAtWar();
    View::onStart();
    closeEvent.add(m_paramSession.getValue("closeEvent", Callback<>()));
    on(buy_, [] { PurchaseHelper::buy(shopItem_20); });
    on(receive_, [this] { keyReceive(); });
    on(exit_, [this] { keyExit(); });
    listen(ConstantData::BUY_SUCCESS, [this](const std::string&, DataBundle*) {
        closeEvent();
        close();
    });
    show();
    comeIn(*m_root);
}

void ui_weekvipDialog::show()
{
    const bool runs = PlayerData::m_isVip, waits = WeeksPay::waits();
    const ShopData& pack = *Products::find(shopItem_20);
    icon_->setPicture(runs ? pack.m_giftIcon.substr(0, pack.m_giftIcon.size() - 2) : pack.m_giftIcon);
    buy_.node().setShown(!runs);
    free_.node().setShown(!runs);
    notify_.node().setShown(!runs && Global::isWhitePiaoPlayer());
    price_->setText(Products::price(pack.Price));
    before_->setText(runs ? "" : priceOneByOne(pack));
    receive_.node().setShown(runs);
    receive_->setInteractable(waits);
    exit_.node().setShown(!waits); // nobody leaves his pay behind
    receive_.node().the<Image>().setPicture(waits ? "UI/theme/button_main" : "UI/theme/button_off");
    received_->flushTextKey(waits ? "key_btnGet" : "key_received");
    left_->setText(runs ? Msg::getMsgByKey("key_Vipdays_left", WeeksPay::daysLeft()) : "");
    showDays();
}

void ui_weekvipDialog::showDays()
{
    for (int day = 0; day < days_->childCount(); ++day)
        days_->child(day)->at("mark").setShown(PlayerData::m_isVip && day < PlayerData::m_VipDayCount);
}

void ui_weekvipDialog::keyReceive()
{
    if (!WeeksPay::waits()) return;
    AudioManager::playAudio("stamp");
    const auto gains = WeeksPay::collect();
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
    ui_itemGet::showGains(gains);
    keyExit();
}

void ui_weekvipDialog::keyExit()
{
    leave(*m_root);
    closeEvent();
}
