#pragma once
// The player's legions: those of a city, or all. In a city that has none he raises one. Its bag: "selectCity", and what follows when it has
// gone: "closeAction", then "callback"; neither belongs to anything that goes with it.
#include "battlemode/screens/legions/legion_cell.h"
#include "ui/ui_top_component.h"

class UI_BMLegionSelect : public View<UI_BMLegionSelect, View_Id::UI_BMLegionSelect, true> {
public:
    void initView(const uiParam& bag) override;
    void onDestroy() override;

    void FlushLegionList();
    void AddLegion(); // begins a draft; another one is dropped
    void ConfirmCreate();
    void RecoverLegion(LegionCell& cell);
    void AddTroop(LegionCell& cell, int place);
    void closePanel();

    int mCityId = -1; // none
    [[nodiscard]] bool isCreating() const;

private:
    void showCity();
    void showCountry();
    void bind(LegionCell& cell);
    void keyLeader(LegionCell& cell, int rank);
    void keyTroop(LegionCell& cell, int place);
    void refresh(const LegionCell& changed);
    void setHelp() const;

    std::vector<std::shared_ptr<Legion>> canUseLegions;
    Callback<> closeAction, closeCallBack;
    Child<Node> panel_{this, "Canvas/Panel"}, list_{panel_, "scroll_legions"}, content_{list_, "Viewport/Content"},
        empty_{panel_, "txt_empty"};
    Child<Button> thisCity_{panel_, "img_titleBg/btn_curcity"}, nationwide_{panel_, "img_titleBg/btn_nationwide"};
    Child<ui_topComponent> topComponent{panel_, "ui_topComponent"};
};
