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
    bool changed = PlayerData::addSavedMission({country, m.level, m.difficulty});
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
    if (bindTroops() || needSavePlayerData) needSavePlayerData = !PlayerData::saveToFile(); // it knows the mission before there is a record
    engine::saveFile(mBattle.mission.record(), record().write());
}

void BoardLogic::deleteRecord()
{
    if (!std::exchange(keepsRecord_, false)) return;
    const Battle::Mission& m = mBattle.mission;
    PlayerData::removeUsedToopInLevel(m.level, m.difficulty, m.data()->m_country);
    if (PlayerData::saveToFile()) FileUtils::DeleteFile(m.record());
}
