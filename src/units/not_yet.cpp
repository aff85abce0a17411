#include "units/pieces_logic.h"

// Names that are called already and do nothing yet.
void PiecesLogic::excuteAi() {}
bool PiecesLogic::cheachAIState(const AILogicData&) { return {}; }
void PiecesLogic::handleAIExtraAction(ExtraAction) {}
Unit PiecesLogic::getSurroundMinHpAttackPiece() const { return {}; }
