#include "profile/mission_record.h"

#include "data/game_config_data.h"
#include "foundation/file_utils.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"

namespace zem {

const LevelData* MissionRecord::level() const
{
    const auto& levels = GameConfigData::mLevelDatasCamp.at(campOf(country));
    return number >= 0 && std::size_t(number) < levels.size() ? &levels[std::size_t(number)] : nullptr;
}

// What is over doesn't go on, though its file may still be there after a save that failed.
bool MissionRecord::exists() const
{
    const SavedMission mission{country, number, difficulty};
    const bool known = std::ranges::find(PlayerData::mSavedMissions, mission) != PlayerData::mSavedMissions.end();
    return known && level() && FileUtils::fileExists(Global::missionFile(*level(), difficulty));
}

void MissionRecord::remove() const
{
    if (level()) FileUtils::DeleteFile(Global::missionFile(*level(), difficulty));
    PlayerData::removeUsedToopInLevel(number, difficulty, country);
    PlayerData::saveToFile();
}

std::string MissionRecord::name() const
{
    constexpr const char* difficulties[] = {"key_easy", "key_normal", "key_hard"};
    const CountryConfg* leads = GameConfigData::mCountryConfig.find(int(country));
    return Msg::getMsgByKey("key_boundMission", leads ? leads->mName : "", Msg::getMsgByKey(difficulties[difficulty]), number + 1);
}

}
