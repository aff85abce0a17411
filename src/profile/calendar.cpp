#include "profile/calendar.h"

#include "data/game_config_data.h"
#include "foundation/global.h"
#include "profile/player_data.h"
#include "profile/products.h"
#include "profile/rewards.h"

namespace zem {

namespace {
using P = PlayerData;

std::vector<RewardItemData> diaryDays()
{
    std::vector<RewardItemData> all;
    for (const auto& [id, day] : GameConfigData::mGiftCardData) all.push_back(day);
    return all;
}

void markInDiary(int day)
{
    P::m_giftCatdVal |= int(1u << day);
    const auto left = [&](int d) { return !(P::m_giftCatdVal >> d & 1); };
    for (int d = 0; d < int(GameConfigData::mGiftCardData.size()); ++d)
        if (left(d)) return;
    P::m_giftCatdVal = -1; // nothing is left in it: the shop puts it away
}
}

const Calendar rollCall{
    .table = [] { return GameConfigData::mDailyReward.at(P::m_dailySignNum).m_itemList; },
    .started = [] { return P::m_curDailySignDay + 1; },
    .open = [] { return true; },
    .taken = [](int day) { return day < P::m_curDailySignDay || (day == P::m_curDailySignDay && P::m_isGetDailySignRew); },
    .mark = [](int) { P::m_isGetDailySignRew = true; },
    .next = [] { return DateTime::now().date().plusDays(1); },
    .goesOn = [] { return Global::m_serverTime != P::never; },
};

const Calendar fieldDiary{
    .table = diaryDays,
    .started = [] { return int(std::ceil(DateTime::now().since(P::m_firstLoginTime) / 86400)); },
    .open = [] { return P::hasBoughtShopItem(shopItem_34); },
    .taken = [](int day) { return (P::m_giftCatdVal >> day & 1) != 0; },
    .mark = markInDiary,
    .next = [] { return P::m_firstLoginTime.plusDays(fieldDiary.started()); }, // at the hour of the first start
    .goesOn = [] { return true; },
};

RewardItemData exchanged(RewardItemData gift)
{
    const Reward comes = Global::exchanged(Reward{gift.m_rewardType, gift.m_rewardId, gift.m_rewardNum});
    if (comes.type == gift.m_rewardType) return gift;
    gift.m_rewardType = comes.type;
    gift.m_rewardId = comes.id;
    gift.m_rewardNum = comes.number;
    gift.m_name = engine::toText(comes.number) + Global::getItemName(comes.type, comes.id);
    gift.m_icon = "UI/common/shop_gift/libao_medals_3";
    return gift;
}

std::vector<RewardItemData> Calendar::days() const
{
    auto all = table();
    for (int day = 0; day < int(all.size()); ++day)
        if (!taken(day)) all[std::size_t(day)] = exchanged(all[std::size_t(day)]);
    return all;
}

std::vector<Reward> Calendar::collect(int day) const
{
    const RewardItemData gift = table().at(std::size_t(day));
    mark(day);
    auto gains = Global::addItems({{gift.m_rewardType, gift.m_rewardId, gift.m_rewardNum}});
    P::saveToFile();
    return gains;
}

DateTime DiarySale::end() { return P::m_firstLoginTime.plusDays(Global::m_TotalDailyCardDay); }
bool DiarySale::runs() { return Products::listed(*Products::find(shopItem_34)); }

}
