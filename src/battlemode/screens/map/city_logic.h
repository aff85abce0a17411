#pragma once
// A city on the map, on the object of its land: its sign, its name, what it yields, and where legions stand beside it.
#include "battlemode/city_data.h"
#include "engine/scene/engine.h"
#include "ui/child.h"

class BigMapController;

class CityLogic : public Component, public HasChildren {
public:
    static void fields(Fields& f);
    int mCityId = -1, mCountryId = -1; // the owner as he is seen
    bool heldBack = false;             // it still looks as before, whatever its record says

    void setCityData(std::shared_ptr<CityData> city);
    [[nodiscard]] const std::shared_ptr<CityData>& getCityData() const { return mCityData; }
    [[nodiscard]] Vec2 BuildingPos() const { return node().position().xy(); }
    [[nodiscard]] Vec2 legionPos() const { return legionPos(pieces_); }
    [[nodiscard]] Vec2 legionPos(float pieceScale) const; // of the first legion; it stands farther off when it is larger
    [[nodiscard]] Vec2 garrisonPos() const;               // at its walls, on the same side
    [[nodiscard]] bool isCityConnect(const CityLogic& other) const { return mCityData && mCityData->isCityConnect(other.mCityId); }

    void flush(); // everything anew from its record
    void flushInRuningMode() { flush(); }
    void setClickAble(bool clickAble); // another country's lies in the shade while the player chooses one
    [[nodiscard]] bool ClickAble() const { return mClickAble; }
    void setChildVisiable(bool visible); // names, signs and legions
    [[nodiscard]] bool ChildVisiable() const { return mChildVisiable; }
    void zoomed(float signs, float pieces, float buildings); // sizes of signs and of pieces; how much of the main building's sign is seen

    [[nodiscard]] bool canLegionMoveTohere(const Legion& legion) const;

private:
    void flushBuilding();
    void flushResource();
    Child<Node> town_{this, "city"}, slot_{this, "legion1"};
    Child<Sprite> sign_{town_, "sign"}, mBuilding{town_, "building"};
    Child<WorldText> mTexName{town_, "name"};
    Child<Node> resourceMap{town_, "CityResource"};
    std::shared_ptr<CityData> mCityData;
    Handle<Sprite> shade_;
    float pieces_ = 1;
    bool isNear_ = true, mClickAble = true, mChildVisiable = true;
};
