#pragma once
// How the player comes by a general whom he hasn't.
#include "data/generals.h"
#include "engine/scene/callback.h"
#include "ui/view_id.h"

#include <optional>

// For medals; others come with packs and fairs, as soon as the game has them.
[[nodiscard]] bool isForHire(const GeneralData& general);
[[nodiscard]] std::string comesFree(int general);         // which victory will still bring him; nothing for others
[[nodiscard]] std::optional<View_Id> fairOf(int general); // whose guest of honour he is, while it is open
void openPackOf(int general, engine::Callback<> closed);  // the screen that sells the pack he comes with
