#include "profile/pages.h"

#include "foundation/release_setting.h"
#include "profile/player_data.h"

void openPage(const std::string& page)
{
    openSetAddress(page);
    PlayerData::updateDailyTask({condition_gotoFb});
    PlayerData::saveToFile();
}
