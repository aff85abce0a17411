#include "screens/days/ui_dailytaskreward.h"

#include "foundation/constant_data.h"
#include "foundation/text.h"
#include "profile/daily_tasks.h"
#include "profile/rewards.h"
#include "profile/video_pay.h"
#include "screens/days/ui_gfft_card_dialog.h"
#include "screens/lobby/video_button.h"
#include "screens/offers/ui_recommend.h"
#include "ui/ui_item_get.h"

REGISTER_COMPONENT(ui_dailytaskreward)
REGISTER_COMPONENT(ui_dailyTask)

namespace {
using P = PlayerData;
}

void ui_dailytaskreward::onStart()
{
    View::onStart();
    mToggleGiftCard->setShown(DiarySale::runs() || fieldDiary.open());
    on(close_, [this] { leave(*m_root); });
    on(bonus_, [this] { keyBonus(); });
    diary_->anywhere = anywhere();
    diary_->locked.add(*this, [] { ui_gfftCardDialog::showDialog(); });
    listen(ConstantData::REFRESH_REDDOT, [this](const std::string&, DataBundle*) { updateTasks(); }); // wherever one gets on
    listen(ConstantData::BUY_SUCCESS, [this](const std::string&, DataBundle*) {
        if (m_rootGiftCards->shownSelf()) changePage(DailyDeluxeReward);
    });
    useTabs(*mToggleGroup, Callback<int>(*this, [this](int page) { changePage(page); }));
    showTab(*mToggleGroup, DailyTask);
    updateTasks();
    changePage(DailyTask);
    comeIn(*m_root);
}

void ui_dailytaskreward::changePage(int pageIndex)
{
    tasks_->setShown(pageIndex == DailyTask);
    m_rootDailyReward->setShown(pageIndex == DailyReward);
    m_rootGiftCards->setShown(pageIndex == DailyDeluxeReward);
    if (pageIndex == DailyReward) showDays(m_rootDailyReward, signIn_, rollCall);
    if (pageIndex != DailyDeluxeReward) return;
    notify_.node().setShown(!fieldDiary.open() && Global::isWhitePiaoPlayer());
    checkGiftCardTimeForGiftCard();
    showDays(m_rootGiftCards, diary_, fieldDiary);
}

// ---------------------------------------------------------------- tasks
void ui_dailytaskreward::initDataList()
{
    tmpTaskData = P::cloneDailyTaskData();
    std::ranges::stable_sort(tmpTaskData, [](const auto& a, const auto& b) { return TaskCompare::Compare(*a, *b) < 0; });
}

void ui_dailytaskreward::updateTasks()
{
    updateLeftPanel();
    updateRightPanel();
}

void ui_dailytaskreward::updateRightPanel()
{
    initDataList();
    fillList<TaskRow>(m_cellParent->content(), "Prefabs/Item/dailyTaskItem", tmpTaskData,
                      [this](TaskRow& row, const std::shared_ptr<DailyTaskData>& task, int) {
                          row.setItemData(*task);
                          on(row.get, [this, task] { keyGet(*task); });
                          on(row.go, [this, task] { keyGo(configOf(*task)); });
                      });
}

void ui_dailytaskreward::keyGet(const DailyTaskData& task)
{
    ui_itemGet::showGains(DailyTasks::collect(task.m_id));
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REDDOT);
}

void ui_dailytaskreward::keyGo(const DailyTaskConfig& task)
{
    const auto asks = [&](TaskCondition condition) { return (task.m_condition >> condition & 1) != 0; };
    if (asks(condition_watchAd)) return keyVideo();
    if (asks(condition_gotoFb)) return openPages();
    if (!asks(condition_gotoSequel)) return;
    if (auto* games = ui_recommend::showDialog()) games->JumpToSequel();
}

void ui_dailytaskreward::keyVideo()
{
    if (VideoPay::wait() >= 0) return toastKey("key_waitMoment");
    VideoButton::keyAds();
}

void ui_dailytaskreward::openPages()
{
    UIManager::LoadDialg(int(Market::here().pagesOfItsOwn ? View_Id::GiftCodeView : View_Id::ui_Facenotice));
}

// ---------------------------------------------------------------- the bonus
void ui_dailytaskreward::updateLeftPanel()
{
    const int done = P::getCompleteDailyTaskNum();
    std::string tips = Msg::getMsgByKey("key_dailyTaskTips", done);
    for (std::size_t at = 0; (at = tips.find("\\n", at)) != std::string::npos;) tips.replace(at, 2, "\n");
    tips_->setText(tips);
    for (int i = 0; i < done_->childCount(); ++i) done_->child(i)->at("mark").setShown(i < done);
    const bool ready = DailyTasks::isBonusReady(), extra = withFestival() && DailyTasks::hasSweets();
    bonus_->setInteractable(ready);
    bonus_.node().the<Image>().setPicture(ready ? "UI/theme/button_main" : "UI/theme/button_off");
    bonus_.node().at("Text").the<CustomText>().flushTextKey(P::m_getDailyTask ? "key_received" : "key_btnGet");
    extraPicture_->setShown(extra);
    extra_->setShown(extra);
}

void ui_dailytaskreward::keyBonus()
{
    if (!DailyTasks::isBonusReady()) return;
    const bool sweet = withFestival() && DailyTasks::hasSweets();
    ui_itemGet::showGains(DailyTasks::collectBonus(withFestival()));
    if (sweet && !DailyTasks::hasSweets()) toastKey("key_christmasbyWinGameUseUp");
    updateLeftPanel();
}

// ---------------------------------------------------------------- days
void ui_dailytaskreward::showDays(const Child<Node>& tab, const Child<DayStrip>& strip, const Calendar& calendar)
{
    strip->changed.clear();
    strip->changed.add(*this, [this, &tab, &strip, &calendar] { showTip(tab, *strip, calendar); });
    strip->initPanel(calendar);
}

// Below today's card, once it is collected, and below tomorrow's the next one's time is told.
void ui_dailytaskreward::showTip(const Child<Node>& tab, const DayStrip& strip, const Calendar& calendar)
{
    Text& tip = tab->the<Text>("Text");
    if (auto* old = tip.node().get<Countdown>()) old->stop();
    const int day = strip.centred(), today = calendar.begun() - 1;
    if (strip.ready())
        tip.setText(Msg::getMsgByKey("key_tapget"));
    else if (!calendar.open())
        tip.setText(Msg::getMsgByKey("key_tapDiary"));
    else if (day >= today && !calendar.goesOn())
        tip.setText(Msg::getMsgByKey("key_noNewDay"));
    else if ((day == today || day == today + 1) && today + 1 < int(calendar.days().size()))
        countDown(tip, calendar.next(), {}, [](float left) { return Msg::getMsgByKey("key_nextGift", Global::GetTime(left)); });
    else
        tip.setText(day > today ? Msg::getMsgByKey("key_opensIn", day - today) : Msg::getMsgByKey("key_received"));
}

// Its tab goes with the last hour in which it is sold, unless it is the player's.
void ui_dailytaskreward::checkGiftCardTimeForGiftCard()
{
    m_giftCatdTimeDailyReward.node().setShown(!fieldDiary.open());
    if (!fieldDiary.open())
        countDown(*m_giftCatdTimeDailyReward, DiarySale::end(),
                  Callback<>(*this,
                             [this] {
                                 mToggleGiftCard->setShown(false);
                                 showTab(*mToggleGroup, DailyTask);
                                 changePage(DailyTask);
                             }),
                  daysAndTime);
}
