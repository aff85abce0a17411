#include "screens/festival/ui_christmasday.h"

#include "data/game_config_data.h"
#include "foundation/audio_manager.h"
#include "foundation/text.h"
#include "profile/daily_tasks.h"
#include "profile/gifts.h"
#include "profile/player_data.h"
#include "profile/rewards.h"
#include "screens/shop/goods.h"
#include "ui/gains.h"
#include "ui/word_picture.h"

REGISTER_COMPONENT(ui_christmasday)

namespace {
using P = PlayerData;

// What brings gingerbread: how much each time, how often a day and in all, and how often it did.
struct Source {
    const char* row;
    int gain, daily, total, today, soFar;
    [[nodiscard]] int left() const { return std::max(0, total - soFar); }
    [[nodiscard]] int aDay() const { return std::min(daily, left()); }
    [[nodiscard]] int leftToday() const { return std::clamp(daily - today, 0, left()); }
};
std::array<Source, 3> sources()
{
    const bool byTasks = P::m_getDailyTask && DailyTasks::hasSweets(); // else today's may have brought none
    return {{{"tasks", Global::mChristmasDailyOnTime, 1, Global::mChristmasDailyRewardTotalCount, byTasks,
              P::m_GainGingerbreadManDailyTaskCount},
             {"wins", Global::mChristmasByWinGameOnTime, Global::mChristmasByWinGameEvenydayCount, Global::mChristmasByWinGameTotalCount,
              P::m_GainGingerbreadManByWinCount, P::m_GainGingerbreadManByWinCountTotalCount},
             {"videos", Global::mChristmasByAdsOnTime, Global::mChristmasByAdsEverydayCount, Global::mChristmasByAdsTotalCount,
              P::m_GainGingerbreadManByAdsCount, P::m_GainGingerBreadManByAdsTotalCount}}};
}

template<class F> int sum(F of)
{
    int all = 0;
    for (const Source& source : sources()) all += source.gain * of(source);
    return all;
}
int earnedToday()
{
    return sum([](const Source& s) { return s.today; });
}
int leftToday()
{
    return sum([](const Source& s) { return s.leftToday(); });
}

// Until so much can be earned, which there has to be: 0 for today. One source after the other runs dry.
int daysFor(int missing)
{
    auto all = sources();
    for (int day = 0;; ++day) {
        for (Source& source : all) {
            const int times = day == 0 ? source.leftToday() : source.aDay();
            missing -= source.gain * times;
            source.soFar += times;
        }
        if (missing <= 0) return day;
    }
}

const ExChangeConfig& guest() { return winterFair.wares.at(0); }
}

const FairLook& ui_christmasday::look() const
{
    static const FairLook winter{.festival = winterFair,
                                 .item = TYPE_GINGER_BREAD,
                                 .help = PanelTab::ui_ChristmasExchangeView,
                                 .pack = shopItem_58,
                                 .coin = "UI/common/Xmas/cm_tb01",
                                 .plainGround = "UI/common/celebration/celebration_box02",
                                 .titles = {"Xmas/cm_title", "Xmas/cm_title"}};
    return winter;
}

int ui_christmasday::calculateFreeItem()
{
    return sum([](const Source& s) { return s.left(); });
}

void ui_christmasday::onStart()
{
    View::onStart();
    showSources();
    AudioManager::playMusic(AudioManager::m_defaultPlayer, "winter_fair", true);
}

void ui_christmasday::onDestroy()
{
    View::onDestroy();
    AudioManager::playMusic(AudioManager::m_defaultPlayer, "Level_campaign", true);
}

void ui_christmasday::refreshCelebrationOakLeavesCcount()
{
    FestivalFair::refreshCount();
    showSources();
}

void ui_christmasday::refresLanguage()
{
    FestivalFair::refresLanguage();
    const std::string folder = wordPicture("Xmas/");
    packTitle_->setPicture(folder + "gift_xm_title");
    image_xm_text->setPicture(folder + "xm_txt");
    image_xm_text->setNativeSize();
    const Node& words = image_xm_text.node();
    text_leftFreeItemCount.node().setAnchoredPosition(words.anchoredPosition() + Vec2{words.size().x / 2 + 33, 1});
}

// ---------------------------------------------------------------- where gingerbread comes from
void ui_christmasday::showSources()
{
    for (const Source& source : sources()) {
        const Node& row = sources_->at(source.row);
        const int left = source.leftToday();
        row.at("done").setShown(left == 0);
        row.the<Text>("gain").setText(left == 0   ? ""
                                      : left == 1 ? fmt::format("+{}", source.gain)
                                                  : fmt::format("{} × {}", left, source.gain));
    }
    today_->setText(Msg::getMsgByKey(calculateFreeItem() == 0 ? "key_gingerbreadOver" : "key_gingerbreadToday", earnedToday(),
                                     earnedToday() + leftToday()));
    text_leftFreeItemCount->setText(grouped(calculateFreeItem()));
}

void ui_christmasday::tellLack(int missing)
{
    FestivalFair::tellLack(missing);
    pop(*board_, 1.08f);
}

// ---------------------------------------------------------------- the guest of honour
std::string ui_christmasday::wayToGuest(const ExChangeConfig& guest) const
{
    const int missing = guest.mExpendCount - festival().balance;
    if (!festival().isThere(guest)) return FestivalFair::wayToGuest(guest);
    if (missing <= 0) return Msg::getMsgByKey("key_guestReady");
    if (missing > calculateFreeItem()) return Msg::getMsgByKey("key_guestAway");
    const int days = daysFor(missing);
    return days > 1 ? Msg::getMsgByKey("key_guestIn", days) : Msg::getMsgByKey(days == 1 ? "key_guestTomorrow" : "key_guestToday");
}

// Whoever gives too much for other things learns that he won't have enough for the guest.
uiParam ui_christmasday::question(const ExChangeConfig& row)
{
    uiParam bag = FestivalFair::question(row);
    const int spare = festival().balance + calculateFreeItem() - guest().mExpendCount;
    if (row.mId != guest().mId && !festival().isOwned(guest()) && spare >= 0)
        bag.setValue("spare", spare).setValue("warning", Msg::getMsgByKey("key_guestLost", FairWare::nameOf(guest())));
    if (row.mItemId == Gifts::marshalId) bag.setValue("spare", 0).setValue("warning", Msg::getMsgByKey("key_guestVolunteers"));
    return bag;
}
