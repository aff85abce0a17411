// The player leaves the map to fight for a city on a board, and comes back with the result.
#include "battlemode/bm_common_define.h"
#include "battlemode/bm_global.h"
#include "battlemode/build_manager.h"
#include "battlemode/game_controller.h"
#include "board/battle_start.h"
#include "foundation/audio_manager.h"
#include "foundation/global.h"

Steps GameController::handleEventBattle(WarFight fight, std::shared_ptr<std::unique_ptr<WarFightOutcome>> answer)
{
    mCurEventMainLegion = fight.attacker;
    mPlayerIsAttacker = fight.playerAttacks;
    Global::mCurGameMode = GameMode::Battle;
    away_.reset(new Signal);
    fought_.reset(new Signal);
    const Signal fought = *fought_;
    AudioManager::playAudio("level_into");
    BattleStart::mNext = battle();
    loadScene("LoadingScene");
    co_await fought;
    *answer = std::exchange(mOutcome, nullptr);
    mCurEventMainLegion = nullptr;
}

void GameController::battleSuccess() { endFight({mPlayerIsAttacker, false}); }
void GameController::battleFailed(bool isRetreat) { endFight({!mPlayerIsAttacker, isRetreat}); }

void GameController::endFight(WarFightOutcome outcome)
{
    mOutcome = std::make_unique<WarFightOutcome>(outcome);
    fought_.reset();
}

GameController::Fight GameController::getFight() const
{
    const auto order = mCurEventMainLegion ? mCurEventMainLegion->getLatestActionRecord() : nullptr;
    if (!order) return {};
    return {getCityDataByCityId(order->getParamByKey("from", -1)), getCityDataByCityId(order->getParamByKey("to", -1))};
}

// ---------------------------------------------------------------- the fight as the board has it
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

Battle GameController::battle() const
{
    const auto [from, to] = getFight();
    if (!from || !to) throw BadResource("nobody fights for a city");
    const bool rebels = from == to;
    Battle battle;
    Battle::City& city = battle.city.emplace();
    city.id = to->mId;
    city.attacker = rebels ? BMCommonDefine::mRebelCountry : from->mCountryId;
    city.defender = to->mCountryId;
    city.playerAttacks = mPlayerIsAttacker;
    city.attackers = forBoard(to->mAttackers);
    city.defenders = forBoard(to->mLegions);
    const bool heldByRebels = to->friendLegionCount() > 0 && to->getFriendLegionByIndex(0)->mCountryId == BMCommonDefine::mRebelCountry;
    if (const auto garrison = rebels || heldByRebels || to->mIsDenfenceOnlyFight ? nullptr : to->getDefendLegion())
        city.garrison = copies(*garrison);
    city.fort = BuildManager::Instance().getFortPieceId(to->mId);
    if (const auto country = getPlayerCountryData()) city.stocks = {country->mGold, country->mWood, country->mIron, 0};
    battle.ended = [](const BattleResult& result) {
        if (_instance) _instance->takeBack(result);
    };
    return battle;
}

void GameController::takeBack(const BattleResult& result)
{
    BMGlobal::isBoardFightEnd = true;
    if (const auto city = getFight().to)
        for (const auto* side : {&city->mAttackers, &city->mLegions})
            for (const auto& legion : *side)
                for (const BattleResult::Troop& troop : result.troops)
                    if (troop.legion == legion->mId) legion->mArmies.at(std::size_t(troop.slot))->mCurHp = troop.health;
    if (result.end == BattleResult::End::won)
        battleSuccess();
    else
        battleFailed(result.end == BattleResult::End::retreated);
}
