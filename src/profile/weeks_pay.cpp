#include "profile/weeks_pay.h"

#include "profile/player_data.h"
#include "profile/rewards.h"

namespace zem {

namespace {
using P = PlayerData;
}

bool WeeksPay::waits() { return P::m_isVip && !P::m_preWeekVipGetTime.sameDay(DateTime::now()); }

int WeeksPay::daysLeft()
{
    const int used = P::m_VipDayCount + (waits() ? 1 : 0);
    return P::m_isVip ? std::max(0, Global::m_TotalVipDay - used) : 0;
}

std::vector<Reward> WeeksPay::collect()
{
    if (++P::m_VipDayCount >= Global::m_TotalVipDay) {
        P::m_isVip = false;
        P::m_VipDayCount = 0;
    }
    P::m_preWeekVipGetTime = DateTime::now();
    auto gains = Global::addItems({{TYPE_MEDAL, "-1", Global::m_VipMedal}, {TYPE_MONEY, "-1", Global::m_VipMoney}});
    P::saveToFile();
    return gains;
}

}
