#include "ui/payment.h"

#include "foundation/audio_manager.h"
#include "foundation/broadcast.h"
#include "foundation/constant_data.h"
#include "profile/player_data.h"
#include "ui/base_ui.h"

bool pay(RewardType currency, int price)
{
    const bool medals = currency == TYPE_MEDAL;
    if (!PlayerData::spend(medals ? PlayerData::Medal : PlayerData::Money, price)) {
        AudioManager::playAudio("Click_negative");
        BaseUI::toastKey(medals ? "key_trs_moreMedal" : "key_trs_moreMoney");
        return false;
    }
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
    return true;
}
