// The countries that the computer leads, over whole turns of the war for Europe.
#include "ai/war/ai_behavior_execute.h"
#include "ai/war/ai_manage.h"
#include "battlemode/europe.h"
#include "foundation/broadcast.h"

#include <gtest/gtest.h>
#include <set>

namespace {
struct WholeWars : testing::Test, protected Europe {
    WholeWars() { game.mAiManage = std::make_unique<AiManage>(game); }

    static void waitForPlayer(const GameController& game)
    {
        for (int frame = 0; frame < 10'000 && !game.canCommand() && game.mState != State_scenarioEnd; ++frame) World::frame(.02);
    }
    void endTurn()
    {
        game.playerEndTurn();
        waitForPlayer(game);
    }
    void play(int country)
    {
        const Steps turn = static_cast<AiManage&>(*game.mAiManage).playCountry(country);
        for (int frame = 0; frame < 1000 && !turn.done(); ++frame) World::frame(.02);
        ASSERT_TRUE(turn.done());
    }

    // Who owns what, and who stands where.
    [[nodiscard]] std::string told() const
    {
        std::string all;
        for (const auto& [id, country] : game.mCountriesData) {
            all += fmt::format("{}:{},{},{} ", id, country->mGold, country->mWood, country->mIron);
            for (const auto& city : country->mCities) {
                all += fmt::format("{}", city->mId);
                for (const auto& legion : city->mLegions) all += fmt::format("[{} {}]", legion->mId, legion->getLegionBattleVal());
            }
        }
        return all;
    }
};
}

TEST_F(WholeWars, NoCountryIsStuckAndNoLegionStandsTwice)
{
    begin();
    int conquests = 0;
    std::map<int, int> owners;
    for (int turn = 0; turn < 60 && game.mState != State_scenarioEnd; ++turn) {
        endTurn();
        ASSERT_TRUE(game.canCommand() || game.mState == State_scenarioEnd) << turn;
        std::set<int> legions;
        std::size_t cities = 0;
        for (const auto& [id, country] : game.mCountriesData)
            for (const auto& city : country->mCities) {
                ++cities;
                EXPECT_EQ(city->mCountryId, id);
                EXPECT_TRUE(city->mAttackers.empty() && city->mRebels.empty()) << city->mId;
                EXPECT_LE(city->friendLegionCount(), city->mMaxLegion);
                if (auto [known, added] = owners.emplace(city->mId, id); !added && known->second != id) known->second = id, ++conquests;
                for (const auto& legion : city->mLegions) {
                    EXPECT_TRUE(legions.insert(legion->mId).second) << "in two cities";
                    EXPECT_EQ(legion->mCityId, city->mId);
                    EXPECT_GT(legion->getArmyCount(), 0);
                    EXPECT_LE(legion->getArmyCount(), game.reforms.troopSlots(id, legion->mLevel));
                }
            }
        EXPECT_EQ(cities, 48u);
    }
    EXPECT_GT(conquests, 30);
    EXPECT_FALSE(game.mNewsToTell.empty()) << "wars and treaties with the player, who saw nothing of them";
}

TEST_F(WholeWars, WhoIsLedThroughHisFirstTurnLosesNothingByIt)
{
    for (unsigned seed = 0; seed < 30; ++seed) {
        SCOPED_TRACE(seed);
        game.restartGame();
        game.onCountrySelected(france);
        game.random.seed(seed);
        begin();
        game.mBMTeachStep = BMCommonDefine::ClickBattleBtn;
        game.onLegionOrdered(legionIn(strasbourg), freiburg);
        game.mBMTeachStep = BMCommonDefine::TeachEnd;
        game.keepQuiet();
        endTurn();
        EXPECT_EQ(game.mCityLostCount, 0);
        EXPECT_EQ(ownerOf(freiburg), france);
        EXPECT_EQ(game.mBattleWinCount, 1) << "nobody has risen";
    }
}

TEST_F(WholeWars, WatchedSkippedAndSilentTheyEndAlike)
{
    struct Watcher : WarView { // everything takes time
        explicit Watcher(GameController& game) : game(game) {}
        Steps breathe() override { co_await nextFrame(); }
        Steps march(LegionRef, int, int) override { co_await seconds(.3); }
        Steps conquer(WarFight) override { co_await seconds(.5); }
        Steps repulse(WarFight) override { co_await seconds(.5); }
        void countryActs(int) override
        {
            if (++acted == skipAt) game.setSkipAiAnima(true);
        }
        GameController& game;
        int acted = 0, skipAt = -1;
    };
    std::set<std::string> ends;
    std::set<int> acted; // also those whose deeds are skipped: their names stand above a fight of the player's
    for (const int skipAt : {-1, 4, 0}) {
        game.leave();
        game.clearAllData(), game.toSelectCountry(), game.onCountrySelected(france);
        game.mNextLegion = 1000;
        game.random.seed(7);
        std::optional<Watcher> watcher;
        if (skipAt) game.show(watcher.emplace(game)), watcher->skipAt = skipAt;
        begin();
        for (int turn = 0; turn < 3; ++turn) endTurn();
        ends.insert(told());
        if (watcher) acted.insert(watcher->acted);
    }
    EXPECT_EQ(ends.size(), 1u);
    EXPECT_EQ(acted.size(), 1u);
}

namespace {
// Each legion of the player's strikes at the first neighbour that isn't his.
struct PlayedWar : GameController {
    explicit PlayedWar(int country)
    {
        mAiManage = std::make_unique<AiManage>(*this);
        random.seed(std::uint64_t(country));
        selectedScenario(0);
        toSelectCountry();
        onCountrySelected(country);
        gameStart();
        onGameUILoadedAndAnimFinish();
        show(view);
    }
    void playTurn()
    {
        for (const auto& legion : getLegionsByCountryId(mPlayerCountryId))
            for (const int next : canMoveCitys(legion->mCityId))
                if (!isPlayers(*getCityDataByCityId(next))) {
                    onLegionOrdered(legion, next);
                    break;
                }
        playerEndTurn();
    }
    struct : WarView {
        Steps breathe() override { co_await nextFrame(); }
    } view; // so that two wars' computers act by turns
};
}

TEST_F(WholeWars, TwoOfThemByTurnsEndAsEachDoesAlone)
{
    constexpr int turns = 8;
    WarFile::isKept = false; // they would share a file
    std::vector<Bytes> alone;
    for (const int country : {france, russia}) {
        PlayedWar war(country);
        for (int turn = 0; turn < turns; ++turn) war.playTurn(), waitForPlayer(war);
        EXPECT_EQ(war.mCurrentTurn, turns);
        alone.push_back(WarFile::write(war));
    }
    PlayedWar first(france), second(russia);
    for (int turn = 0; turn < turns; ++turn) {
        first.playTurn(), second.playTurn();
        ASSERT_TRUE(first.isInAiControl() && second.isInAiControl());
        waitForPlayer(first), waitForPlayer(second);
    }
    EXPECT_EQ(WarFile::write(first), alone[0]);
    EXPECT_EQ(WarFile::write(second), alone[1]);
    EXPECT_NE(alone[0], alone[1]);
    WarFile::isKept = true;
}

TEST_F(WholeWars, WhoLeavesInTheMiddleEndsTheirTurn)
{
    begin();
    struct Slow : WarView {
        Steps breathe() override { co_await seconds(1); }
    } slow;
    game.show(slow);
    for (const int id : {ulm, vienna}) city(id).clearFriends(), city(id).addRebel(game.makeLegion(rebels, id));
    game.envoys.changeWarToPeace(france, austria);
    for (int turn = 1; turn < 3; ++turn) game.envoys.dealTruces(); // this one is its last
    game.playerEndTurn();
    World::frame(.02);
    ASSERT_TRUE(game.isInAiControl());
    EXPECT_TRUE(game.envoys.isInTruce(france, austria)) << "it holds until they have acted";
    EXPECT_NE(ownerOf(ulm), ownerOf(vienna)) << "the second rising waits like any other deed";
    const int turn = game.mCurrentTurn;
    game.leave();
    const std::string before = told();
    for (int i = 0; i < 200; ++i) World::frame(.1);
    EXPECT_EQ(told(), before);
    EXPECT_EQ(game.mCurrentTurn, turn);
}

TEST_F(WholeWars, AnErrorCostsADeedAndNotTheWar)
{
    begin();
    int torn = 0;
    const auto tear = [&torn] {
        ++torn;
        throw std::runtime_error("torn");
    };
    const BroadcastListener counts(game.host(), [&](const std::string&, DataBundle*) { tear(); });
    BroadcastCenter::addListener(BMCommonDefine::BROADCAST_FLUSHMONEY, counts); // it is told in the middle of a conquest
    give(freiburg, rebels);
    const Bytes before = WarFile::write(game);
    game.onLegionOrdered(legionIn(strasbourg), freiburg);
    EXPECT_THROW(World::frame(.02), std::runtime_error);
    EXPECT_EQ(torn, 1);
    EXPECT_EQ(WarFile::write(game), before);
    EXPECT_TRUE(game.canCommand());

    static_cast<AiManage&>(*game.mAiManage).mDeeds.add([&](const AiManage::Deed&) { tear(); });
    for (int turn = 0; turn < 5; ++turn) {
        ASSERT_TRUE(game.canCommand());
        ASSERT_EQ(game.mCurrentTurn, turn);
        game.playerEndTurn();
        for (int frame = 0; frame == 0 || (frame < 1000 && !game.canCommand()); ++frame) try { // a fast machine needs but one
                World::frame(.02);
            } catch (const std::runtime_error&) {
            }
        for (const auto& city : game.getAllCitys()) EXPECT_TRUE(city->mAttackers.empty() && city->mRebels.empty());
        EXPECT_NO_THROW((void)WarFile::read(game, readFile(WarFile::path(game))));
    }
    EXPECT_GT(torn, 50);
}

// ---------------------------------------------------------------- what it does
TEST_F(WholeWars, TheComputerPaysForWhatItGets)
{
    AiBehaviorExecute computer(game);
    begin();
    const LegionRef legion = raise(vienna, austrianLine, 1);
    legion->addFirstGeneral(46, 0);
    legion->mArmies[0]->mCurHp /= 2;
    city(prague).clearFriends();
    CountryData& country = *game.getCountryData(austria);
    const std::pair<const char*, std::function<void()>> deeds[] = {
        {"recovery", [&] { computer.handleAiRecover(*legion); }},
        {"a troop", [&] { computer.handleAiAddArmy(*legion); }},
        {"a general", [&] { computer.handleAiAddSecondGeneral(*legion); }},
        {"a legion", [&] { computer.handleAiNewLegion(austria, city(prague)); }},
        {"a building", [&] { computer.handleAiUpdateBuild(city(vienna), BuildType::type_none); }},
        {"a reform", [&] { computer.handleAiRelockTecReform(austria, techPage::page_Infan); }},
    };
    for (const auto& [what, deed] : deeds) {
        country.mGold = country.mWood = country.mIron = 0;
        const std::size_t reforms = game.reforms.countryTech[austria].size();
        const std::string before = told();
        deed();
        EXPECT_TRUE(told() == before && game.reforms.countryTech[austria].size() == reforms) << what << " for nothing";
        country.mGold = country.mWood = country.mIron = 90'000;
        deed();
        EXPECT_LT(country.mGold + country.mWood + country.mIron, 270'000) << what;
    }
}

TEST_F(WholeWars, TheComputerBuildsWhatItLacks)
{
    AiBehaviorExecute computer(game);
    begin();
    CountryData& country = *game.getCountryData(austria);
    for (std::size_t least = 0; least < 3; ++least) {
        Stocks stocks{9'000, 9'000, 9'000};
        stocks[least] = 5'000;
        country.mGold = stocks[0], country.mWood = stocks[1], country.mIron = stocks[2];
        const Stocks before = country.getAddMaterial(game);
        computer.handleAiUpdateBuild(city(vienna), BuildType::type_none);
        EXPECT_GT(country.getAddMaterial(game)[least], before[least]) << least;
    }
}

TEST_F(WholeWars, WhoHasNoLegionIsBetrayedByHisFriends)
{
    constexpr int spain = 99;
    begin();
    const AiConditionFilter filter(game, spain);
    const AiConditionFilter::Conditions prey{{AiBehaviorExecuteType::CityHaveNotLegion, 1}};
    EXPECT_FALSE(filter.holds(prey));
    for (const auto& city : game.getPlayerCountryData()->mCities) city->clearFriends();
    EXPECT_FALSE(filter.holds(prey)) << "at first everybody has time to arm";
    game.mCurrentTurn = 15;
    EXPECT_TRUE(filter.holds(prey));
    ASSERT_EQ(game.envoys.getDiplomacyState(spain, france), DiplomacyState::ally);
    AiBehaviorExecute(game).handleAiToWar(spain);
    EXPECT_EQ(game.envoys.getDiplomacyState(spain, france), DiplomacyState::war);
}

// ---------------------------------------------------------------- who acts, and on whom
TEST_F(WholeWars, WhoHoldsHisCitiesBeginsNoWar)
{
    constexpr int spain = 99;
    begin();
    game.mCurrentTurn = 15;
    for (const int country : {france, britain}) // an easy prey, and the enemy
        for (const auto& city : game.getCountryData(country)->mCities) city->clearFriends();
    for (const bool outnumbered : {true, false}) {
        raise(game.getCountryData(britain)->mCities.front()->mId, line, outnumbered ? 8 : 1);
        play(spain);
        EXPECT_EQ(game.envoys.getDiplomacyState(spain, france), outnumbered ? DiplomacyState::ally : DiplomacyState::war);
    }
}

TEST_F(WholeWars, ABeatenGreatPowerHoldsItsLastCityAndBuysPeace)
{
    begin();
    CountryData& beaten = *game.getCountryData(austria);
    for (const auto cities = beaten.mCities; const auto& lost : cities)
        if (lost->mId != vienna) give(lost->mId, france);
    const LegionRef last = raise(vienna, austrianLine, 4);
    for (const int next : city(vienna).mSurroundingCities) {
        raise(next, line, 6);
        ASSERT_GT(city(next).getBattleValue(game, true), last->getLegionBattleVal());
    }
    for (const int money : {0, 5000}) {
        beaten.mGold = money, beaten.mWood = beaten.mIron = 0;
        play(austria);
        EXPECT_FALSE(last->getLatestActionRecord()) << "it attacks with " << money;
        EXPECT_EQ(game.envoys.isInTruce(austria, france), money > 0);
        EXPECT_EQ(game.mNewsToTell.size(), money > 0) << "the player, who was not asked, reads it in his turn";
    }
}

TEST_F(WholeWars, ConditionsCollectAndNarrow)
{
    using enum AiBehaviorExecuteType;
    begin();
    for (const auto& [id, row] : GameConfigData::mCityConfig) game.mAllCityDatas[id] = game.getCityDataByCityId(id);
    const AiConditionFilter filter(game, france);
    const auto strong = legionIn(strasbourg), weak = legionIn(brussels);
    weak->mArmies[0]->mCurHp = 1;
    const auto target = game.getCityDataByCityId(ulm);
    struct {
        AiConditionFilter::Conditions conditions;
        LegionRef first;
    } const legions[] = {{{{HpLost, 1}}, weak},
                         {{{LegionNearestToTargetCity, 0}}, strong},
                         {{{LegionNearestToTargetCity, 0}, {HpLost, 1}}, nullptr},
                         {{{HpLost, 1}, {LegionNearestToTargetCity, 0}}, weak},
                         {{{LegionHpLessThan, 100}}, weak},
                         {{{BattleValueIsHigher, 1}}, nullptr}, // than that of the target
                         {{{LegionBattleValueIsBiggest, 0}}, strong},
                         {{{CityValueBigThan, 0}}, nullptr}, // says nothing about legions
                         {{}, nullptr}};
    for (const auto& c : legions) {
        const auto found = filter.legions(c.conditions, target);
        EXPECT_EQ(found.empty() ? nullptr : found[0], c.first) << &c - legions;
    }
    EXPECT_TRUE(filter.legions({{BattleValueIsHigher, 1}}, nullptr).empty());

    const auto enemies = filter.cities({{NeighborEnemyLegionBattleValueLeast, 0}}, true);
    ASSERT_EQ(enemies.size(), 1u);
    for (const auto& city : game.getAllCitys()) {
        if (!filter.isOtherCountryCityInFrontline(*city) || !filter.isEnemyForAttack(*city)) continue;
        EXPECT_LE(enemies[0]->getBattleValue(game, true), city->getBattleValue(game, true)) << city->mId;
    }
    EXPECT_TRUE(filter.isOtherCountryCityInFrontline(*enemies[0]) && filter.isEnemyForAttack(*enemies[0]));
    for (const auto& city : filter.cities({{CityInFrontlineHaveNoLegion, 1}}, true))
        EXPECT_TRUE(game.isPlayers(*city) && city->mLegions.empty());
    give(freiburg, rebels);
    const auto restless = filter.cities({{NeighborRebelCity, 0}}, true);
    ASSERT_FALSE(restless.empty());
    EXPECT_EQ(restless[0]->mId, freiburg);

    game.getPlayerCountryData()->mGold = game.getPlayerCountryData()->mWood = game.getPlayerCountryData()->mIron = 5;
    EXPECT_TRUE(filter.holds({{ResourceLeast, 0}, {ResourceLeast, 1}, {ResourceLeast, 2}, {ResourceIsEnough, 9}}));
    EXPECT_FALSE(filter.holds({{ResourceLeast, 3}}));
}
