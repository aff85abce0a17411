// Turn after turn: what is paid, who rises, how the war ends, and that it is the same war after the game was closed.
#include "europe.h"

#include <gtest/gtest.h>
#include <set>

namespace {
struct CourseOfWar : testing::Test, protected Europe {
    using Europe::Europe;
    void calm(int city, int value) { game.cityValues.mStabilityValue[city] = value; }
    void calmAll(int value)
    {
        for (auto& [city, calm] : game.cityValues.mStabilityValue) calm = value;
    }
    void closeAndContinue()
    {
        game.leave();
        ASSERT_TRUE(game.resumeGame());
        game.onGameUILoadedAndAnimFinish();
    }
};

// A new legion where the country has room for one.
void found(War& war, const CountryData& country)
{
    const auto city = std::ranges::find_if(country.mCities, [](const auto& c) { return c->canAddFriendLegion(); });
    if (city == country.mCities.end()) return;
    const auto legion = war.makeLegion(country.mCountryId, (*city)->mId);
    for (const int type : {104, 107, 115}) {
        const auto army = std::make_shared<Army>(type, 0, -1);
        army->mHp = army->mCurHp = GameConfigData::mPiecesConfig.at(type).mHp;
        legion->addArmy(army);
    }
    (*city)->addFriendLegion(legion);
}

// Each legion of the others marches or strikes at random, after the risings.
struct Reckless : WarOpponents {
    explicit Reckless(GameController& game) : game(game) {}
    Steps aiStart() override
    {
        for (const auto& city : game.getAllCitys())
            if (!game.isPlayers(*city) && !BMGlobal::isRebelCountry(city->mCountryId)) game.bornOneRebel(*city);
        for (const auto& city : game.getAllCitys()) {
            if (!IsInAiControl()) co_return;
            if (game.isPlayers(*city)) continue;
            Steps rising = game.handleOneRebelLegion(city->mId);
            co_await rising;
        }
        for (const auto& country : game.GetAllCountories()) {
            if (country->mCountryId != game.mPlayerCountryId) found(game, *country);
            for (const auto& legion : game.getLegionsByCountryId(country->mCountryId)) {
                if (!IsInAiControl()) co_return;
                if (game.mPlayerCountryId == country->mCountryId || BMGlobal::isRebelCountry(country->mCountryId)) continue;
                const auto& next = game.getCityDataByCityId(legion->mCityId)->mSurroundingCities;
                legion->recoverTroop();
                Steps order = game.handleAiLegion(legion, next[std::size_t(game.random.range(0, int(next.size())))]);
                co_await order;
            }
        }
    }
    GameController& game;
};

// Takes its time, and looks at everything.
struct Slow : WarView {
    explicit Slow(GameController& game) { game.show(*this); }
    Steps wait()
    {
        ++moments;
        co_await nextFrame();
    }
    Steps look(int) override { return wait(); }
    Steps lookClosely(int) override { return wait(); }
    Steps march(LegionRef, int, int) override { return wait(); }
    Steps occupy(WarFight) override { return wait(); }
    Steps conquer(WarFight) override { return wait(); }
    Steps repulse(WarFight) override { return wait(); }
    Steps fallBack(LegionRef, int, int) override { return wait(); }
    int moments = 0;
};
}

// ---------------------------------------------------------------- rebels
TEST_F(CourseOfWar, RestlessCitiesRiseAndFallToRebelsWhenNobodyGuardsThem)
{
    begin();
    calmAll(100);
    EuropesPlayer player(game);
    game.getCountryData(france)->mGold = 100'000;
    calm(paris, -1000), calm(strasbourg, -1000); // so low that no turn's end helps
    game.buildings.buildData.clear();            // nor do walls
    raise(strasbourg, line, 8);
    game.playerEndTurn();
    EXPECT_EQ(player.risings, std::vector{paris});
    EXPECT_EQ(ownerOf(paris), rebels);
    ASSERT_EQ(player.fights.size(), 1);
    EXPECT_TRUE(player.fights[0].isRising() && player.fights[0].playerDefends && !player.fights[0].garrisonOnly);
    EXPECT_EQ(ownerOf(strasbourg), france);
    EXPECT_EQ(game.cityValues.getStabilityValue(strasbourg), 30);
    EXPECT_TRUE(city(strasbourg).mRebels.empty() && game.canCommand());
    EXPECT_EQ(game.mCityLostCount, 1);

    game.onLegionOrdered(legionIn(strasbourg), paris);
    game.playerEndTurn();
    EXPECT_EQ(game.mCurSelectedCity, -1) << "the first tap of a turn orders nothing";
    EXPECT_FALSE(game.canUndoMove());
}

TEST_F(CourseOfWar, ThePlayerSeesWhereRebelsAreFoughtAbroad)
{
    struct : WarView {
        Steps look(int city) override
        {
            seen.push_back(city);
            co_return;
        }
        Steps breathe() override { return look(0); } // until he has closed what he reads
        std::vector<int> seen;
    } eyes;
    begin();
    game.show(eyes);
    raise(ulm, austrianLine, 8), raise(paris, line, 8), city(vienna).clearFriends();
    for (const int id : {ulm, paris, vienna}) {
        const auto risen = game.makeLegion(rebels, id);
        const auto army = std::make_shared<Army>(line, 0, -1);
        army->mHp = army->mCurHp = 1;
        risen->addArmy(army);
        city(id).addRebel(risen);
        EXPECT_TRUE(game.handleOneRebelLegion(id).done());
    }
    EXPECT_EQ(eyes.seen, (std::vector{ulm, 0})) << "he is asked how to fight at home, and nobody fights for Vienna";
}

// ---------------------------------------------------------------- money
TEST_F(CourseOfWar, LegionsThatCannotBePaidAreDisbanded)
{
    begin();
    EuropesPlayer player(game);
    for (const auto& city : game.getPlayerCountryData()->mCities) city->clearFriends(), calm(city->mId, 0);
    auto& row = GameConfigData::mPiecesConfig.at(line);
    const PiecesConfig kept = row;
    row.mCoastMoney = 100;
    row.maintenanceList = {10'000, 0, 0};
    const auto first = raise(paris, line, 2), second = raise(strasbourg, line, 1);
    first->mArmies[0]->mCurHp = first->mArmies[0]->mHp / 3;
    first->mArmies[1]->mSpecialTroopId = 7;
    first->mFirstGeneral = 10001;
    game.AddUsedSpecialtroop(7);
    game.mRandomGeneralLogic.RecuitRandomGeneralList(10001);
    Purse::gain(game, *game.getPlayerCountryData(), {-1'000'000, 0, 0});
    const int wood = game.getPlayerCountryData()->mWood, income = game.getPlayerCountryData()->getAddMaterial(game)[1];
    game.playerEndTurn();
    row = kept;
    EXPECT_TRUE(game.getLegionsByCountryId(france).empty());
    EXPECT_EQ(player.unpaid.size(), 2u);
    EXPECT_EQ(game.getPlayerCountryData()->mGold, 16 + 50 + 50);
    EXPECT_EQ(game.getPlayerCountryData()->mWood, wood + income + 16 + 50 + 50);
    EXPECT_TRUE(game.GetAllUsedSpecialTroop().empty());
    EXPECT_EQ(std::ranges::count(game.mRandomGeneralLogic.getHaveRandomGeneralList(), 10001), 0) << "all of them can serve again";
}

// The stock's plate and the rule that sends legions home say the same.
TEST_F(CourseOfWar, WhoeverWillLeaveIsAnnounced)
{
    begin();
    calmAll(100);
    raise(paris, 106, 60);
    CountryData& country = *game.getPlayerCountryData();
    const int change = country.getAddMaterial(game)[0] - country.getCostMaterial(game)[0];
    ASSERT_LT(change, 0);
    for (const int stock : {0, -change, -2 * change - 1, -2 * change}) {
        country.mGold = stock, country.mWood = country.mIron = 1'000'000;
        country.mGold = std::max(0, stock + change); // as the end of the turn leaves it
        EXPECT_EQ(Purse::runsOut(stock, change), !game.isCanMaintainCurLegion()) << stock;
    }
}

TEST_F(CourseOfWar, NobodyEndsATurnInDebt)
{
    begin();
    for (const auto& [id, country] : game.mCountriesData) country->mGold = country->mWood = country->mIron = -5'000;
    game.playerEndTurn();
    for (const auto& [id, country] : game.mCountriesData)
        EXPECT_TRUE(country->mGold >= 0 && country->mWood >= 0 && country->mIron >= 0) << id;
}

// ---------------------------------------------------------------- officers, and the fallen
TEST_F(CourseOfWar, WhoLeadsAFirstLegionIsNotForHire)
{
    begin();
    std::set<int> leaders;
    for (const auto& legion : game.getLegionsByCountryId(france)) leaders.insert(legion->mFirstGeneral);
    BattleRandomGeneralLogic& officers = game.mRandomGeneralLogic;
    for (int i = 0; i < 40 && !officers.getCanRecuitRandomGeneral().empty(); ++i) {
        const int id = officers.getCanRecuitRandomGeneral()[0];
        EXPECT_FALSE(leaders.contains(id)) << id;
        officers.RecuitRandomGeneralList(id);
    }
}

TEST_F(CourseOfWar, AReformBringsBetterOfficersAtOnce)
{
    begin();
    constexpr int careersForTalent = 503;
    const auto pools = [this] {
        std::multiset<int> all;
        for (const int id : game.mRandomGeneralLogic.getCanRecuitRandomGeneral())
            all.insert(dynamic_cast<const RandomGeneralData&>(*GameConfigData::mGeneralDatas.at(id)).randomPoolId);
        return all;
    };
    EXPECT_EQ(pools(), (std::multiset{1, 2, 3}));
    game.reforms.addTech(france, careersForTalent);
    EXPECT_EQ(pools(), (std::multiset{2, 3, 3}));
}

TEST_F(CourseOfWar, NobodyDefendsACityWhileHeLeadsALegion)
{
    begin();
    const std::vector<int>& named = GameConfigData::mCountryConfig.at(france).defenseGeneral.back();
    const auto leaders = [this] {
        const auto garrison = city(paris).getDefendLegion(game);
        return std::vector{garrison->mFirstGeneral, garrison->mSecondGeneral};
    };
    game.buildings.buildData[paris] = {{BuildType::type_cityDefend, 5}};
    const auto legion = raise(strasbourg, line, 1);
    EXPECT_EQ(leaders(), named);
    legion->mSecondGeneral = named[0];
    EXPECT_EQ(leaders(), (std::vector{BMCommonDefine::mTownMajor, named[1]}));
    legion->mSecondGeneral = -1;
    game.mDeadGeneralLogic.addOneDeadGeneral(named[1], 0);
    EXPECT_EQ(leaders(), (std::vector{named[0], BMCommonDefine::mTownMajor}));
}

TEST_F(CourseOfWar, OnlyThePlayersOwnAreMourned)
{
    begin();
    EuropesPlayer player(game);
    constexpr int own = 5, hired = 10001, militia = 1051;
    const auto fall = [&](int country) {
        game.mDeadGeneralLogic.clearDeadGeneral();
        const auto legion = raise(strasbourg, line, 1);
        legion->mCountryId = country;
        legion->mFirstGeneral = own, legion->mSecondGeneral = hired;
        legion->mArmies[0]->mSpecialTroopId = 3;
        raise(ulm, austrianLine, 8);
        Steps order = game.handleAiLegion(legion, ulm);
        EXPECT_TRUE(order.done());
        return legion->getArmyCount() == 0;
    };
    game.mRandomGeneralLogic.RecuitRandomGeneralList(hired);
    game.AddUsedSpecialtroop(3);
    for (int tries = 0; !fall(france); ++tries) ASSERT_LT(tries, 500);
    EXPECT_TRUE(game.GetDeadGeneral(own) && game.getDeadSpecialTroopById(3));
    EXPECT_EQ(game.GetDeadGeneral(-1), nullptr);
    EXPECT_EQ(std::ranges::count(game.mRandomGeneralLogic.getHaveRandomGeneralList(), hired), 0);
    EXPECT_TRUE(game.GetAllUsedSpecialTroop().empty()) << "it can serve again when it is back";
    EXPECT_TRUE(city(strasbourg).mLegions.empty());

    // His garrison is led by the same men, but not his.
    game.mDeadGeneralLogic.clearDeadGeneral();
    city(freiburg).clearFriends();
    give(freiburg, france);
    for (const int next : city(freiburg).mSurroundingCities) raise(next, line, 1);
    Steps order = game.handleAiLegion(raise(ulm, austrianLine, 8), freiburg);
    EXPECT_EQ(ownerOf(freiburg), austria);
    for (const int general : GameConfigData::mCountryConfig.at(france).defenseGeneral[0]) EXPECT_FALSE(game.GetDeadGeneral(general));
    give(freiburg, france), city(strasbourg).clearFriends();
    game.buildings.buildData[freiburg] = {{BuildType::type_cityDefend, 5}};
    Steps again = game.handleAiLegion(raise(ulm, militia, 200), freiburg);
    ASSERT_EQ(city(strasbourg).friendLegionCount(), 1) << "so good a garrison gets away";
    EXPECT_EQ(legionIn(strasbourg)->mFirstGeneral, -1) << "but its commander stays with his city";
}

// ---------------------------------------------------------------- the end
TEST_F(CourseOfWar, TheWarEndsWhenThePlayerHoldsAllCitiesOrNone)
{
    for (const bool won : {true, false}) {
        SCOPED_TRACE(won);
        game.restartGame();
        game.onCountrySelected(france);
        begin();
        calmAll(100);
        EuropesPlayer player(game);
        for (const auto& city : game.getAllCitys()) give(city->mId, won ? france : austria);
        game.playerEndTurn(); // without any order
        EXPECT_EQ(player.ends, std::vector{won});
        EXPECT_EQ(game.mState, State_scenarioEnd);
        EXPECT_FALSE(game.canCommand() || game.isInAiControl());
        EXPECT_TRUE(game.hasSave() && game.hasEnded()) << "until the reward is there";
        closeAndContinue();
        EXPECT_EQ(player.ends, (std::vector{won, won})) << "the closing pages again";
    }
}

TEST_F(CourseOfWar, TheLastConquestEndsTheWar)
{
    struct Watcher : EuropesPlayer { // he may close the game while the city falls
        using EuropesPlayer::EuropesPlayer;
        Steps conquer(WarFight) override
        {
            endIsSaved = game.hasEnded();
            co_return;
        }
        bool endIsSaved = false;
    };
    for (const bool won : {true, false}) {
        SCOPED_TRACE(won);
        game.restartGame();
        game.onCountrySelected(won ? france : austria);
        begin();
        Watcher player(game);
        for (const auto& city : game.getAllCitys())
            if (city->mId != strasbourg && city->mId != ulm) give(city->mId, france);
        const auto victors = raise(strasbourg, line, 40);
        raise(ulm, austrianLine, 1);
        Steps order = game.handleAiLegion(victors, ulm);
        EXPECT_EQ(player.ends, std::vector{won});
        EXPECT_EQ(game.mState, State_scenarioEnd);
        EXPECT_TRUE(player.endIsSaved) << "or he could begin anew instead of being paid";
    }
}

TEST_F(CourseOfWar, AFallenCountryIsNewsOnce)
{
    for (const bool leaves : {false, true}) {
        SCOPED_TRACE(leaves);
        game.restartGame();
        game.onCountrySelected(france);
        begin();
        EuropesPlayer player(game);
        give(strasbourg, rebels), give(strasbourg, france); // outlaws are no country
        const std::vector<GameController::CityRef> last = game.getCountryData(104)->mCities;
        for (const auto& city : last) give(city->mId, austria);
        game.saveToFile();
        if (leaves) closeAndContinue(); // before he has heard of it
        game.playerEndTurn(), game.playerEndTurn();
        EXPECT_EQ(player.lost, std::vector{104});
        closeAndContinue();
        EXPECT_EQ(player.lost, std::vector{104});
    }
}

// ---------------------------------------------------------------- its file
TEST_F(CourseOfWar, AFileWithoutNewsEndsWithTheAdvisersPages)
{
    begin();
    game.mStartGuidStep = 0x01020304;
    const Bytes file = WarFile::write(game);
    EXPECT_EQ(Bytes(file.end() - 4, file.end()), (Bytes{4, 3, 2, 1}));
    Bytes older = file;
    older.insert(older.end(), 4, 0); // it says that there are none
    EXPECT_EQ(WarFile::write(WarFile::read(game, older)), file);
    game.mNewsToTell = {"Austria declares war on France."};
    EXPECT_EQ(WarFile::read(game, WarFile::write(game)).mNewsToTell, game.mNewsToTell) << "he may leave before his turn";
}

TEST_F(CourseOfWar, ADamagedSaveIsSetAside)
{
    begin();
    const std::string path = WarFile::path(game);
    const Bytes whole = readFile(path);
    ASSERT_GT(whole.size(), 1000u);
    for (const std::size_t size : {std::size_t(0), whole.size() / 2, whole.size() - 1}) {
        engine::writeFile(path, std::span(whole).first(size));
        game.leave();
        const Bytes before = WarFile::write(game);
        EXPECT_FALSE(game.resumeGame());
        EXPECT_EQ(WarFile::write(game), before) << "the war that was there";
        EXPECT_FALSE(game.hasSave());
        EXPECT_EQ(readFile(game.mBrokenFile).size(), size);
        game.toSelectCountry();
        EXPECT_EQ(game.getAllCitys().size(), 48u) << "as the war begins";
    }
}

TEST_F(CourseOfWar, NoSaveIsRefusedForANumber)
{
    begin();
    constexpr int most = std::numeric_limits<int>::max();
    Legion& legion = *legionIn(strasbourg);
    Army& army = *legion.mArmies.at(0);
    army.mCurHp = 3 * army.mHp, army.mLevel = legion.mLevel = legion.mFirstGeneralLevel = most;
    legion.mId = legionIn(brussels)->mId;
    game.getPlayerCountryData()->mGold = game.mBattleWinCount = game.cityValues.populationDic[paris] = most;
    game.buildings.buildData[paris].at(0).level = game.cityValues.mStabilityValue[paris] = most;
    game.saveToFile();
    closeAndContinue();
    EXPECT_FLOAT_EQ(legionIn(strasbourg)->getHpPercent(), 1);
    EXPECT_NE(legionIn(strasbourg)->mId, legionIn(brussels)->mId);
    EXPECT_EQ(game.buildings.getBuildByIndex(paris, 0)->level, BMCommonDefine::mMaxBuildingLevel);
    game.playerEndTurn();
    EXPECT_GT(game.getPlayerCountryData()->mGold, 900'000'000);

    legionIn(strasbourg)->mArmies.at(0)->mPiecesId = most;
    game.saveToFile();
    EXPECT_FALSE(game.resumeGame()) << "nobody knows such a troop";
}

TEST_F(CourseOfWar, OrdersThatWereNeverEndedWereNeverGiven)
{
    begin();
    const auto legion = legionIn(strasbourg);
    const auto order = std::make_shared<ActionRecord>(ActionType::type_moveToAttack, 0);
    legion->addActionRecord(order);
    city(ulm).addAttacker(legion);
    game.saveToFile();
    closeAndContinue();
    EXPECT_FALSE(legionIn(strasbourg)->isInAction());
    EXPECT_TRUE(city(ulm).mAttackers.empty() && city(ulm).mAttackersId.empty());
    EXPECT_TRUE(game.canLegionMoveTohere(*legionIn(strasbourg), city(ulm)));
}

TEST_F(CourseOfWar, EachScenarioHasCitiesOfItsOwn)
{
    constexpr int another = 4;
    const int people = game.cityValues.getPopulationValue(paris);
    CityConfig village;
    village.polulation = 7;
    Global::tempCityConfig[another][paris] = std::make_shared<CityConfig>(village);
    War beside(another);
    for (War* war : {&beside, static_cast<War*>(&game)}) war->cityValues.initFromConfig();
    EXPECT_EQ(beside.cityValues.getPopulationValue(paris), 7);
    EXPECT_EQ(game.cityValues.getPopulationValue(paris), people);
    Global::tempCityConfig.erase(another);
}

TEST_F(CourseOfWar, ANewWarRemembersNothing)
{
    EXPECT_EQ(Purse::stocksOf(*game.getPlayerCountryData()), (Stocks{2000, 800, 600}));
    begin();
    game.mRandomGeneralLogic.RecuitRandomGeneralList(game.mRandomGeneralLogic.getCanRecuitRandomGeneral().at(0));
    game.AddUsedSpecialtroop(3);
    game.mTempUseSpecialtroopList = {4};
    game.mAiLostCountry[5] = true;
    game.mCurrentTurn = 9, game.mBattleWinCount = 4, game.mStartGuidStep = 3;
    game.restartGame();
    EXPECT_TRUE(game.mRandomGeneralLogic.getHaveRandomGeneralList().empty() && game.GetAllUsedSpecialTroop().empty() &&
                game.mTempUseSpecialtroopList.empty() && game.mAiLostCountry.empty());
    EXPECT_EQ(game.mCurrentTurn + game.mBattleWinCount + game.mStartGuidStep, 0);
}

// ---------------------------------------------------------------- a whole war
namespace {
void expectSound(const GameController& game)
{
    std::set<const Legion*> seen;
    std::size_t cities = 0;
    for (const auto& [id, country] : game.mCountriesData) {
        ASSERT_TRUE(country->mGold >= 0 && country->mWood >= 0 && country->mIron >= 0);
        for (const auto& city : country->mCities) {
            ++cities;
            ASSERT_EQ(city->mCountryId, id);
            ASSERT_TRUE(city->mAttackers.empty() && city->friendLegionCount() <= city->mMaxLegion);
            for (const auto& legion : city->mLegions) {
                ASSERT_TRUE(seen.insert(legion.get()).second) << "in two cities";
                ASSERT_TRUE(legion->mCityId == city->mId && legion->mCountryId == id && legion->getArmyCount() > 0 &&
                            !legion->isInAction());
            }
        }
    }
    ASSERT_EQ(cities, 48u);
}

// The player strikes with each legion at the first neighbour that isn't his.
void strike(GameController& game)
{
    found(game, *game.getPlayerCountryData());
    for (const auto& legion : game.getLegionsByCountryId(game.mPlayerCountryId)) {
        legion->recoverTroop();
        for (const int next : game.getCityDataByCityId(legion->mCityId)->mSurroundingCities)
            if (!game.isPlayers(*game.getCityDataByCityId(next))) {
                game.onLegionOrdered(legion, next);
                break;
            }
        for (int frames = 0; game.mStep == 5; ++frames) {
            ASSERT_LT(frames, 100);
            World::frame(.01);
        }
        if (game.mState != State_playerControl) return;
    }
}
}

TEST_F(CourseOfWar, WatchedSkippedAndSilentWarsEndAlikeAndGoOnWhenTheyAreLoaded)
{
    Bytes ends[3];
    for (const int way : {0, 1, 2}) { // silent, watched, skipped
        SCOPED_TRACE(way);
        game.random.seed(7);
        game.restartGame();
        game.onCountrySelected(france);
        game.mAiManage = std::make_unique<Reckless>(game);
        const auto slow = way ? std::make_unique<Slow>(game) : nullptr;
        begin();
        int turns = 0, conquests = 0;
        for (; turns < 100 && game.mState == State_playerControl; ++turns) {
            ASSERT_NO_FATAL_FAILURE(strike(game));
            if (game.mState != State_playerControl) break;
            game.playerEndTurn();
            game.setSkipAiAnima(way == 2);
            for (int frames = 0; game.mState != State_playerControl && game.mState != State_scenarioEnd; ++frames) {
                ASSERT_LT(frames, 1000);
                World::frame(.01);
            }
            ASSERT_NO_FATAL_FAILURE(expectSound(game));
            conquests = game.mCityOccupyCount + game.mCityLostCount;
            if (way) continue;
            const Bytes now = WarFile::write(game);
            ASSERT_EQ(readFile(WarFile::path(game)), now) << "in turn " << turns << " the file is another war";
            game.goOnWith(WarFile::read(game, now));
            ASSERT_EQ(WarFile::write(game), now);
        }
        EXPECT_TRUE(!slow || slow->moments > turns) << "it was seen";
        EXPECT_GT(turns, 20);
        EXPECT_GT(conquests, 5);
        ends[way] = WarFile::write(game);
    }
    EXPECT_EQ(ends[0], ends[1]);
    EXPECT_EQ(ends[0], ends[2]);
}

namespace {
// What lies on the disk whenever somebody could close the game.
struct Disk : WarView {
    explicit Disk(GameController& game) : game(game) { game.show(*this); }
    void keep()
    {
        if (auto bytes = engine::readFile(WarFile::path(game))) files.insert(std::move(*bytes));
    }
    Steps look(int) override { return keep(), WarView::look(0); }
    Steps choose(WarFight, std::shared_ptr<WarFightChoice>) override { return keep(), WarView::look(0); }
    Steps rebelsRise(int) override { return keep(), WarView::look(0); }
    void turnBegins() override { keep(); }
    void stateChanged() override { keep(); }
    void warEnded(bool) override { keep(); }
    GameController& game;
    std::set<Bytes> files;
};
}

TEST_F(CourseOfWar, WhereverTheGameIsClosedTheWarGoesOn)
{
    game.mAiManage = std::make_unique<Reckless>(game);
    begin();
    std::set<Bytes> files;
    {
        Disk disk(game);
        for (int turn = 0; turn < 5; ++turn) {
            for (const int id : {paris, strasbourg}) calm(id, 0);
            ASSERT_NO_FATAL_FAILURE(strike(game));
            game.playerEndTurn();
        }
        for (const auto& city : game.getAllCitys()) give(city->mId, france);
        game.playerEndTurn();
        files = std::move(disk.files);
    }
    std::set<BattleMode_State> states;
    for (const Bytes& file : files) {
        engine::writeFile(WarFile::path(game), file);
        game.leave();
        ASSERT_TRUE(game.resumeGame());
        ASSERT_EQ(WarFile::write(game), file) << "the same countries, cities and legions";
        states.insert(game.mState);
        const int turn = game.mCurrentTurn;
        const bool others = game.mState == State_AIControl;
        game.onGameUILoadedAndAnimFinish();
        ASSERT_TRUE(game.mState == State_scenarioEnd || (game.canCommand() && game.mCurrentTurn == turn + others));
        ASSERT_NO_FATAL_FAILURE(expectSound(game));
    }
    EXPECT_EQ(states, (std::set{State_playerControl, State_AIControl, State_playerDealRebel, State_scenarioEnd}));
}
