#include "screens/roster/troop_help.h"

#include "engine/scene/world.h"
#include "foundation/audio_manager.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/ads_script.h"
#include "profile/player_data.h"
#include "profile/troop_recovery.h"
#include "ui/buy_dialog.h"

namespace {
// The result belongs to the troop that asked for it, whoever is looked at by then.
void speedUpByVideo(int troopIdx, const Callback<bool>& changed)
{
    constexpr int most = ConstantData::mRecuitTroopByAdsMaxCount;
    if (PlayerData::mRecuitTroopByAdsCount >= most) return BaseUI::toast(Msg::getMsgByKey("key_adsCount", most));
    Global::keyRecuitTroopAds(Callback<bool, const std::string&>([troopIdx, changed](bool watched, const std::string&) {
        const auto troop = PlayerData::getTroopData(troopIdx);
        if (!watched || !troop) return BaseUI::toastKey("key_adsFailed");
        ++PlayerData::mRecuitTroopByAdsCount;
        AudioManager::playAudio("troop_restore");
        const bool recovered = TroopRecovery(*troop).shorten();
        PlayerData::saveToFile();
        changed(recovered);
    }));
}

void offerHelp(int troopIdx, const Callback<bool>& changed)
{
    auto* dialog = BuyDialog::showDialog();
    if (!dialog) return;
    const auto words = [](const char* key) { return Msg::getMsgByKey(key); };
    dialog->m_rewardType = TYPE_MONEY;
    dialog->mPopConfirmType = commonPopConfirmType::troopRecruit;
    dialog->m_costNum = TroopRecovery(*PlayerData::getTroopData(troopIdx)).price();
    dialog->m_showMessage =
        words("key_recriutTip1") + " <color=#1A4C7B>" + words("key_recriutTip2") + "</color>" + words("key_recriutTip3");
    dialog->m_isNeeded = [troopIdx] { // it may recover while the dialog is open
        const auto troop = PlayerData::getTroopData(troopIdx);
        return troop && TroopRecovery(*troop).needed();
    };
    dialog->m_buySuccess = Callback<>([troopIdx, changed] {
        if (const auto troop = PlayerData::getTroopData(troopIdx)) TroopRecovery(*troop).complete();
        AudioManager::playAudio("troop_restore");
        PlayerData::saveToFile();
        changed(true);
    });
    dialog->mCancle = Callback<>([troopIdx, changed] { speedUpByVideo(troopIdx, changed); });
    if (Global::m_currentChannel == channel_amazon) dialog->disCancelBtn();
}
}

void helpTroop(int troopIdx, Callback<bool> changed)
{
    const auto troop = PlayerData::getTroopData(troopIdx);
    if (!troop || !TroopRecovery(*troop).needed()) return;
    constexpr double doubleTap = .4;
    static double begun = -doubleTap;
    const double now = realTime();
    if (TroopRecovery(*troop).running()) {
        if (now < begun || now >= begun + doubleTap) offerHelp(troopIdx, changed); // else he meant that it begins
        return;
    }
    begun = now;
    TroopRecovery(*troop).begin();
    PlayerData::saveToFile();
    changed(false);
}

std::string nameOfHelp(int troopIdx)
{
    const TroopRecovery recovery(*PlayerData::getTroopData(troopIdx));
    if (!recovery.needed()) return Msg::getMsgByKey("key_fullStrength");
    if (recovery.running()) return Msg::getMsgByKey("key_Expedite");
    constexpr int minute = 60;
    return Msg::getMsgByKey("key_recoverFor", (recovery.secondsNeeded() + minute - 1) / minute);
}
