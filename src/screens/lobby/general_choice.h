#pragma once
// The generals of the campaign beside a mission: a tap gives one of them the command, or takes it back.
#include "engine/stage/controls.h"
#include "foundation/types.h"
#include "profile/general.h"
#include "ui/child.h"

class GeneralChoice : public Component, public HasChildren {
public:
    void updateGeneralPanel();
    Event<> changed;

private:
    void showGeneral(Node& cell, int id);
    static void showEmpty(Node& cell);
    Child<Node> list_{this, "box_generalList/Content"};
};
