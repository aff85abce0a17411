#include "battlemode/screens/map/line_effect.h"

REGISTER_COMPONENT(LineEffect)

LineEffect& LineEffect::createLineEffectByPrefab(const std::string& path, Node& parent, Vec2 start, Vec2 end)
{
    auto& line = makeFrom(path, &parent).the<LineEffect>();
    line.resetDirection(start, end);
    return line;
}

void LineEffect::resetDirection(Vec2 start, Vec2 end) { node().the<Line>().setPoints({start, end}); }

void LineEffect::onFrame()
{
    if (mShowMove) node().the<Line>().setShift(float(gameTime()) * speed);
}
