#include "screens/days/ui_gift_card.h"

#include "foundation/constant_data.h"
#include "profile/rewards.h"
#include "screens/days/ui_gfft_card_dialog.h"

REGISTER_COMPONENT(ui_giftCard)

void ui_giftCard::onStart()
{
    overlayAtWar();
    View::onStart();
    show(fieldDiary);
    strip_->locked.add(*this, [] { ui_gfftCardDialog::showDialog(); });
    on(buy_, [] { ui_gfftCardDialog::showDialog(); });
    listen(ConstantData::BUY_SUCCESS, [this](const std::string&, DataBundle*) { refresh(); });
    refresh();
}

void ui_giftCard::refresh()
{
    const bool sold = fieldDiary.open();
    strip_->refresh();
    buy_.node().setShown(!sold && DiarySale::runs());
    notify_.node().setShown(!sold && Global::isWhitePiaoPlayer());
    if (buy_.node().shownSelf())
        countDown(*m_giftCatdTime, DiarySale::end(), Callback<>(*this, [this] { buy_.node().setShown(false); }), daysAndTime);
}
