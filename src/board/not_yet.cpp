#include "ai/ai_logic.h"
#include "board/battle_start.h"
#include "board/game_event_manager.h"
#include "board/teach_manager.h"

// Names that are called already and do nothing yet.
void BoardTileLogic::tileSelected() {}
void BoardTileLogic::tileUnSelected() {}
bool BoardTileLogic::nextSelectPassable(Tile) { return {}; }
int BoardTileLogic::cmdBack() { return {}; }
void BoardLogic::onCreate() {}
void BoardLogic::onStart() {}
void BoardLogic::onFrame() {}
void BoardLogic::onDestroy() {}
bool BoardLogic::cheackBaowei(const BoardTileLogic&) const { return {}; }
int BoardLogic::getEnemySurroundNum(const PiecesLogic&) const { return {}; }
int BoardLogic::getSurroundPiecesNumAtTileWithCamp(const BoardTileLogic&, int) const { return {}; }
int BoardLogic::getSurroundPiecesNumAtTileWithoutCamp(const BoardTileLogic&, int) const { return {}; }
void BoardLogic::updateMiWu(Tile, Tile) {}
void BoardLogic::UpdateDieMiWu(Tile) {}
void BoardLogic::UpdateOccupyMiWu(Tile) {}
void BoardLogic::onPiecesStartFight(Unit, Unit) {}
void BoardLogic::onPiecesStartMove(Unit) {}
Steps BoardLogic::onPiecesMoved(Unit) { co_return; }
void BoardLogic::onAttackEvent(Unit, Unit) {}
void BoardLogic::gameStart() {}
void BoardLogic::startAiControl() {}
void BoardLogic::setNextCountryTurn() {}
void BoardLogic::turnPanelClosed() {}
bool BoardLogic::checkWin(bool) { return {}; }
void BoardLogic::PiecesDie(Unit, Unit) {}
void BoardLogic::showMoveFlags() {}
void BoardLogic::calcuCrossMorale(Tile, bool) {}
void BoardLogic::calcuAroundMoraleAndAssist(Tile) {}
void BoardLogic::calcuAroundSupplyMorale(Tile) {}
void BoardLogic::calcuStayMorale(Tile) {}
void BoardLogic::addCountryAllPieceMorale(int, int) {}
Unit BoardLogic::BuildPieces(int, int, Tile, bool) { return {}; }
Unit BoardLogic::BuildPieces(int, int) { return {}; }
std::vector<int> BoardLogic::getCurrentTileProductList() const { return {}; }
void BoardLogic::showBuildTileByInfantry(int) {}
void BoardLogic::excuteTouchedTile(Tile) {}
void BoardLogic::unSelectedCurrentTile() {}
void BoardLogic::reselectCurrentTile() {}
void BoardLogic::clearSelected() {}
void BoardLogic::setCurSelectedTileStandby() {}
void BoardLogic::cmdBack() {}
std::vector<std::string> BoardLogic::getPiecesCmdList(Tile) const { return {}; }
bool BoardLogic::isSameCampWithPlayer(const PiecesLogic&) const { return {}; }
int BoardLogic::getPlayerUnControlNum() const { return {}; }
bool BoardLogic::selectPlayerUnControlPiecebyIndex(int) { return {}; }
void BoardLogic::removeFromUnUsedPieces(const PiecesLogic&) {}
void BoardLogic::showDeployEft() {}
void BoardLogic::disDeployEft() {}
Unit BoardLogic::deployMissionModeTroop(int, Vec2, Callback<PiecesLogic&>, int) { return {}; }
Unit BoardLogic::deployBattleModeTroop(std::shared_ptr<Army>, int, int, Vec2, Callback<PiecesLogic&>, int) { return {}; }
void BoardLogic::addDeployTile(int) {}
void BoardLogic::dumpPlayerDeployTiles(const std::function<bool(int)>&) const {}
void BoardLogic::RemoveTempSpecialTroop(int) {}
bool BoardLogic::checkCompleteAllBranchTask() const { return {}; }
bool BoardLogic::checkCompleteTargetBranchTask(const std::vector<int>&) const { return {}; }
void BoardLogic::CameraMoveMainTaskPoint(int, Callback<>) {}
void BoardLogic::checkBranchTask(int, Callback<>) {}
std::array<int, 4> BoardLogic::getMaxKillPieces() const { return {}; }
std::vector<std::string> BattleStart::resources(const BoardLogic&) { return {}; }
BoardLogic& BattleStart::make() { throw BadResource("there are no battles yet"); }
