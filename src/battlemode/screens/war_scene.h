#pragma once
// The scene of the war for Europe: with a war under way its map and screen, as after a fight on a board; else the choice of scenario and
// country.
#include "engine/scene/component.h"

class BigMapController;

class WarScene : public engine::Component {
public:
    void onStart() override;
    static BigMapController& makeMap(); // of the chosen scenario; in place of one that is there
    static void offerWars();            // the first scenario's map, and the picker above it
    static void enterWar();             // its cities and legions come to light, and the HUD opens
};
