#pragma once
// One of the day's tasks in their list: what it asks for, how far it is, what it pays, and a button that collects that or leads to it.
#include "data/rewards.h"
#include "engine/stage/controls.h"
#include "engine/stage/image.h"
#include "engine/stage/text.h"
#include "profile/player_data.h"
#include "ui/child.h"
#include "ui/custom_widgets.h"

// Those that can be collected come first, then those that are under way; tasks that are equal keep their order.
struct TaskCompare {
    [[nodiscard]] static int Compare(const DailyTaskData& leftData, const DailyTaskData& rightData);
};

class TaskRow : public Cell {
public:
    void setItemData(const DailyTaskData& task);
    Child<Button> get{this, "btn_get"}, go{this, "btn_goto"};

private:
    Child<Image> sign_{this, "sign"}, icon_{this, "img_icon"}, filling_{this, "img_progressbar/img_progress"};
    Child<Text> about_{this, "txt_des"}, reward_{this, "txt_rewardNum"}, progress_{this, "img_progressbar/txt_progress"};
    Child<Node> finished_{this, "btn_finished"};
};

[[nodiscard]] const DailyTaskConfig& configOf(const DailyTaskData& task);
