#include "my_ui_polygon.h"

REGISTER_COMPONENT(MyUIPolygon)

void MyUIPolygon::fields(Fields& f)
{
    Widget::fields(f);
    f("fill", &MyUIPolygon::fill);
    f("thickness", &MyUIPolygon::thickness);
    f("sides", &MyUIPolygon::sides);
    f("rotation", &MyUIPolygon::rotation);
    f("values", &MyUIPolygon::VerticesDistance);
}

void MyUIPolygon::DrawPolygon(int _sides, std::vector<float> _VerticesDistance, float)
{
    sides = _sides;
    rotation = 90;
    VerticesDistance = std::move(_VerticesDistance);
    for (float& d : VerticesDistance) d = std::clamp(d, 0.f, 1.f);
    changed();
}

void MyUIPolygon::paint(Painter& painter, Area area) const
{
    if (sides < 3) return;
    const float size = std::min(area.w, area.h), width = std::clamp(thickness, 0.f, size / 2);
    std::vector<Painter::Corner> corners;
    std::vector<int> triangles;
    for (int i = 0; i < sides; ++i) {
        const float value = i < int(VerticesDistance.size()) ? VerticesDistance[std::size_t(i)] : 1;
        const float radius = node().pivot().x * size * value, angle = (float(i) * 360 / float(sides) + rotation) * 3.14159265f / 180;
        const Vec2 ray{-std::cos(angle), std::sin(angle)};
        corners.push_back({ray * radius, {}, color()});
        corners.push_back({ray * (fill ? 0 : std::max(0.f, radius - width)), {}, color()});
        const int outer = 2 * i, inner = outer + 1, nextOuter = 2 * ((i + 1) % sides), nextInner = nextOuter + 1;
        triangles.insert(triangles.end(), {outer, nextOuter, inner});
        if (!fill) triangles.insert(triangles.end(), {nextOuter, nextInner, inner});
    }
    painter.triangles(corners, triangles);
}
