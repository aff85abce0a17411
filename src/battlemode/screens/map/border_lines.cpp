#include "battlemode/screens/map/border_lines.h"

#include <algorithm>
#include <numbers>

namespace {
constexpr float nothing = .00001f; // no length, for who asks for a direction
Vec2 wayOf(Vec2 direction) { return direction.length() > nothing ? direction / direction.length() : Vec2{}; }
}

// ---------------------------------------------------------------- parallels
Vec2 BornParalletLine::getVerticalDir(Vec2 direction) { return direction.x == 0 ? Vec2{1, 0} : Vec2{-direction.y / direction.x, 1}; }

Vec2 BornParalletLine::getPointFormDirGrow(Vec2 start, Vec2 direction, float distance) { return start + wayOf(direction) * distance; }

Vec2 BornParalletLine::GetIntersection(Vec2 a1, Vec2 a2, Vec2 b1, Vec2 b2)
{
    if ((a1.x == a2.x && b1.x == b2.x) || (a1.y == a2.y && b1.y == b2.y)) return {};
    const float kA = (a2.y - a1.y) / (a2.x - a1.x), kB = (b2.y - b1.y) / (b2.x - b1.x), cB = b1.y - b1.x * kB;
    if (a1.x == a2.x) return {a1.x, a1.x * kB + cB};
    if (b1.x == b2.x) return {b1.x, a1.y - a1.x * kA + b1.x * kA};
    const float x = (a1.y - a1.x * kA - cB) / (kB - kA);
    return {x, cB + kB * x};
}

Vec2 BornParalletLine::getNewPolygonParalletPoint(Vec2 a, Vec2 b, Vec2 c, float distance)
{
    const auto rightOf = [](Vec2 edge) {
        const Vec2 across = getVerticalDir(edge);
        return isBVectorRightSideWithA(edge, across) ? across : across * -1;
    };
    const Vec2 before = b - a, after = c - b, one = wayOf(before), two = wayOf(after);
    if (std::abs(one.x * two.y - one.y * two.x) < .001f) return getPointFormDirGrow(b, rightOf(one == Vec2() ? after : before), distance);
    const Vec2 p = getPointFormDirGrow((a + b) / 2, rightOf(before), distance),
               q = getPointFormDirGrow((b + c) / 2, rightOf(after), distance);
    return GetIntersection(p, getPointFormDirGrow(p, before, distance), q, getPointFormDirGrow(q, after, distance));
}

LinePoints BornParalletLine::getNewPolygonBoundaryLine(const LinePoints& outline, float distance)
{
    const std::size_t n = outline.size();
    LinePoints line;
    for (std::size_t i = 1; n > 2 && i <= n; ++i) {
        const Vec3 here = outline[i % n];
        line.emplace_back(getNewPolygonParalletPoint(outline[i - 1].xy(), here.xy(), outline[(i + 1) % n].xy(), distance), here.z);
    }
    return line;
}

// ---------------------------------------------------------------- points
void DrawLineTool::removeMinCapPoint(LinePoints& points, float leastGap)
{
    for (std::size_t i = points.size(); i-- > 1;)
        if ((points[i].xy() - points[i - 1].xy()).length() < leastGap) points.erase(points.begin() + std::ptrdiff_t(i));
}

void DrawLineTool::exceptSharpAngle(LinePoints& points, float leastAngle)
{
    for (std::size_t i = points.size(); i-- > 2;) {
        const Vec2 corner = points[i - 1].xy(), one = wayOf(points[i].xy() - corner), two = wayOf(points[i - 2].xy() - corner);
        const bool there = one != Vec2() && two != Vec2();
        const float angle = there ? std::acos(std::clamp(one.x * two.x + one.y * two.y, -1.f, 1.f)) * 180 / std::numbers::pi_v<float> : 0;
        if (angle < leastAngle) points.erase(points.begin() + std::ptrdiff_t(i) - 1);
    }
}

LinePoints DrawLineTool::addMaxCapPoint(const LinePoints& points, float gap)
{
    LinePoints line;
    for (std::size_t i = 0; i < points.size(); ++i) insetPoint(line, points[i], points[(i + 1) % points.size()], gap);
    return line;
}

void DrawLineTool::insetPoint(LinePoints& line, Vec3 a, Vec3 b, float gap)
{
    const float length = (b.xy() - a.xy()).length();
    const int more = length > 3 * gap ? 2 : length > 2 * gap ? 1 : 0;
    for (int i = 0; i <= more; ++i) line.push_back(a + (b + a * -1) * (float(i) / float(more + 1)));
}

Node& DrawLineTool::drawOneCloseLine(Node& parent, const std::string& picture, const LinePoints& points, float width,
                                     const std::string& layer, int order, Color color)
{
    Line& line = Node::make("iconBoardLine", &parent).add<Line>();
    std::vector<Vec2> flat;
    for (const Vec3 p : points) flat.push_back(p.xy());
    line.picture = picture;
    line.setPoints(std::move(flat));
    line.setClosed(true);
    line.setWidth(width);
    line.setLayer(layer);
    line.setOrder(order);
    line.setColor(color);
    return line.node();
}
