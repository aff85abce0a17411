#include "battlemode/screens/map/border_lines.h"
#include "battlemode/screens/map/territories.h"

#include <gtest/gtest.h>

namespace {
LinePoints lineOf(std::initializer_list<Vec2> points) { return {points.begin(), points.end()}; }

// Nine square lands, 1 to 9 from the lower left.
Territories nineLands()
{
    Territories lands;
    for (int i = 0; i < 9; ++i) {
        const Vec2 at{float(i % 3), float(i / 3)};
        const std::vector<Vec2> outline{at, at + Vec2{1, 0}, at + Vec2{1, 1}, at + Vec2{0, 1}};
        lands.add(i + 1, outline, outline);
    }
    lands.join();
    return lands;
}
}

TEST(Territory, HasARingAroundIt)
{
    const Territories lands = nineLands();
    struct Case {
        std::set<int> own;
        std::vector<std::size_t> edges; // of each ring
    };
    for (const Case& c : {Case{{5}, {4}}, Case{{1, 2}, {6}}, Case{{1, 2, 3, 4, 6, 7, 8, 9}, {12, 4}}, Case{{1, 9}, {4, 4}},
                          Case{{1, 5}, {4, 4}}, // they only meet at a corner
                          Case{{1, 2, 3, 4, 5, 6, 7, 8, 9}, {12}}}) {
        std::vector<std::size_t> edges;
        for (const auto& ring : lands.rings([&](int land) { return c.own.contains(land); })) edges.push_back(ring.size());
        EXPECT_EQ(edges, c.edges);
    }
}

TEST(Territory, IsMadeOfWhatTouches)
{
    constexpr int owners[] = {0, 1, 1, 2, 2, 1, 2, 2, 2, 1};
    EXPECT_EQ(nineLands().pieces([&](int land) { return owners[land]; }),
              (std::vector<Territories::Piece>{{1, 2, 5}, {3, 6}, {4, 7, 8}, {9}}));
}

TEST(BorderLine, RunsParallelToAnOutline)
{
    const auto square = lineOf({{0, 0}, {10, 0}, {10, 10}, {0, 10}}), back = lineOf({{0, 0}, {0, 10}, {10, 10}, {10, 0}});
    EXPECT_EQ(BornParalletLine::getNewPolygonBoundaryLine(square, 1), lineOf({{11, -1}, {11, 11}, {-1, 11}, {-1, -1}}));
    EXPECT_EQ(BornParalletLine::getNewPolygonBoundaryLine(back, 1), lineOf({{1, 9}, {9, 9}, {9, 1}, {1, 1}}));
    EXPECT_TRUE(BornParalletLine::getNewPolygonBoundaryLine(lineOf({{0, 0}, {1, 0}}), 1).empty());
    for (const Vec2 way : {Vec2{1, 0}, Vec2{0, -1}, Vec2{3, 4}}) { // a corner that is none moves aside
        const Vec2 to = BornParalletLine::getNewPolygonParalletPoint(way * -1, {}, way * 2, 2), right{way.y, -way.x};
        EXPECT_LT((to - right / right.length() * 2).length(), .001f);
    }
}

TEST(BorderLine, HasNeitherTooManyPointsNorTooFew)
{
    auto near = lineOf({{0, 0}, {.05f, 0}, {.25f, 0}, {.3f, 0}});
    DrawLineTool::removeMinCapPoint(near, .1f);
    EXPECT_EQ(near, lineOf({{0, 0}, {.25f, 0}}));
    auto spike = lineOf({{0, 0}, {1, 0}, {2, 0}, {1.1f, .3f}, {1, 3}});
    DrawLineTool::exceptSharpAngle(spike, 45);
    EXPECT_EQ(spike, lineOf({{0, 0}, {1, 0}, {1.1f, .3f}, {1, 3}}));
    for (const auto& [length, points] : {std::pair{.2f, 3}, {.12f, 2}, {.1f, 1}}) {
        LinePoints line;
        DrawLineTool::insetPoint(line, Vec2{}, Vec2{length, 0}, .05f);
        EXPECT_EQ(line.size(), std::size_t(points)) << length;
    }
    EXPECT_EQ(DrawLineTool::addMaxCapPoint(lineOf({{1, 2}}), .05f), lineOf({{1, 2}}));
}
