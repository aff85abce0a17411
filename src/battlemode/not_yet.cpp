#include "battlemode/game_controller.h"

// Names that are called already and do nothing yet.
void GameController::battleSuccess() {}
void GameController::battleFailed(bool) {}
