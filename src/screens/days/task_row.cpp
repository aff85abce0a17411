#include "screens/days/task_row.h"

#include "data/game_config_data.h"
#include "foundation/text.h"
#include "profile/daily_tasks.h"
#include "profile/rewards.h"

REGISTER_COMPONENT(TaskRow)

const DailyTaskConfig& configOf(const DailyTaskData& task) { return GameConfigData::mDailyTaskConfig.at(task.m_id); }

namespace {
bool complete(const DailyTaskData& task) { return task.m_curVal >= configOf(task).m_targetNum; }

// By what a task asks for, the rarest first.
const char* signOf(const DailyTaskConfig& task)
{
    struct Kind {
        TaskCondition asks;
        const char* sign;
    };
    for (const Kind kind : {Kind{condition_watchAd, "film"},
                            {condition_gotoFb, "letter"},
                            {condition_gotoSequel, "card"},
                            {conditon_main_skill, "trumpet"},
                            {condition_three_star, "star"},
                            {condition_pass_level, "flag"},
                            {condition_build, "drum"}})
        if (task.m_condition >> kind.asks & 1) return kind.sign;
    const int target = task.m_targetList.size() == 1 ? task.m_targetList.front() : -1;
    return target == 4 ? "shako" : target == 5 ? "horse" : target == 6 ? "cannon" : "sabres";
}
}

int TaskCompare::Compare(const DailyTaskData& leftData, const DailyTaskData& rightData)
{
    const auto rank = [](const DailyTaskData& task) { return std::tuple(task.m_hasGet, !complete(task), -configOf(task).m_sort); };
    const auto left = rank(leftData), right = rank(rightData);
    return left < right ? -1 : right < left ? 1 : 0;
}

void TaskRow::setItemData(const DailyTaskData& task)
{
    const DailyTaskConfig& config = configOf(task);
    const Reward reward = DailyTasks::rewardOf(config);
    const bool done = complete(task), leads = config.needShowGoBtn();
    sign_->setPicture(std::string("UI/sign/") + signOf(config));
    about_->setText(config.m_des);
    icon_->setPicture(Global::getItemIconPath(reward.type, reward.id));
    reward_->setText(toText(reward.number));
    const int shown = config.m_targetNum == 1 ? std::min(task.m_curVal, 1) : task.m_curVal;
    filling_->setShare(std::min(1.f, float(shown) / float(config.m_targetNum)));
    progress_->setText(fmt::format("{} / {}", shown, config.m_targetNum));
    get.node().setShown(done && !task.m_hasGet);
    finished_->setShown(done && task.m_hasGet);
    go.node().setShown(!done);
    go.node().child(0)->the<CustomText>().flushTextKey(leads ? "key_btnGoTo" : "key_btnGet");
    go.node().the<Image>().setPicture(leads ? "UI/theme/button_wood" : "UI/theme/button_off");
    go->setInteractable(leads);
}
