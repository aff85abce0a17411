#pragma once
// What is open of a campaign at a difficulty, and where its map shows it. Missions are counted as in their table: the main ones first,
// then the extra ones, each of which opens with the victory in a main one.
#include "data/missions.h"
#include "foundation/types.h"

namespace zem {

struct Campaign {
    CampType camp = CampType::type_France;
    int difficulty = 0;

    [[nodiscard]] static Campaign chosen(); // what the player has chosen
    // The mission whose first victory will still bring this general; none for others.
    [[nodiscard]] static const LevelData* bringing(int general);
    static void recall(); // chooses as he left it, unless that was in a game that is gone
    [[nodiscard]] const std::vector<LevelData>& levels() const;
    [[nodiscard]] const LevelData& level(int number) const { return levels().at(std::size_t(number)); }
    [[nodiscard]] int mainLevels() const;
    [[nodiscard]] int openLevel() const; // the newest main one that can be played; beyond the last when all are won
    [[nodiscard]] bool isExtra(int level) const;
    [[nodiscard]] bool reached(int level) const;           // has a mark on the map
    [[nodiscard]] bool playable(int level) const;          // the easier difficulties are won
    [[nodiscard]] int next() const;                        // the one to play now; -1 when all are won
    [[nodiscard]] int wanted() const;                      // then whatever else is open and not won at this difficulty
    [[nodiscard]] bool hasStar(int level, int goal) const; // at this difficulty
    [[nodiscard]] int stars(int level) const;

    // ---- the sheets of the map, eight main missions each
    [[nodiscard]] int sheetOf(int level) const;
    [[nodiscard]] int lastSheet() const; // that can be looked at
    [[nodiscard]] int sheet() const;     // looked at last
    void setSheet(int number) const;     // kept for the next time
};

}
