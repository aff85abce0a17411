#pragma once
// Lets the driver's scripts draw a level as its author thinks of it: the ground with places, troops and all that the player finds out
// later.
//
//     plan Level_0_0 2 lodi.png       the file of the package, without its number, then the number or "attack" or "defend"
//
// A disc has the owner's colour. Under a piece stands how the computer plays it, with rank and general. "main", "side 1" and so on are
// the targets of tasks, "event 1" the tiles that start an event; troops that arrive are pale and tell the event that brings them.
void addPlan();
