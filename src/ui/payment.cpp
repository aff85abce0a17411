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
    if (lack == Lack::sold && UIManager::LoadDialg(int(View_Id::ui_LittleShop), uiParam().setValue("Lacktype", medals ? 1 : 0))) return;
    BaseUI::toastKey(medals ? "key_trs_moreMedal" : "key_trs_moreMoney");
}

bool pay(RewardType currency, int price, Lack lack)
{
    if (!PlayerData::spend(currency == TYPE_MEDAL ? PlayerData::Medal : PlayerData::Money, price)) return tellLack(currency, lack), false;
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY);
    return true;
}
