#include "ui/slides_aside.h"

REGISTER_COMPONENT(SlidesAside)

void SlidesAside::fields(engine::Fields& f) { f("by", &SlidesAside::by_); }
void SlidesAside::onCreate() { home_ = node().anchoredPosition(); }

engine::Tween SlidesAside::go(bool aside, double seconds)
{
    aside_ = aside;
    return moveAnchoredTo(node(), aside ? home_ + by_ : home_, seconds);
}
