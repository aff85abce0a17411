#pragma once
// A general in the list of all of them ("Prefabs/Item/ui_generalListPart").
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "foundation/types.h"
#include "ui/child.h"

class GeneralCell : public Cell {
public:
    void show(int id);
    void showFree(); // a place for one who is still to come
    Child<Button> button{this, ""};

private:
    Child<Image> place_{this, ""}, ground_{this, "ground"}, frame_{this, "img_bg"}, icon_{this, "img_icon"}, flag_{this, "flag"};
    Child<Text> name_{this, "Text"}, level_{this, "img_icon/img_level/Text"};
    Child<Node> rank_{this, "img_icon/img_level"}, lock_{this, "img_lock"}, cost_{this, "cost"};
    Child<Text> price_{cost_, "txt_num"};
};
