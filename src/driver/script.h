#pragma once
// A short play for the driver, one command a line; an empty line or one that starts with "#" does nothing.
//
//     size 1280 720              scene UIScene                open Prefabs/Item/ui_selectTroop a layout that is no screen
//     wait 1.5                   wait for Panel/btn_ok        wait for "Victory" in 30
//     tap Panel/btn_ok           tap "Start"                  tap at -100 40                   hold btn_skill 1
//     press btn_ok               release                      hover btn_ok
//     drag Scroll View by 0 -90  drag card to slot            drag at 0 0 by 100 0 in .5       wheel Scroll View by -2
//     wheel at 0 0 by 3          zooms a map
//     watch 16                   draws every frame from now on and tells which ones take longer, in ms
//     watch 16 fast              the same, without waiting for the clock
//     memory 1500                from now on the program gets no more MB
//     costs 100                  tells the longest frames and the memory; fails when a frame took more ms, but where the scene changed
//     type Ney                   back                         picture out.png                  tree [WHAT]
//     killed                     the program ends at once, and saves nothing more
//     say now the shop           prints it                    hear FILE    writes down what plays from now on, for tools/mix.py
//     expect "Victory"           expect no btn_ok             expect txt_money is 250          expect txt_name has Ney
#include "driver.h"

#include <ostream>

namespace engine {

// Further commands, for programs that know more than the engine. They get what stands behind the name.
void addCommand(std::string name, std::function<void(Driver&, const std::string& rest, std::ostream& out)> does);

// Throws DriverError with the script's name and line at the first thing that fails.
void playScript(Driver& driver, const std::string& name, std::string_view script, std::ostream& out);

}
