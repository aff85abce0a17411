#include "ui/sliding_panel.h"

// Where nothing of it is seen.
float SlidingPanel::above() const { return std::max(500.f, (Screen::reference().y + m_bg->size().y) / 2); }

void SlidingPanel::open()
{
    node().setShown(true);
    if (!std::exchange(open_, true)) m_bg->setAnchoredPosition({0, above()});
    screen().slideIn(*m_bg, {}, .5, Ease::OutBack);
    fadeTo(node(), 1, .3);
}

void SlidingPanel::close(Callback<> gone)
{
    open_ = false;
    fadeTo(node(), 0, .3);
    screen().slideOut(*m_bg, {0, above()}, .3).then(*this, [this, gone] {
        if (open_) return; // it was opened again meanwhile
        node().setShown(false);
        gone();
    });
}
