#include "fairy_base_ui.h"

REGISTER_COMPONENT(Transition)

void Transition::fields(Fields& f)
{
    f("name", &Transition::name_);
    f("in", &Transition::in_);
    f("move", &Transition::move_);
    f("scale", &Transition::scale_);
    f("time", &Transition::time_);
    f("ease", &Transition::ease_);
}

Tween Transition::play()
{
    const Vec2 here = node().localPosition().xy(), there = here + move_;
    if (in_) {
        node().setLocalPosition(there);
        node().setScale(scale_);
    }
    moveLocalTo(node(), in_ ? here : there, time_).ease(ease_);
    return scaleTo(node(), in_ ? 1 : scale_, time_).ease(ease_);
}

Transition* FairyBaseUI::transition(std::string_view name) const
{
    if (!mMainView) return nullptr;
    for (const auto& c : mMainView->components())
        if (auto* t = dynamic_cast<Transition*>(c.get()); t && t->name() == name) return t;
    return nullptr;
}

void FairyBaseUI::onStart()
{
    BaseUI::onStart();
    if (auto* open = transition("open")) open->play();
    setFullScreen();
}

void FairyBaseUI::showExitAnimation(Callback<> exitTweenCallback)
{
    if (auto* close = transition("close"))
        close->play().then(std::move(exitTweenCallback));
    else
        exitTweenCallback();
}

void FairyBaseUI::setFullScreen()
{
    Node* cover = mMainView ? mMainView->find("full_bg") : nullptr;
    if (!cover) return;
    const Vec2 screen = Screen::reference();
    cover->setSize(screen * std::max(540 / screen.y, 960 / screen.x) + Vec2{2, 2});
    cover->setAnchoredPosition({0, 0});
}
