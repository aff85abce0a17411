#include "screens/roster/hiring.h"

#include "data/game_config_data.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/campaign.h"
#include "profile/player_data.h"
#include "ui/ui_manager.h"

bool isForHire(const GeneralData& general)
{
    const bool pack = general.m_giftIdx >= 0 && UIManager::hasView(int(View_Id::ui_giftDialog));
    const bool fair = general.m_canBuy == buyFromActivity && UIManager::hasView(int(View_Id::ui_christmasday));
    return !PlayerData::hasGeneral(general.m_idx) && !pack && !fair;
}

std::string comesFree(int general)
{
    const LevelData* mission = Campaign::bringing(general);
    return mission ? Msg::getMsgByKey("key_joinsAfter", mission->mName) : "";
}

std::optional<View_Id> fairOf(int general)
{
    if (PlayerData::isOpenChristmas && general == GameConfigData::mAnniversaryExChangeConfig.at(0).mItemId) return View_Id::ui_christmasday;
    if (Global::mIsShowEaster && general == GameConfigData::mEasterExChangeConfig.at(0).mItemId) return View_Id::ui_easter;
    return {};
}

void openPackOf(int general, engine::Callback<> closed)
{
    constexpr int starTrack[] = {44, 45, 48, 49}; // products that its tiers bring
    const GeneralData& row = *GameConfigData::mGeneralDatas.at(general);
    const int pack = row.m_giftIdx;
    const bool track = std::ranges::find(starTrack, pack) != std::end(starTrack);
    uiParam bag;
    bag.setValue("shopIdx", pack).setValue("closeEvent", std::move(closed));
    if (Global::mCurGameMode == GameMode::Battle) // nobody has chosen a campaign there
        bag.setValue("camp", PlayerData::isInCamp(row, CampType::type_France) ? CampType::type_France : CampType::type_Other);
    UIManager::LoadDialg(int(track ? View_Id::ui_starAward : View_Id::ui_giftDialog), bag);
}
