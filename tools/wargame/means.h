#pragma once
// What a player has by the time of a mission: it follows from what the missions before it pay and from the game's own prices. He has won
// the missions before it at this difficulty, with two stars of three, and the campaign up to this one at each easier difficulty; who fights
// for the Coalition has won the first four for France.
#include "board/battle.h"

struct Means {
    // Who brings troops of another price has so many as he can pay for, and more or less left for generals.
    explicit Means(const Battle::Mission& mission, int priceOfTroop = 0);

    int battles = 0, money = 0, medals = 0; // won, and earned by them
    // Half of the money goes into technologies, the cheapest first; the other half heals. Troops come first of what medals buy, the best
    // that everybody can be; half of the rest are generals.
    std::vector<int> technologies, generals;
    int troops = 0;         // that he brings
    int medalsForTroop = 0; // for each of them
    int troopLevel = 0;     // by experience

    void give(const Battle::Mission& mission) const; // technologies and generals into the player's profile, in place of what it has
    static void print();                             // for every mission
};
