#pragma once
#include "foundation/types.h"

// What is missing: the small shop opens for it, above a battle or elsewhere, or a note says it.
enum class Lack { sold, soldInBattle, told };

// Takes a price in TYPE_MONEY or TYPE_MEDAL from the player; all counters follow. False when there is not enough: then the small shop has
// it and says how it is won, and nothing is taken; the same, without a word, for a quick second tap. The caller saves.
[[nodiscard]] bool pay(RewardType currency, int price, Lack lack = Lack::sold);
void tellLack(RewardType currency, Lack lack = Lack::sold); // for whoever looks into the purse himself
