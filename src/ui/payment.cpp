#include "ui/payment.h"

#include "foundation/audio_manager.h"
#include "foundation/broadcast.h"
#include "foundation/constant_data.h"
#include "profile/player_data.h"
#include "ui/base_ui.h"
#include "ui/ui_manager.h"
#include "ui/view_id.h"

void tellLack(RewardType currency, Lack lack)
{
    const bool medals = currency == TYPE_MEDAL;
    AudioManager::playAudio("Click_negative");
    const auto bag = uiParam().setValue("Lacktype", medals ? 1 : 0).setValue("inBattle", lack == Lack::soldInBattle);
    if (lack != Lack::told && UIManager::LoadDialg(int(View_Id::ui_LittleShop), bag)) return;
    BaseUI::toastKey(medals ? "key_trs_moreMedal" : "key_trs_moreMoney");
}

bool pay(RewardType currency, int price, Lack lack)
{
    constexpr double pause = .3;
    static double paid = -pause; // when; whatever it was for, the second tap of a double tap was meant for it, too
    const double now = realTime();
    if (price > 0 && now >= paid && now < paid + pause) return false;
    if (!PlayerData::spend(currency == TYPE_MEDAL ? PlayerData::Medal : PlayerData::Money, price)) return tellLack(currency, lack), false;
    if (price > 0) paid = now;
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
    return true;
}
