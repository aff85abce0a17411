#pragma once
// Stars side by side, the first ones lit.
#include "engine/stage/widget.h"
#include "foundation/types.h"

class StarRow : public Widget {
public:
    static void fields(Fields& f);
    void paint(Painter& painter, Area area) const override;
    void show(int stars, int count);
    void show(int stars) { show(stars, count_); }

private:
    int count_ = 5, stars_ = 0;
    std::string picture_ = "UI/theme/star"; // and with "_off" behind
    float pitch_ = 22;                      // from one star to the next
};
