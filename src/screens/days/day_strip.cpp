#include "screens/days/day_strip.h"

#include "foundation/audio_manager.h"
#include "foundation/broadcast.h"
#include "foundation/constant_data.h"
#include "foundation/text.h"
#include "ui/ui_item_get.h"

REGISTER_COMPONENT(DayCard)
REGISTER_COMPONENT(DayStrip)

// ---------------------------------------------------------------- a card
void DayCard::show(const Calendar& calendar, const RewardItemData& gift, int day)
{
    const bool taken = calendar.taken(day), rich = gift.m_quality > 1, ready = calendar.ready(day);
    const auto look = [&](const char* was, const char* great, const char* usual) {
        return std::string("UI/common/dailyreward/") + (taken ? was : rich ? great : usual);
    };
    ground_->setPicture(look("daily_bg05", "daily_bg_big02", "daily_bg_big01"));
    ribbon_->setPicture(look("daily_bg08", "daily_bg_big03", "daily_bg06"));
    icon_->setPicture(gift.m_icon);
    name_->setText(gift.m_name);
    name_->setColor(taken ? Color::bytes(216, 230, 245) : Color::bytes(255, 240, 182));
    word_->setText(Msg::getMsgByKey("key_dayCard"));
    number_->setText(Msg::getMsgByKey("key_dayNumber", day + 1));
    for (const auto* text : {&word_, &number_})
        (*text)->setColor(taken ? Color::bytes(255, 255, 255) : rich ? Color::bytes(255, 251, 182) : Color::bytes(205, 212, 255));
    sign_->setAlpha(taken ? 1 : 0);
    dark_->setShown(gift.m_rewardType == TYPE_GENERAL);
    light_->setShown(ready);
    lock_->setShown(!calendar.open());
}

Steps DayCard::stamp()
{
    light_->setShown(false);
    stamping_.node().setShown(true);
    co_await stamping_->play("1", false).until();
    stamping_.node().setShown(false);
    sign_->setAlpha(1);
}

// ---------------------------------------------------------------- the strip
void DayStrip::initPanel(const Calendar& calendar)
{
    if (std::exchange(calendar_, &calendar) != &calendar || cards_.size() != calendar.days().size())
        makeCards(); // one may be stamped just now
    started_ = calendar.started();
    scroll_->setPosition({0, 0});
    centre(calendar.begun() - 1, .1 * calendar.begun());
    refresh();
}

void DayStrip::makeCards()
{
    constexpr int EMPTY_ITEM_NUM = 2; // beside the first and the last one
    Node& content = scroll_->content();
    BaseUI::destoryChildObj(content);
    cards_.clear();
    for (int i = 0; i < EMPTY_ITEM_NUM; ++i) makeFrom("Prefabs/Item/dailyRewardEmptyItem", &content);
    for (int day = 0; day < int(calendar_->days().size()); ++day) {
        auto& card = makeFrom("Prefabs/Item/dailyRewardItem", &content).the<DayCard>();
        card.button->clicked.add(*this, [this, day] { key(day); });
        cards_.push_back(card);
    }
    for (int i = 0; i < EMPTY_ITEM_NUM; ++i) makeFrom("Prefabs/Item/dailyRewardEmptyItem", &content);
}

void DayStrip::refresh()
{
    const auto days = calendar_->days();
    for (std::size_t day = 0; day < cards_.size(); ++day) cards_[day]->show(*calendar_, days[day], int(day));
    changed();
}

// In the strip's own units, for the dialog around it may only be growing.
float DayStrip::away(int day) const
{
    const Node& card = cards_[std::size_t(day)]->node();
    return scroll_->content().localPosition().x + card.localPosition().x + card.area().centre().x - scroll_->window().area().centre().x;
}

void DayStrip::centre(int day, double seconds)
{
    scroll_->stop();
    glide_.stop(); // or it would move on before the new one begins
    glide_ = moveAnchoredBy(scroll_->content(), {-away(day), 0}, seconds);
    setCentred(day);
}

void DayStrip::onFrame()
{
    if (cards_.empty()) return;
    if (calendar_->started() != started_) initPanel(*calendar_); // who looks on sees the next day begin
    Input::touches.empty() ? glide_.resume() : glide_.pause();   // or the card would leave a finger that rests on it
    scaleCards();
    const float at = scroll_->content().anchoredPosition().x, moved = std::abs(at - std::exchange(before_, at));
    constexpr float slow = 1.5f, exact = .5f;
    if (!scroll_->dragging() && !glide_.running() && moved < slow && std::abs(away(m_curScaleItemdx)) > exact) centre(m_curScaleItemdx, .3);
}

void DayStrip::scaleCards()
{
    constexpr float width = 130, larger = .2f;
    int nearest = 0;
    for (int day = 0; day < int(cards_.size()); ++day) {
        const float distance = std::abs(away(day));
        cards_[std::size_t(day)]->node().setScale(1 + larger * std::max(0.f, 1 - distance / width));
        if (distance < std::abs(away(nearest))) nearest = day;
    }
    if (!glide_.running()) setCentred(nearest);
}

void DayStrip::setCentred(int day)
{
    if (std::exchange(m_curScaleItemdx, day) != day) changed();
}

// ---------------------------------------------------------------- collecting
bool DayStrip::ready() const { return !stamping_ && calendar_ && calendar_->ready(m_curScaleItemdx); }

void DayStrip::key(int day)
{
    if (stamping_) return;
    if (!calendar_->open()) return locked();
    if (anywhere && calendar_->ready(day)) return void(run(collect(day)));
    if ((day == m_curScaleItemdx || glide_.running()) && ready()) return getReward(); // no finger can aim at a card that glides
    centre(day, .4);
}

void DayStrip::getReward(Callback<> then)
{
    if (!ready()) return;
    centre(m_curScaleItemdx, .2); // whoever doesn't wait for the cards sees it stamped all the same
    run(collect(m_curScaleItemdx, then));
}

Steps DayStrip::collect(int day, Callback<> then)
{
    stamping_ = true;
    AudioManager::playAudio("stamp");
    const auto gains = calendar_->collect(day);
    BroadcastCenter::BoradCast(ConstantData::REFRESH_REFRESH_MONEY); // it is his, also if he leaves before he sees it
    changed();
    co_await cards_[std::size_t(day)]->stamp();
    co_await seconds(.35);
    stamping_ = false;
    refresh();
    ui_itemGet::showGains(gains, "", then);
}
