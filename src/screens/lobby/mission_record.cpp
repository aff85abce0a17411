#include "screens/lobby/mission_record.h"

#include "data/game_config_data.h"
#include "foundation/file_utils.h"
#include "foundation/global.h"
#include "foundation/text.h"
#include "profile/player_data.h"

const LevelData* MissionRecord::level() const
{
    const CampType camp = country == CountryType::type_France ? CampType::type_France : CampType::type_Other;
    const auto& levels = GameConfigData::mLevelDatasCamp.at(camp);
    return number >= 0 && std::size_t(number) < levels.size() ? &levels[std::size_t(number)] : nullptr;
}

bool MissionRecord::exists() const { return level() && FileUtils::fileExists(Global::missionFile(*level(), difficulty)); }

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
