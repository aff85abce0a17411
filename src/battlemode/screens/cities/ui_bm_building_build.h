#pragma once
// What can be built in a city of the player's: a main building, or the one that it has and those that need it. Its bag: "cityId".
#include "battlemode/screens/cities/building_values.h"

class BuildingOffer : public Cell {
public:
    void show(int cityId, BuildType type);
    void celebrate(); // the builders have come
    Child<PayButton> pay{this, "btn_upgrade"};

private:
    Child<Image> picture_{this, "icon"};
    Child<Text> level_{this, "txt_lv"}, name_{this, "txt_name"}, text_{this, "txt_des"};
    Child<Node> use_{this, "resUpgrade"}, work_{this, "spine_upgrade"};
};

class UI_BMBuildingBuild : public View<UI_BMBuildingBuild, View_Id::UI_BMBuildingBuild> {
public:
    void initView(const uiParam& bag) override;
    void flushPanel();
    void upgradeConstruct(BuildingOffer& offer, BuildType type);
    void closePanel();
    int cityId = -1;
    bool isInAnim = false;

private:
    Child<Node> m_root{this, "Canvas/Panel/bg"};
    Child<BuildingOffer> economic{m_root, "economic"}, sawmill{m_root, "sawmill"}, steel{m_root, "steel"};
    Child<PriceQuestion> popPanel{m_root, "pop"};
    Child<Button> close_{m_root, "title/btn_close"}, tips_{m_root, "title/btn_tips"};
};
