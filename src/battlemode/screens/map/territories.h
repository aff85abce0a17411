#pragma once
// Borders of countries. Where the lands of two cities touch they have the same corners, one way round in one and the other way in the
// other.
#include "engine/scene/values.h"
#include "foundation/types.h"

#include <functional>
#include <map>
#include <set>
#include <vector>

class Territories {
public:
    struct Land {
        std::vector<Vec2> outline, inner; // the same corners, some way into the land
        std::vector<int> beyond;          // from each corner to the next: the land on the other side, 0 for none
    };
    void add(int id, std::vector<Vec2> outline, std::vector<Vec2> inner);
    void join(); // when all are there
    [[nodiscard]] const Land& land(int id) const { return lands_.at(id); }
    [[nodiscard]] const std::map<int, Land>& lands() const { return lands_; }

    struct Edge {
        int land = 0, corner = 0; // where it begins
    };
    // The edges around all lands that belong to it, each ring by itself. What lies wholly inside gives a ring, too.
    [[nodiscard]] std::vector<std::vector<Edge>> rings(const std::function<bool(int land)>& belongs) const;

    // The lands of each owner, those that touch one another together.
    using Piece = std::set<int>;
    [[nodiscard]] std::vector<Piece> pieces(const std::function<int(int land)>& ownerOf) const;

private:
    std::map<int, Land> lands_;
};
