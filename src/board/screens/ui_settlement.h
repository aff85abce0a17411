#pragma once
// The end of a mission (view 11): victory or defeat, the stars one by one, then what it earned. "isWin" in its bag. A tap finishes what
// still moves.
#include "board/mission_result.h"
#include "engine/stage/animation_widget.h"
#include "ui/view.h"

class ui_settlement : public View<ui_settlement, View_Id::ui_settlement>, public Pressable {
public:
    void onStart() override;
    void onFrame() override;
    void onClick(const Finger& finger) override;

private:
    // ---- what it shows
    void initPanelData(const BoardLogic& board);
    void showGoals();
    void showReward();
    void showRecruit(int number);
    void ShowShareBtn();

    // ---- how it comes
    Steps play();
    Steps starAnim();
    Steps moveAnim();
    Steps showGifts();
    Steps showRate();
    static void light(AnimationWidget& star);
    [[nodiscard]] static float starsAbove();
    void placeStars();
    void showAll();
    void teachConscription();

    // ---- what the player presses
    void keyConscript(int number);
    void enlist(int number);
    [[nodiscard]] int priceOf(int number) const; // in medals

    Battle::Mission mission_;
    MissionResult result_;
    StepsId playing_ = 0;
    bool open_ = false; // all is there
    Handle<GuidView> mTeachPanel;

    Child<Node> m_bg{this, "Canvas/Panel/bg"}, field_{m_bg, "field"};
    Child<Image> fieldPicture_{field_, ""}, shade_{m_bg, "shade"};
    Child<AnimationWidget> m_resultEffect{m_bg, "ui_eft"};
    Child<Group> resultGroup_{m_bg, "ui_eft"};
    Child<Text> resultText_{m_bg, "ui_eft/txt_result"}, reason_{m_bg, "txt_reason"}; // of a defeat
    std::array<Child<AnimationWidget>, 3> stars_{Child<AnimationWidget>{m_bg, "img_star1"}, {m_bg, "img_star2"}, {m_bg, "img_star3"}};

    Child<Node> m_root{m_bg, "ui_detailed"}, paper_{m_root, "paper"};
    Child<Text> m_level{m_root, "txt_level"};
    Child<Button> m_rateBtn{m_root, "btn_rate"}, shareBtn_{m_root, "btn_share"};
    Child<Text> shareTxt_{shareBtn_, "Text"};
    Child<Node> goalPart_{m_root, "ui_leftP1"}, goals_{goalPart_, "goalPanel"};
    Child<Node> rewards_{m_root, "ui_rightP1"}, items_{rewards_, "itemPanel"};
    Child<Node> recruitPart_{m_root, "ui_leftP2"}, recruits_{recruitPart_, "bg_title3"};
    struct RecruitSlot {
        RecruitSlot(const ChildBase& above, const char* frame, const char* button) : frame{above, frame}, hire{above, button} {}
        Child<Node> frame;
        Child<Image> picture{frame, "img_soldier"};
        Child<Text> name{frame, "text_armyNAME"};
        Child<Node> bought{frame, "img_biaoji1/Image"};
        Child<Button> hire;
        Child<Text> price{hire, "img_cash1/text_cashAMOUNT1"};
    };
    std::array<RecruitSlot, 2> slots_{RecruitSlot{recruits_, "img_bg1", "ui_btn1"}, {recruits_, "img_bg2", "ui_btn2"}};
    Child<Node> recordPart_{m_root, "ui_rightP2"}, record_{recordPart_, "bg_title4"};
    Child<Button> back_{recordPart_, "ui_back"};

    Child<Node> mSharePanel{m_bg, "sharePanel"}, shareBg_{mSharePanel, "bg"};
    Child<Button> facebook_{shareBg_, "btn_fb"}, chat_{shareBg_, "btn_discord"}, shareClose_{shareBg_, "btn_close"};
};
