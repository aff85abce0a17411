#pragma once
// The reforms of the player's country: five trees in which one step opens the next. Cells and ways between them follow their table.
#include "battlemode/screens/stock_price.h"
#include "engine/stage/animation_widget.h"
#include "ui/ui_top_component.h"

class ReformCell : public Cell {
public:
    enum class Look { made, open, closed }; // the country has it, can have it, needs others first
    void show(const TechReformData& reform, Look look);
    void choose(bool chosen) { chosen_->setShown(chosen); }
    void unlock();
    Child<Button> button{this, ""};

private:
    Child<Image> icon_{this, "img_icon"}, ground_{this, "ground"};
    Child<Node> frame_{this, "frame"}, chosen_{this, "select"};
    Child<Text> name_{this, "txt_name"};
    Child<AnimationWidget> lock_{this, "sp_lock"};
};

class UI_BMTechReform : public View<UI_BMTechReform, View_Id::UI_BMTechReform, true> {
public:
    void initView(const uiParam& bag) override;
    void changePage(int pageIdx);
    void onSelectCell(int techId);
    void research();
    void closePanel();

private:
    void layOut();
    void setItem(int techId);
    void addWay(int from, int to);
    void showButton(const TechReformData& data);

    OrderedMap<int, std::vector<TechReformData>> techDataCache; // by page
    std::map<int, Handle<ReformCell>> cells_;                   // of the page, by reform
    int page_ = 0, chosen_ = -1;
    bool isInAnim = false;
    Child<Node> panel_{this, "Canvas/Panel"}, m_root{panel_, "bg"}, mTopPanel{m_root, "topPanel"}, scroll_{m_root, "leftPanel/scroll"},
        mContent{scroll_, "Content"}, ways_{mContent, "ways"}, items_{mContent, "item"}, right_{m_root, "rightPanel"};
    Child<ui_topComponent> top{panel_, "ui_topComponent"};
    Child<Image> selectTech{right_, "techbg/techicon"};
    Child<Text> nameTxt{right_, "txt_name"}, desTxt{right_, "txt_des"}, effectTxt{right_, "txt_effect"};
    Child<PayButton> upgradeBtn{right_, "btn_unlock"};
};
