// The player leaves the map to fight for a city on a board, and comes back with the result.
#include "battlemode/game_controller.h"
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
