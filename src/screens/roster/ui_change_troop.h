#pragma once
// The arms in which a troop can serve (view 8): "troopId" in its bag, or -1 for a new one, and "closeCallback". It changes to those that it
// knows, and learns others for medals.
#include "data/units.h"
#include "engine/stage/scroll_view.h"
#include "profile/troop.h"
#include "screens/roster/price_button.h"
#include "ui/ui_top_component.h"
#include "ui/unit_sheet.h"
#include "ui/view.h"

class ui_changeTroop : public View<ui_changeTroop, View_Id::ui_changeTroop> {
public:
    void onStart() override;

private:
    void collectTypes();
    [[nodiscard]] bool offers(const PiecesConfig& type) const;
    void showTabs();
    void showList();
    void showCell(Node& cell, int id);
    void keyType(int id);
    void showDetail();
    void keyButton();
    void unlock(const PiecesConfig& type);
    void shine();     // it has a new arm, or has risen in it
    void troopCame(); // by what was bought elsewhere
    void keyReturn();
    [[nodiscard]] bool held(int id) const { return m_targetTroop && m_targetTroop->isHaveTroopItem(id); }

    std::shared_ptr<SpecialTroop> m_targetTroop; // none: a new one is raised
    int m_detailPieceId = -1, troopsBefore_ = 0;
    pieces_type m_curType = pieces_type_infantry;
    engine::OrderedMap<pieces_type, std::vector<int>> pieceDic;
    CloseEvent closeEvent;

    Child<Node> m_root{this, "Canvas/Panel"};
    Child<ui_topComponent> m_title{m_root, "ui_topComponent"};
    Child<Node> m_topPanel{m_root, "topPanel/Content"}, m_rightPanel{m_root, "rightPanel"};
    Child<ScrollView> scroll_{m_root, "leftPanel"};
    Child<Node> list_{scroll_, "Content"};
    Child<Image> picture_{m_rightPanel, "img_troop"};
    Child<Text> m_name{m_rightPanel, "txt_name"}, m_level{m_rightPanel, "txt_level"}, story_{m_rightPanel, "txt_describ"};
    Child<Node> radar_{m_rightPanel, "part_five"};
    UnitSheet sheet_{m_rightPanel, UnitSheet::plainNames, radar_};
    Child<PriceButton> button_{m_rightPanel, "btn_upgrade"};
    Child<Image> currency_{button_, "img_money"};
};
