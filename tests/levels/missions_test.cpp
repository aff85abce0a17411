// Every mission as it is shipped, in all difficulties.
#include "board/game_event_manager.h"
#include "board/small_battle.h"

#include <gtest/gtest.h>

namespace {
void forMissions(const std::function<void(const Battle&, const LevelFile&)>& check)
{
    loadCatalogue();
    for (const auto& [camp, levels] : GameConfigData::mLevelDatasCamp)
        for (std::size_t i = 0; i < levels.size(); ++i)
            for (int difficulty = 0; difficulty < 3; ++difficulty) {
                const Battle battle{.mission = {camp, int(i), game_DiffcultMode(difficulty)}};
                SCOPED_TRACE(battle.mission.file());
                Resources::mount(PACKAGE_FOLDER);
                const LevelFile level = LevelFile::read(Resources::bytes(battle.mission.file()));
                Resources::unmountAll();
                check(battle, level);
            }
}

constexpr int width = 30, height = 20; // room for each of them
}

TEST(Missions, BeginAndGoOn)
{
    forMissions([](const Battle& chosen, const LevelFile& level) {
        const int last = std::min(10, level.m_GameTask[0].m_TurnNum - 1);
        std::vector<std::uint8_t> left;
        {
            SmallBattle battle([&] { return &BattleStart::make(level, width, height, chosen); });
            battle.start();
            ASSERT_EQ(battle.board.RoundCount(), 1);
            while (battle.board.RoundCount() < last && !battle.board.isDecided()) battle.endTurn();
            ASSERT_FALSE(battle.board.isDecided()) << "over in round " << battle.board.RoundCount() << ", and nobody has done anything";
            left = battle.board.record().write();
        }
        SmallBattle next([&] { return &BattleStart::make(MissionFile::read(left), width, height, chosen); });
        EXPECT_EQ(next.board.record().write(), left);
        next.start();
        EXPECT_EQ(next.board.RoundCount(), last);
        next.endTurn();
        EXPECT_EQ(next.board.RoundCount(), last + 1);
    });
}
