#pragma once
// Missions that are being fought: each has a record among the player's files, and holds the troops and the general who fight in it.
#include "data/missions.h"
#include "foundation/types.h"

namespace zem {

struct MissionRecord {
    CountryType country = CountryType::type_France; // whom the player leads in it
    int number = 0;                                 // in the campaign of that country
    game_DiffcultMode difficulty = game_DiffcultMode_easy;

    [[nodiscard]] const LevelData* level() const; // none for a number that no campaign has
    [[nodiscard]] bool exists() const;
    void remove() const;                    // its troops and its general are free again, and the profile is saved
    [[nodiscard]] std::string name() const; // "France Easy Level 3", as its own screen counts
};

}
