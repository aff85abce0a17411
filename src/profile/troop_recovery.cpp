#include "profile/troop_recovery.h"

#include "foundation/constant_data.h"
#include "profile/player_data.h"

#include <cmath>

namespace zem {

namespace {
int secondsFor(float missing) { return int(missing * float(ConstantData::mRecuitTroopMaxTime)); }
}

int TroopRecovery::secondsNeeded() const { return secondsFor(1 - troop_.getHpPercent()); }

int TroopRecovery::secondsLeft() const
{
    const int needed = secondsNeeded();
    const double passed = engine::DateTime::now().since(troop_.getPreRecriutTime());
    return needed - int(std::clamp(passed, 0., double(needed)));
}

int TroopRecovery::price() const
{
    const float experience = std::pow(float(troop_.getLevel() + 1), 1 / 3.f);
    const int health = int(troop_.getHpPercent() * 10);
    return int(experience * float(10 - health) * 100);
}

void TroopRecovery::begin()
{
    troop_.setPreRecriutTime(engine::DateTime::now());
    troop_.setIsNeedRecuit(true);
}

void TroopRecovery::complete()
{
    troop_.setHpPercent(1);
    troop_.setIsNeedRecuit(false);
}

std::vector<int> TroopRecovery::completeDue()
{
    std::vector<int> whole;
    bool changed = false;
    for (const auto& troop : PlayerData::mTroopDatas) {
        TroopRecovery recovery(*troop);
        if (!recovery.running()) continue;
        if (const auto now = engine::DateTime::now(); now < troop->getPreRecriutTime()) {
            troop->setPreRecriutTime(now);
            changed = true;
        }
        if (recovery.secondsLeft() > 0) continue;
        recovery.complete();
        whole.push_back(troop->m_idx);
    }
    if (changed || !whole.empty()) PlayerData::saveToFile();
    return whole;
}

bool TroopRecovery::shorten()
{
    const int left = secondsNeeded() - ConstantData::mRecuitTroopOnceAdsGetTime;
    if (left <= 0) return complete(), true;
    troop_.setHpPercent(1 - float(left) / float(ConstantData::mRecuitTroopMaxTime));
    return false;
}

}
