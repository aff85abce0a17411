#pragma once
// The screen over the strategic map (view 52). What it shows and what answers follows from the controller's state alone, however it came
// there, for it is made anew after each large screen and each fight on a board.
#include "battlemode/screens/hud/report_feed.h"
#include "battlemode/war_view.h"
#include "ui/slides_aside.h"
#include "ui/ui_top_component.h"
#include "ui/view.h"

class ui_battleModeGameUI : public View<ui_battleModeGameUI, View_Id::ui_battleModeGameUI>, public WarView {
public:
    void onStart() override;
    void onFrame() override;

    // ---- what the war tells
    void cityChanged(int) override { changed_ = true; }
    void stateChanged() override { changed_ = true; }
    void warLoaded() override { changed_ = conquered_ = true; }
    void bordersChanged() override { changed_ = conquered_ = true; }
    Steps breathe() override { return breathe(*this); }
    void countryActs(int country) override;
    void report(const std::string& text) override { mReport->addReport(text); }
    void turnBegins() override;
    void countryLost(int) override; // one notice for all of a turn, after its banner
    void disbanded(const std::vector<std::string>& names) override;
    void warEnded(bool won) override;

    // ---- what it asks
    Steps opening() override;
    Steps rebelsRise(int city) override;
    Steps choose(WarFight fight, std::shared_ptr<WarFightChoice> answer) override;
    Steps fight(WarFight fight, std::shared_ptr<std::unique_ptr<WarFightOutcome>> answer) override;

    [[nodiscard]] bool isInDiplomacy() const { return mDiplomacy.alive(); }

    Child<Node> panel{this, "Canvas/Panel"}, mRoot{panel, "bg"}, mMask{panel, "mask"}, mTipRebel{panel, "tipRebel"};
    Child<Text> tip{mTipRebel, "msgTxt"};
    Child<Button> tipOk{mTipRebel, "btnParent/btnOk"};

    Child<ui_topComponent> mTopCompontent{panel, "ui_topComponent"};
    Child<Button> mBackBtn{mTopCompontent, "btn_back"}, mReturnBtn{mTopCompontent, "btn_return"}, flag{mTopCompontent, "left_top_new/flag"};
    Child<SlidesAside> mLeftTopBtns{mTopCompontent, "left_top_new/leftTopBtns"};
    Child<Button> diplomacyBtn{mLeftTopBtns, "btn_diplomacy"}, techBtn{mLeftTopBtns, "btn_tech_change"}, cardBtn{mLeftTopBtns, "btn_card"},
        helpBtn{mLeftTopBtns, "btn_help"};

    Child<SlidesAside> mRightBottomBtns{mRoot, "rightBottomBtns"};
    Child<Node> shine{mRightBottomBtns, "shine"};
    Child<Button> mExitTurn{mRightBottomBtns, "btn_exitTurn"}, searchBtn{mRightBottomBtns, "btn_search"};
    Child<SlidesAside> mOptBtns{mRoot, "optBtns"};
    Child<Button> attackBtn{mOptBtns, "btn_attack"}, moveBtn{mOptBtns, "btn_move"}, legionBtn{mOptBtns, "btn_troop"},
        mBuildInfoBtn{mOptBtns, "btn_buildinfo"};
    Child<Button> moveRetreat{mRoot, "btn_moveRetreat"}, ressourcesBtn{mRoot, "btn_res"};
    Child<SlidesAside> mLeftBottom{mRoot, "leftBottom"};
    Child<Button> labels0{mLeftBottom, "Button0"}, labels1{mLeftBottom, "Button1"}, labels2{mLeftBottom, "Button2"},
        labels3{mLeftBottom, "Button3"};

    Child<ReportFeed> mReport{mRoot, "panel_report"};
    Child<Button> mSkipAiBtn{mRoot, "btnSkip"};
    Child<Node> bottom{mRoot, "bottom"}, teachCity{mRoot, "btnTeachCitySelect"}, teachLegion{mRoot, "btnTeachClickLegion"},
        teachMove{mRoot, "btnTeachMoveLegion"};

private:
    static Steps breathe(Handle<ui_battleModeGameUI> screen);
    void bind();
    void show();
    void showCountry();
    void showButtons();

    // ---- buttons
    [[nodiscard]] bool canCommand() const; // and no envoy is on his way
    void keyOption();
    void keyBack();
    void keyDiplomacy();
    Steps enterDiplomacy();
    void diplomacyLeft();
    void keyTeckChange();
    void keyExitTurn();
    void keyChangeLegionShowState();
    void searchLegion();
    void showLegionByInfo();

    Child<Node> above_{mTopCompontent, "plank"}, below_{mRoot, "plank"}; // the map lies between them
    Handle<BaseUI> mDiplomacy, pause_;
    engine::OwnSignal tapped_; // told once the player has read that rebels rise
    std::size_t canMoveIdx = 0;
    double ended_ = -1;                                     // when he ended his last turn
    bool asked_ = false;                                    // the choice before a fight lies above
    bool conquered_ = true;                                 // a city has been seen to fall, and isn't counted yet
    bool watches_ = false;                                  // the others act, and the map rests
    bool shown_ = false, changed_ = false, envoys_ = false; // envoys_: their screen is open, comes or goes
    Child<Text> country_{mTopCompontent, "left_top_new/txt_country"}, cities_{mTopCompontent, "left_top_new/city_count_item/txt_Number"},
        legions_{mTopCompontent, "left_top_new/legion_count_item/txt_Number"}, round_{mTopCompontent, "left_top_new/turn_bg/txt_round"},
        canMove_{searchBtn, "Text"};
};
