/*
 * Turns the events of a war into the figures of one story. Calls reach it from the game, whose
 * view it is, from the computers after each deed, and from whoever drives the player's side. Much
 * of it works by comparison: owners, purse, relations and the player's wins are remembered, and a
 * later event is measured against them. begin must therefore run before anything is noted, and
 * take ends the story by moving it out. A battle on the board is parked here until playBattle is
 * called from outside.
 */
#include "warplay/watcher.h"

#include "battlemode/auto_battle.h"
#include "battlemode/bm_global.h"
#include "battlemode/board_fight.h"
#include "wargame/battles.h"

#include <regex>
#include <set>

// The list is made on the first call and then kept, so the config has to be loaded by then. Its
// order is also the order of the story's figures by country.
const std::vector<int>& warCountries()
{
    static const std::vector<int> ids = [] {
        std::vector<int> all;
        for (const auto& country : GameConfigData::mScenarioConfig.at(0).mCountryConfigs) all.push_back(country.m_countryId);
        all.push_back(BMCommonDefine::mRebelCountry);
        return all;
    }();
    return ids;
}

std::string nameOfCountry(int country) { return GameConfigData::mCountryConfig.at(country).mName; }

// Used as an index, so the country has to be listed; an unknown one gives the length of the list,
// one past the last place.
std::size_t placeOfCountry(int country)
{
    const auto& all = warCountries();
    return std::size_t(std::ranges::find(all, country) - all.begin());
}

namespace {
// Only the states are kept, by their place in the envoys' table. Comparing two such lists relies
// on that table keeping its order and length.
std::vector<DiplomacyState> relations(const DiplomacyManage& envoys)
{
    std::vector<DiplomacyState> states;
    for (const DiplomacyData& d : envoys.mDiplomacyData) states.push_back(d.mDiplomacyState);
    return states;
}

WarStory::Purpose purposeOf(AiBehaviorType type)
{
    switch (type) {
    case AiBehaviorType::Recover: return WarStory::recovery;
    case AiBehaviorType::AddTroop:
    case AiBehaviorType::BuildLegion: return WarStory::troops;
    case AiBehaviorType::RecruitGeneral: return WarStory::generals;
    case AiBehaviorType::ToPeace:
    case AiBehaviorType::ToAlly: return WarStory::talks;
    case AiBehaviorType::UpdateTecReformLand:
    case AiBehaviorType::UpdateTecReformCavalvy:
    case AiBehaviorType::UpdateTecReformCannon:
    case AiBehaviorType::UpdateTecReformMilitary:
    case AiBehaviorType::UpdateTecReformBuild: return WarStory::reforms;
    // Whatever isn't named above counts as building, a newly added type too. Attacks and marches
    // don't get here, since done() sorts them out first.
    default: return WarStory::buildings;
    }
}
}

WarWatcher::WarWatcher(GameController& game, AiManage& computers) : game_(game)
{
    game_.show(*this);
    // The listener holds on to this watcher, so it must stay where it is and outlive the
    // computers' last deed.
    computers.mDeeds.add([this](const AiManage::Deed& deed) { done(deed); });
}

void WarWatcher::begin(bool tells)
{
    tells_ = tells;
    story_ = {};
    story_.player = game_.mPlayerCountryId;
    story_.attacks.resize(warCountries().size());
    story_.hopeless.resize(warCountries().size());
    owners_.clear();
    for (const auto& city : game_.getAllCitys()) owners_[city->mId] = city->mCountryId;
    relations_ = relations(game_.envoys);
}

void WarWatcher::overview()
{
    // At most one fault for a country each time: stocks of 40, -3 and -1 count once. Countries
    // without cities are passed over.
    for (const auto& [id, country] : game_.mCountriesData)
        story_.faults += country->cityCount() > 0 && std::ranges::min(Purse::stocksOf(*country)) < 0;
}

void WarWatcher::countLegions()
{
    std::set<int> seen;
    for (const auto& city : game_.getAllCitys())
        for (const auto& legion : city->mLegions)
            story_.faults += !seen.insert(legion->mId).second || legion->mCityId != city->mId || legion->mCountryId != city->mCountryId;
}

void WarWatcher::turnEnds()
{
    countLegions();
    auto& cities = story_.cities.emplace_back();
    auto& stocks = story_.stocks.emplace_back();
    // A country without data still gets a zero entry, so that each turn's row has the same places
    // as warCountries().
    for (const int id : warCountries()) {
        const auto country = game_.getCountryData(id);
        cities.push_back(country ? country->cityCount() : 0);
        stocks.push_back(country ? Purse::stocksOf(*country) : Stocks{});
    }
    if (!tells_) return;
    fmt::print("--- turn {}:", game_.mCurrentTurn);
    for (std::size_t i = 0; i < cities.size(); ++i)
        if (cities[i]) {
            const auto [gold, wood, iron] = Purse::stocksOf(*game_.getCountryData(warCountries()[i]));
            fmt::print(" {} {} ({}, {}, {})", nameOfCountry(warCountries()[i]), cities[i], gold, wood, iron);
        }
    fmt::print("\n");
}

WarStory WarWatcher::take()
{
    const auto all = game_.getAllCitys();
    // A winner is entered only when a single country holds every city.
    if (std::ranges::all_of(all, [&](const auto& city) { return city->mCountryId == all.front()->mCountryId; }))
        story_.winner = all.front()->mCountryId;
    return std::move(story_);
}

// ---------------------------------------------------------------- marches and fights
void WarWatcher::countAttack(int owner)
{
    if (game_.isInAiControl()) ++story_.attacks[placeOfCountry(owner)];
}

Steps WarWatcher::attacked(int city)
{
    const auto there = game_.getCityDataByCityId(city);
    // Attacks are booked under the country that is attacked, hopeless ones below under the
    // attacker.
    countAttack(there->mCountryId);
    // The newest attacker is the last in the list, so the legion must have been entered before
    // this is called.
    const auto attacker = there->mAttackers.back();
    const float attack = attacker->getLegionBattleVal(), defence = there->getBattleValue(game_, !there->mIsDenfenceOnlyFight);
    story_.hopeless[placeOfCountry(attacker->mCountryId)] += !AutoBattle::attackerWins(attack, defence, 0);
    if (tells_) fmt::print("    {} attacks {}, {:.0f} against {:.0f}\n", nameOfCountry(attacker->mCountryId), city, attack, defence);
    co_return;
}

Steps WarWatcher::occupy(WarFight fight)
{
    if (!fight.isRising()) countAttack(fight.owner);
    co_return;
}

void WarWatcher::cityChanged(int id)
{
    const auto city = game_.getCityDataByCityId(id);
    // Closes the fight opened in choose(). It stands before the early return because a city that
    // was held keeps its owner, yet its fight is decided too. With 4 wins noted before and 5 now,
    // the player has won.
    if (fightFor_ == id) story_.fights.back().won = game_.mBattleWinCount > wins_, fightFor_ = -1;
    const int before = std::exchange(owners_[id], city->mCountryId);
    if (before == city->mCountryId) return;
    story_.conquests.push_back({story_.turns(), id, before, city->mCountryId});
    if (BMGlobal::isRebelCountry(city->mCountryId)) ++story_.risings;
    if (tells_) fmt::print("    {} takes {} from {}\n", nameOfCountry(city->mCountryId), id, nameOfCountry(before));
}

Steps WarWatcher::choose(WarFight fight, std::shared_ptr<WarFightChoice> answer)
{
    const auto city = game_.getCityDataByCityId(fight.to);
    const float attack = fight.attacker->getLegionBattleVal(), defence = city->getBattleValue(game_, fight.isBacked()),
                all = attack + defence;
    // Notes the player's share of the whole strength: with 300 attacking 100 it is .75 if he
    // attacks and .25 if he defends. Two strengths of zero give 0 instead of a division by zero.
    story_.fights.push_back({all > 0 ? (fight.playerAttacks ? attack : defence) / all : 0, fight.playerAttacks});
    wins_ = game_.mBattleWinCount;
    fightFor_ = fight.to;
    if (onBoard) *answer = WarFightChoice::board;
    co_return;
}

Steps WarWatcher::fight(WarFight fight, std::shared_ptr<std::unique_ptr<WarFightOutcome>> answer)
{
    battle_ = fight;
    fought_.reset(new Signal);
    // The wait has its own copy of the signal, since playBattle() lets go of fought_ to end it.
    const Signal over = *fought_;
    co_await over;
    *answer = std::make_unique<WarFightOutcome>(BoardFight::takeBack(game_, fight, *result_));
}

void WarWatcher::playBattle()
{
    // The result must be there before the signal goes, because fight() reads it on waking. The
    // battle's number is drawn from the game's own dice, so it follows from the war's seed as
    // well.
    result_ = playFight(BoardFight::battle(game_, *battle_), game_.random.range(0, 1'000'000));
    battle_.reset();
    fought_.reset();
}

// ---------------------------------------------------------------- what the computers do
void WarWatcher::report(const std::string& text)
{
    static const std::regex tags("<[^>]*>");
    if (tells_) fmt::print("    {}\n", std::regex_replace(text, tags, ""));
}

void WarWatcher::countryActs(int country)
{
    ++story_.states[std::size_t(AiManage::getAiStateType(game_, country))];
    lookUpPurse(country);
}

void WarWatcher::lookUpPurse(int country) { stocks_ = Purse::stocksOf(*game_.getCountryData(country)); }

// Adds up all three stocks: from 100, 50, 20 to 70, 60, 20 makes 20 spent. Gains count against it,
// so the sum can be negative.
int WarWatcher::spentBy(int country) const
{
    const Stocks now = Purse::stocksOf(*game_.getCountryData(country));
    return stocks_[0] + stocks_[1] + stocks_[2] - now[0] - now[1] - now[2];
}

void WarWatcher::compareRelations(int country)
{
    const auto now = relations(game_.envoys);
    for (std::size_t i = 0; i < now.size(); ++i) {
        const DiplomacyState before = relations_[i];
        if (now[i] == before) continue;
        const DiplomacyData& d = game_.envoys.mDiplomacyData[i];
        const int other = d.mCountryIdA == country ? d.mCountryIdB : d.mCountryIdA;
        if (now[i] == DiplomacyState::ally) ++story_.alliances;
        // Only a step from war to normal is a peace, put down to the country that has just acted;
        // an alliance that lapses is none.
        if (now[i] == DiplomacyState::normal && before == DiplomacyState::war) story_.peaces.push_back({country, other, story_.turns()});
        if (now[i] != DiplomacyState::war) continue;
        ++story_.wars;
        for (auto& peace : story_.peaces)
            if (peace.lasted < 0 && std::minmax(peace.payer, peace.other) == std::minmax(d.mCountryIdA, d.mCountryIdB))
                peace.lasted = story_.turns() - peace.turn;
    }
    relations_ = now;
}

void WarWatcher::done(const AiManage::Deed& deed)
{
    using enum AiBehaviorType;
    const int spent = spentBy(deed.country);
    lookUpPurse(deed.country);
    // Copied first, because compareRelations() overwrites the old states, and a deed that cost
    // nothing may still have changed them.
    const auto before = relations_;
    compareRelations(deed.country);
    bool acted = spent != 0 || before != relations_;
    if (deed.done.mBType == ToAttack || deed.done.mBType == MoveLegion) {
        const Legion& legion = *deed.done.mExecuteLegion;
        acted = legion.isLegionMoved(game_.mCurrentTurn);
        // The last action is looked up only if the legion has moved this turn. An attack order
        // then counts as fought, as marched if it moved otherwise, or as lost if it didn't move.
        const bool attacks = acted && legion.getLatestActionRecord()->getType() == ActionType::type_moveToAttack;
        if (deed.done.mBType == ToAttack) ++story_.attackOrders[attacks ? WarStory::fought : acted ? WarStory::marched : WarStory::lost];
    } else
        story_.spent[purposeOf(deed.done.mBType)] += spent;
    // State and row share one key: state 2 with row 7 gives 207. Row ids have to stay below 100,
    // or two states would run into each other.
    WarStory::Row& row = story_.rows[int(deed.state) * 100 + deed.row.mId];
    ++row.tried, row.vain += !acted;
}
