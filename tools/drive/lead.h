#pragma once
// Lets the driver's scripts play a battle by touch, from one event to the next:
//
//     lead 30 skip FOLDER        so many rounds, or until the battle's end, by wargame's plain plan for the player. "skip": without the
//                                enemy's turns. Whatever comes up is saved in FOLDER as a picture: dialogues, each round's beginning, the
//                                enemy's turn, the end. Both may be missing
//
//     mission 3 skip FOLDER      from the map of the campaign through a mission, counted from 0, to the reward and back to the map
//
// It fails where a tap doesn't do what it should, and where nothing goes on.
//
//     obey                       from now on he does what the story and the lessons of France's first missions tell him
//
//     follow PICTURE             does what the lights of a tour point at, until there are none; each step may be saved as PICTURE_00.png
//     follow hasty PICTURE       the same by a hand that taps everything twice, and doesn't wait for the light
#include "driver/driver.h"

#include <iosfwd>

void addLead();

// How it is done: the words behind the number of rounds, missions or turns, in any order.
struct Manner {
    explicit Manner(std::istream& words);
    std::string pictures; // their folder, or how their names begin: the word that is none of the others
    bool skips = false, onBoard = false, hasty = false;
};

// A battle from its loading screen to its end.
void leadBattle(engine::Driver& driver, bool skips, std::ostream& out);
