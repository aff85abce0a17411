#pragma once
// A part of a screen that slides in from above, over a board or map that darkens, and out again. What slides is its child "bg".
#include "ui/base_ui.h"
#include "ui/child.h"

class SlidingPanel : public Component, public HasChildren {
public:
    void open();
    void close(Callback<> gone = {}); // from now on it answers nothing
    [[nodiscard]] bool isOpen() const { return open_; }

protected:
    [[nodiscard]] BaseUI& screen() const { return *node().getAbove<BaseUI>(); }
    Child<Node> m_bg{this, "bg"};

private:
    [[nodiscard]] float above() const;
    bool open_ = false;
};
