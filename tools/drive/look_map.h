#pragma once
// Lets the driver's scripts play the war for Europe, and look at its map by itself:
//
//     war 0 seed=5               as it begins for the player of country 0
//     war first                  the choice of a war, for a player who has never been there; "follow" does what he is told
//     war won                    the one under way is over; or "lost"
//     war tell                              prints whose turn it is, the player's stocks, and each country's cities and legions
//     war cede 9 0                          the city is country 0's now, and nobody stands there
//     war purse 9000 5000 5000              the player's gold, wood and iron
//     war calm 9 20                         so calm are its people, from 0 to 100
//     war rebels 47              they rise there before the player's next turn
//     map 0 40                   as the war begins, in the first turn of country 0, with 40 legions (militia where there are fewer)
//     map look 4.2 -2,0.5        the camera's size and place
//     map tap 47                 brings the city into view and taps it
//     map choose 47              the same, until it is the chosen one
//     map conquests 50           so many cities fall to a neighbour, without a fight
//     map replay                 all of them once more
//     map hurt 47                its legion has lost more than half of its men
//     map labels 1               what stands beside the cities: 0 legions, 1 walls, 2 trades, 3 people
//     map yields 1               what the cities yield; 0: no longer
//     map envoys 1               as below the envoys' screen; 0: no longer
//     map choice 3               as the player chooses a country
//     map borders enemies        which ones blink; "allies", "none"
//     map march 47 45            the legion of a city goes to another one: "occupy", "conquer", "repulse" are attacks; from a city to
//                                itself: rebels
#include "driver/driver.h"

void addMap();

// The same for a program of its own, with the next scene, and the screen above it.
void openMap(int player, int legions);
void conquerCity(int which);                                     // one of all, by a neighbour
void tapCity(engine::Driver& driver, int city, float lower = 0); // so far below the middle of the screen; 1 is its edge
void chooseCity(engine::Driver& driver, int city);               // it may be chosen already
