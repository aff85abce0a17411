#include "board/screens/fills_view.h"

REGISTER_COMPONENT(FillsView)

void FillsView::fields(engine::Fields& f) { f("edge", &FillsView::edge); }

void FillsView::onFrame()
{
    const auto* camera = node().getAbove<engine::Camera>();
    if (!camera) return;
    const engine::Area view = camera->view();
    const float scale = std::max(view.w / 9.6f, view.h / 5.4f), y = edge * 2.7f * scale;
    if (node().scale().x == scale && node().localPosition().y == y) return;
    node().setScale(scale);
    node().setLocalPosition({0, y, node().localPosition().z});
}
