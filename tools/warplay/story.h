#pragma once
// What became of a war, as the figures and tables need it.
#include "foundation/record_stream.h"

#include <vector>

struct WarStory {
    struct Conquest {
        int turn = 0, city = -1, from = -1, to = -1; // countries
        template<class S> void fields(S& s) { s(turn, city, from, to); }
    };
    struct Peace {                                         // bought by one of the two
        int payer = -1, other = -1, turn = 0, lasted = -1; // -1: it held to the end
        template<class S> void fields(S& s) { s(payer, other, turn, lasted); }
    };
    struct Fight {       // of the player, for a city that somebody defended
        float share = 0; // of both sides' strength, his own
        bool attacks = false, won = false;
        template<class S> void fields(S& s) { s(share, attacks, won); }
    };
    struct Outlook {     // of the player
        int goals = 0;   // cities that he can take, once his troops are ready to march
        int dangers = 0; // his own that somebody can take, before he does anything
        template<class S> void fields(S& s) { s(goals, dangers); }
    };
    struct Row { // of the computers' rules
        int tried = 0, vain = 0;
        template<class S> void fields(S& s) { s(tried, vain); }
    };
    enum Order { fought, marched, lost, orders };
    enum Purpose { troops, generals, recovery, buildings, reforms, talks, purposes };

    int player = -1, winner = -1;                        // -1: nobody, or not yet
    std::vector<std::vector<int>> cities;                // by turn and country
    std::vector<std::vector<std::array<int, 3>>> stocks; // the same: money, wood, iron
    std::vector<Conquest> conquests;
    std::vector<Peace> peaces;
    std::vector<Fight> fights;
    std::vector<Outlook> outlooks; // by turn
    std::vector<int> attacks;      // by country: of the computer's legions on its cities
    std::vector<int> hopeless;     // by country: of its legions, without any chance by dice
    int risings = 0, wars = 0, alliances = 0;
    int faults = 0; // what must never be: a legion in two cities, a stock below 0 once income is booked
    std::array<int, orders> attackOrders{};
    std::array<int, purposes> spent{}; // money, wood and iron together, by the computer's countries
    std::array<int, 4> states{};       // country's turns in each
    OrderedMap<int, Row> rows;         // by state * 100 + row

    [[nodiscard]] int turns() const { return int(cities.size()); }
    template<class S> void fields(S& s)
    {
        s(player, winner, cities, stocks, conquests, peaces, fights, outlooks, attacks, hopeless);
        s(risings, wars, alliances, faults, attackOrders, spent, states, rows);
    }
};
