#include "profile/star_track.h"

#include "data/game_config_data.h"
#include "foundation/global.h"
#include "profile/player_data.h"
#include "profile/rewards.h"

namespace zem {

namespace {
using P = PlayerData;

// Collected tiers as bits.
int& collected(CampType camp, StarTrack::Row row)
{
    if (camp == CampType::type_Other) return row == StarTrack::free ? P::m_starAwardNormalVal_Other : P::m_startAwardPayVal_Other;
    return row == StarTrack::free ? P::m_starAwardNormalVal_France : P::m_startAwardPayVal_France;
}

// Who can't be recruited is there once: whoever has him gets what he costs.
bool isUnique(int unit) { return !GameConfigData::mPiecesConfig.at(unit).m_canShowInTroop; }
}

StarTrack StarTrack::chosen() { return {Global::m_curSelectCamp == CampType::type_Other ? CampType::type_Other : CampType::type_France}; }

int StarTrack::tiers() { return int(GameConfigData::mStarAwardData.size()); }
int StarTrack::stars() const { return P::getStarNum(camp) ? P::getAllStarNum(camp) : 0; } // before there is a profile
int StarTrack::reached() const { return std::min(tiers(), stars() / starsATier); }
int StarTrack::product() const { return camp == CampType::type_Other ? shopItem_45 : shopItem_44; }
bool StarTrack::hasHonours() const { return P::hasBoughtShopItem(product()); }

bool StarTrack::taken(int tier, Row row) const { return (collected(camp, row) >> tier & 1) != 0; }
bool StarTrack::ready(int tier, Row row) const { return tier < reached() && !taken(tier, row) && (row == free || hasHonours()); }

Reward StarTrack::reward(int tier, Row row) const
{
    const StarAwardItemData& data = GameConfigData::mStarAwardData.at(tier);
    const auto at = std::size_t(row);
    const bool own = row == honours && camp == CampType::type_Other && data.m_rewardIds.size() > 2; // what the Coalition gets instead
    return {data.m_rewardTypes[at], data.m_rewardIds.at(own ? 2 : at), data.m_rewardNums[at]};
}

Reward StarTrack::comes(int tier, Row row) const
{
    const Reward reward = this->reward(tier, row);
    int unit = -1;
    if (reward.type == TYPE_TROOP && parse(reward.id, unit) && isUnique(unit) && P::isHavePieceInSpecialTroop(unit))
        return {TYPE_MEDAL, "-1", GameConfigData::mPiecesConfig.at(unit).ConscriptionPrice};
    return Global::exchanged(reward);
}

std::vector<Reward> StarTrack::collect(int tier, Row row) const
{
    const Reward reward = comes(tier, row);
    collected(camp, row) |= 1 << tier;
    auto gains = Global::addItems({reward});
    P::saveToFile();
    return gains;
}

}
