#include "battlemode/screens/hud/ui_battle_mode_turn_info.h"

#include "engine/scene/tween.h"

REGISTER_COMPONENT(ui_battleModeTurnInfo)

void ui_battleModeTurnInfo::show(int turn)
{
    run(pass(&*(turn > 1 ? yourTurn : start))); // first: the war waits until it has gone
    const char* digits = "UI/common/zizoreded/321";
    hundreds->setPicture(digits, turn / 100 % 10);
    tens->setPicture(digits, turn / 10 % 10);
    units->setPicture(digits, turn % 10);
}

Steps ui_battleModeTurnInfo::pass(Handle<AnimationWidget> banner)
{
    banner->node().setShown(true);
    fadeTo(banner->node().the<Group>(), 1, .25);
    co_await banner->play("turn").until();
    co_await fadeTo(banner->node().the<Group>(), 0, .3);
    close();
}
