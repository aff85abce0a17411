#include "data/game_config_data.h"
#include "profile/player.h"
#include "profile/research.h"

namespace {
using P = PlayerData;
constexpr int cadence = 1;

class Technology : public Player {
protected:
    Technology() { P::loadFromFile(); }
    const Research france{CampType::type_France};
};
}

TEST_F(Technology, IsPaidInBothCurrenciesOrNotAtAll)
{
    ScienceData& science = *GameConfigData::mScienceData.find(cadence);
    const int medalsBefore = std::exchange(science.m_costMedal, 3), price = science.m_costCash;
    struct Case {
        int money, medals;
        RewardType lack;
    };
    for (const Case& c : {Case{price - 1, 0, TYPE_MONEY}, {price, 2, TYPE_MEDAL}, {price + 10, 4, TYPE_NONE}}) {
        P::Money = c.money, P::Medal = c.medals;
        EXPECT_EQ(france.buy(cadence), c.lack);
        const bool done = c.lack == TYPE_NONE;
        EXPECT_EQ(std::pair(P::Money(), P::Medal()), done ? std::pair(10, 1) : std::pair(c.money, c.medals));
        EXPECT_EQ(france.known(cadence), done);
    }
    science.m_costMedal = medalsBefore;
    EXPECT_TRUE(isKept());
    EXPECT_FALSE(france.busy());
}

TEST_F(Technology, OpensWhatIsBuiltOnIt)
{
    const auto& all = GameConfigData::mScienceData;
    const auto next = std::ranges::find_if(all, [](const auto& row) { return row.second.m_baseId == std::vector{cadence}; });
    ASSERT_NE(next, all.end());
    EXPECT_EQ(france.lacking(next->second), std::vector{cadence});
    P::Money = P::Medal = 100000;
    ASSERT_EQ(france.buy(cadence), TYPE_NONE);
    EXPECT_TRUE(france.lacking(next->second).empty());
}
