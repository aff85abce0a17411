#include "ui_mask_panel.h"

#include "engine/scene/template.h"
#include "engine/scene/world.h"

REGISTER_COMPONENT(ui_maskPanel)

void ui_maskPanel::showView(const uiParam& param)
{
    auto& panel = makeFrom("Prefabs/uiPrefab/ui_maskPanel").the<ui_maskPanel>();
    panel.blackEvent.add(param.getValue("blackEvent", Callback<>()));
    keepPicture();
}

void ui_maskPanel::onStart()
{
    BaseUI::onStart();
    black_->setColor({0, 0, 0, 0});
    run(fade());
}

Steps ui_maskPanel::fade()
{
    co_await fadeTo(*black_, 1, .5);
    blackEvent();
    node().toFront();
    const Tween clearing = fadeTo(*black_, 0, .5);
    while (black_->color().a > .5f) co_await nextFrame();
    black_->setCatches(false); // the new view is seen, so it answers
    co_await clearing;
    destroy(node());
}
