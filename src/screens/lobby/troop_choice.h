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
    void open(const LevelData& level);                // looks at the first one
    void updateTroopPanel();                          // as everything stands now
    void setLocked(bool locked) { locked_ = locked; } // the mission is under way: nobody comes
    void selectTroop(int slot);                       // the one that is looked at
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
    bool locked_ = false;
    int m_curDetailTroopId = -1;
    int mCurSelectTroopPos = -1; // the place that was asked for last; who has recovered goes there

    Child<Node> list_{this, "box_trooplList/Content"};
    Child<Node> detail_{this, "ui_RightPart"};
    Child<Image> picture_{detail_, "img_unit"};
    Child<Text> m_name{detail_, "txt_name"}, levelText_{detail_, "img_bg/txt_level"};
    Child<Node> numbers_{detail_, "part_words"}, radar_{detail_, "part_five"};
    UnitSheet sheet_{numbers_, {"num_atk", "num_def", "num_hp", "num_range", "num_mov"}, radar_};
    Child<Node> bar_{this, "ui_bar"}, health_{bar_, "ui_soldiersNumber/img_bar"};
    Child<Text> percent_{bar_, "ui_soldiersNumber/txt_num"}, mRecriutTimeText{bar_, "ui_soldiersNumber/time_txt"};
    Child<Button> m_recriutBtn{bar_, "btn_recruit"};
    Child<CustomText> mRecriutBtnTitle{m_recriutBtn, "Text"};
};
