#pragma once
// A troop slot in the roster ("Prefabs/Item/troopItem"): with a troop, free, or still to be bought.
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "foundation/types.h"
#include "profile/troop.h"
#include "ui/child.h"

class TroopRow : public Cell {
public:
    void show(const SpecialTroop& troop, int place, int count);
    void showEmpty();
    void showLocked();
    void setChosen(bool chosen);
    Child<Button> button{this, ""}, up{this, "btn_up"}, down{this, "btn_down"};

private:
    void clear();
    Child<Image> ground_{this, ""}, icon_{this, "img_icon"}, quality_{this, "img_quality"}, medal_{this, "img_medal"};
    Child<Text> type_{this, "img_nameBg/txt_unitName"}, name_{this, "img_nameBg/txt_troopName"}, number_{this, "txt_idx"};
    Child<Node> names_{this, "img_nameBg"}, using_{this, "img_using"}, learns_{this, "isHaveSkill"}, empty_{this, "txt_empty"},
        lock_{this, "img_lock"};
    Child<Node> light_{this, "img_light"};
};

// An extra skill that it may choose now; -1: none.
[[nodiscard]] int openSkillSlot(const SpecialTroop& troop);
