#pragma once
// The painted roads and sea lanes between neighbouring cities.
#include "engine/scene/values.h"
#include "foundation/types.h"

#include <functional>
#include <map>
#include <vector>

struct Road {
    std::vector<Vec2> points;
    float length = 0;
    float begin = 0, end = 1; // shares of it between which an arrow covers neither city nor legion
    std::vector<bool> water;  // of its parts of equal length: which lead over the sea
    [[nodiscard]] bool atSea(float share) const { return water[std::min(std::size_t(share * float(water.size())), water.size() - 1)]; }
    [[nodiscard]] Vec2 at(float share) const;
    [[nodiscard]] Vec2 direction(float share) const; // of who goes along there, of length 1
};

class Roads {
public:
    void read(); // those of the map
    // Where none is painted: straight from the one place to the other.
    [[nodiscard]] Road between(int from, int to, const std::function<bool(Vec2)>& isSea);
    void place(int city, Vec2 at) { places_[city] = at; }

private:
    [[nodiscard]] std::vector<Vec2> pointsOf(int from, int to) const;
    std::map<std::pair<int, int>, std::vector<Vec2>> painted_;
    std::map<std::pair<int, int>, Road> known_;
    std::map<int, Vec2> places_;
};
