#include "battlemode/screens/map/roads.h"

#include "engine/scene/parse.h"
#include "engine/scene/resources.h"

#include <algorithm>

void Roads::read()
{
    for (const std::string& line : split(Resources::text("BattleMode/europe_ways"), '\n')) {
        const auto parts = words(line);
        int from = 0, to = 0;
        if (parts.size() < 4 || !parse(parts[0], from) || !parse(parts[1], to)) continue;
        auto& points = painted_[{from, to}];
        points.resize(parts.size() - 2);
        for (std::size_t i = 2; i < parts.size(); ++i) parse(parts[i], points[i - 2]);
    }
}

std::vector<Vec2> Roads::pointsOf(int from, int to) const
{
    if (const auto there = painted_.find({from, to}); there != painted_.end()) return there->second;
    if (const auto back = painted_.find({to, from}); back != painted_.end()) return {back->second.rbegin(), back->second.rend()};
    return {places_.at(from), places_.at(to)};
}

Road Roads::between(int from, int to, const std::function<bool(Vec2)>& isSea)
{
    constexpr int parts = 30;
    Road& road = known_[{from, to}];
    if (!road.points.empty()) return road;
    road.points = pointsOf(from, to);
    for (std::size_t i = 1; i < road.points.size(); ++i) road.length += (road.points[i] - road.points[i - 1]).length();
    for (int i = 0; i < parts; ++i) road.water.push_back(isSea(road.at((float(i) + .5f) / parts)));
    return road;
}

Vec2 Road::at(float share) const
{
    float left = share * length;
    for (std::size_t i = 1; i < points.size(); ++i) {
        const float step = (points[i] - points[i - 1]).length();
        if (left <= step && step > 0) return mix(points[i - 1], points[i], std::max(0.f, left) / step);
        left -= step;
    }
    return points.back();
}

Vec2 Road::direction(float share) const
{
    constexpr float around = .12f;
    const Vec2 way = at(std::min(1.f, share + around)) - at(std::max(0.f, share - around));
    return way / std::max(.001f, way.length());
}
