#include "battlemode/screens/map/march_arrow.h"

#include "battlemode/screens/map/country_colors.h"
#include "engine/scene/drawable.h"

#include <array>

namespace {
// It grows wider towards its head; `more` on all sides.
void drawArrow(Node& parent, const Road& road, float scale, float more, Vec2 by, Color color, int order)
{
    constexpr int parts = 24;
    const float wide = .085f * scale, neck = road.end - std::min(.3f * scale / road.length, (road.end - road.begin) * .6f);
    std::vector<Mesh::Corner> corners;
    std::vector<int> triangles;
    const auto add = [&](Vec2 p) { corners.push_back({p + by, {}, {}}); };
    Vec2 ahead;
    for (int i = 0; i <= parts; ++i) {
        const float t = mix(road.begin, neck, float(i) / parts);
        ahead = road.direction(t);
        const Vec2 side = Vec2{-ahead.y, ahead.x} * (wide * (.35f + .5f * float(i) / parts) + more),
                   here = road.at(t) - ahead * (i == 0 ? more : 0);
        add(here + side);
        add(here - side);
        const int n = int(corners.size());
        if (i > 0) triangles.insert(triangles.end(), {n - 4, n - 3, n - 2, n - 3, n - 1, n - 2});
    }
    const Vec2 foot = road.at(neck) - ahead * more, side = Vec2{-ahead.y, ahead.x} * ((wide + more) * 1.9f);
    const int n = int(corners.size());
    add(foot + side);
    add(road.at(road.end) + ahead * (more * 2.2f));
    add(foot - side);
    triangles.insert(triangles.end(), {n, n + 1, n + 2});
    Mesh& mesh = Node::make("part", &parent).add<Mesh>();
    mesh.setLayer("battlemode_moveline");
    mesh.setOrder(order);
    mesh.setColor(color);
    mesh.set(std::move(corners), std::move(triangles));
}
}

Node& makeMarchArrow(Node& parent, const Road& road, float pieceScale, March march)
{
    constexpr std::array colors{Color{.18f, .33f, .6f}, Color{.63f, .13f, .2f}, Color{.82f, .53f, .1f}};
    Node& all = Node::make("arrow", &parent);
    drawArrow(all, road, pieceScale, .02f, {.02f, -.035f}, {.13f, .08f, .05f, .35f}, 0);
    drawArrow(all, road, pieceScale, .02f, {}, CountryColors::cream, 1);
    drawArrow(all, road, pieceScale, 0, {}, colors[std::size_t(march)], 2);
    return all;
}
