#pragma once
// A mission before it begins (view 6): what it asks for and gives, its story, and the army that the player sends. It is started here, gone
// on with, or begun anew. "selectLevel" in its bag is the mission's number in the chosen campaign, "closeCallback" hears when it is left.
#include "profile/mission_record.h"
#include "screens/lobby/army_slot.h"
#include "screens/lobby/general_choice.h"
#include "screens/lobby/story_card.h"
#include "screens/lobby/troop_choice.h"
#include "ui/view.h"

class ui_MissionDetail : public View<ui_MissionDetail, View_Id::ui_MissionDetail> {
public:
    void onStart() override;
    void onDestroy() override;

    void keyStartGame(bool goOn);
    void checkStartGame(); // asks first when troops stay at home
    void askRestart();
    void keyRestart();
    void updateRightPanel();
    void keySelectTroop(); // lays out the troops
    void keySelcetGeneral();
    void closeAnim();

private:
    [[nodiscard]] const LevelData& level() const;
    [[nodiscard]] MissionRecord record() const;
    void bind();
    void initData();
    void showGoals();
    void showReward();
    void keyChangeReward();
    void enterAnim();
    void slide(Node& panel, bool in);
    Steps teach();

    // ---- what is laid out at the left
    enum class Side { none, troops, generals };
    void openSide(Side side);
    Steps changeSide(Side side);
    [[nodiscard]] Node* panelOf(Side side) const;
    void openFirstSide();

    // ---- the army
    [[nodiscard]] std::vector<ArmySlot*> slots();
    void tapSlot(int slot, ArmySlot::Tap tap);
    void takeBoundTroops();
    void showGeneral();

    int m_curSelecedLevel = 0;
    bool existRecode = false, started_ = false;
    CloseEvent closeEvent;
    Side side_ = Side::none;
    StepsId changing_ = 0;

    Child<Node> m_root{this, "Canvas/Panel"};
    Child<Node> m_rightPanel{m_root, "box_missionDetail"};
    Child<Node> m_leftPanel{m_root, "panel_leftPart"};
    Child<TroopChoice> m_selectTroopPanel{m_leftPanel, "box_selectTroop"};
    Child<GeneralChoice> m_selectGeneralPanel{m_leftPanel, "box_selectGeneral"};
    Child<Button> closeTroops_{m_selectTroopPanel, "img_title/btn_close"}, closeGenerals_{m_selectGeneralPanel, "btn_close"};
    Child<StoryCard> m_detailPanel{m_root, "panel_detail"};
    Child<Button> close_{m_rightPanel, "btn_close"};
    Child<Text> m_title{m_rightPanel, "txt_level"}, goal_{m_rightPanel, "box_MissionGoal/txt_detail"};
    Child<Node> starGoals_{m_rightPanel, "box_StarGoal"}, reward_{m_rightPanel, "box_reward"};
    Child<Button> toReward_{starGoals_, "btn_change"}, toGoals_{reward_, "btn_change"};
    Child<Image> general_{m_rightPanel, "box_general/img_icon"};
    Child<Button> m_generalBtn{m_rightPanel, "box_general/img_icon"};
    Child<Node> generalLock_{m_rightPanel, "box_general/lock"};
    Child<Button> start_{m_rightPanel, "btn_start"}, continue_{m_rightPanel, "btn_continue"}, restart_{m_rightPanel, "btn_restart"};
    Child<Node> troops_{m_rightPanel, "box_troop"};
    Child<Text> count_{troops_, "img_title/txt_inGameCount"};
};
