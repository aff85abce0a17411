#pragma once
// Lets the driver's scripts look at the strategic map's screens before there is a strategic map:
//
//     war map                  the map's screen in the player's turn; "city": with a city chosen; "short": a stock runs out;
//                              "done": no legion can march; "people": the labels show something else;
//                              "rebels"; "others": the others move
//     war turn                 its banner above it; "begin": the first one
//     war fight                before a fight for a city; "staff": the staff leads; "defend": the player's city; "giveup": the question
//
// The result comes by itself at the end of a battle of "city attack".
void addWarStudy();
