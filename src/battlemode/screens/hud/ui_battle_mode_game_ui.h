#pragma once
// The screen over the strategic map (view 52). It shows what it is told; nothing answers its buttons yet.
#include "ui/ui_top_component.h"
#include "ui/view.h"

class ui_battleModeGameUI : public View<ui_battleModeGameUI, View_Id::ui_battleModeGameUI> {
public:
    void showStocks(const std::array<int, 3>& stock, const std::array<int, 3>& change); // gold, wood, iron
    void showCountry(int country, int cities, int legions);
    void showTurn(int turn);
    void showCanMove(int legions); // who can still march; with none the end of the turn shines

    Child<Node> panel{this, "Canvas/Panel"}, mRoot{panel, "bg"}, mMask{panel, "mask"}, mTipRebel{panel, "tipRebel"};
    Child<Text> tip{mTipRebel, "msgTxt"};
    Child<Button> tipOk{mTipRebel, "btnParent/btnOk"};

    Child<ui_topComponent> mTopCompontent{panel, "ui_topComponent"};
    Child<Button> mBackBtn{mTopCompontent, "btn_back"}, mReturnBtn{mTopCompontent, "btn_return"}, flag{mTopCompontent, "left_top_new/flag"};
    Child<Node> mLeftTopBtns{mTopCompontent, "left_top_new/leftTopBtns"};
    Child<Button> diplomacyBtn{mLeftTopBtns, "btn_diplomacy"}, techBtn{mLeftTopBtns, "btn_tech_change"}, cardBtn{mLeftTopBtns, "btn_card"},
        helpBtn{mLeftTopBtns, "btn_help"};

    Child<Node> mRightBottomBtns{mRoot, "rightBottomBtns"}, shine{mRightBottomBtns, "shine"};
    Child<Button> mExitTurn{mRightBottomBtns, "btn_exitTurn"}, searchBtn{mRightBottomBtns, "btn_search"};
    Child<Node> mOptBtns{mRoot, "optBtns"};
    Child<Button> attackBtn{mOptBtns, "btn_attack"}, moveBtn{mOptBtns, "btn_move"}, legionBtn{mOptBtns, "btn_troop"},
        mBuildInfoBtn{mOptBtns, "btn_buildinfo"};
    Child<Button> moveRetreat{mRoot, "btn_moveRetreat"}, ressourcesBtn{mRoot, "btn_res"};
    Child<Node> mLeftBottom{mRoot, "leftBottom"};
    Child<Button> labels0{mLeftBottom, "Button0"}, labels1{mLeftBottom, "Button1"}, labels2{mLeftBottom, "Button2"},
        labels3{mLeftBottom, "Button3"};

    Child<Node> mReportPanel{mRoot, "panel_report"}, mReportContent{mReportPanel, "content"}, startPos{mReportContent, "startPos"};
    Child<Image> reportFlag{mReportPanel, "img_flag"};
    Child<Text> reportName{reportFlag, "txt_name"};
    Child<Button> mSkipAiBtn{mRoot, "btnSkip"};
    Child<Node> bottom{mRoot, "bottom"}, teachCity{mRoot, "btnTeachCitySelect"}, teachLegion{mRoot, "btnTeachClickLegion"},
        teachMove{mRoot, "btnTeachMoveLegion"};

private:
    Child<Text> country_{mTopCompontent, "left_top_new/txt_country"}, cities_{mTopCompontent, "left_top_new/city_count_item/txt_Number"},
        legions_{mTopCompontent, "left_top_new/legion_count_item/txt_Number"}, round_{mTopCompontent, "left_top_new/turn_bg/txt_round"},
        canMove_{searchBtn, "Text"};
};
