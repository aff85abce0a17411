#include "foundation/global.h"
#include "profile/campaign.h"
#include "profile/player.h"

class Campaigns : public Player {
protected:
    Campaigns() { PlayerData::loadFromFile(); }
    static Campaign france(int open, int difficulty = 0, std::vector<int> won = {})
    {
        PlayerData::setOpenLevel(CampType::type_France, open);
        auto& modes = PlayerData::getOpenMode(CampType::type_France);
        std::ranges::fill(modes, 0);
        std::ranges::copy(won, modes.begin());
        return {CampType::type_France, difficulty};
    }
};

TEST_F(Campaigns, TheNextMissionIsTheFirstThatIsNotWonOnTheDifficulty)
{
    struct Case {
        const char* what;
        int open, difficulty;
        std::vector<int> won; // difficulties, by mission
        int next;
    };
    for (const Case& c : {Case{"a new game", 0, 0, {}, 0},
                          {"two won", 2, 0, {1, 1}, 2},
                          {"normal opens behind easy", 3, 1, {1, 1, 1}, 0},
                          {"the first is won there, too", 3, 1, {2, 1, 1}, 1},
                          {"all that is open", 3, 1, {2, 2, 2}, -1},
                          {"hard is still closed", 2, 2, {1, 1}, -1},
                          {"all won", 10, 0, {1, 1, 1, 1, 1, 1, 1, 1, 1, 1}, -1},
                          {"an extra one never is", 3, 1, {1, 1, 0, 0, 0, 0, 0, 0, 0, 0, 1}, 0}})
        EXPECT_EQ(france(c.open, c.difficulty, c.won).next(), c.next) << c.what;
}

TEST_F(Campaigns, ExtraMissionsAppearWithTheVictoryThatOpensThem)
{
    constexpr int rivoli = 10, ligny = 11; // behind the second and the last main mission
    EXPECT_FALSE(france(1).reached(rivoli));
    const Campaign later = france(2);
    EXPECT_TRUE(later.reached(rivoli) && later.playable(rivoli));
    EXPECT_EQ(later.sheetOf(rivoli), 0);
    EXPECT_FALSE(france(9).reached(ligny));
    EXPECT_TRUE(france(10).reached(ligny));
    EXPECT_EQ(france(10).sheetOf(ligny), 1);
    std::vector<int> won(10, 1);
    EXPECT_EQ(france(10, 0, won).wanted(), rivoli) << "there is more to do";
    won.resize(12, 1);
    EXPECT_EQ(france(10, 0, won).wanted(), -1);
    EXPECT_EQ(france(10, 1, won).wanted(), 0) << "on the next difficulty";
}

TEST_F(Campaigns, TheNextSheetOpensWithItsFirstMission)
{
    EXPECT_EQ(france(7).lastSheet(), 0);
    EXPECT_EQ(france(8).lastSheet(), 1);
    const Campaign all = france(10);
    EXPECT_EQ(all.lastSheet(), 1);
    all.setSheet(7); // of another profile
    EXPECT_EQ(all.sheet(), 1);
}
