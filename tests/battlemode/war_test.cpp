// The course of the war for Europe, without a map.
#include "battlemode/auto_battle.h"
#include "battlemode/war_reward.h"
#include "board/battle_start.h"
#include "europe.h"
#include "package.h"

#include <gtest/gtest.h>
#include <set>

namespace {
struct MarchesInEurope : testing::Test, protected Europe {};
}

// ---------------------------------------------------------------- dice
TEST(AutoBattle, TheOddsFollowTheStrengths)
{
    struct {
        float attack, defence;
        int wins; // of 1001
    } const cases[] = {{100, 100, 470}, {200, 100, 987}, {100, 200, 0}, {300, 100, 1001}, {0, 0, 0}, {0, 1, 0}, {1, 0, 1001}};
    for (const auto& c : cases) {
        int wins = 0;
        for (int roll = 0; roll < AutoBattle::rolls; ++roll) wins += AutoBattle::attackerWins(c.attack, c.defence, roll);
        EXPECT_EQ(wins, c.wins) << c.attack << " : " << c.defence;
    }
}

TEST_F(MarchesInEurope, TheLoserLosesMoreAndTheWinnerNeverAll)
{
    for (int fight = 0; fight < 200; ++fight) {
        const auto winner = raise(paris, line, 3), loser = raise(ulm, austrianLine, 3);
        if (fight % 2)
            for (const auto& army : winner->mArmies) army->mCurHp = .001f;
        AutoBattle::lose(game.random, *winner, *loser);
        EXPECT_TRUE(std::ranges::any_of(winner->mArmies, [](const auto& army) { return army->mCurHp > 0; }));
        for (const auto& army : loser->mArmies) EXPECT_LE(army->mCurHp, army->mHp * .7f);
    }
}

TEST_F(MarchesInEurope, NobodyGrowsStrongerByAFight)
{
    for (int fight = 0; fight < 500; ++fight) {
        const auto guard = raise(paris, 106, 1), wounded = raise(ulm, 501, 8);
        for (const auto& army : wounded->mArmies) army->mCurHp = army->mHp * .05f;
        AutoBattle::lose(game.random, *guard, *wounded);
        ASSERT_LE(guard->mArmies[0]->mCurHp, guard->mArmies[0]->mHp) << "and such a war can't be loaded";
    }
}

// ---------------------------------------------------------------- orders
TEST_F(MarchesInEurope, ALegionMarchesOnceATurnAndCanBeCalledBack)
{
    begin();
    const auto legion = legionIn(brussels);
    const int free = game.getCanMoveLegionCount();
    EXPECT_EQ(game.canMoveCitys(brussels), (std::vector{paris, amsterdam, 18})) << "Strasbourg and Hanover are full";
    game.onCitySelected(brussels);
    EXPECT_EQ(game.mCurSelectedCity, brussels);
    game.onCitySelected(amsterdam);
    EXPECT_EQ(legionIn(amsterdam), legion);
    EXPECT_TRUE(city(brussels).mLegions.empty() && legion->isLegionMoved(game.mCurrentTurn) && game.canUndoMove());
    EXPECT_EQ(game.getCanMoveLegionCountOnly(), free - 1);
    game.onCitySelected(brussels);
    EXPECT_EQ(legionIn(amsterdam), legion) << "it has marched already";
    EXPECT_FALSE(game.canUndoMove()) << "another city was chosen";

    game.onLegionOrdered(legionIn(strasbourg), paris);
    ASSERT_TRUE(game.canUndoMove());
    game.moveToNextCanMoveLegion(0);
    EXPECT_EQ(game.mCurSelectedCity, -1) << "or a tap would send whoever was chosen before";
    ASSERT_TRUE(game.canUndoMove());
    game.handleEventMoveRetreat();
    EXPECT_FALSE(legionIn(strasbourg)->isLegionMoved(game.mCurrentTurn) || game.canUndoMove());
    EXPECT_TRUE(city(paris).mLegions.empty());
    EXPECT_TRUE(game.canCommand());

    game.onLegionOrdered(legionIn(strasbourg), paris);
    game.RemoveLegion(legionIn(paris));
    EXPECT_FALSE(game.canUndoMove()) << "it was sent home";
}

TEST_F(MarchesInEurope, ATapThatBeginsAWarIsKnownBeforehand)
{
    begin();
    constexpr int hanover = 43, berlin = 30, copenhagen = 8;
    EXPECT_FALSE(game.beginsWar(berlin)) << "nobody is sent there";
    game.onCitySelected(hanover);
    EXPECT_TRUE(game.beginsWar(berlin) && game.beginsWar(copenhagen));
    EXPECT_FALSE(game.beginsWar(ulm)) << "Austria is an enemy";
    EXPECT_FALSE(game.beginsWar(amsterdam) || game.beginsWar(hanover)) << "the player's own";
    give(berlin, rebels);
    EXPECT_FALSE(game.beginsWar(berlin));
}

TEST_F(MarchesInEurope, TheFirstLegionThatMayGoMarches)
{
    begin();
    city(strasbourg).mMaxLegion = 2;
    const auto tired = legionIn(strasbourg), fresh = std::make_shared<Legion>(game.mNextLegion++, france, strasbourg);
    city(strasbourg).addFriendLegion(fresh);
    tired->addActionRecord(std::make_shared<ActionRecord>(ActionType::type_moveToFriend, game.mCurrentTurn));
    tired->getLatestActionRecord()->setCmpt(true);
    game.onCitySelected(strasbourg), game.onCitySelected(paris);
    EXPECT_EQ(legionIn(paris), fresh);
    EXPECT_TRUE(game.canCommand());
}

TEST_F(MarchesInEurope, AnEmptyRebelCityIsTakenWithoutAFight)
{
    begin();
    EuropesPlayer player(game);
    give(freiburg, rebels);
    game.cityValues.mStabilityValue[freiburg] = 50;
    game.onLegionOrdered(legionIn(strasbourg), freiburg);
    EXPECT_EQ(ownerOf(freiburg), france);
    EXPECT_TRUE(player.fights.empty() && game.canUndoMove());
    EXPECT_EQ(game.cityValues.getStabilityValue(freiburg), 50 - 25 + 30);
    EXPECT_EQ(game.mCityOccupyCount, 1);
    game.handleEventMoveRetreat();
    EXPECT_TRUE(legionIn(strasbourg) && ownerOf(freiburg) == france) << "the city stays taken";
}

// ---------------------------------------------------------------- fights
TEST_F(MarchesInEurope, AGarrisonFightsOnlyWhereNobodyElseDoes)
{
    begin();
    EuropesPlayer player(game);
    raise(strasbourg, line, 40);
    const int calm = game.cityValues.getStabilityValue(freiburg), legions = game.mNextLegion;
    game.onLegionOrdered(legionIn(strasbourg), freiburg);
    ASSERT_EQ(player.fights.size(), 1);
    EXPECT_TRUE(player.fights[0].garrisonOnly && player.fights[0].playerAttacks && !player.fights[0].playerDefends);
    EXPECT_EQ(player.fights[0].owner, austria);
    ASSERT_EQ(ownerOf(freiburg), france);
    EXPECT_EQ(game.mNextLegion, legions + 1);
    EXPECT_EQ(game.cityValues.getStabilityValue(freiburg), std::max(0, std::max(0, calm - 25) - 50));
    EXPECT_EQ(game.envoys.getDiplomacyState(france, austria), DiplomacyState::war);
    EXPECT_EQ(game.mBattleWinCount, 1);
    EXPECT_FALSE(game.canUndoMove());

    game.onLegionOrdered(legionIn(brussels), amsterdam);
    raise(ulm, austrianLine, 8);
    game.onLegionOrdered(raise(strasbourg, line, 1), ulm);
    ASSERT_EQ(player.fights.size(), 2);
    EXPECT_FALSE(player.fights[1].garrisonOnly);
    EXPECT_EQ(game.mBattleLossCount, 1);
    EXPECT_TRUE(city(ulm).mAttackers.empty() && game.canCommand());
}

TEST_F(MarchesInEurope, AGarrisonHelpsTheLegionInItsCity)
{
    begin();
    for (const bool walls : {true, false}) {
        if (!walls) game.buildings.removeBuild(ulm, BuildType::type_cityDefend);
        raise(ulm, austrianLine, 1)->mArmies[0]->mCurHp /= 2;
        game.onLegionOrdered(raise(strasbourg, line, 2), ulm);
        EXPECT_EQ(ownerOf(ulm), walls ? austria : france);
    }
}

// Who leads, how it ends, and what becomes of both sides.
TEST_F(MarchesInEurope, EachEndOfAFightLeavesItsOwnMarks)
{
    struct {
        const char* what;
        bool playerAttacks, garrison;
        WarFightChoice choice;
        WarFightOutcome outcome;
        bool falls, attackerLives, defenderFlees;
        int won, lost;
    } const cases[] = {
        {"attack won on the board", true, false, WarFightChoice::board, {true, false}, true, true, false, 1, 0},
        {"attack lost on the board", true, false, WarFightChoice::board, {false, false}, false, true, false, 0, 1},
        {"attack broken off on the board", true, false, WarFightChoice::board, {false, true}, false, true, false, 0, 1},
        {"attack given up before it began", true, false, WarFightChoice::retreat, {}, false, true, false, 0, 1},
        {"defence won on the board", false, false, WarFightChoice::board, {false, false}, false, false, false, 1, 0},
        {"defence lost on the board", false, false, WarFightChoice::board, {true, false}, true, true, true, 0, 1},
        {"the city given up", false, false, WarFightChoice::retreat, {}, true, true, true, 0, 0},
        {"the garrison gives up", false, true, WarFightChoice::retreat, {}, true, true, false, 0, 0},
        {"the garrison loses on the board", false, true, WarFightChoice::board, {true, false}, true, true, false, 0, 1},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        game.restartGame();
        game.onCountrySelected(c.playerAttacks ? france : austria);
        for (const int id : {prague, vienna, freiburg, 37}) city(id).clearFriends();
        begin();
        EuropesPlayer player(game);
        player.choice = c.choice, player.outcome = c.outcome;
        const auto attacker = raise(strasbourg, line, 2), defender = raise(ulm, austrianLine, 2);
        if (c.garrison) city(ulm).clearFriends();
        Steps order = game.handleAiLegion(attacker, ulm);
        ASSERT_TRUE(order.done());

        EXPECT_EQ(ownerOf(ulm), c.falls ? france : austria);
        EXPECT_EQ(city(ulm).indexOfFriendLegion(attacker) == 0, c.falls);
        EXPECT_EQ(city(strasbourg).indexOfFriendLegion(attacker) == 0, !c.falls && c.attackerLives);
        if (c.defenderFlees) {
            EXPECT_TRUE(defender->mCityId != ulm && legionIn(defender->mCityId) == defender);
            EXPECT_FLOAT_EQ(defender->getHpPercent(), .5f);
        }
        EXPECT_FLOAT_EQ(attacker->getHpPercent(), c.outcome.retreated ? .5f : 1);
        EXPECT_EQ(game.mBattleWinCount, c.won);
        EXPECT_EQ(game.mBattleLossCount, c.lost);
        EXPECT_TRUE(attacker->getLatestActionRecord()->IsCmpt() && city(ulm).mAttackers.empty());
        EXPECT_EQ(city(ulm).friendLegionCount(), 1) << "no garrison stays";
    }
}

TEST_F(MarchesInEurope, ARetreatCostsWhatWasSaid)
{
    struct {
        const char* what;
        bool crowded;
        float health; // of the first troop
        int saved;
    } const cases[] = {{"all get away", false, 1, 3}, {"a weak troop doesn't", false, .5f, 2}, {"there is no room", true, 1, 0}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        game.restartGame();
        game.onCountrySelected(austria);
        begin();
        EuropesPlayer player(game);
        player.choice = WarFightChoice::retreat;
        for (const int next : city(ulm).mSurroundingCities) {
            if (ownerOf(next) != austria) continue;
            city(next).clearFriends();
            if (c.crowded) raise(next, austrianLine, 1);
        }
        const auto legion = raise(ulm, austrianLine, 3);
        legion->mFirstGeneral = 46;
        legion->mArmies[0]->mCurHp *= c.health;
        const Retreat told = game.retreatFrom(city(ulm));
        EXPECT_EQ(std::pair(told.saved, told.troops), std::pair(c.saved, 3));
        Steps order = game.handleAiLegion(raise(strasbourg, line, 2), ulm);
        EXPECT_EQ(ownerOf(ulm), france);
        EXPECT_EQ(legion->mCityId == ulm ? 0 : legion->getArmyCount(), c.saved);
        EXPECT_EQ(game.GetDeadGeneral(46) != nullptr, c.saved == 0);
    }
    give(ulm, austria), city(prague).clearFriends(); // it has room for one
    const auto weak = raise(ulm, austrianLine, 1), strong = raise(ulm, austrianLine, 1);
    weak->mArmies[0]->mCurHp /= 2;
    city(ulm).mLegions = {weak, strong};
    EXPECT_EQ(game.waysOut(city(ulm)).size(), 2u) << "who is lost on the way takes nobody's place";
}

TEST_F(MarchesInEurope, WhoSkipsTheOthersTurnIsToldOfHisOwnFights)
{
    begin();
    EuropesPlayer player(game);
    constexpr int berlin = 30;
    game.mAiManage->takeControl();
    game.setSkipAiAnima(true);
    for (const int target : {berlin, strasbourg}) {
        Steps order = game.handleAiLegion(raise(ulm, austrianLine, 8), target);
        EXPECT_TRUE(order.done());
        EXPECT_EQ(player.sounds.size(), target == strasbourg) << target;
    }
}

TEST_F(MarchesInEurope, WhoFallsOnTheBoardIsCountedOnce)
{
    for (const bool attacks : {true, false}) {
        SCOPED_TRACE(attacks);
        game.restartGame();
        game.onCountrySelected(attacks ? france : austria);
        begin();
        EuropesPlayer player(game);
        player.choice = WarFightChoice::board, player.outcome = {attacks, false};
        const auto attacker = raise(strasbourg, line, 2), defender = raise(ulm, austrianLine, 2);
        player.fought = [&](const WarFight&) {
            for (const auto& army : (attacks ? defender : attacker)->mArmies) army->mCurHp = -1;
        };
        Steps order = game.handleAiLegion(attacker, ulm);
        ASSERT_TRUE(order.done());
        EXPECT_EQ(game.mUnitEliminatedCount, 2);
        EXPECT_EQ(game.mUnitLostCount, 0);
    }
}

TEST_F(MarchesInEurope, OnlyThePlayersVictimsAndVictoriesAreHis)
{
    struct Case {
        int player, eliminated;
        std::string sound;
    };
    for (const Case& c : {Case{france, 2, "map_win"}, Case{russia, 0, "map_lose"}}) {
        game.restartGame();
        game.onCountrySelected(c.player);
        begin();
        EuropesPlayer player(game);
        const auto attacker = raise(strasbourg, line, 40);
        raise(ulm, austrianLine, 2);
        Steps order = game.handleAiLegion(attacker, ulm);
        EXPECT_EQ(ownerOf(ulm), france);
        EXPECT_EQ(game.mUnitEliminatedCount, c.eliminated) << c.player;
        EXPECT_EQ(player.sounds, std::vector{c.sound}) << c.player;
    }
}

namespace {
struct AtTheBoard : EuropesPlayer {
    explicit AtTheBoard(GameController& game) : EuropesPlayer(game) { choice = WarFightChoice::board; }
    Steps fight(WarFight fight, std::shared_ptr<std::unique_ptr<WarFightOutcome>> answer) override
    {
        return game.handleEventBattle(fight, answer);
    }
    const Package scene{{"scenes/LoadingScene.xml", "<scene/>"}}; // the real one needs a window
};
}

TEST_F(MarchesInEurope, ABoardDecidesWhileTheMapIsAwayAndTheWarGoesOnWhenItIsBack)
{
    begin();
    const AtTheBoard player(game);
    const auto attacker = raise(strasbourg, line, 2);
    const int regiment = PlayerData::addSpecialTroop(CountryType::type_France, "Old Guard", line, 1)->m_idx;
    attacker->mArmies[0]->mSpecialTroopId = regiment;
    raise(ulm, austrianLine, 2);
    game.updateCanMoveLegion();
    game.onLegionOrdered(attacker, ulm);
    EXPECT_EQ(game.mState, State_handlerEvent);
    EXPECT_EQ(std::ranges::count(game.canMoveLegions, attacker), 0) << "nobody looks for him now";
    const Bytes before = readFile(WarFile::path(game));
    game.saveToFile();
    EXPECT_EQ(readFile(WarFile::path(game)), before) << "nothing is saved meanwhile";

    const Battle battle = BattleStart::next;
    ASSERT_TRUE(battle.city && battle.city->id == ulm && battle.city->playerAttacks);
    EXPECT_FALSE(battle.city->garrison.empty());
    BattleResult result{BattleResult::End::won, 2, 1};
    result.troops = {{attacker->mId, 0, 5}, {attacker->mId, 1, -1}};
    result.loot = {0, 15, 0};
    const int wood = game.getPlayerCountryData()->mWood;
    battle.ended(result);
    World::frame(.01);
    EXPECT_EQ(game.getPlayerCountryData()->mWood, wood + 15);
    EXPECT_EQ(ownerOf(ulm), france);
    EXPECT_EQ(attacker->getArmyCount(), 1);
    EXPECT_FLOAT_EQ(attacker->mArmies[0]->mCurHp, 5);
    EXPECT_NE(readFile(WarFile::path(game)), before) << "who closes the game here has won";
    PlayerData::loadFromFile();
    EXPECT_EQ(PlayerData::getTroopData(regiment)->m_battleNum, 1);
    EXPECT_FALSE(game.canCommand());
    game.onGameUILoadedAndAnimFinish();
    World::frame(.01);
    EXPECT_TRUE(game.canCommand());
}

TEST_F(MarchesInEurope, TheStaffLeadsWhereNoBoardCanBeMade)
{
    begin();
    const AtTheBoard player(game);
    const auto attacker = raise(strasbourg, line, 40);
    raise(ulm, austrianLine, 2);
    game.onLegionOrdered(attacker, ulm);
    BattleStart::next = {};
    World::frame(.01);
    EXPECT_EQ(ownerOf(ulm), austria) << "he is still on his way back";
    game.onGameUILoadedAndAnimFinish();
    World::frame(.01);
    EXPECT_EQ(ownerOf(ulm), france);
    EXPECT_TRUE(game.canCommand());
}

// ---------------------------------------------------------------- its end
TEST_F(MarchesInEurope, IsOverOnceItsRewardIsSaved)
{
    begin();
    ASSERT_TRUE(game.hasSave());
    WarReward::pay(0, *game.scenario()->getCountryConfigByCountryId(france), true, {0, 5000}); // and the game is killed
    PlayerData::loadFromFile();
    EXPECT_FALSE(game.hasSave());
}
