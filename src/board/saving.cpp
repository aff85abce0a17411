// The record of an unfinished mission among the player's files, and the troops that are bound to it.
#include "board/board_logic.h"
#include "engine/scene/files.h"
#include "foundation/file_utils.h"
#include "profile/player_data.h"

void BoardLogic::keepRecord()
{
    keepsRecord_ = mBattle.mission.data() != nullptr;
    if (keepsRecord_ && continued_ && bindTroops()) PlayerData::saveToFile();
}

// Whether the profile has changed.
bool BoardLogic::bindTroops() const
{
    const Battle::Mission& m = mBattle.mission;
    const CountryType country = m.data()->m_country;
    bool changed = false;
    for (const int troop : mBattle.troops)
        if (troop >= 0 && !PlayerData::isTroopUsed(troop)) {
            PlayerData::addUsedTroop(troop, country, m.level, m.difficulty);
            changed = true;
        }
    if (mBattle.leader < 0 || PlayerData::getUsedGeneral(mBattle.leader)) return changed;
    PlayerData::addUsedGeneral(mBattle.leader, country, m.level, m.difficulty);
    return true;
}

void BoardLogic::saveToFile()
{
    if (!keepsRecord_ || RoundCount() < 2) return;
    if (!engine::saveFile(mBattle.mission.record(), record().write())) return;
    const bool bound = bindTroops();
    if (std::exchange(needSavePlayerData, false) || bound) PlayerData::saveToFile();
}

void BoardLogic::deleteRecord()
{
    if (!std::exchange(keepsRecord_, false)) return;
    const Battle::Mission& m = mBattle.mission;
    PlayerData::removeUsedToopInLevel(m.level, m.difficulty, m.data()->m_country);
    PlayerData::saveToFile();
    FileUtils::DeleteFile(m.record());
}
