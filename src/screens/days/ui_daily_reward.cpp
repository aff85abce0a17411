#include "screens/days/ui_daily_reward.h"

#include "foundation/audio_manager.h"

REGISTER_COMPONENT(ui_dailyReward)

void ui_dailyReward::onStart()
{
    View::onStart();
    show(rollCall);
    m_giftCardBtn.node().setShown(DiarySale::runs() && UIManager::hasView(int(View_Id::ui_giftCard)));
    m_giftCatdTime->setText("");
    if (m_giftCardBtn.node().shownSelf() && !fieldDiary.open())
        countDown(*m_giftCatdTime, DiarySale::end(), Callback<>(*this, [this] { m_giftCardBtn.node().setShown(false); }), daysAndTime);
    on(m_giftCardBtn, [this] { keyDiary(); });
}

// Today's gift goes with him.
void ui_dailyReward::keyDiary()
{
    if (strip_->busy()) return;
    AudioManager::playAudio("Click_normal");
    if (strip_->ready()) return strip_->getReward(Callback<>(*this, [this] { keyDiary(); }));
    m_paramSession.getValue("leadsOn", Callback<>())();
    close();
    UIManager::LoadDialg(int(View_Id::ui_giftCard), uiParam().setValue("randomGiftId", -1));
}
