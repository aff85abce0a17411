#pragma once
// Lets the driver's scripts play like a child: anywhere, with anything.
//
//     wander 300 7               taps so many buttons that are seen, drawn with this seed; never the one that ends the game
//     wander 300 7 wild          also the ground anywhere, draws and zooms it, presses back and pulls at the window's corner; often twice at once
//     wander 300 7 wild pausePanel/bg/btn_exit      never presses the buttons whose path ends so: stays in its battle
//
// It tells which buttons never changed anything that is shown, and fails where nothing can be tapped any more.
void addWander();
