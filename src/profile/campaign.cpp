#include "profile/campaign.h"

#include "data/game_config_data.h"
#include "engine/services/settings.h"
#include "foundation/global.h"
#include "profile/player_data.h"

namespace zem {

namespace {
int remembered(const char* setting) { return std::clamp(engine::Settings::getInt(setting), 0, PlayerData::m_curOpenedCountry[1] ? 1 : 0); }
}

// Before the lobby has opened, nothing is chosen anew.
Campaign Campaign::chosen()
{
    const bool opened = Global::m_curSelectCamp != CampType::type_none;
    return {opened ? Global::m_curSelectCamp : CampType(remembered("curSelectCamp")), int(Global::m_diffMode)};
}

void Campaign::recall()
{
    Global::m_curSelectCamp = CampType(remembered("curSelectCamp"));
    Global::m_curSelectCountry = CountryType(remembered("curSelectCountry"));
    Global::m_diffMode = game_DiffcultMode_easy;
}

const LevelData* Campaign::bringing(int general)
{
    for (const auto& [camp, levels] : GameConfigData::mLevelDatasCamp)
        for (auto level = std::size_t(PlayerData::getOpenLevel(camp)); level < levels.size(); ++level)
            if (levels[level].m_giftGeneral == general) return &levels[level];
    return nullptr;
}

const std::vector<LevelData>& Campaign::levels() const { return GameConfigData::mLevelDatasCamp.at(camp); }
int Campaign::mainLevels() const { return Global::m_maxLevelCamp.at(std::size_t(camp)); }
int Campaign::openLevel() const { return PlayerData::getOpenLevel(camp); }
bool Campaign::isExtra(int level) const { return this->level(level).m_lastId >= 0; }

bool Campaign::reached(int level) const
{
    const int before = this->level(level).m_lastId;
    return before >= 0 ? before < openLevel() : level <= openLevel();
}

bool Campaign::playable(int level) const
{
    const auto& won = PlayerData::getOpenMode(camp); // empty before there is a profile
    return (std::size_t(level) < won.size() ? won[std::size_t(level)] : 0) >= difficulty;
}

int Campaign::next() const
{
    if (openLevel() >= mainLevels()) return -1;
    if (difficulty == 0) return openLevel();
    const Campaign harder{camp, difficulty + 1}; // a victory opens it
    for (int level = 0; level < mainLevels(); ++level)
        if (playable(level) && !harder.playable(level)) return level;
    return -1;
}

int Campaign::wanted() const
{
    if (const int main = next(); main >= 0) return main;
    const Campaign harder{camp, difficulty + 1}; // a victory opens it
    for (int level = 0; level < int(levels().size()); ++level)
        if (reached(level) && playable(level) && !harder.playable(level)) return level;
    return -1;
}

bool Campaign::hasStar(int level, int goal) const
{
    const auto* all = PlayerData::getStarNum(camp);
    return all && std::size_t(level) < all->size() && (*all)[std::size_t(level)].at(std::size_t(goal)) >> difficulty & 1;
}

int Campaign::stars(int level) const { return hasStar(level, 0) + hasStar(level, 1) + hasStar(level, 2); }

// ---------------------------------------------------------------- sheets
int Campaign::sheetOf(int level) const { return (isExtra(level) ? this->level(level).m_lastId : level) / Global::MaxLevelShow; }
int Campaign::lastSheet() const { return std::min(openLevel(), mainLevels() - 1) / Global::MaxLevelShow; }

namespace {
const char* sheetKey(CampType camp) { return camp == CampType::type_France ? "France" : "Other"; }
}

int Campaign::sheet() const { return std::clamp(engine::Settings::getInt(sheetKey(camp)), 0, lastSheet()); }
void Campaign::setSheet(int number) const { engine::Settings::setInt(sheetKey(camp), number); }

}
