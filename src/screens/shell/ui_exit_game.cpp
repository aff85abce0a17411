#include "screens/shell/ui_exit_game.h"

#include "data/game_config_data.h"
#include "engine/stage/text.h"
#include "foundation/phone.h"
#include "profile/calendar.h"
#include "profile/player_data.h"

REGISTER_COMPONENT(ui_exitGame)

namespace {
const DailyRewardItemData& tomorrowsReward()
{
    const auto& groups = GameConfigData::mDailyReward;
    const int tomorrow = PlayerData::m_curDailySignDay + PlayerData::m_isGetDailySignRew; // who has not collected today's gets it then
    if (tomorrow < DailyRewardGroupData::days) return groups.at(PlayerData::m_dailySignNum).m_itemList.at(std::size_t(tomorrow));
    return groups.at(std::max(1, PlayerData::m_dailySignNum)).m_itemList.front();
}
}

void ui_exitGame::onStart()
{
    View::onStart();
    const DailyRewardItemData reward = exchanged(tomorrowsReward());
    m_icon->setPicture(reward.m_icon);
    m_name->setText(reward.m_name);
    if (const std::string lost = m_paramSession.getValue("lost", ""); !lost.empty()) {
        lost_->setText(lost);
        m_root->setSize(m_root->size() + Vec2{0, lost_->node().size().y});
    }
    on(continue_, [this] { close(); });
    on(quit_, [this] {
        if (Platform::likeAndroid())
            mobileMethd::ExitGameImmediately();
        else
            close();
    });
}
