// Whole battles by orders alone.
#include "ai/product_ai.h"
#include "small_battle.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

namespace {
constexpr int france = 0, austria = 4;
constexpr int guard = 106, hussars = 107, guns = 115, austrianLine = 504, austrianHussars = 507, town = 1003, village = 1004, mine = 1014;

// All that a battle knows of itself.
std::string told(const BoardLogic& board)
{
    std::string text = fmt::format("round {} of {}, {}/{}/{} left, {} fell, {} lost:", board.RoundCount(), board.CurRoundCountry(),
                                   board.m_curEnemyNum, board.curPlayerUnitNum, board.m_curPlayerAiNum, board.mCurKillNum, board.mAllLost);
    for (const int m : board.m_trunData.m_playerData.m_materials) text += fmt::format(" {}", m);
    for (const auto& [country, units] : PieceManager::mInstance->mPieces)
        for (const Unit& u : units) {
            const PiecesData& d = u->mPiecesData;
            text += fmt::format("\n{} of {} on {}: {}/{} hp, morale {}, rank {} ({}), moved {}, attacked {}, hidden {}, ammunition {}",
                                d.mPiecesIdx, country, d.mTileId, d.m_curHp, d.m_allHp, d.m_shiqi, d.m_rank, d.m_exp, d.m_isMoved,
                                d.m_isAttack, d.m_ishide, d.m_curBullet);
            if (const ProductAI* place = u->node().get<ProductAI>()) text += fmt::format(", raised nobody for {}", place->m_roundCount);
        }
    text += fmt::format("\ncommander {} {}, enemies know {}, led by {}, raised", GeneralManager::getCommanderGeneralId(),
                        int(GeneralManager::getState()), fmt::join(board.m_enemyTech, " "), fmt::join(board.mBattle.usedGenerals, " "));
    for (const auto& [type, count] : board.m_BuildNumTask) text += fmt::format(" {}x{}", count, int(type));
    text += "\nfog:";
    for (const Tile& t : board.tiles()) text += fmt::format(" {}", t->MiWuCount());
    return text;
}

// Each unit of a country goes for the nearest enemy, or place of his, and strikes: a plan for either side.
void play(SmallBattle& battle, int country)
{
    BoardLogic& board = battle.board;
    for (const Unit& u : Units(PieceManager::mInstance->getPiecesByCountry(country))) {
        if (!u.alive() || board.isDecided() || !u->canBattleAble() || u->getMoveDistance() <= 0) continue;
        Units enemies = PieceManager::mInstance->getPieceDatasByMismatchCamp(u->CountryCamp());
        std::erase_if(enemies, [](const Unit& e) { // neither ground nor mines
            return !e->attackedAble() && !e->canOccupied();
        });
        if (enemies.empty()) return;
        const auto from = [](const Tile& t) {
            return [t](const Unit& e) { return BoardLogic::getDistanceByTile(*t, *e->mBoardTileLogic); };
        };
        const Unit enemy = *std::ranges::min_element(enemies, {}, from(u->mBoardTileLogic));
        u->selected(u->mBoardTileLogic);
        if (!u->attackAble(enemy->mBoardTileLogic, true) && !u->moveAblePath.empty()) {
            const auto steps = [&](const Tile& t) { return BoardLogic::getDistanceByTile(*t, *enemy->mBoardTileLogic); };
            u->findAndShowAlonePath(*std::ranges::min_element(u->moveAblePath, {}, steps));
            u->moveToTarget();
        }
        if (!u.alive() || u->falling()) continue;
        u->getAttackAbleList(u->mBoardTileLogic, false);
        if (enemy.alive() && u->attackAble(enemy->mBoardTileLogic, true)) u->excuteAttack(enemy->mBoardTileLogic, false);
        if (u.alive()) u->unSelected(u->mBoardTileLogic);
    }
}

void playRound(SmallBattle& battle)
{
    BoardLogic& board = battle.board;
    play(battle, board.m_CurrentPlayerCountry);
    board.startAiControl();
    board.setNextCountryTurn();
    while (board.isAiContral() && !board.isDecided()) {
        play(battle, board.CurRoundCountry());
        board.setNextCountryTurn();
    }
    SmallBattle::frame();
}

const std::vector<SmallBattle::Placed> armies{{town, france, 2000},
                                              {guard, france, 2000},
                                              {guard, france, 1001},
                                              {guard, france, 3001},
                                              {hussars, france, 4001},
                                              {guns, france, 3000},
                                              {mine, austria, 3004},
                                              {village, austria, 4006},
                                              {austrianLine, austria, 4006},
                                              {austrianLine, austria, 1007},
                                              {austrianHussars, austria, 2008},
                                              {austrianLine, austria, 3007}};
}

TEST(Battle, GoesOnFromItsRecordAsIfItHadNeverStopped)
{
    std::vector<MissionFile> records;
    std::vector<std::string> states;
    const auto seed = [](BoardLogic& board) { board.mRandom.seed(std::uint64_t(board.RoundCount())); };
    {
        SmallBattle battle(10, 6, armies);
        GeneralManager::setCommanderGeneral(1);
        battle.board.m_enemyTech = {4};
        battle.board.m_BuildNumTask[pieces_type_bubing] = 2;
        battle.board.mBattle.usedGenerals = {3};
        battle.start();
        while (battle.board.RoundCount() < 30 && !battle.board.isDecided()) {
            seed(battle.board);
            states.push_back(told(battle.board));
            records.push_back(MissionFile::read(battle.board.record().write()));
            playRound(battle);
        }
        ASSERT_TRUE(battle.board.isDecided()) << told(battle.board);
        ASSERT_GT(records.size(), 3);
        states.push_back(told(battle.board));
    }
    for (std::size_t round = 0; round < records.size(); ++round) {
        SmallBattle battle([&] { return &BattleStart::make(records[round], 10, 6); });
        battle.start();
        seed(battle.board);
        ASSERT_EQ(told(battle.board), states[round]) << "loaded";
        playRound(battle);
        ASSERT_EQ(told(battle.board), states[round + 1]) << "after round " << round + 1;
    }
}

// ---------------------------------------------------------------- a mission that the computer plays for both sides
namespace {
class Mission {
public:
    explicit Mission(bool goesOn = false) :
        battle([goesOn] {
            Resources::mount(PACKAGE_FOLDER);
            BoardLogic& made = BattleStart::make({.mission = first, .goesOn = goesOn});
            Resources::unmountAll();
            return &made;
        })
    {
    }
    void playRound()
    {
        const int round = board.RoundCount();
        board.mRandom.seed(std::uint64_t(round));
        Random::game().seed(std::uint64_t(round));
        while (!board.isDecided() && board.RoundCount() == round) {
            if (!board.isAiContral()) board.startAiControl();
            SmallBattle::frame();
        }
    }
    static constexpr Battle::Mission first{CampType::type_France, 0, game_DiffcultMode_easy};
    static std::string file() { return first.record(); }

    SmallBattle battle;
    BoardLogic& board = battle.board;
};
}

TEST(Battle, AMissionGoesOnFromItsFileInAnyRound)
{
    const DataFolder data;
    const auto goOn = [](const Bytes& record) {
        engine::writeFile(Mission::file(), record);
        auto mission = std::make_unique<Mission>(true);
        mission->battle.start();
        return mission;
    };
    std::vector<Bytes> records;
    std::vector<std::string> states;
    const auto remember = [&](const Mission& mission) {
        states.push_back(told(mission.board));
        records.push_back(*engine::readFile(Mission::file()));
    };
    {
        Mission mission;
        for (const Unit& u : PieceManager::mInstance->getPiecesByCountry(mission.board.m_CurrentPlayerCountry))
            u->mPiecesData.m_isPlayerAi = true;
        mission.battle.start();
        mission.playRound();
        remember(mission);
    }
    for (const auto mission = goOn(records[0]); mission->board.RoundCount() < 9 && !mission->board.isDecided(); remember(*mission))
        mission->playRound();
    ASSERT_GT(records.size(), 4);
    for (std::size_t i = 1; i + 1 < records.size(); ++i) {
        const auto mission = goOn(records[i]);
        ASSERT_EQ(told(mission->board), states[i]) << "loaded";
        mission->playRound();
        ASSERT_EQ(told(mission->board), states[i + 1]) << "after round " << i + 2;
    }
}
