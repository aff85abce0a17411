#include "profile/player.h"
#include "profile/troop_recovery.h"

class Recovery : public Player {
protected:
    static SpecialTroop& troop(int level, float health)
    {
        static std::shared_ptr<SpecialTroop> kept;
        kept = std::make_shared<SpecialTroop>(CountryType::type_France, "", 115, 1);
        kept->setLevel(level);
        kept->setHpPercent(health);
        return *kept;
    }
};

TEST_F(Recovery, CostsMoreForTheExperiencedAndTheBadlyHurt)
{
    struct Case {
        int level;
        float health;
        int price;
    };
    for (const Case& c : {Case{0, 0, 1000}, {0, .35f, 700}, {7, 0, 2000}})
        EXPECT_EQ(TroopRecovery(troop(c.level, c.health)).price(), c.price) << c.level << ", " << c.health;
}

TEST_F(Recovery, TakesTwoHoursOrTwoVideos)
{
    SpecialTroop& hurt = troop(0, 0);
    TroopRecovery recovery(hurt);
    recovery.begin();
    EXPECT_EQ(recovery.secondsLeft(), 7200);
    DateTime::setNow(today.plusSeconds(600));
    EXPECT_EQ(recovery.secondsLeft(), 6600);
    EXPECT_FALSE(recovery.shorten());
    EXPECT_EQ(recovery.secondsLeft(), 3000);
    DateTime::setNow(today.plusSeconds(3600));
    EXPECT_EQ(recovery.secondsLeft(), 0);
    EXPECT_TRUE(recovery.shorten());
    EXPECT_FALSE(recovery.running() || recovery.needed());
}

TEST_F(Recovery, EndsForAllAndOutlivesAClockThatIsSetBack)
{
    for (const float health : {.5f, 0.f}) {
        const auto hurt = PlayerData::addSpecialTroop(CountryType::type_France, "", 115, 1);
        hurt->setHpPercent(health);
        TroopRecovery(*hurt).begin();
    }
    DateTime::setNow(today.plusSeconds(-864000));
    EXPECT_TRUE(TroopRecovery::completeDue().empty());
    DateTime::setNow(today.plusSeconds(-864000 + 3600));
    EXPECT_EQ(TroopRecovery::completeDue(), std::vector{PlayerData::mTroopDatas[0]->m_idx});
    DateTime::setNow(today.plusSeconds(-864000 + 7200));
    EXPECT_EQ(TroopRecovery::completeDue(), std::vector{PlayerData::mTroopDatas[1]->m_idx});
}
