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
    void showAll();
    void teachConscription();

    // ---- what the player presses
    void keyConscript(int number);
    void enlist(int number);
    [[nodiscard]] int priceOf(int number) const; // in medals

    Battle::Mission m_mission;
    MissionResult m_result;
    StepsId m_playing = 0;
    bool m_open = false; // all is there
    Handle<GuidView> mTeachPanel;

    Child<Node> m_bg{this, "Canvas/Panel/bg"}, m_field{m_bg, "field"};
    Child<Image> m_fieldPicture{m_field, ""}, m_shade{m_bg, "shade"};
    Child<AnimationWidget> m_resultEffect{m_bg, "ui_eft"};
    Child<Group> m_resultGroup{m_bg, "ui_eft"};
    Child<Text> m_resultText{m_bg, "ui_eft/txt_result"}, m_reason{m_bg, "txt_reason"}; // of a defeat
    std::array<Child<AnimationWidget>, 3> m_stars{Child<AnimationWidget>{m_bg, "img_star1"}, {m_bg, "img_star2"}, {m_bg, "img_star3"}};

    Child<Node> m_root{m_bg, "ui_detailed"}, m_paper{m_root, "paper"};
    Child<Text> m_level{m_root, "txt_level"};
    Child<Button> m_rateBtn{m_root, "btn_rate"}, m_shareBtn{m_root, "btn_share"};
    Child<Text> m_shareTxt{m_shareBtn, "Text"};
    Child<Node> m_goalPart{m_root, "ui_leftP1"}, m_goals{m_goalPart, "goalPanel"};
    Child<Node> m_rewards{m_root, "ui_rightP1"}, m_items{m_rewards, "itemPanel"};
    Child<Node> m_recruitPart{m_root, "ui_leftP2"}, m_recruits{m_recruitPart, "bg_title3"};
    struct RecruitSlot {
        RecruitSlot(const ChildBase& above, const char* frame, const char* button) : frame{above, frame}, hire{above, button} {}
        Child<Node> frame;
        Child<Image> picture{frame, "img_soldier"};
        Child<Text> name{frame, "text_armyNAME"};
        Child<Node> bought{frame, "img_biaoji1/Image"};
        Child<Button> hire;
        Child<Text> price{hire, "img_cash1/text_cashAMOUNT1"};
    };
    std::array<RecruitSlot, 2> m_slots{RecruitSlot{m_recruits, "img_bg1", "ui_btn1"}, {m_recruits, "img_bg2", "ui_btn2"}};
    Child<Node> m_recordPart{m_root, "ui_rightP2"}, m_record{m_recordPart, "bg_title4"};
    Child<Button> m_back{m_recordPart, "ui_back"};

    Child<Node> mSharePanel{m_bg, "sharePanel"}, m_shareBg{mSharePanel, "bg"};
    Child<Button> m_facebook{m_shareBg, "btn_fb"}, m_chat{m_shareBg, "btn_discord"}, m_shareClose{m_shareBg, "btn_close"};
};
