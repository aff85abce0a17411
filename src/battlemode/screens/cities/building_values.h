#pragma once
// What the buildings of a city are good for, and the question before the player pays for one.
#include "battlemode/cabinet.h"
#include "battlemode/screens/stock_price.h"

// One thing that a type of building brings at a level; level 0 brings nothing.
struct BuildingValue {
    const char* row; // in the layouts
    const char* unit;
    double (*at)(const MapBuildingConfig& type, int level);
};
[[nodiscard]] std::vector<BuildingValue> valuesOf(BuildType type);
[[nodiscard]] double reductionOf(const MapBuildingConfig& type, int level); // in percent

// "Build it for this price?"
class PriceQuestion : public Cell {
public:
    void onCreate() override;
    void ask(const Stocks& price, Callback<> ok);

private:
    void answer(bool yes);
    Callback<> ok_;
    Child<Node> letter_{this, "bg"}, prices_{letter_, "res"};
    Child<Button> yes_{letter_, "btnParent/btnOk"}, no_{letter_, "btnParent/btnCancel"};
};

bool buildHere(int cityId, BuildType type); // its next level; the player is told when it can't be
void tellWhyNot(Cabinet::Answer answer);

constexpr float buildersTime = 2;
void letBuildersWork(Node& place); // is shown for so long
