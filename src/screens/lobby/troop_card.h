#pragma once
// One of the player's troops in a list ("Prefabs/Item/ui_selectTroop").
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "foundation/types.h"
#include "profile/troop.h"
#include "ui/child.h"

class TroopCard : public Cell {
public:
    void show(const SpecialTroop& troop); // who it is, and whether it recovers or fights elsewhere
    void show(const PiecesConfig& type);  // a unit without a name of its own
    void setHealth(float share);          // shown unless it is whole
    void setPlace(int slot);              // -1: it has none
    void setFitting(bool fits);           // for the battle before it
    void setChosen(bool chosen);
    void setLifted(bool lifted); // by a finger: its place in the list is empty meanwhile

    Child<Button> button{this, "bg_troop"};

private:
    void showState(const SpecialTroop& troop);
    Child<Group> all_{this, ""};
    Child<Image> ground_{this, "bg_troop"}, icon_{this, "img_icon"}, quality_{this, "img_quality"}, medal_{this, "img_medal"};
    Child<Image> level_{this, "img_battteLevel"}, strength_{this, "health/fill"};
    Child<Text> type_{this, "txt_type"}, name_{this, "txt_name"};
    Child<Node> chosen_{this, "spine"}, recovering_{this, "txt_in_recover"}, fighting_{this, "txt_using"}, place_{this, "img_slot"};
    Child<Node> health_{this, "health"};
};
