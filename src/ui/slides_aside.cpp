#include "ui/slides_aside.h"

REGISTER_COMPONENT(SlidesAside)

void SlidesAside::fields(engine::Fields& f) { f("by", &SlidesAside::by_); }
void SlidesAside::onCreate() { home_ = node().anchoredPosition(); }

engine::Tween SlidesAside::go(bool aside, double seconds)
{
    aside_ = aside;
    const engine::Vec2 to = aside ? home_ + by_ : home_;
    if (seconds == 0) node().setAnchoredPosition(to); // or it would be seen at its old place for one more frame
    return moveAnchoredTo(node(), to, seconds);
}
