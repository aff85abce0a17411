// The record of an unfinished mission among the player's files, and the troops that are bound to it.
#include "board/board_logic.h"
#include "engine/scene/files.h"
#include "foundation/file_utils.h"
#include "foundation/global.h"
#include "profile/player_data.h"

const LevelData* BoardLogic::missionLevel()
{
    const auto* levels =
        Global::mCurGameMode == GameMode::Mission ? GameConfigData::mLevelDatasCamp.find(Global::m_curSelectCamp) : nullptr;
    const auto index = std::size_t(Global::m_curFightLevel);
    return levels && index < levels->size() ? &(*levels)[index] : nullptr;
}

void BoardLogic::keepRecord()
{
    keepsRecord_ = missionLevel() != nullptr;
    if (keepsRecord_ && continued_ && bindTroops()) PlayerData::saveToFile();
}

// Whether the profile has changed.
bool BoardLogic::bindTroops() const
{
    const LevelData& level = *missionLevel();
    bool changed = false;
    for (const int troop : Global::m_troopIdxInGame)
        if (troop >= 0 && !PlayerData::isTroopUsed(troop)) {
            PlayerData::addUsedTroop(troop, int(level.m_country));
            changed = true;
        }
    if (Global::m_leaderIdx < 0 || PlayerData::getUsedGeneral(Global::m_leaderIdx)) return changed;
    PlayerData::addUsedGeneral(Global::m_leaderIdx, level.m_country, Global::m_curFightLevel, Global::m_diffMode);
    return true;
}

void BoardLogic::saveToFile()
{
    if (!keepsRecord_ || RoundCount() < 2) return;
    if (!engine::saveFile(Global::missionFile(*missionLevel(), Global::m_diffMode), record().write())) return;
    const bool bound = bindTroops();
    if (std::exchange(needSavePlayerData, false) || bound) PlayerData::saveToFile();
}

void BoardLogic::deleteRecord()
{
    if (!std::exchange(keepsRecord_, false)) return;
    const LevelData& level = *missionLevel();
    PlayerData::removeUsedToopInLevel(Global::m_curFightLevel, Global::m_diffMode, level.m_country);
    PlayerData::saveToFile();
    FileUtils::DeleteFile(Global::missionFile(level, Global::m_diffMode));
}
