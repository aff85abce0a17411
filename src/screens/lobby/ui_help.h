#pragma once
// The manual (view 17): topics at the left, the pages of the chosen one at the right. A page is written in lines; a line is a text, a
// picture or an animation:
//
//     Guns never strike back.
//     img "pincer" height "80" />
//     spine "ASSET|ANIMATION" height "60" />
#include "ui/view.h"

class ui_help : public View<ui_help, View_Id::ui_help> {
public:
    enum ContentItemType : int { type_none = -1, type_txt, type_img, type_spine, type_max };
    struct ContentItem {
        ContentItemType m_type = type_txt;
        std::string m_content;
        int m_width = -1, m_height = -1; // -1: as it is
    };
    [[nodiscard]] static ContentItem parse(const std::string& line); // what can't be read is a text

    void onStart() override;
    void keyPage(int pageIdx);

private:
    void initDataList();
    void initLeftPanel();
    void updateRightPanel();
    static void setItemData(Node& entry, const std::string& title, const std::string& content);
    static float addLine(Node& entry, const ContentItem& item); // its height

    int curSelectIdx = -1;
    std::vector<std::vector<int>> topics_; // records, by topic
    Child<Node> m_root{this, "Canvas/Panel/bg"};
    Child<Button> close_{m_root, "ui_title/btn_close"};
    Child<Node> m_tabs{m_root, "leftPanel/Content"}, m_cellParent{m_root, "rightPanel/Content"};
    Child<ScrollView> scroll_{m_root, "rightPanel"};
};
