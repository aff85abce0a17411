#include "screens/days/day_dialog.h"

#include "data/game_config_data.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"

void DayDialog::show(const Calendar& calendar)
{
    calendar_ = &calendar;
    strip_->changed.add(*this, [this] { showTip(); });
    strip_->initPanel(calendar);
    on(close_, [this] {
        if (strip_->ready()) return strip_->getReward();
        if (!strip_->busy()) keyExit();
    });
    on(exit_, [this] {
        if (!strip_->busy()) keyExit();
    });
    comeIn(*m_root);
}

void DayDialog::keyExit()
{
    AudioManager::playAudio("Click_negative");
    leave(*m_root);
}

void DayDialog::showTip()
{
    const bool ready = strip_->ready();
    tip_->flushTextKey(ready ? "key_tapget" : "key_tapclose");
    close_.node().the<Image>().setPicture(ready ? "UI/theme/button_main" : "UI/theme/button");
    day_->setText(Msg::getMsgByKey("key_dayOf", calendar_->begun(), int(calendar_->days().size())));
    showPromise();
}

// Who or what is the next thing worth waiting for.
void DayDialog::showPromise()
{
    const auto days = calendar_->days();
    const int today = calendar_->begun() - 1;
    const auto next = std::find_if(days.begin() + today + 1, days.end(), [](const RewardItemData& gift) { return gift.m_quality > 1; });
    promise_->setShown(next != days.end());
    if (next == days.end()) return;
    int id = -1;
    const bool general = next->m_rewardType == TYPE_GENERAL && parse(next->m_rewardId, id);
    promise_->the<Image>("head").setPicture(general ? GameConfigData::mGeneralDatas.at(id)->battleModeIcon : next->m_icon);
    const int left = int(next - days.begin()) - today;
    const bool troop = next->m_rewardType == TYPE_TROOP;
    const char* later = general ? "key_joinsIn" : troop ? "key_joinIn" : "key_giftIn";
    const char* key = left > 1 ? later : general ? "key_joinsTomorrow" : troop ? "key_joinTomorrow" : "key_giftTomorrow";
    promise_->the<Text>("txt").setText(calendar_->goesOn() ? Msg::getMsgByKey(key, next->m_name, left) : Msg::getMsgByKey("key_noNewDay"));
}
