#pragma once
// A place for one of the player's own troops in a mission.
#include "engine/stage/controls.h"
#include "foundation/types.h"
#include "ui/child.h"

class ArmySlot : public Cell {
public:
    // What the player sees of it, and what a tap does. It follows from these alone:
    struct State {
        bool record = false;     // the mission is under way, so nobody comes or goes
        bool choosing = false;   // the troops are laid out beside it
        int troop = -1;          // who stands here
        bool otherWaits = false; // the troop that the player looks at has no place yet
    };
    enum class Tap { nothing, openTroops, place, remove };
    struct Look {
        bool icon = false, add = false, lock = false, cross = false;
        Tap tap = Tap::nothing;
        bool operator==(const Look&) const = default;
    };
    [[nodiscard]] static Look look(const State& state);
    void draw(const State& state, Callback<Tap> tapped);

private:
    Child<Button> button_{this, ""};
    Child<Image> icon_{this, "icon"};
    Child<Node> add_{this, "btn_add"}, lock_{this, "lock"}, cross_{this, "btn_unselect"};
};
