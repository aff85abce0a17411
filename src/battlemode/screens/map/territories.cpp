#include "territories.h"

#include <cmath>

namespace {
using Point = std::pair<long, long>;
Point keyOf(Vec2 p) { return {std::lround(p.x * 1000), std::lround(p.y * 1000)}; }
}

void Territories::add(int id, std::vector<Vec2> outline, std::vector<Vec2> inner)
{
    lands_[id] = {std::move(outline), std::move(inner), {}};
}

void Territories::join()
{
    std::map<std::pair<Point, Point>, int> sides;
    const auto each = [&](auto f) {
        for (auto& [id, land] : lands_)
            for (std::size_t i = 0; i < land.outline.size(); ++i)
                f(id, land, keyOf(land.outline[i]), keyOf(land.outline[(i + 1) % land.outline.size()]));
    };
    each([&](int id, Land&, Point a, Point b) { sides[{a, b}] = id; });
    each([&](int, Land& land, Point a, Point b) {
        const auto other = sides.find({b, a});
        land.beyond.push_back(other == sides.end() ? 0 : other->second);
    });
}

std::vector<std::vector<Territories::Edge>> Territories::rings(const std::function<bool(int)>& belongs) const
{
    std::multimap<Point, Edge> open;
    for (const auto& [id, land] : lands_)
        if (belongs(id))
            for (int i = 0; i < int(land.outline.size()); ++i)
                if (const int other = land.beyond[std::size_t(i)]; other == 0 || !belongs(other))
                    open.emplace(keyOf(land.outline[std::size_t(i)]), Edge{id, i});
    std::vector<std::vector<Edge>> rings;
    while (!open.empty()) {
        auto& ring = rings.emplace_back();
        for (auto next = open.begin(); next != open.end();) {
            const Edge edge = next->second;
            open.erase(next);
            ring.push_back(edge);
            const auto& outline = lands_.at(edge.land).outline;
            const auto [first, last] = open.equal_range(keyOf(outline[std::size_t(edge.corner + 1) % outline.size()]));
            next = first == last ? open.end() : first;
            for (auto e = first; e != last; ++e)
                if (e->second.land == edge.land) next = e; // where two rings touch, each stays with its land
        }
    }
    return rings;
}

std::vector<Territories::Piece> Territories::pieces(const std::function<int(int)>& ownerOf) const
{
    std::vector<Piece> pieces;
    std::set<int> known;
    for (const auto& [id, land] : lands_) {
        if (!known.insert(id).second) continue;
        Piece piece;
        for (std::vector<int> open{id}; !open.empty();) {
            const int next = open.back();
            open.pop_back();
            piece.insert(next);
            for (const int other : lands_.at(next).beyond)
                if (other != 0 && ownerOf(other) == ownerOf(id) && known.insert(other).second) open.push_back(other);
        }
        pieces.push_back(std::move(piece));
    }
    return pieces;
}
