#pragma once
// Lines along borders: a parallel to a closed outline, fewer or more points, the line itself. Distances and angles are those of the map;
// the depth of a point goes with it.
#include "engine/scene/drawable.h"
#include "foundation/types.h"

using LinePoints = std::vector<Vec3>;

struct BornParalletLine {
    // So far to the right of who walks along the outline. It begins with the second corner; empty for fewer than three.
    [[nodiscard]] static LinePoints getNewPolygonBoundaryLine(const LinePoints& outline, float distance);
    // Where b comes to lie between the edges from a and to c. On a straight way it moves along their normal.
    [[nodiscard]] static Vec2 getNewPolygonParalletPoint(Vec2 a, Vec2 b, Vec2 c, float distance);
    [[nodiscard]] static Vec2 getPointFormDirGrow(Vec2 start, Vec2 direction, float distance);
    [[nodiscard]] static Vec2 GetIntersection(Vec2 a1, Vec2 a2, Vec2 b1, Vec2 b2); // of two lines through these points
    [[nodiscard]] static Vec2 getVerticalDir(Vec2 direction);
    [[nodiscard]] static bool isBVectorRightSideWithA(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x < 0; }
};

struct DrawLineTool {
    static void removeMinCapPoint(LinePoints& points, float leastGap);  // the first point stays
    static void exceptSharpAngle(LinePoints& points, float leastAngle); // degrees; both ends stay
    // Long edges of a closed line get one or two more points.
    [[nodiscard]] static LinePoints addMaxCapPoint(const LinePoints& points, float gap);
    static void insetPoint(LinePoints& line, Vec3 a, Vec3 b, float gap);
    static Node& drawOneCloseLine(Node& parent, const std::string& picture, const LinePoints& points, float width, const std::string& layer,
                                  int order, Color color);
};
