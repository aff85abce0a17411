#pragma once
// The day's tasks, and behind two more tabs the roll call and the field diary (view 47).
#include "screens/days/day_strip.h"
#include "screens/days/task_row.h"
#include "ui/view.h"

class ui_dailytaskreward : public View<ui_dailytaskreward, View_Id::ui_dailytaskreward> {
public:
    enum ToggleType { DailyTask, DailyReward, DailyDeluxeReward };
    void onStart() override;

protected:
    [[nodiscard]] virtual bool withFestival() const { return true; } // its sweets come on top of the bonus
    [[nodiscard]] virtual bool anywhere() const { return true; }     // gifts of the diary are collected where they lie
    virtual void openPages();                                        // for the task to visit one

private:
    void changePage(int pageIndex);
    // ---- tasks
    void initDataList();
    void updateLeftPanel();  // the bonus for five of them
    void updateRightPanel(); // their list
    void updateTasks();
    void keyGet(const DailyTaskData& task);
    void keyGo(const DailyTaskConfig& task);
    void keyVideo();
    void keyBonus();
    // ---- days
    void showDays(const Child<Node>& tab, const Child<DayStrip>& strip, const Calendar& calendar);
    void showTip(const Child<Node>& tab, const DayStrip& strip, const Calendar& calendar);
    void checkGiftCardTimeForGiftCard();

    std::vector<std::shared_ptr<DailyTaskData>> tmpTaskData;
    Child<Node> m_root{this, "Canvas/Panel/bg"}, mToggleGroup{m_root, "LeftPanel"}, mToggleGiftCard{mToggleGroup, "toggle3"};
    Child<Node> tasks_{m_root, "DailyTask"}, m_rootDailyReward{m_root, "DailyReward"}, m_rootGiftCards{m_root, "GiftCard"};
    Child<ScrollView> m_cellParent{tasks_, "rightPanel"};
    Child<Node> done_{tasks_, "done"}, extraPicture_{tasks_, "Image2"}, extra_{tasks_, "Text2"};
    Child<Text> tips_{tasks_, "txt_tips"};
    Child<Button> bonus_{tasks_, "btn_get"}, close_{m_root, "btn_Close"};
    Child<DayStrip> signIn_{m_rootDailyReward, "days/scroll"}, diary_{m_rootGiftCards, "days/scroll"};
    Child<Text> m_giftCatdTimeDailyReward{m_rootGiftCards, "txt_time"}, notify_{m_rootGiftCards, "txt_notify_purchase"};
};

// An earlier form of it (view 41): without festivals, and with a diary whose gifts are brought to the middle first. Nothing opens it.
class ui_dailyTask : public View<ui_dailyTask, View_Id::ui_dailyTask, false, ui_dailytaskreward> {
    [[nodiscard]] bool withFestival() const override { return false; }
    [[nodiscard]] bool anywhere() const override { return false; }
    void openPages() override { UIManager::LoadDialg(int(View_Id::GiftCodeView)); }
};
