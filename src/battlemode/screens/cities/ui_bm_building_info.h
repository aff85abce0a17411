#pragma once
// A building of the player's: what it does now and at the next level. It is raised here, or pulled down. Its bag: "cityId", "type".
#include "battlemode/screens/cities/building_values.h"

class UI_BMBuildingInfo : public View<UI_BMBuildingInfo, View_Id::UI_BMBuildingInfo> {
public:
    void initView(const uiParam& bag) override;
    void flushCity();
    void flushBuilding();
    void upgradeBuilding();
    void removeBuilding();
    int mCityid = -1;
    BuildType mCurType = BuildType::type_none;
    bool isInAnim = false;

private:
    Child<Node> mRoot{this, "Canvas/Panel/bg"}, left_{mRoot, "left"}, right_{mRoot, "right"}, use_{right_, "resUpgrade"},
        work_{left_, "spine_upgrade"}, mRemoveTips{mRoot, "removeTip"};
    Child<PriceQuestion> popPanel{mRoot, "pop"};
    Child<PayButton> upgradeBtn{right_, "btns/btn_upgrade"};
    Child<Button> close_{mRoot, "title/btn_close"}, removeBtn{right_, "btns/btn_remove"}, remove_{mRemoveTips, "btnParent/btnOk"},
        keep_{mRemoveTips, "btnParent/btnCancel"};
    Child<Text> title_{mRoot, "title/ribbon/Text"}, level_{left_, "txt_lv"}, city_{left_, "name"}, introduction_{right_, "txt_introduce"},
        text_{right_, "txt_des"};
    Child<Image> painting_{left_, "painting"}, cityPicture_{left_, "icon"};
};
