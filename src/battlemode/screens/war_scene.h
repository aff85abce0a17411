#pragma once
// The scene of the war for Europe: with a war under way its map and screen, as after a fight on a board; else the choice of scenario and
// country.
#include "engine/scene/component.h"
#include "engine/scene/tween.h"
#include "engine/scene/values.h"

#include <optional>

class BigMapController;

class WarScene : public engine::Component {
public:
    void onStart() override;
    static BigMapController& makeMap(); // of the chosen scenario; in place of one that is there
    static void offerWars();            // the first scenario's map, and the picker above it
    static void enterWar();             // its cities and legions come to light, and the HUD opens

    // Where the player looks before something leads him away: the camera comes back there. After a fight that is done by entering the war.
    enum Leaves { forFight, forOthersTurn, forEnvoys };
    static void keepPlace(Leaves why);
    static void lookBack(Leaves why); // without a place at his country; his turn begins with a city of his own in view

private:
    struct Place {
        engine::Vec3 at;
        float size;
    };
    [[nodiscard]] static Place startPlace();
    [[nodiscard]] static Place toOwnCity(Place place);
    static inline std::optional<Place> left_[3];
    static inline Place goal_{}; // of the way back
    static inline engine::Tween return_;
};
