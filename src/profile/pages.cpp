#include "profile/pages.h"

#include "foundation/release_setting.h"
#include "profile/player_data.h"

void openPage(const std::string& page) { openSetAddress(page); }

void visitPage(const std::string& page)
{
    openPage(page);
    countVisit();
}

void countVisit()
{
    PlayerData::updateDailyTask({condition_gotoFb});
    PlayerData::saveToFile();
}
