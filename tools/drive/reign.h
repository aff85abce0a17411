#pragma once
// Lets the driver's scripts lead a country through the war for Europe by touch:
//
//     reign 3 skip FOLDER        so many turns, or until the war's end, by warplay's plain plan: he raises legions and heals them, marches,
//                                builds, reforms, buys peace. The staff leads, and what comes up is answered. "skip": without the turns
//                                of the others. What comes up is saved in FOLDER as pictures. Both may be missing
//     reign 30 skip board        the first of his fights and every fourth after it is fought on the board, by touch
//     reign 0 FOLDER             only until the player can give orders
//     reign rebels FOLDER        until rebels have risen
//
// It fails where a tap doesn't do what it should, and where nothing goes on.
void addReign();
