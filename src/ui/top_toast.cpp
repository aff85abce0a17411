#include "top_toast.h"

#include "engine/scene/template.h"
#include "engine/scene/tween.h"
#include "engine/scene/world.h"

REGISTER_COMPONENT(TopToast)

void TopToast::add(std::string text)
{
    if (!s_InstanceExists()) makeFrom("Prefabs/uiPrefab/ui_topToast");
    s_instance->toastQue.push({std::move(text)});
}

void TopToast::onStart() { surviveScenes(node()); }

void TopToast::onFrame()
{
    if (toastQue.empty() || !animComplete) return;
    animComplete = false;
    run(show(std::move(toastQue.front())));
    toastQue.pop();
}

Steps TopToast::show(TopToastItem item)
{
    item_->setShown(true);
    item_->setScale(1);
    text_->setText(item.m_des);
    co_await moveAnchoredTo(*item_, {0, -66}, .5); // from the window's edge, which may move meanwhile
    co_await seconds(2);
    co_await moveAnchoredTo(*item_, {}, .5);
    animComplete = true;
}
