#pragma once
// What the map tells of a city where no legion's piece stands: who guards it then, or, when the player wants to see that, its walls, its
// trades or its people.
#include "battlemode/city_data.h"
#include "battlemode/game_controller.h"
#include "engine/scene/engine.h"
#include "ui/child.h"

class CityDescription : public Component, public HasChildren {
public:
    void fill(const CityData& city, LegionShowState what);
    void show(bool near);

private:
    void fillWalls(const CityData& city);
    void fillCenter(const CityData& city);
    void fillPeople(const CityData& city);
    void fillGarrison(const CityData& city);
    Child<Node> garrison_{this, "Garrison"};
    Child<Node> military_{this, "Military"}, militaryFar_{this, "MilitaryFar"}, resource_{this, "Resource"},
        resourceFar_{this, "ResourceFar"}, population_{this, "Population"}, populationFar_{this, "PopulationFar"};
    LegionShowState what_ = LegionShowState::Amy;
    bool tells_ = false; // there is something to tell
};
