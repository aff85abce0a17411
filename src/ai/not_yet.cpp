/*
 * Gives the computer's turn and the raising of units bodies without effect: each call returns at
 * once, with an empty unit or list where a value is due.
 */
#include "ai/ai_logic.h"
#include "ai/product_ai.h"

// Names that are called already and do nothing yet.
void AILogic::onCreate() {}
void AILogic::onFrame() {}
void AILogic::onDestroy() {}
Unit AILogic::getCurrentActivePieces() { return {}; }
void AILogic::startControl(int, float) {}
void AILogic::toNextAi() {}
void ProductAI::onStart() {}
void ProductAI::excuteProduct() {}
std::vector<int> ProductAI::getProductListByCountryId(int) const { return {}; }
REGISTER_COMPONENT(AILogic)
REGISTER_COMPONENT(ProductAI)
void ProductAI::fields(Fields&) {}
