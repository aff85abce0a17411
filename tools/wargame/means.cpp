/*
 * Works out what a player owns before a mission from the level, price and experience tables,
 * without playing. The constructor adds up the pay of earlier missions, then spends it: money on
 * technologies, medals on troops and, from what they leave, on generals. Nothing reaches the
 * profile until give() replaces the technologies and generals there.
 */
#include "wargame/means.h"

#include "data/game_config_data.h"
#include "profile/player_data.h"

namespace {
constexpr int experienceOfBattle = 14; // what a troop gains in one, by wargame
constexpr int sharedTechnologies = 9;  // the country of those that both sides can research

void earn(Means& means, CampType camp, int levels, int difficulty)
{
    const auto& all = GameConfigData::mLevelDatasCamp.at(camp);
    for (int i = 0; i < std::min(levels, int(all.size())); ++i) {
        const LevelData& level = all[std::size_t(i)];
        ++means.battles;
        means.money += level.getMoney(game_DiffcultMode(difficulty));
        // Three entries for each difficulty, of which the first two count: difficulty 2 adds
        // entries 6 and 7, and leaves out 8.
        for (const int star : {0, 1}) means.medals += level.XunzhangBonus.at(std::size_t(star + 3 * difficulty));
    }
}

std::vector<int> research(CountryType country, int money)
{
    std::vector<int> known;
    const auto isKnown = [&](int id) { return id < 0 || std::ranges::find(known, id) != known.end(); };
    // Each round buys the cheapest technology that can be paid for and whose bases are all known,
    // then looks again, since a purchase may open others. A negative base id counts as known, so
    // it asks for nothing.
    for (;;) {
        const ScienceData* next = nullptr;
        for (const auto& [id, t] : GameConfigData::mScienceData) {
            if ((t.m_country != country && int(t.m_country) != sharedTechnologies) || t.m_costMedal > 0 || t.m_costCash > money ||
                isKnown(id))
                continue;
            if (std::ranges::all_of(t.m_baseId, isKnown) && (!next || t.m_costCash < next->m_costCash)) next = &t;
        }
        if (!next) return known;
        known.push_back(next->m_id);
        money -= next->m_costCash;
    }
}

std::vector<int> hire(const Battle::Mission& mission, int medals)
{
    std::vector<const GeneralData*> all;
    for (const auto& [id, general] : GameConfigData::mGeneralDatas)
        if (general->m_canBuy != canNotBuy && general->Price > 0 &&
            std::ranges::find(general->m_campType, mission.campaign) != general->m_campType.end())
            all.push_back(general.get());
    std::ranges::sort(all, {}, &GeneralData::Price);
    std::vector<int> hired;
    // Once the sum falls below zero it stays there, as prices are positive. With 100 medals and
    // prices of 30, 50 and 60 he hires the first two; a negative sum hires nobody.
    for (const GeneralData* general : all)
        if ((medals -= general->Price) >= 0) hired.push_back(general->m_idx);
    return hired;
}

CountryType sideOf(const Battle::Mission& mission) { return mission.inFrance() ? CountryType::type_France : CountryType::type_Prussia; }
}

Means::Means(const Battle::Mission& mission, int priceOfTroop)
{
    constexpr int forCoalition = 4, dearest = 100, cheapest = 50;
    const int difficulty = int(mission.difficulty);
    if (!mission.inFrance()) earn(*this, CampType::type_France, forCoalition, 0);
    // Easier difficulties include this mission, its own stops before it: level 3 at difficulty 1
    // counts four battles at 0 and three at 1, if the campaign is that long.
    for (int easier = 0; easier < difficulty; ++easier) earn(*this, mission.campaign, mission.level + 1, easier);
    earn(*this, mission.campaign, mission.level, difficulty);
    technologies = research(sideOf(mission), money / 2);
    troops = std::max(mission.data()->mTroopNum, 1);
    // 1200 medals and 8 troops give 75 each; 2400 would give 150, which is cut to 100.
    medalsForTroop = std::clamp(medals / 2 / troops, cheapest, dearest);
    if (priceOfTroop > 0) {
        // With 1200 medals, 8 places and a price of 200 he brings 6. At least one comes, however
        // dear, and never more than the mission has places for.
        troops = std::clamp(std::max(medals, cheapest * troops) / priceOfTroop, 1, troops);
        medalsForTroop = priceOfTroop;
    }
    generals = hire(mission, (medals - medalsForTroop * troops) / 2);
    // The level rises past each total already reached, so it stops at the first that asks for
    // more: 7 battles make 98.
    const int experience = battles * experienceOfBattle;
    while (GameConfigData::mLevelInfoData.at(troopLevel).m_troopAllExp <= experience) ++troopLevel;
}

void Means::give(const Battle::Mission& mission) const
{
    PlayerData::m_playerScienceDic.clear();
    for (const int id : technologies) PlayerData::addScienceByCountry(id, sideOf(mission));
    PlayerData::mGeneralDatas.clear();
    for (const int id : generals) PlayerData::addGeneral(id);
}

void Means::print()
{
    fmt::print("{:28} {:>7} {:>6} {:>6} {:>12} {:>8} {:>5} {:>6}\n", "", "battles", "money", "medals", "technologies", "generals", "troop",
               "level");
    for (const auto& [camp, levels] : GameConfigData::mLevelDatasCamp)
        for (std::size_t i = 0; i < levels.size(); ++i)
            for (const int difficulty : {0, 1, 2}) {
                const Means m({camp, int(i), game_DiffcultMode(difficulty)});
                fmt::print("{:22} {:5} {:7} {:6} {:6} {:12} {:8} {:5} {:6}\n", levels[i].mName.substr(0, 22), difficulty, m.battles,
                           m.money, m.medals, m.technologies.size(), m.generals.size(), m.medalsForTroop, m.troopLevel);
            }
}
