#pragma once
// Technologies (view 13): two pages, those for both campaigns and those of the chosen one. Each is a tree in which one step opens the next.
#include "data/nations.h"
#include "engine/stage/animation_widget.h"
#include "engine/stage/scroll_view.h"
#include "ui/ui_top_component.h"
#include "ui/view.h"

class ScienceCell : public Component, public HasChildren {
public:
    void show(const ScienceData& science, bool known, bool open); // open: it can be researched now
    void setChosen(bool chosen);
    void open(Callback<> opened); // its lock
    Child<Button> button{this, ""};

private:
    Child<Image> mark_{this, ""}, icon_{this, "img_icon"}, ground_{this, "bg"};
    Child<Node> flag_{this, "flag"}, quality_{this, "img_quality"}, open_{this, "open"};
    Child<Text> name_{this, "txt_name"};
    Child<AnimationWidget> lock_{this, "sp_lock"};
};

class ui_science : public View<ui_science, View_Id::ui_science, true> {
public:
    void onStart() override;
    [[nodiscard]] static std::string valueOf(const ScienceData& science); // "+5%  "

private:
    void bind();
    void showPage(int page);
    void fillPage();
    void showScience(int id);
    void showButtons(const ScienceData& science);
    void chooseSuccessor();
    void keyUnlock();
    void showResearched(int id);
    void teach(int step);

    [[nodiscard]] const std::vector<int>& ids() const { return m_curselectPageIdx == 0 ? commonIdList : countryIdList; }
    [[nodiscard]] Node& panel() const;
    [[nodiscard]] ScienceCell* cellOf(int id) const; // none on another page

    std::vector<int> commonIdList, countryIdList;
    int m_curselectPageIdx = -1, m_curSelectScienceId = -1;
    int m_curUnLockedScienceId = -1; // researched last on this page

    Child<Node> m_root{this, "Canvas/Panel"}, m_topPanel{m_root, "topPanel"}, m_rightPanel{m_root, "rightPanel"};
    Child<ui_topComponent> m_title{m_root, "ui_topComponent"};
    Child<ScrollView> scroll_{m_root, "leftPanel/scroll"};
    Child<Node> m_cellParent{scroll_, "Content"}, m_commonPanel{m_cellParent, "commonPanel"};
    Child<Image> m_icon{m_rightPanel, "img_icon"};
    Child<Text> m_name{m_rightPanel, "txt_name"}, m_describ{m_rightPanel, "txt_des"}, needs_{m_rightPanel, "txt_needs"};
    Child<Button> unlock_{m_rightPanel, "btn_unlock"}, unlocking_{m_rightPanel, "btn_unlocking"};
    Child<Node> lock_{m_rightPanel, "btn_lock"};
};
