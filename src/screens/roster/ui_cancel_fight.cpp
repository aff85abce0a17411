#include "screens/roster/ui_cancel_fight.h"

#include "data/game_config_data.h"
#include "foundation/text.h"
#include "profile/mission_record.h"
#include "profile/player_data.h"

REGISTER_COMPONENT(ui_cancelFight)

void ui_cancelFight::onStart()
{
    View::onStart();
    m_okEvent.add(m_paramSession.getValue("closeCallback", Callback<>()));
    on(m_confirmBtn, [this] { keyOK(); });
    on(m_cancelBtn, [this] { keyCancel(); });
    showMission(m_paramSession.getValue("troopId", -1));
    fadeBackdrop(true);
    popIn(*m_root);
}

// The emblems tell who fights there.
void ui_cancelFight::showMission(int troopId)
{
    const UseTroop* mission = PlayerData::getUseTroopData(troopId);
    const auto name = mission ? MissionRecord{mission->m_country, mission->m_levelId, mission->m_levelMode}.name() + "  " : "";
    m_missionTxt->setText(name + Msg::getMsgByKey("key_cancelFight"));
    const auto troops = mission ? PlayerData::getUseTroopDataList(troopId) : std::vector<int>();
    for (std::size_t i = 0; i < 3; ++i) {
        const auto troop = i < troops.size() ? PlayerData::getTroopData(troops[i]) : nullptr;
        const MedalData* emblem = troop ? GameConfigData::mMedalData.find(troop->m_iconId) : nullptr;
        auto& image = m_troopPanel->the<Image>("img_troop" + std::to_string(i));
        image.node().setShown(emblem);
        if (emblem) image.setPicture(emblem->m_icon);
    }
}

void ui_cancelFight::keyOK()
{
    std::exchange(m_okEvent, {})();
    close();
}

void ui_cancelFight::keyCancel() { leave(*m_root); }
