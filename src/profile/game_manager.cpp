#include "profile/game_manager.h"

#include "engine/scene/log.h"
#include "engine/services/settings.h"
#include "profile/player_data.h"

REGISTER_COMPONENT(GameManager)

void GameManager::onPause(bool isPaused)
{
    logInfo("the game {}", isPaused ? "pauses" : "goes on");
    if (!isPaused) return;
    PlayerData::m_preOfflineTime = DateTime::now();
    Settings::setText("preOfflineTime", PlayerData::m_preOfflineTime.text());
    Settings::flush();
}

void GameManager::onQuit() { Settings::flush(); }
