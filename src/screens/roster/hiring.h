#pragma once
// How the player comes by a general whom he hasn't.
#include "data/generals.h"
#include "engine/scene/callback.h"

// For medals; others come with packs and fairs, as soon as the game has them.
[[nodiscard]] bool isForHire(const GeneralData& general);
[[nodiscard]] bool isGuestOfHonour(int general);         // of the winter fair, while it is open
void openPackOf(int general, engine::Callback<> closed); // the screen that sells the pack he comes with
