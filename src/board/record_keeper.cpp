#include "board/record_keeper.h"

#include "board/board_logic.h"
#include "engine/scene/files.h"
#include "foundation/file_utils.h"
#include "profile/player_data.h"

void RecordKeeper::keepRecord()
{
    keeps_ = board_.mBattle.mission.data() != nullptr;
    if (keeps_ && board_.continues() && bindTroops()) PlayerData::saveToFile();
}

// Whether the profile has changed.
bool RecordKeeper::bindTroops() const
{
    const Battle::Mission& m = board_.mBattle.mission;
    const CountryType country = m.data()->m_country;
    bool changed = PlayerData::addSavedMission({country, m.level, m.difficulty});
    for (const int troop : board_.mBattle.troops)
        if (troop >= 0 && !PlayerData::isTroopUsed(troop)) {
            PlayerData::addUsedTroop(troop, country, m.level, m.difficulty);
            changed = true;
        }
    if (board_.mBattle.leader < 0 || PlayerData::getUsedGeneral(board_.mBattle.leader)) return changed;
    PlayerData::addUsedGeneral(board_.mBattle.leader, country, m.level, m.difficulty);
    return true;
}

void RecordKeeper::saveToFile()
{
    if (!keeps_ || board_.RoundCount() < 2) return;
    const bool changed = std::exchange(needSavePlayerData, false);
    if (bindTroops() || changed) PlayerData::saveToFile(); // it knows the mission before there is a record
    engine::saveFile(board_.mBattle.mission.record(), board_.record().write());
}

void RecordKeeper::deleteRecord()
{
    if (!std::exchange(keeps_, false)) return;
    const Battle::Mission& m = board_.mBattle.mission;
    storeTroops();
    PlayerData::removeUsedToopInLevel(m.level, m.difficulty, m.data()->m_country);
    if (PlayerData::saveToFile()) FileUtils::DeleteFile(m.record());
}

// ---------------------------------------------------------------- troops
void RecordKeeper::storeTroops()
{
    if (board_.mBattle.city) return; // a game that ends there begins the whole fight anew
    storeDeeds();
    for (const auto& [id, now] : board_.troopTmpDic)
        if (const auto troop = PlayerData::getTroopData(id)) {
            troop->setLevel(now.m_level);
            troop->setExp(now.m_exp);
            troop->setHpPercent(now.m_hpPercent);
        }
}

void RecordKeeper::storeDeeds()
{
    for (const auto& [id, deeds] : std::exchange(sinceTurn_, {}))
        if (const auto troop = PlayerData::getTroopData(id)) {
            troop->addTroopAtkDamage(deeds.damage);
            for (const CountryType country : deeds.killed) troop->addTroopKilledNum(country);
            setPlayerNeedSave();
        }
}

void RecordKeeper::countLevels() { atTurn_ = board_.troopTmpDic; }

int RecordKeeper::levelInFights(const SpecialTroop& troop) const
{
    const SpecialTroopTempData* now = board_.mBattle.city ? nullptr : atTurn_.find(troop.m_idx);
    return now ? now->m_level : troop.getLevel();
}
