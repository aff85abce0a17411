// Fights for cities of the strategic map, out of records as the map would have them.
#include "battlemode/bm_common_define.h"
#include "city_records.h"
#include "profile/passing_folder.h"
#include "small_battle.h"

#include <fmt/ranges.h>
#include <gtest/gtest.h>

namespace {
constexpr int town = 1003, village = 1004;

struct Catalogue {
    PassingFolder folder; // missions write their record
    Catalogue() { loadCatalogue(); }
};

class CityFight : public testing::Test, Catalogue, protected CityRecords {
protected:
    // A field with a town for the defender, which is the player's when he defends, and too few markers for the enemy.
    static LevelFile field(bool defend, int rounds)
    {
        LevelFile level;
        level.m_CurrentPlayerCountry = 0;
        level.mCountries = {0, 1}, level.mCountrySide = {0, 1};
        const auto put = [&](int type, int tile, int side) {
            LevelPieceRecord record;
            record.guid = tile + 1, record.country = record.camp = side;
            level.pieces.push_back({type, record, tile, 1});
        };
        for (const int tile : {0, 1000, 2000, 3000}) put(1041, tile, 0);
        for (const int tile : {8, 1007}) put(1042, tile, 1);
        put(1043, 2001, 0), put(1044, 2007, 1);
        put(1045, 3001, 0), put(1046, 3007, 1);
        put(town, defend ? 4001 : 4007, defend ? 0 : 1);
        put(village, 4004, -1);
        put(line, 4, 0); // a mission's soldier, who has no business here
        level.m_GameTask = {{BoardTask::GameMianTask_clearEnemy, rounds, {}, {}}};
        return level;
    }
    BoardLogic* make(int rounds = 12) { return &BattleStart::make(field(!fight.playerAttacks, rounds), 9, 5, battle()); }

    static void fell(int country, int left) // all troops but so many
    {
        for (const Unit& u : Units(PieceManager::mInstance->getPiecesByCountry(country)))
            if (!u->isBuildPiece() && left-- <= 0) u->excuteDamage(1000, {}, false);
    }
    static std::string typesOf(int country)
    {
        std::vector<int> types;
        for (const Unit& u : PieceManager::mInstance->getPiecesByCountry(country)) types.push_back(u->PiecesIdx());
        std::ranges::sort(types);
        return fmt::format("{}", fmt::join(types, " "));
    }
};
}

TEST_F(CityFight, TheAttackerMeetsLegionsGarrisonAndFort)
{
    game.buildings.addBuild(frontier, BuildType::type_cityDefend, 1);
    game.buildings.addBuild(frontier, BuildType::type_fort, 1);
    const int fort = game.buildings.getFortPieceId(frontier);
    ASSERT_GT(fort, 0);
    french->addSecondGeneral(3, 4);
    march(french, home, frontier);
    SmallBattle b([this] { return make(); });
    b.start();
    EXPECT_EQ(b.board.mCountries, (std::vector{france, austria}));
    EXPECT_EQ(b.board.getMaterialNum(materials_qian), 70);
    EXPECT_EQ(typesOf(france), "104 104 107 115");
    const auto& garrison = GameConfigData::mCountryConfig.at(austria).defenseTroop[0];
    EXPECT_EQ(PieceManager::mInstance->getPiecesByCountry(austria).size(), 3 + garrison.size() + 2) << "fort and town " << typesOf(austria);
    EXPECT_EQ(b.at(2007)->PiecesIdx(), fort);
    EXPECT_EQ(b.at(4004)->CountryIdx(), -1);
    EXPECT_EQ(b.at(8)->GeneralIdx(), 46);
    EXPECT_EQ(b.at(0)->GeneralIdx(), 5);
    EXPECT_EQ(std::pair(b.at(1000)->GeneralIdx(), b.at(1000)->GeneralLevel()), std::pair(3, 4));
}

TEST_F(CityFight, ThePlayersOwnAreWhatHisRosterSays)
{
    PlayerData::resetToInitial();
    PlayerData::addGeneral(5);
    PlayerData::getGeneralById(5)->Level = 7; // who leads the legion at level 2 since he was appointed
    const auto regiment = PlayerData::addSpecialTroop(CountryType::type_France, "Old Guard", line, 1);
    regiment->reachLevel(9);
    french->mArmies[1]->mSpecialTroopId = regiment->m_idx;
    march(french, home, frontier);
    fight.garrisonOnly = true; // there, not here
    SmallBattle b([this] { return make(); });
    b.start();
    EXPECT_EQ(b.board.mFight.retreat().troops, 4);
    EXPECT_EQ(b.at(0)->GeneralLevel(), 7);
    EXPECT_EQ(b.at(8)->GeneralLevel(), 2) << "the enemy's";
    EXPECT_EQ(b.at(1000)->Rank(), 9);
    EXPECT_EQ(b.at(1000)->Exp(), regiment->getExp());
    b.at(8)->excuteDamage(10, b.at(1000), true);
    EXPECT_EQ(regiment->m_mainAtkDamage, 0) << "a game that ends here begins the fight anew";
    b.board.handBack();
    EXPECT_EQ(std::pair(regiment->m_battleNum, regiment->m_mainAtkDamage), std::pair(1, 10));
    PlayerData::resetToInitial();
}

TEST_F(CityFight, ItsResultComesBackToTheLegionsOnce)
{
    march(austrians, frontier, home);
    std::vector<float> before, after;
    const auto healths = [this] {
        std::vector<float> all;
        for (const auto& legion : {french, austrians})
            for (const auto& army : legion->mArmies) all.push_back(army->mCurHp);
        return all;
    };
    before = healths();
    SmallBattle b([this] { return make(); });
    b.start();
    b.at(0)->excuteDamage(10, {}, false);
    const float hurt = b.at(0)->getCurHp();
    b.at(1000)->excuteDamage(1000, {}, false);
    b.at(8)->excuteDamage(1000, {}, false);
    EXPECT_EQ(healths(), before) << "while it goes on, the map knows nothing";
    EXPECT_EQ(b.board.mFight.retreat().troops, 3);
    b.board.addMaterial(materials_steel, 15);
    const BattleResult result = b.board.result();
    EXPECT_EQ(result.loot, (std::array{0, 0, 15}));
    EXPECT_EQ(result.end, BattleResult::End::retreated) << "if he left now";
    EXPECT_EQ(result.kills, 1);
    EXPECT_EQ(result.losses, 1);
    b.board.handBack();
    after = before;
    after[0] = hurt, after[1] = after[4] = -1;
    EXPECT_EQ(healths(), after);
    french->recoverTroop();
    b.board.handBack();
    EXPECT_EQ(french->mArmies[0]->mCurHp, french->mArmies[0]->mHp);
}

TEST_F(CityFight, EndsForEachSideInItsWay)
{
    struct {
        const char* what;
        bool attacks;
        int fallen, left, rounds; // whose troops fall, but for so many; the limit
        std::optional<bool> won;
    } rows[] = {
        {"the attacker beats all", true, austria, 0, 12, true},
        {"all attackers fall", true, france, 0, 12, false},
        {"some attackers fall", true, france, 1, 12, {}},
        {"too late", true, france, 4, 2, false},
        {"no limit", true, france, 4, -1, {}},
        {"the defender beats all", false, austria, 0, 12, true},
        {"only the town is left", false, france, 0, 12, false},
        {"the town and one army", false, france, 1, 12, {}},
        {"he has held out", false, france, 4, 2, true},
    };
    for (const auto& row : rows) {
        for (const auto& legion : {french, austrians}) legion->recoverTroop();
        if (row.attacks)
            march(french, home, frontier);
        else
            march(austrians, frontier, home);
        SmallBattle b([&] { return make(row.rounds); });
        b.start();
        ASSERT_FALSE(b.board.isDecided()) << row.what;
        b.at(4004)->occupied(b.at(row.fallen == france ? 0 : 8)); // a village saves nobody
        fell(row.fallen, row.left);
        if (!b.board.isDecided()) b.endTurn();
        EXPECT_EQ(b.board.mWon, row.won) << row.what;
    }
}

TEST_F(CityFight, ShieldsMarkWhatDecides)
{
    struct {
        const char* what;
        bool attacks, fort;
        std::size_t before, last; // marks while many stand, and with their last man
    } rows[] = {{"their town needn't fall", true, false, 0, 1},
                {"the town or the fort has to", true, true, 2, 3},
                {"nor does the attackers' village", false, false, 0, 1}};
    for (const auto& row : rows) {
        SCOPED_TRACE(row.what);
        for (const auto& legion : {french, austrians}) legion->recoverTroop();
        if (row.fort) game.buildings.addBuild(frontier, BuildType::type_fort, 1);
        row.attacks ? march(french, home, frontier) : march(austrians, frontier, home);
        SmallBattle b([&] { return make(); });
        b.start();
        b.at(4004)->occupied(b.at(8));
        const auto marked = [&] { return b.board.mGoals.targetsOf(b.board.mGoals.m_GameTask[0]); };
        EXPECT_EQ(marked().size(), row.before);
        fell(austria, 1);
        EXPECT_EQ(marked().size(), row.last);
        fell(austria, 0);
        EXPECT_EQ(b.board.isDecided(), !row.fort);
        if (row.fort) marked()[0]->occupied(b.at(0)), b.board.checkWin(false);
        EXPECT_EQ(b.board.mWon, true);
    }
}

TEST_F(CityFight, RebelsRiseInTheirOwnCity)
{
    const auto rebels = legionOf(BMCommonDefine::mRebelCountry, home, {10801, 10801}, -1);
    march(rebels, home, home);
    SmallBattle b([this] { return make(); });
    b.start();
    EXPECT_EQ(b.board.mCountries, (std::vector{france, BMCommonDefine::mRebelCountry}));
    EXPECT_EQ(typesOf(BMCommonDefine::mRebelCountry), "10801 10801");
    EXPECT_EQ(typesOf(france), "104 104 107 115 1003");
}

// What a battle has chosen, or left behind, must not reach the next one.
TEST_F(CityFight, AndMissionsKnowNothingOfOneAnother)
{
    Battle mission{.leader = 5};
    for (const auto& [campaign, levels] : GameConfigData::mLevelDatasCamp)
        for (std::size_t i = 0; i < levels.size(); ++i)
            if (levels[i].mPlayerUnitFlipX) mission.mission = {campaign, int(i), game_DiffcultMode_hard}; // his troops look to the left
    ASSERT_TRUE(mission.mission.data());
    march(french, home, frontier);
    const auto play = [](const Battle& battle) {
        PiecesLogic::m_maxpGuid = 1;
        SmallBattle b([&] {
            Resources::mount(PACKAGE_FOLDER);
            Random::game().seed(1);
            BoardLogic& board = BattleStart::make(battle);
            Resources::unmountAll();
            return &board;
        });
        b.start();
        std::string faces;
        for (const auto& [country, units] : PieceManager::mInstance->mPieces)
            for (const Unit& u : units) faces += u->mFlipX ? '<' : '>';
        b.endTurn();
        const Bytes left = b.board.record().write();
        return faces + std::string(left.begin(), left.end());
    };
    const std::string fight = play(battle()), mission1 = play(mission);
    EXPECT_TRUE(play(battle()) == fight);
    EXPECT_TRUE(play(mission) == mission1);
}

TEST_F(CityFight, EveryCityHasItsBattlefield)
{
    const auto troops = [](int country) {
        return std::ranges::count_if(PieceManager::mInstance->getPiecesByCountry(country),
                                     [](const Unit& u) { return !u->isBuildPiece(); });
    };
    std::set<std::string> fields;
    for (const auto& [id, city] : GameConfigData::mCityConfig) {
        if (!fields.insert(city->mBattleFieldMap).second) continue;
        for (const bool attack : {true, false}) {
            SCOPED_TRACE(fmt::format("city {}, {}", id, attack ? "attacked" : "defended"));
            cityOf(france).mId = attack ? -5 : id;
            cityOf(austria).mId = attack ? id : -5;
            game.buildings.buildData.clear();
            game.buildings.addBuild(id, BuildType::type_cityDefend, 3);
            game.buildings.addBuild(id, BuildType::type_fort, 1);
            march(attack ? french : austrians, -5, id);
            SmallBattle b([this] {
                Resources::mount(PACKAGE_FOLDER);
                BoardLogic& board = BattleStart::make(battle());
                Resources::unmountAll();
                return &board;
            });
            b.start();
            const auto garrison = GameConfigData::mCountryConfig.at(attack ? austria : france).defenseTroop[2].size();
            EXPECT_EQ(troops(france), 4 + (attack ? 0 : garrison));
            EXPECT_EQ(troops(austria), 3 + (attack ? garrison : 0));
            const int fort = game.buildings.getFortPieceId(id);
            EXPECT_TRUE(
                std::ranges::any_of(b.board.tiles(), [&](const Tile& t) { return t->mObjPiece && t->mObjPiece->PiecesIdx() == fort; }));
            for (int round = 1; round < 5; ++round) b.endTurn();
            EXPECT_FALSE(b.board.isDecided());
            EXPECT_EQ(b.board.RoundCount(), 5);
        }
    }
    EXPECT_GT(fields.size(), 5);
}
