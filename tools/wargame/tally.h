#pragma once
// What many battles have come to.
#include "engine/scene/bytes.h"

#include <array>
#include <map>
#include <string>

struct Tally {
    struct Placed { // a unit that the level places, and the computer plays
        std::string name;
        int steps = 0, idle = 0, astray = 0; // astray: back to where it came from, without a blow
    };
    struct Post {                 // a place that decides, while the enemy holds it
        int rounds = 0, bare = 0; // bare: nobody stands in it or beside it
    };

    int battles = 0, won = 0;
    int late = 0, beaten = 0, endless = 0; // how the others ended: by the clock, by a loss, not at all. Who has only half of the enemy's
                                           // units when his time is up has lost in any case
    int rounds = 0, limit = 0;             // of the victories together; of the level
    int hopeless = 0;                      // last rounds of lost battles in which he was outnumbered four to one, together
    int own = 0, fallen = 0, enemies = 0, killed = 0;
    std::array<int, 3> stars{};
    std::array<int, 4> ends{};   // victories of equal armies: as the player's from the left and from the right, then as the other one
    std::map<int, Placed> units; // by guid
    std::map<int, Post> posts;   // by tile

    void add(const Tally& other);
    void write(engine::ByteWriter& out) const;
    void read(engine::ByteReader& in);

private:
    template<class Self> static auto numbers(Self& t)
    {
        return std::array{&t.battles,  &t.won,     &t.late,     &t.beaten,  &t.endless, &t.rounds,   &t.limit,
                          &t.own,      &t.fallen,  &t.hopeless, &t.enemies, &t.killed,  &t.stars[0], &t.stars[1],
                          &t.stars[2], &t.ends[0], &t.ends[1],  &t.ends[2], &t.ends[3]};
    }
};
