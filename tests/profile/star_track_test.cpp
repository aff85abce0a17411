#include "profile/player.h"
#include "profile/products.h"
#include "profile/star_track.h"

namespace {
using P = PlayerData;
constexpr int scotsGreys = 313;

class StarTracks : public Player {
protected:
    StarTracks() { P::loadFromFile(); }
};
}

TEST_F(StarTracks, EveryTenBringAGiftAndHonoursASecondOne)
{
    const StarTrack track{CampType::type_Other};
    EXPECT_FALSE(track.ready(0, StarTrack::free));
    auto& stars = *P::getStarNum(CampType::type_Other);
    for (std::size_t level = 0; level < 3; ++level) stars[level] = {7, 7, 7}; // 27
    EXPECT_EQ(track.reached(), 2);
    EXPECT_TRUE(track.ready(1, StarTrack::free));
    EXPECT_FALSE(track.ready(2, StarTrack::free) || track.ready(1, StarTrack::honours));
    Products::markBought(*Products::find(track.product()));
    ASSERT_TRUE(track.ready(1, StarTrack::honours));
    EXPECT_EQ(track.collect(1, StarTrack::honours).front().id, std::to_string(scotsGreys));
    EXPECT_TRUE(P::isHavePieceInSpecialTroop(scotsGreys));
    EXPECT_FALSE(track.ready(1, StarTrack::honours) || StarTrack{CampType::type_France}.hasHonours());

    P::m_startAwardPayVal_Other = 0;
    const int medals = P::Medal;
    (void)track.collect(1, StarTrack::honours);
    EXPECT_EQ(P::Medal - medals, 1500) << "he has them: their price";
    startAgain();
    EXPECT_EQ(std::pair(P::m_startAwardPayVal_Other, P::Medal - medals), std::pair(1 << 1, 1500));
}

TEST_F(StarTracks, WhoCanBeRecruitedComesASecondTime)
{
    const StarTrack track{CampType::type_France};
    const int chasseurs = std::stoi(track.reward(1, StarTrack::honours).id);
    P::recruit(chasseurs);
    const int troops = P::getAllTroopCount(), slots = P::getAllTroopSlotCount();
    (void)track.collect(1, StarTrack::honours);
    EXPECT_EQ(std::pair(P::getAllTroopCount() - troops, P::getAllTroopSlotCount() - slots), std::pair(1, 1));
}
