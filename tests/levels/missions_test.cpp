// Every mission as it is shipped, in all difficulties.
#include "board/game_event_manager.h"
#include "board/small_battle.h"
#include "board/star_goals.h"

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

// The most that a mission's stars ask for, by the kind of their goal; the numbers grow with what is asked.
std::map<level_task, int> demands(const Battle::Mission& mission)
{
    std::map<level_task, int> most;
    for (const levelStarTast* goal : StarGoals::of(mission)) {
        const bool allTasks = goal->mType == level_completeAllBranchTask;
        const level_task kind = allTasks ? level_completeTargetBranchTask : goal->mType;
        const int asked = allTasks                                 ? 2
                          : kind == level_completeTargetBranchTask ? 1
                          : kind == level_task_lost                ? -goal->mValue.at(0)
                                                                   : goal->mValue.at(0);
        const auto [at, isNew] = most.try_emplace(kind, asked);
        at->second = std::max(at->second, asked);
    }
    return most;
}
}

TEST(Missions, EasierNeverAsksForMoreStars)
{
    loadCatalogue();
    for (const auto& [camp, levels] : GameConfigData::mLevelDatasCamp)
        for (std::size_t i = 0; i < levels.size(); ++i)
            for (int difficulty = 1; difficulty < 3; ++difficulty) {
                const auto easier = demands({camp, int(i), game_DiffcultMode(difficulty - 1)});
                for (const auto& [kind, asked] : demands({camp, int(i), game_DiffcultMode(difficulty)}))
                    if (easier.contains(kind)) {
                        EXPECT_LE(easier.at(kind), asked) << levels[i].mName << ", kind " << kind << ", difficulty " << difficulty;
                    }
            }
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

// At Kolberg Gneisenau cheers a Swedish frigate in round 4. She comes without him, too.
TEST(Missions, WhoHasFallenSaysNoMore)
{
    struct Words : BattleView {
        std::vector<int> told;
        Steps cinema(int id, Tiles) override
        {
            told.push_back(id);
            co_return;
        }
    };
    constexpr int gneisenau = 13, sweden = 101, cheers = 1011;
    loadCatalogue();
    const Battle kolberg{.mission = {CampType::type_Other, 1, game_DiffcultMode_easy}};
    Resources::mount(PACKAGE_FOLDER);
    const LevelFile level = LevelFile::read(Resources::bytes(kolberg.mission.file()));
    Resources::unmountAll();
    for (const bool falls : {false, true}) {
        SmallBattle battle([&] { return &BattleStart::make(level, width, height, kolberg); });
        const auto words = std::make_shared<Words>();
        battle.board.mView = words;
        battle.start();
        const Units own = PieceManager::mInstance->getPiecesByCountry(battle.board.m_CurrentPlayerCountry);
        const auto he = std::ranges::find_if(own, [](const Unit& u) { return u->GeneralIdx() == gneisenau; });
        ASSERT_NE(he, own.end());
        if (falls) (*he)->excuteDamage(1000, {}, false);
        while (battle.board.RoundCount() < 4) battle.endTurn();
        EXPECT_EQ(std::ranges::count(words->told, cheers), falls ? 0 : 1);
        EXPECT_EQ(Goals::fightersOf(sweden).size(), 1U);
    }
}

TEST(Missions, NoTownRaisesFasterOnceTheEnemyHasIt)
{
    forMissions([](const Battle&, const LevelFile& level) {
        const auto player = std::ranges::find(level.mCountries, level.m_CurrentPlayerCountry) - level.mCountries.begin();
        int own = 100, taken = 100; // rounds from unit to unit, in the quickest of his towns and in those that he may take
        for (const LevelPiece& p : level.pieces)
            if (p.piece.product) {
                int& rounds = p.piece.camp == level.mCountrySide[std::size_t(player)] ? taken : own;
                rounds = std::min(rounds, p.piece.product->mRoundDelta);
            }
        if (own < 100) {
            EXPECT_GE(taken, own);
        }
    });
}
