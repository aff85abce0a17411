#include "units/pieces_logic.h"

// Names that are called already and do nothing yet.
void PiecesLogic::initLook() {}
void PiecesLogic::show() { mPiecesData.m_ishide = false; }
void PiecesLogic::hide() { mPiecesData.m_ishide = !isBuildPiece(); }
void PiecesLogic::setFlipX(bool) {}
void PiecesLogic::showMoveFlag() {}
void PiecesLogic::updateFlag() {}
void PiecesLogic::updateHpPecent() {}
void PiecesLogic::updateBarColor() {}
void PiecesLogic::updateMorale() {}
void PiecesLogic::updateBadges() {}
void PiecesLogic::updateMarks() {}
void PiecesLogic::addMinimapItem() {}
void PiecesLogic::addMinimapTarget(bool) {}
std::string PiecesLogic::getStandbyAnima() const { return {}; }
void PiecesLogic::excuteAi() {}
bool PiecesLogic::cheachAIState(const AILogicData&) { return {}; }
void PiecesLogic::handleAIExtraAction(ExtraAction) {}
Unit PiecesLogic::getSurroundMinHpAttackPiece() const { return {}; }
