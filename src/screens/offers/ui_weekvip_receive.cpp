#include "screens/offers/ui_weekvip_receive.h"

#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/rewards.h"
#include "profile/weeks_pay.h"
#include "screens/shop/goods.h"
#include "ui/coin_flight.h"

REGISTER_COMPONENT(ui_weekvipReceive)

void ui_weekvipReceive::onStart()
{
    View::onStart();
    const int left = WeeksPay::daysLeft();
    if (WeeksPay::waits()) WeeksPay::collect();
    left_->setText(Msg::getMsgByKey("key_Vipdays_left", left));
    medals_->the<Text>("txt_num").setText(grouped(Global::m_VipMedal));
    money_->the<Text>("txt_num").setText(grouped(Global::m_VipMoney));
    on(exit_, [this] { keyExit(); });
    exit_->setInteractable(false);
    comeIn(*m_root);
    run(pay());
}

Steps ui_weekvipReceive::pay()
{
    co_await seconds(.5);
    flyCoins(*medals_, TYPE_MEDAL);
    flyCoins(*money_, TYPE_MONEY);
    co_await seconds(1.2);
    exit_->setInteractable(true);
}

void ui_weekvipReceive::keyExit()
{
    exit_->setInteractable(false);
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
    fadeBackdrop(false);
    shrinkOut(*m_root, .5, Ease::InBack).then(*this, [this] { close(); });
}
