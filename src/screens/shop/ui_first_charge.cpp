#include "screens/shop/ui_first_charge.h"

#include "engine/services/reports.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/gifts.h"
#include "profile/player_data.h"
#include "profile/rewards.h"
#include "screens/shop/goods.h"
#include "screens/shop/ui_shop.h"
#include "ui/ui_item_get.h"
#include "ui/word_picture.h"

REGISTER_COMPONENT(ui_firstCharge)

void ui_firstCharge::onStart()
{
    View::onStart();
    mCloseEvent.add(m_paramSession.getValue("closeEvent", Callback<>()));
    m_icon->setPicture(wordPicture("shop_gift/gift_firstcharge"));
    showThings(*things_, Global::exchanged(Gifts::firstBill.brings));
    on(close_, [this] { leave(*mRoot); });
    on(btnBuy, [] { ui_shop::showDialog(uiParam().setValue("pageIdx", 0)); }); // without a bag it would return to the lobby
    on(btnGet, [this] { getReward(); });
    refreshShow();
    listen(ConstantData::BUY_SUCCESS, [this](const std::string&, DataBundle*) { refreshShow(); });
    comeIn(*mRoot);
}

void ui_firstCharge::refreshShow()
{
    btnBuy.node().setShown(PlayerData::mFirstChargeState == noCharge);
    btnGet.node().setShown(PlayerData::mFirstChargeState == hadCharge);
    how_->setText(Msg::getMsgByKey(PlayerData::mFirstChargeState == noCharge ? "key_thanksFor" : "key_thanksReady"));
}

void ui_firstCharge::getReward()
{
    if (Global::firebaseEnbale) Analytics::current().log("f_new_gift");
    const auto gains = Gifts::firstBill.collect();
    refreshShow();
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
    mCloseEvent();
    toastKey("key_get_firstcharge");
    close();
    ui_itemGet::showGains(gains);
}
