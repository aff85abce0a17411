#pragma once
// The computer's players join the war for Europe, and the bar of its screens learns what the player's country has.
void prepareWarForEurope();
