#include "battlemode/war_views.h"

WarView::~WarView()
{
    if (toldBy_) toldBy_->remove(*this);
}

WarViews::~WarViews()
{
    for (WarView* view : views_) view->toldBy_ = nullptr;
}

void WarViews::add(WarView& view)
{
    if (view.toldBy_ == this) return;
    if (view.toldBy_) view.toldBy_->remove(view);
    view.toldBy_ = this;
    views_.push_back(&view);
}
