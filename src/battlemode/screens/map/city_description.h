#pragma once
// What the map tells of a city in place of its legions: its walls, its trades or its people.
#include "battlemode/city_data.h"
#include "battlemode/game_controller.h"
#include "engine/scene/engine.h"
#include "ui/child.h"

class CityDescription : public Component, public HasChildren {
public:
    void fill(const CityData& city);
    void show(LegionShowState what, bool near);

private:
    void fillCenter(int city);
    Child<Node> military_{this, "Military"}, militaryFar_{this, "MilitaryFar"}, resource_{this, "Resource"},
        resourceFar_{this, "ResourceFar"}, population_{this, "Population"}, populationFar_{this, "PopulationFar"};
    bool hasCenter_ = false;
};
