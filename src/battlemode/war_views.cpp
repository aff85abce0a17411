#include "battlemode/war_views.h"

WarView::~WarView() { WarViews::all().remove(*this); }

WarViews& WarViews::all()
{
    static WarViews& views = *new WarViews; // outlives every view
    return views;
}

void WarViews::add(WarView& view)
{
    if (!has(&view)) views_.push_back(&view);
}
