#pragma once
// The theme's web <radar/> with its five corners: what somebody can do now and, with a line, how far he can still grow.
#include "data/generals.h"
#include "engine/scene/component.h"
#include "engine/scene/node.h"
#include "foundation/types.h"

#include <array>
#include <string>

struct AbilityChart {
    using Corners = std::array<float, 5>; // from 0, in the middle, to 1
    static constexpr int morale = 4;      // the last one

    // What so many stars of a general bring: the arms in percent of attack and defence, the last ability in points of morale.
    struct Gain {
        int number;
        const char* unit;
        [[nodiscard]] std::string text() const;
    };
    [[nodiscard]] static Gain gain(int ability, int stars);

    [[nodiscard]] static Corners of(const GeneralData& general, int level);
    [[nodiscard]] static Corners atTop(const GeneralData& general) { return of(general, general.m_maxjunxian - 1); }

    static void draw(const Node& radar, const Corners& now);
    static void draw(const Node& radar, const Corners& now, const Corners& atTop);
    // After a promotion the web grows to its new size, as long as it still shows the same one.
    static void grow(Component& owner, const Node& radar, const Corners& from, const Corners& to, const Corners& atTop);
};
