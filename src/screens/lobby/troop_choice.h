#pragma once
// The player's troops beside a mission: a tap sends one into the first free place or takes it back. One of them is looked at closely; there
// it also recovers.
#include "data/missions.h"
#include "engine/stage/controls.h"
#include "engine/stage/text.h"
#include "foundation/types.h"
#include "profile/troop.h"
#include "screens/lobby/troop_card.h"
#include "ui/custom_widgets.h"
#include "ui/unit_sheet.h"

class TroopChoice : public Component, public HasChildren {
public:
    void onCreate() override;
    void onFrame() override { checkRemainTimeUpdate(); }
    void open(const LevelData& level);                 // looks at the first one
    void updateTroopPanel();                           // as everything stands now
    void setLocked(bool locked) { m_locked = locked; } // the mission is under way: nobody comes
    void selectTroop(int slot);                        // the one that is looked at
    void unSelectTroop(int troopIdx);
    [[nodiscard]] int getSelectPos(int troopIdx) const; // -1: it stays at home
    [[nodiscard]] bool waits() const { return m_curDetailTroopId >= 0 && getSelectPos(m_curDetailTroopId) < 0; }
    Event<> changed; // who goes, or whose mission was given up

private:
    [[nodiscard]] std::vector<std::shared_ptr<SpecialTroop>> troops() const;
    [[nodiscard]] bool fits(const SpecialTroop& troop) const;
    void keyCard(int troopIdx);
    void place(int troopIdx, int slot);
    void askToGiveUp(int troopIdx);

    // ---- the one that is looked at
    void updateTroopDetail();
    void showStrength(const SpecialTroop& troop);
    void keyRecover();
    void recovered(int troopIdx);
    void checkRemainTimeUpdate();

    const LevelData* m_level = nullptr;
    bool m_locked = false;
    int m_curDetailTroopId = -1;
    int mCurSelectTroopPos = -1; // the place that was asked for last; who has recovered goes there

    Child<Node> m_list{this, "box_trooplList/Content"};
    Child<Node> m_detail{this, "ui_RightPart"};
    Child<Image> m_picture{m_detail, "img_unit"};
    Child<Text> m_name{m_detail, "txt_name"}, m_levelText{m_detail, "img_bg/txt_level"};
    Child<Node> m_numbers{m_detail, "part_words"}, m_radar{m_detail, "part_five"};
    UnitSheet m_sheet{m_numbers, {"num_atk", "num_def", "num_hp", "num_range", "num_mov"}, m_radar};
    Child<Node> m_bar{this, "ui_bar"}, m_health{m_bar, "ui_soldiersNumber/img_bar"};
    Child<Text> m_percent{m_bar, "ui_soldiersNumber/txt_num"}, mRecriutTimeText{m_bar, "ui_soldiersNumber/time_txt"};
    Child<Button> m_recriutBtn{m_bar, "btn_recruit"};
    Child<CustomText> mRecriutBtnTitle{m_recriutBtn, "Text"};
};
