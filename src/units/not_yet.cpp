#include "board/board_logic.h"
#include "units/general_manager.h"
#include "units/piece_manager.h"
#include "units/science_manager.h"

// Names that are called already and do nothing yet.
void PiecesLogic::onCreate() {}
void PiecesLogic::onStart() {}
void PiecesLogic::onDestroy() {}
void PiecesLogic::begin() {}
void PiecesLogic::initLook() {}
void PiecesLogic::setBattleModeArmy(std::shared_ptr<Army>) {}
PiecesRecord PiecesLogic::record() const { return {}; }
void PiecesLogic::restore(const PiecesRecord&) {}
void PiecesLogic::loadData(const LevelPieceRecord&) {}
bool PiecesLogic::canProductAble() const { return {}; }
bool PiecesLogic::canAttackAfterMove() const { return {}; }
bool PiecesLogic::isInMiwu() const { return {}; }
int PiecesLogic::getMoveDistance() const { return {}; }
int PiecesLogic::getBaseMoveDistance() const { return {}; }
int PiecesLogic::getGeneralMoveDis() const { return {}; }
int PiecesLogic::getAttackDistance() const { return {}; }
int PiecesLogic::getShiyeVal() const { return {}; }
Units PiecesLogic::getSurroundEnemy(int) const { return {}; }
Units PiecesLogic::getSurroundFriend(int) const { return {}; }
Units PiecesLogic::getSurroundFriend(pieces_type, int) const { return {}; }
void PiecesLogic::selected(Tile) {}
void PiecesLogic::unSelected(Tile) {}
void PiecesLogic::getAttackAbleList(Tile, bool) {}
void PiecesLogic::getAttackAbleListAtOtherTile(Tile, bool) {}
void PiecesLogic::clearAttackAbleList() {}
bool PiecesLogic::canMoveTo(Tile) { return {}; }
bool PiecesLogic::supportMoveTo(Tile) { return {}; }
bool PiecesLogic::attackAble(Tile, bool) { return {}; }
void PiecesLogic::findAndShowAlonePath(Tile) {}
void PiecesLogic::moveToTarget() {}
void PiecesLogic::excuteAttack(Tile, bool) {}
bool PiecesLogic::canAttackAgain() { return {}; }
bool PiecesLogic::fightBackAble(Unit, Tile, Tile) const { return {}; }
void PiecesLogic::showBuildAblePath(int) {}
void PiecesLogic::clearBuildAbleList() {}
bool PiecesLogic::isCanBuild(Tile) const { return {}; }
void PiecesLogic::buildDuilding(Tile) {}
int PiecesLogic::getAttackBase() const { return {}; }
int PiecesLogic::getAttack(Unit) const { return {}; }
int PiecesLogic::getDefenseBase(Unit) const { return {}; }
int PiecesLogic::getDefense(Unit) const { return {}; }
float PiecesLogic::getCriticalRate(Unit) const { return {}; }
float PiecesLogic::getDamage(Unit) { return {}; }
float PiecesLogic::getFightBackDamage(Tile, Tile) { return {}; }
float PiecesLogic::getSuppressData(pieces_type) const { return {}; }
bool PiecesLogic::canBeKilledImmediately(Unit) { return {}; }
bool PiecesLogic::canBeKilledAtFigtbackImmediately(Unit) { return {}; }
float PiecesLogic::excuteDamage(float, Unit, bool) { return {}; }
void PiecesLogic::piecesDie(Unit) {}
void PiecesLogic::occupied(Unit) {}
void PiecesLogic::addHp(float) {}
void PiecesLogic::addExp(int, bool) {}
int PiecesLogic::getJunJieLevelByExpNormal(int) { return {}; }
int PiecesLogic::getJunJieLevelByExp(int) { return {}; }
int PiecesLogic::expByJunJieLevel(int) { return {}; }
void PiecesLogic::setShiqi(int) {}
void PiecesLogic::addShiqi(int, bool, bool) {}
void PiecesLogic::calcMorale(int) {}
bool PiecesLogic::needBuji() const { return {}; }
int PiecesLogic::getProductedMaterial(materials) const { return {}; }
void PiecesLogic::newTurnStart(int) {}
void PiecesLogic::onTurnEnd(int) {}
void PiecesLogic::addGeneral(int) {}
void PiecesLogic::SetGeneralLevel(int) {}
void PiecesLogic::show() {}
void PiecesLogic::hide() {}
void PiecesLogic::setFlipX(bool) {}
void PiecesLogic::showMoveFlag() {}
void PiecesLogic::updateFlag() {}
void PiecesLogic::updateHpPecent() {}
void PiecesLogic::updateBarColor() {}
void PiecesLogic::addMinimapItem() {}
void PiecesLogic::addMinimapTarget(bool) {}
std::string PiecesLogic::getStandbyAnima() const { return {}; }
void PiecesLogic::excuteAi() {}
bool PiecesLogic::cheachAIState(const AILogicData&) { return {}; }
void PiecesLogic::handleAIExtraAction(ExtraAction) {}
Unit PiecesLogic::getSurroundMinHpAttackPiece() const { return {}; }
bool PiecesLogic::willMakeCrossStateIfMoveTo(Tile, Unit) const { return {}; }
bool PiecesLogic::willMakeSuppoetAtkIfMoveTo(Tile, Unit) const { return {}; }
void GeneralManager::onGeneralAdd(PiecesLogic&) {}
void GeneralManager::onPiecesStart(PiecesLogic&) {}
void GeneralManager::onPiecesMoved(PiecesLogic&) {}
void GeneralManager::onPiecesDie(PiecesLogic&) {}
void GeneralManager::onPiecesBuild(PiecesLogic&) {}
void GeneralManager::onTurnStart(int, bool) {}
void GeneralManager::onTurnEnd(int) {}
void GeneralManager::calcuGeneralAroundMorale(PiecesLogic&) {}
float GeneralManager::getSkillRangeValue(const PiecesLogic&, attribute_type, valueType, skillTrigger, float) { return {}; }
float GeneralManager::getSkillTerrainMole(const PiecesLogic&, float, bool) { return {}; }
void GeneralManager::setCommanderGeneral(int) {}
int GeneralManager::getCommanderGeneralId() { return {}; }
int GeneralManager::commanderSkillCost() { return {}; }
void GeneralManager::activeCommanderSkill() {}
float GeneralManager::getCommandSkillValue(const PiecesLogic*, attribute_type, valueType, skillTrigger, BattleCamp, const PiecesLogic*)
{
    return {};
}
int GeneralManager::getTurnLeft() { return {}; }
GeneralManager::CommandSkillState GeneralManager::getState() { return {}; }
void GeneralManager::addCommanderSkillStateListener(Callback<>) {}
void GeneralManager::removeCommanderSkillStateListener(const Callback<>&) {}
CommanderRecord GeneralManager::onSaveToFile() { return {}; }
void GeneralManager::onLoadToFile(const CommanderRecord&) {}
float GeneralCalculate::getSkillVal(const PiecesLogic&, attribute_type, valueType, BattleCamp, skillTrigger, float, const PiecesLogic*,
                                    bool)
{
    return {};
}
float GeneralCalculate::getSkillValInTroopPage(int, attribute_type, valueType) { return {}; }
float ScienceManager::checkBaseScience(const PiecesLogic&, attribute_type, float) { return {}; }
std::vector<int> ScienceManager::getScience(const PiecesLogic&, int) { return {}; }
float ScienceManager::getScienceValue(const std::vector<int>&, float) { return {}; }
void GeneralManager::init(BoardLogic&) {}
void GeneralManager::OnDestroy() {}
void ScienceManager::init(BoardLogic&) {}
