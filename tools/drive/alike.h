#pragma once
// Lets the driver's scripts find out whether a battle ends as it does when nobody looks:
//
//     alike 0 3                  campaign and mission, counted from 0. The computer plays both sides three times: unseen, with its turns
//                                skipped, and watched. Before each of them there is a fight for a city. Fails unless the three ends are the
//                                same to the last byte of their records, and those of the fights as well. Prints what can be compared with
//                                another version of the game
void addAlike();
