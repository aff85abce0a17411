// Today's tasks, the days of signing in, and small counts that go with them.
#include "profile/daily_tasks.h"

#include "data/game_config_data.h"
#include "engine/scene/random.h"
#include "foundation/broadcast.h"
#include "foundation/constant_data.h"
#include "foundation/global.h"
#include "foundation/market.h"
#include "profile/player_data.h"
#include "profile/rewards.h"

#include <limits>

namespace zem {

namespace {
constexpr int winTask = 1, videoTask = 0, pageTask = 21, nextGameTask = 22;
constexpr double newPlayerSeconds = 5 * 86400;

bool asksFor(const DailyTaskConfig& task, TaskCondition condition) { return task.m_condition >> condition & 1; }
bool withoutVideos() { return Global::m_currentChannel == channel_amazon; }

void giveTask(int id)
{
    if (GameConfigData::mDailyTaskConfig.contains(id)) PlayerData::m_dailyTaskData.push_back(std::make_shared<DailyTaskData>(id));
}

// Ids of tasks of one quality, to draw from.
class Pool {
public:
    void add(int id) { ids_.push_back(id); }
    [[nodiscard]] bool empty() const { return ids_.empty(); }
    void give() const
    {
        if (!empty()) giveTask(ids_[pick()]);
    }
    void giveAndTake()
    {
        if (empty()) return;
        const std::size_t at = pick();
        giveTask(ids_[at]);
        ids_.erase(ids_.begin() + std::ptrdiff_t(at));
    }

private:
    [[nodiscard]] std::size_t pick() const { return std::size_t(engine::Random::game().range(0, int(ids_.size()))); }
    std::vector<int> ids_;
};
struct Pools {
    Pool low, middle, high;
};

// Gives what is on every day's list and sorts the rest.
Pools giveCommonTasks()
{
    Pools pools;
    for (const auto& [id, task] : GameConfigData::mDailyTaskConfig) {
        if (task.m_isCommon) {
            if (!withoutVideos() || !asksFor(task, condition_watchAd)) giveTask(id);
        } else if (task.m_quality == TaskQuality::low_quality)
            pools.low.add(id);
        else if (task.m_quality == TaskQuality::middle_quality)
            pools.middle.add(id);
        else if (task.m_quality == TaskQuality::high_quality && id != winTask)
            pools.high.add(id);
    }
    return pools;
}

void giveDrawnTasks(Pools& pools)
{
    if (PlayerData::m_loginDays % 3 != 0)
        pools.high.giveAndTake();
    else
        giveTask(winTask);
    pools.low.give();
    pools.middle.giveAndTake();
    pools.middle.give();
    if (withoutVideos() || Market::here().pagesOfItsOwn) pools.high.give();
}

void giveNewPlayersTasks(Pool& low)
{
    PlayerData::m_dailyTaskData.clear();
    for (int i = 0; i < 4; ++i) low.giveAndTake();
    if (withoutVideos()) return low.giveAndTake();
    giveTask(videoTask);
    if (Market::here().pagesOfItsOwn)
        giveTask(pageTask);
    else
        low.giveAndTake();
    giveTask(nextGameTask);
}
}

void PlayerData::resetDailyTask()
{
    m_dailyTaskData.clear();
    Pools pools = giveCommonTasks();
    giveDrawnTasks(pools);
    if (DateTime::now().since(m_firstLoginTime) < newPlayerSeconds) giveNewPlayersTasks(pools.low);
}

namespace {
int sum(const PlayerData::Counts* counts, const std::vector<int>& targets)
{
    int all = 0;
    if (!counts) return 0;
    for (const auto& [target, number] : *counts)
        if (targets.empty() || std::ranges::find(targets, target) != targets.end()) all += number;
    return all;
}

const DailyTaskConfig* configOf(const DailyTaskData& task) { return GameConfigData::mDailyTaskConfig.find(task.m_id); }
bool complete(const DailyTaskData& task)
{
    const DailyTaskConfig* config = configOf(task);
    return config && task.m_curVal >= config->m_targetNum;
}

std::shared_ptr<DailyTaskData> todays(int taskId)
{
    const auto found = std::ranges::find_if(PlayerData::m_dailyTaskData, [&](const auto& task) { return task->m_id == taskId; });
    return found == PlayerData::m_dailyTaskData.end() ? nullptr : *found;
}
}

void PlayerData::updateDailyTask(std::vector<TaskCondition> completeCondition, const Counts* killDic, const Counts* buildDic,
                                 int addRecharge)
{
    if (killDic && !killDic->empty()) completeCondition.push_back(condition_kill);
    if (buildDic && !buildDic->empty()) completeCondition.push_back(condition_build);
    int met = 0;
    for (const TaskCondition condition : completeCondition) met |= 1 << (condition & 31);
    for (const auto& task : m_dailyTaskData) {
        const DailyTaskConfig* config = configOf(*task);
        if (!config || config->m_condition & ~met) continue;
        if (config->m_diff != LevelDiff::diff_none && int(config->m_diff) != int(Global::m_diffMode)) continue;
        std::int64_t progress = task->m_curVal;
        if (!config->needCalcuTotal()) ++progress;
        if (asksFor(*config, condition_kill)) progress += sum(killDic, config->m_targetList);
        if (asksFor(*config, condition_build)) progress += sum(buildDic, config->m_targetList);
        if (asksFor(*config, condition_pay)) progress += addRecharge;
        task->m_curVal = int(std::min<std::int64_t>(progress, std::numeric_limits<int>::max()));
    }
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REDDOT);
}

int PlayerData::getCompleteDailyTaskNum()
{
    return int(std::ranges::count_if(m_dailyTaskData, [](const auto& task) { return complete(*task); }));
}

int PlayerData::getCompleteDailyTaskNumRedDot()
{
    return int(std::ranges::count_if(m_dailyTaskData, [](const auto& task) { return complete(*task) && !task->m_hasGet; }));
}

void PlayerData::setTaskHasGet(int taskId)
{
    if (const auto task = todays(taskId)) task->m_hasGet = true;
}

// ---- what they pay

Reward DailyTasks::rewardOf(const DailyTaskConfig& task)
{
    if (task.m_rewardMoney > 0) return {TYPE_MONEY, "-1", task.m_rewardMoney};
    return {task.isChrisTask() ? TYPE_GINGER_BREAD : TYPE_MEDAL, "-1", task.m_rewardMedal};
}

std::vector<Reward> DailyTasks::collect(int taskId)
{
    const auto task = todays(taskId);
    if (!task || task->m_hasGet || !complete(*task)) return {};
    task->m_hasGet = true;
    auto gains = Global::addItems({rewardOf(*configOf(*task))});
    PlayerData::saveToFile();
    return gains;
}

bool DailyTasks::isBonusReady()
{
    constexpr int enough = 5;
    return !PlayerData::m_getDailyTask && PlayerData::getCompleteDailyTaskNum() >= enough;
}

bool DailyTasks::hasSweets()
{
    return PlayerData::isOpenChristmas && PlayerData::m_GainGingerbreadManDailyTaskCount < Global::mChristmasDailyRewardTotalCount;
}

std::vector<Reward> DailyTasks::collectBonus(bool withFestival)
{
    using P = PlayerData;
    constexpr int medals = 30;
    if (!isBonusReady()) return {};
    P::m_getDailyTask = true;
    auto gains = Global::addItems({{TYPE_MEDAL, "-1", medals}});
    const int sweets = Global::mChristmasDailyOnTime;
    if (withFestival && hasSweets()) {
        P::ChristmasGingerbreadCount += sweets;
        ++P::m_GainGingerbreadManDailyTaskCount;
        gains.push_back({TYPE_GINGER_BREAD, "-1", sweets});
    } else if (withFestival && Global::mIsOpenEaster && P::mGainEggByTastTimes < Global::mEggByTastLimitTime) {
        P::EggCount += sweets;
        ++P::mGainEggByTastTimes;
        gains.push_back({TYPE_EGG, "-1", sweets});
    }
    P::saveToFile();
    return gains;
}

// ---- small counts

bool PlayerData::IsGetToFaceBookDailyReward()
{
    const auto task = todays(pageTask);
    return !task || task->m_hasGet;
}

void PlayerData::initDailySign(bool isNewPlayer)
{
    m_isGetDailySignRew = false;
    m_dailySignNum = isNewPlayer ? 0 : 1;
    m_curDailySignDay = 0;
    if (isNewPlayer) m_lastGetDailySignTime = DateTime::now();
}

bool PlayerData::isGetInviteReward(int rewardId)
{
    return std::ranges::find(mReceivedInviteReward, rewardId) != mReceivedInviteReward.end();
}

int PlayerData::getReceivedInviteRewardByIndex(int index)
{
    return index >= 0 && index < getReceivedInviteRewardCount() ? mReceivedInviteReward[std::size_t(index)] : -1;
}

void PlayerData::addChrisExchangeNum(int idx, int num)
{
    if (std::size_t(idx) < m_getChrisExchangeNum.size()) m_getChrisExchangeNum[std::size_t(idx)] += num;
}

int PlayerData::getChrisExchangeNum(int idx)
{
    return std::size_t(idx) < m_getChrisExchangeNum.size() ? m_getChrisExchangeNum[std::size_t(idx)] : 0;
}

}
