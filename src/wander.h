#pragma once
// Lets the driver's scripts play like a child: anywhere, with anything.
//
//     wander 300 7               taps so many buttons that are seen, drawn with this seed; never the one that ends the game
//
// It tells which buttons never changed anything that is shown, and fails where nothing can be tapped any more.
void addWander();
