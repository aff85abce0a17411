#pragma once
// The five abilities of a unit, as the charts show them: attack, defence, health, range and moves.
#include "foundation/constant_data.h"
#include "ui/my_ui_polygon.h"

struct UnitAbilities {
    // On the theme's radar.
    static void draw(const Node& radar, const std::array<float, 5>& values)
    {
        std::vector<float> shares;
        for (std::size_t i = 0; i < values.size(); ++i) {
            const auto least = float(ConstantData::PIECE_ABILITY_MIN[i]), most = float(ConstantData::PIECE_ABILITY_MAX[i]);
            shares.push_back((values[i] - least) / (most - least));
        }
        for (const char* part : {"img_polygon", "img_outline"}) radar.the<MyUIPolygon>(part).DrawPolygon(5, shares);
    }
};
