#pragma once
// What a saved war may say. The rules trust their records, so whatever comes from a file is asked first.
#include "battlemode/game_controller.h"

struct WarCheck {
    static void countries(const std::vector<GameController::CountryRef>& countries); // throws BadBytes, as the next one
    static void rest(const GameController& game);                                    // with its countries, and what all managers hold
};
