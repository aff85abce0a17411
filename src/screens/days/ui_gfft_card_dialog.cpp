#include "screens/days/ui_gfft_card_dialog.h"

#include "foundation/constant_data.h"
#include "profile/calendar.h"
#include "profile/products.h"
#include "screens/shop/goods.h"
#include "ui/purchase_helper.h"

REGISTER_COMPONENT(GiftCardItem)
REGISTER_COMPONENT(ui_gfftCardDialog)

void ui_gfftCardDialog::onStart()
{
    overlayAtWar();
    View::onStart();
    closeEvent.add(m_paramSession.getValue("closeEvent", Callback<>()));
    const ShopData& diary = *Products::find(shopItem_34);
    icon_->setPicture(diary.m_giftIcon);
    name_->setText(diary.m_name);
    before_->setText(priceOneByOne(diary));
    price_->setText(Products::price(diary.Price));
    showGifts();
    on(buy_, [] { PurchaseHelper::buy(shopItem_34); });
    on(exit_, [this] { keyExit(); });
    listen(ConstantData::BUY_SUCCESS, [this](const std::string&, DataBundle*) {
        closeEvent();
        close();
    });
    comeIn(*m_root);
}

void ui_gfftCardDialog::showGifts()
{
    const auto days = fieldDiary.days();
    const auto today = days.begin() + fieldDiary.begun();
    const auto fill = [](GiftCardItem& item, const RewardItemData& gift, int) {
        item.icon->setPicture(gift.m_icon);
        item.name->setText(gift.m_name);
    };
    fillList<GiftCardItem>(m_topCellParent->content(), "Prefabs/Item/giftCardItem", std::vector(days.begin(), today), fill);
    fillList<GiftCardItem>(m_bottomCellParent->content(), "Prefabs/Item/giftCardItem", std::vector(today, days.end()), fill);
    later_->setShown(today != days.end());
}

void ui_gfftCardDialog::keyExit()
{
    leave(*m_root, [this] { closeEvent(); });
}
