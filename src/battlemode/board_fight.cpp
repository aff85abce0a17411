#include "battlemode/board_fight.h"

#include "battlemode/game_controller.h"
#include "battlemode/purse.h"
#include "board/battle_start.h"
#include "foundation/global.h"
#include "foundation/keep_music.h"
#include "profile/player_data.h"

namespace {
std::vector<Army> copies(const Legion& legion)
{
    std::vector<Army> armies;
    for (const auto& army : legion.mArmies) armies.push_back(*army);
    return armies;
}

std::vector<Battle::Legion> forBoard(const CityData::Legions& legions)
{
    std::vector<Battle::Legion> all;
    for (const auto& l : legions)
        all.push_back({l->mId, copies(*l), {{{l->mFirstGeneral, l->mFirstGeneralLevel}, {l->mSecondGeneral, l->mSecondGeneralLevel}}}});
    return all;
}
}

Battle BoardFight::battle(War& war, const WarFight& fight)
{
    const auto there = war.getCityDataByCityId(fight.to);
    if (!there) throw BadResource(fmt::format("there is no city {} to fight for", fight.to));
    Battle battle;
    Battle::City& city = battle.city.emplace();
    city.id = fight.to, city.scenario = war.mCurSelectedScenario;
    city.attacker = fight.attackers, city.defender = fight.owner;
    city.playerAttacks = fight.playerAttacks;
    city.attackers = forBoard({fight.attacker});
    city.defenders = forBoard(there->mLegions);
    const War::WaysOut ways = war.waysOut(*there);
    for (Battle::Legion& legion : city.defenders)
        legion.getsAway = std::ranges::any_of(ways, [&](const auto& way) { return way.first->mId == legion.id; });
    city.garrisonOnly = fight.garrisonOnly;
    if (const auto garrison = fight.isBacked() ? there->getDefendLegion(war) : nullptr) city.garrison = copies(*garrison);
    city.fort = war.buildings.getFortPieceId(fight.to);
    if (const auto country = war.getPlayerCountryData()) city.stocks = {country->mGold, country->mWood, country->mIron, 0};
    return battle;
}

WarFightOutcome BoardFight::takeBack(War& war, const WarFight& fight, const BattleResult& result)
{
    CityData::Legions all = war.getLegionByCityId(fight.to);
    all.push_back(fight.attacker);
    for (const BattleResult::Troop& troop : result.troops)
        for (const auto& legion : all) {
            if (legion->mId != troop.legion) continue;
            Army& army = *legion->mArmies.at(std::size_t(troop.slot));
            army.mCurHp = troop.health;
            if (const auto own = army.regiment()) own->addTroopBattleNum(); // it counts, as its blows do
        }
    if (const auto country = war.getPlayerCountryData()) Purse::gain(war, *country, result.loot);
    return {(result.end == BattleResult::End::won) == fight.playerAttacks, result.end == BattleResult::End::retreated};
}

// ---------------------------------------------------------------- out and back
Steps GameController::handleEventBattle(WarFight fight, std::shared_ptr<std::unique_ptr<WarFightOutcome>> answer)
{
    auto done = std::make_shared<OwnSignal>(new Signal);
    const Signal fought = **done;
    Battle battle = BoardFight::battle(*this, fight);
    // The war hears of it in any case: also when there is no board, or when it can't take back what came out of it.
    battle.ended = [this, fight, answer, done = std::move(done)](const BattleResult& result) {
        const OwnSignal told = std::move(*done);
        *answer = std::make_unique<WarFightOutcome>(BoardFight::takeBack(*this, fight, result));
        PlayerData::saveToFile(); // what his regiments have done
    };
    Global::mCurGameMode = GameMode::Battle;
    BattleStart::next = std::move(battle);
    if (KeepMusic::s_InstanceExists()) KeepMusic::s_instance->playClip("level_into"); // until he enters the battle
    loadScene("LoadingScene");
    away_.reset(new Signal);
    co_await fought;
    if (*answer) co_return;
    co_await backOnMap(); // where he sees what his staff makes of it
}
