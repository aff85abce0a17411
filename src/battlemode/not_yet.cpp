#include "battlemode/game_controller.h"

// Names that are called already and do nothing yet.
void GameController::battleSuccess() {}
void GameController::battleFailed(bool) {}
void GameController::toSelectCountry() {}
void GameController::onCountrySelected(int countryId) { mPlayerCountryId = countryId; }
void GameController::gameStart() {}
bool GameController::hasSave() const { return false; }
bool GameController::resumeGame() { return false; }
void GameController::restartGame() {}
void GameController::clearAllData() {}
void GameController::leave() {}
void GameController::saveToFile() {}
void GameController::setState(BattleMode_State state) { mState = state, screen().stateChanged(); }
void GameController::onCitySelected(int) {}
void GameController::onRevertSelected() {}
void GameController::onLegionOrdered(LegionRef, int) {}
void GameController::handleEventMoveRetreat() {}
void GameController::playerEndTurn() {}
void GameController::RemoveLegion(const LegionRef&) {}
bool GameController::canLegionMoveTohere(const Legion&, const CityData&) { return false; }
GameController::LegionRef GameController::legionThatCanGo(const CityData&, const CityData&) const { return nullptr; }
std::vector<int> GameController::canMoveCitys(int) const { return {}; }
int GameController::getCanMoveLegionCount() { return 0; }
void GameController::updateCanMoveLegion() {}
void GameController::moveToNextCanMoveLegion(int) {}
Steps GameController::handleAiLegion(LegionRef, int) { co_return; }
void GameController::bornOneRebel(CityData&) {}
Steps GameController::handleOneRebelLegion(int) { co_return; }
bool GameController::isCanMaintainCurLegion() const { return true; }
void GameController::foucsCity(int, bool) {}
