#pragma once
// A line whose picture runs along it.
#include "engine/scene/engine.h"
#include "foundation/types.h"

class LineEffect : public Component {
public:
    static LineEffect& createLineEffectByPrefab(const std::string& path, Node& parent, Vec2 start, Vec2 end);
    void onFrame() override;
    void resetDirection(Vec2 start, Vec2 end);
    void show() { node().setShown(true); }
    void dismiss() { node().setShown(false); }
    void destory() { destroy(node()); }
    bool mShowMove = true;

private:
    static constexpr float speed = .5f; // repeats of the picture a second
};
