#pragma once
// Lets the driver's scripts look at the strategic map by itself:
//
//     map 0 40                   as the war begins, for the player of country 0, with 40 legions (militia where there are fewer)
//     map look 4.2 -2,0.5        the camera's size and place
//     map conquests 50           so many cities fall to a neighbour, without a fight
//     map labels 1               what stands beside the cities: 0 legions, 1 walls, 2 trades, 3 people
//     map yields 1               what the cities yield; 0: no longer
//     map envoys 1               as below the envoys' screen; 0: no longer
//     map march 47 45            the legion of a city goes to another one: "occupy", "conquer", "repulse" are attacks
void addMap();

// The same for a program of its own, in a scene with a camera.
class BigMapController;
BigMapController& openMap(int player, int legions);
void conquerCity(int which); // one of all, by a neighbour
