#include "engine/services/reports.h"
#include "foundation/broadcast.h"
#include "foundation/text.h"
#include "player.h"
#include "profile/calendar.h"
#include "profile/reminder.h"
#include "profile/rewards.h"
#include "profile/star_track.h"
#include "profile/troop_recovery.h"

#include <set>

using P = PlayerData;
using C = GameConfigData;

namespace {
constexpr auto france = CampType::type_France, other = CampType::type_Other;

std::vector<int> tasks()
{
    std::vector<int> ids;
    for (const auto& task : P::m_dailyTaskData) ids.push_back(task->m_id);
    return ids;
}
}

class Rules : public Player {
protected:
    Rules()
    {
        P::initData();
        BroadcastCenter::registerBroadcast(ConstantData::REFRESH_REDDOT);
    }
    ~Rules() override
    {
        BroadcastCenter::clearAllBroadCasts();
        Global::m_currentChannel = channel_googleplay;
        Global::m_diffMode = game_DiffcultMode_easy;
        Global::hasPopGiftItem.clear();
        Language::init(SystemLanguage::English);
        P::m_loginDays = 0;
    }
};

TEST_F(Rules, TroopsKeepWhatTheyWereAsEachUnit)
{
    const auto troop = P::addSpecialTroop(CountryType::type_France, "Guard", 104, 1);
    EXPECT_EQ(troop->SortIdx(), 1);
    troop->setLevel(3), troop->addExp(40);
    troop->addTroopItem(105);
    troop->PiecesId = 105;
    EXPECT_EQ(std::pair(troop->getLevel(), troop->getExp()), std::pair(0, 0));
    troop->PiecesId = 104;
    EXPECT_EQ(std::pair(troop->getLevel(), troop->getExp()), std::pair(3, 40));
    for (const int country : {12, 10, -1, 2}) troop->addTroopKilledNum(CountryType(country));
    EXPECT_EQ(troop->m_killedNum.at(CountryType::type_France), 1);
    EXPECT_EQ(troop->m_killedNum.at(CountryType::type_Britain), 1);
    const float strength = C::mPiecesConfig.at(104).mDamage;
    EXPECT_FLOAT_EQ(troop->getBaseAtk(), strength * C::mLevelInfoData.at(3).m_troopAdd);

    // 100 money a level: (1.3 * 100 / 50) at level 0, nothing for what was learned already.
    PiecesConfig& unit = C::mPiecesConfig.at(104);
    const int price = std::exchange(unit.m_upgradeMoneyBase, 100);
    const int* more = ConstantData::PieceParamDic.find(Global::getMainPieceType(unit.mType));
    troop->setLevel(0), troop->setExp(0);
    EXPECT_EQ(troop->nextLevelPrice(), int(2.6f * (more ? float(*more) / 100 + 1 : 1)));
    unit.m_upgradeMoneyBase = price;
}

// Three older ways in which a troop's service as one unit was written. Levels counted differently before there was experience.
TEST_F(Rules, TroopsOfOlderFilesKeepTheirStrength)
{
    constexpr int withSkills = 10000, withExperience = 20000;
    const auto upTo = [](int level) { return C::mLevelInfoData.at(level).m_troopAllExp; };
    const struct {
        int form, level, now, exp;
    } rows[] = {{0, 4, 4, 0}, {withSkills, 3, 3, 0}, {withSkills, 4, 6, upTo(3)}, {withSkills, 9, 19, upTo(8)}, {withExperience, 4, 4, 77}};
    for (const auto& row : rows) {
        engine::ByteWriter out;
        const auto ints = [&](auto... n) { (out.write(int(n)), ...); };
        ints(0), out.write("Guard"), out.write(std::uint8_t(0)), ints(104, 0, 0, 1, 0, 0, 0);
        ints(1, row.form + 104, 104, row.level);
        if (row.form >= withExperience) ints(77);
        out.write(.5f);
        if (row.form >= withSkills) ints(5, -1, -1, -1, -1, -1);
        ints(0); // whom it has defeated
        engine::ByteReader in(out.bytes());
        SpecialTroop troop(CountryType::type_France, "", 104, 0);
        troop.readFromBinnary(in);
        EXPECT_EQ(std::tuple(troop.getLevel(), troop.getExp(), troop.getHpPercent()), std::tuple(row.now, row.exp, .5f))
            << row.form << ", level " << row.level;
    }
}

TEST_F(Rules, TroopsAndGeneralsBelongToASavedMissionUntilItEnds)
{
    for (int i = 0; i < 3; ++i) P::addSpecialTroop(CountryType::type_France, "T", 104, 1);
    Global::m_curFightLevel = 2, Global::m_diffMode = game_DiffcultMode_hard;
    for (const int troop : {0, 2}) P::addUsedTroop(troop, 0);
    P::addUsedGeneral(0, CountryType::type_France, 2, game_DiffcultMode_hard);
    P::addUsedGeneral(0, CountryType::type_Prussia, 9, game_DiffcultMode_easy); // he is taken
    EXPECT_EQ(P::getGeneralUsedLevelId(0), 2);
    EXPECT_EQ(P::getUseTroopDataList(2), (std::vector{0, 2}));

    const std::string record = Global::missionFile(C::mLevelDatasCamp.at(france)[2], game_DiffcultMode_hard);
    engine::writeFile(record, std::string_view("x"));
    EXPECT_TRUE(P::isGeneralUsed(0));
    EXPECT_FALSE(Global::HasMissionFile(2, game_DiffcultMode_easy, CountryType::type_France));
    EXPECT_FALSE(Global::HasMissionFile(2, game_DiffcultMode_hard, CountryType::type_Russia));
    EXPECT_FALSE(Global::HasMissionFile(9999, game_DiffcultMode_hard, CountryType::type_France));

    P::getTroopData(0)->setHpPercent(0), P::getTroopData(2)->setHpPercent(.5f);
    DateTime::setNow(today.plusDays(1));
    P::removeUsedToopInLevel(2, game_DiffcultMode_hard, CountryType::type_France);
    EXPECT_EQ(std::pair(P::getTroopData(0)->getIsNeedRecuit(), P::getTroopData(2)->getIsNeedRecuit()), std::pair(true, false));
    EXPECT_FALSE(P::isTroopUsed(0) || P::getUsedGeneral(0));
    EXPECT_GT(TroopRecovery(*P::getTroopData(0)).secondsLeft(), 0) << "it only begins";

    P::addUsedGeneral(0, CountryType::type_France, 2, game_DiffcultMode_hard);
    std::filesystem::remove(record);
    EXPECT_FALSE(P::isGeneralUsed(0));
    EXPECT_FALSE(P::getUsedGeneral(0)); // let go with the record that is gone

    P::mTroopDatas.erase(P::mTroopDatas.begin()); // of a type that there is no more
    const auto next = P::addSpecialTroop(CountryType::type_France, "T", 104, 1);
    EXPECT_EQ(P::getTroopData(next->m_idx), next) << "nobody else has its number";
}

TEST_F(Rules, SkillsOfGeneralsLieInSlots)
{
    P::addGeneral(666);
    auto& own = dynamic_cast<CustomGeneral&>(*P::getGeneralById(666));
    const GeneralData& config = *C::mGeneralDatas.at(666);
    const int first = config.mMianSkillIdx[0], second = config.mMianSkillIdx[1];
    const int price = own.getSkillPriceBySortIdx(0);
    own.setSkillLevel(0, 3);
    EXPECT_GT(own.getSkillPriceBySortIdx(0), price);
    own.setMainSkill(second);
    EXPECT_EQ(own.getSkillLevelBySortIdx(0), 0);
    own.setMainSkill(first);
    EXPECT_EQ(own.getSkillLevelBySortIdxDirectly(0), 3);
    own.setSkillLevel(0, 1000);
    EXPECT_EQ(own.getSkillLevelBySortIdx(0), C::m_skillData.at(first)->m_maxLv - 1);
    own.Level = 1000;
    EXPECT_LE(own.maxSkillNum(), 4);
    own.setGeneralName("");
    EXPECT_EQ(own.getGeneralName(), config.m_name);

    const auto general = P::getGeneralById(0);
    const int beyond = general->maxSkillNum() + 1;
    general->setSkillLevel(beyond, 5);
    EXPECT_EQ(std::tuple(general->getSkillIdxBySortIdx(beyond), general->getSkillLevelBySortIdx(beyond)), std::tuple(-1, 0));
    EXPECT_EQ(general->getSkillPriceBySortIdx(beyond), std::numeric_limits<int>::max());
    EXPECT_EQ(P::getCampGeneralLsit(france, -1, false).size(), 2u);
    EXPECT_EQ(P::getCampGeneralLsit(france, 0, false), std::vector{666});
}

TEST_F(Rules, ResearchEndsWhenItsTimeHasPassed)
{
    const int own = 101, common = 1;
    const double begun = 1e9, span = C::mScienceData.at(own).m_time;
    P::addUnlockingScience(own, begun);
    P::addUnlockingScience(common, begun);
    EXPECT_TRUE(P::isScienceUnlocking(common, CountryType::type_Prussia));
    EXPECT_FALSE(P::checkScienceUnLockByTime(begun + 1e9, CountryType::type_Prussia));
    EXPECT_FALSE(P::isScienceUnlocking(own, CountryType::type_Prussia));
    P::checkScienceUnLockByTime(begun + span - 1, CountryType::type_none);
    EXPECT_FALSE(P::IsPlayerHasScience(own, france));
    EXPECT_TRUE(P::checkScienceUnLockByTime(begun + span, CountryType::type_none));
    EXPECT_TRUE(P::IsPlayerHasScience(own, france));
    P::removeUnlockingScienceAndAdd(common);
    EXPECT_TRUE(P::IsPlayerHasScience(common, other) && !P::isHasScienceUnlocking(CountryType::type_France));
}

TEST_F(Rules, PurchasesAndOffers)
{
    P::m_boughtShopItem2 = 1;
    for (const auto& [item, bought] : {std::pair{0, true}, {1, false}, {64, true}, {128, false}, {256, false}, {-1, false}})
        EXPECT_EQ(P::hasBoughtShopItem(item), bought) << item;
    EXPECT_FALSE(P::spend(P::Money, 3001));
    EXPECT_TRUE(P::spend(P::Money, 3000));
    EXPECT_FALSE(P::spend(P::Medal, 1));
    EXPECT_EQ(P::Money, 0);
    for (int i = 0; i < 2; ++i) P::Money += 2'000'000'000;
    EXPECT_EQ(P::Money, std::numeric_limits<int>::max());

    P::setCurSpecilOfferGift(20);
    EXPECT_EQ(P::getCurSpecilOfferGift(), 20);
    EXPECT_EQ(P::getSpecialOfferGiftEndTime(), today.plusSeconds(43200));
    DateTime::setNow(today.plusSeconds(43200));
    EXPECT_EQ(P::getCurSpecilOfferGift(), -1);

    Global::m_curSelectCamp = france;
    P::setOpenLevel(france, 3);
    EXPECT_EQ(Global::getPopGiftId(), 37);
    std::multiset<int> next;
    for (int i = 0; i < 100; ++i) next.insert(Global::getPopGiftId());
    next.erase(-1);
    EXPECT_EQ(next, (std::multiset{20, 35, 50051})); // each once, also the pair
    P::m_boughtShopItem = -1, Global::hasPopGiftItem.clear();
    for (int i = 0; i < 100; ++i) EXPECT_EQ(Global::getPopGiftId(), -1);
}

TEST_F(Rules, RewardsReachThePlayer)
{
    const int price = C::mGeneralDatas.at(0)->Price;
    Global::addItemByData(TYPE_GENERAL, "0", 1); // owned: his price instead
    Global::addItemByData(TYPE_GENERAL, "1", 1);
    Global::addItemByData(TYPE_MONEY, "-1", 50);
    Global::addItemByData(TYPE_EGG, "-1", 9);
    EXPECT_EQ(std::tuple(P::Medal(), P::Money(), P::EggCount(), P::hasGeneral(1)), std::tuple(price, 3050, 0, true));

    Global::addItemByData(TYPE_TROOP, "304|305--1-306|5", 1);
    const auto troop = P::getTroopData(0);
    ASSERT_TRUE(troop);
    EXPECT_EQ(std::tuple(troop->m_countryId, troop->m_piecesId, troop->m_iconId), std::tuple(CountryType::type_Britain, 304, 5));
    EXPECT_EQ(troop->m_useablePiecesData.size(), 3u);
    EXPECT_EQ(P::getAllTroopSlotCount(), 1);
    for (const char* wrong : {"", "x|305|1", "999999"}) Global::addItemByData(TYPE_TROOP, wrong, 1);
    Global::addItemByData(TYPE_GENERAL, "999999", 1);
    EXPECT_EQ(P::getAllTroopCount(), 1);
    constexpr int guard = 125; // medals buy it as well
    P::m_boughtTroopItem |= std::int64_t(1) << C::mPiecesConfig.at(guard).m_unlockshopIdx;
    EXPECT_EQ(Global::addItems({{TYPE_TROOP, "125", 1}}).at(0).type, TYPE_MEDAL) << "he has it";
    EXPECT_EQ(P::Medal(), price + C::mPiecesConfig.at(guard).ConscriptionPrice);
    EXPECT_EQ(P::getAllTroopCount(), 1);
    for (const int promised : {6, 3}) P::addGeneral(promised);
    const RewardItemData seventh = rollCall.days().at(6); // Masséna; then Davout, of the star track
    EXPECT_EQ(std::pair(seventh.m_rewardType, seventh.m_rewardNum), std::pair(TYPE_MEDAL, C::mGeneralDatas.at(6)->Price));
    EXPECT_EQ(StarTrack{}.comes(4, StarTrack::honours).type, TYPE_MEDAL) << "nobody is promised who serves already";
    EXPECT_EQ(StarTrack{CampType::type_Other}.comes(4, StarTrack::honours).type, TYPE_GENERAL);
    EXPECT_EQ(Global::getItemName(TYPE_TROOP, "304|305"), C::mPiecesConfig.at(304).mName);
    EXPECT_EQ(Global::getItemIconPath(TYPE_MEDAL, "-1"), "UI/common/battle/resource_cash");
    EXPECT_EQ(Global::getItemName(TYPE_GENERAL, ""), "");
}

TEST_F(Rules, NumbersAsTexts)
{
    for (const auto& [seconds, text] : {std::pair{3725.f, "01:02:05"}, {0.f, "00:00:00"}, {360000.f, "100:00:00"}})
        EXPECT_EQ(Global::GetTime(seconds), text);
    EXPECT_EQ(Global::GetHourTime(3725), "01h");
    EXPECT_EQ(Global::GetTimeWithSecond(3725), "01h: 02m");
    for (const auto& [amount, text] :
         {std::pair{9'999, "9999"}, {12'345, "12k"}, {999'999, "999k"}, {1'000'000, "1m"}, {2'550'000, "2.5m"}})
        EXPECT_EQ(inShort(amount), text);
    for (const auto& [exp, inLevel] : {std::pair{14, 14}, {15, 0}, {59, 24}, {1000, 100}})
        EXPECT_EQ(Global::getCurLevelExpNormal(exp), inLevel);
    const int first = C::mLevelInfoData.at(0).m_troopAllExp, last = int(C::mLevelInfoData.size()) - 1;
    EXPECT_EQ(Global::getCurLevelExp(first - 1), first - 1);
    EXPECT_EQ(Global::getCurLevelExp(first), 0);
    EXPECT_EQ(Global::getCurLevelExp(1 << 30), C::mLevelInfoData.at(last).m_troopCurExp);
}

TEST_F(Rules, EachDayHasItsTasks)
{
    EXPECT_EQ(tasks().size(), 7u); // of the first days: four, a video, one more, the next game
    EXPECT_EQ((std::pair{tasks()[4], tasks()[6]}), (std::pair{0, 22}));
    Language::init(SystemLanguage::Chinese);
    P::resetDailyTask();
    EXPECT_EQ(tasks()[5], 21);
    Global::m_currentChannel = channel_amazon;
    P::resetDailyTask();
    EXPECT_EQ(tasks().size(), 5u);

    Global::m_currentChannel = channel_googleplay, Language::init(SystemLanguage::English);
    P::m_firstLoginTime = today.plusSeconds(-432000);
    const auto common = std::vector{0, 21, 22};
    for (const int day : {3, 4}) {
        P::m_loginDays = day;
        P::resetDailyTask();
        const auto now = tasks();
        ASSERT_EQ(now.size(), 7u);
        EXPECT_TRUE(std::ranges::equal(std::span(now).first(3), common));
        EXPECT_EQ(now[3] == 1, day == 3);
        const auto quality = [&](int i) { return int(C::mDailyTaskConfig.at(now[std::size_t(i)]).m_quality); };
        EXPECT_EQ(std::tuple(quality(3), quality(4), quality(5), quality(6)), std::tuple(2, 0, 1, 1));
        EXPECT_NE(now[5], now[6]);
    }
    const auto all = std::exchange(C::mDailyTaskConfig, {}); // nothing to draw from
    P::resetDailyTask();
    EXPECT_TRUE(tasks().empty());
    C::mDailyTaskConfig = all;
}

TEST_F(Rules, TasksCountWhatTheyAskFor)
{
    struct Row {
        int task;
        std::vector<TaskCondition> met;
        P::Counts killed;
        game_DiffcultMode mode;
        int progress;
    };
    for (const Row& r : std::initializer_list<Row>{
             {19, {condition_pass_level, condition_three_star}, {}, game_DiffcultMode_normal, 1}, // wants both, on normal
             {19, {condition_pass_level}, {}, game_DiffcultMode_normal, 0},
             {19, {condition_pass_level, condition_three_star}, {}, game_DiffcultMode_hard, 0},
             {3, {condition_pass_level}, {{4, 2}, {5, 3}}, game_DiffcultMode_easy, 5}, // kills of any kind
             {4, {}, {{4, 2}, {5, 3}}, game_DiffcultMode_easy, 2},                     // infantry alone
             {4, {condition_kill}, {}, game_DiffcultMode_easy, 0},
             {7, {}, {{4, 2}}, game_DiffcultMode_easy, 0}, // wants units raised
         }) {
        P::m_dailyTaskData = {std::make_shared<DailyTaskData>(r.task)};
        Global::m_diffMode = r.mode;
        P::updateDailyTask(r.met, &r.killed);
        EXPECT_EQ(P::m_dailyTaskData[0]->m_curVal, r.progress) << "task " << r.task;
    }
    P::m_dailyTaskData = {std::make_shared<DailyTaskData>(21)};
    P::updateDailyTask({condition_gotoFb});
    EXPECT_EQ(std::tuple(P::getCompleteDailyTaskNum(), P::getCompleteDailyTaskNumRedDot(), P::IsGetToFaceBookDailyReward()),
              std::tuple(1, 1, false));
    P::setTaskHasGet(21);
    EXPECT_EQ(std::tuple(P::getCompleteDailyTaskNum(), P::getCompleteDailyTaskNumRedDot(), P::IsGetToFaceBookDailyReward()),
              std::tuple(1, 0, true));
}

TEST_F(Rules, TheDeveloperCodeStopsAtTheEndOfEachList)
{
    const auto levels = std::exchange(Global::m_levelCountCamp, {6, 20});
    P::initData();
    P::openAll();
    EXPECT_EQ(std::pair(P::getOpenLevel(france), P::getOpenLevel(other)), std::pair(5, 19));
    EXPECT_EQ(std::pair(P::getAllStarNum(france), P::getAllStarNum(other)), std::pair(6 * 9, 15 * 9));
    EXPECT_EQ(P::getOpenMode(other)[14], 3);
    EXPECT_EQ(P::getOpenMode(other)[15], 0);
    EXPECT_EQ(P::getTroopData(0)->m_name, "Elite 9th Royal Regiment of Artillery");
    Global::m_levelCountCamp = levels;
}

TEST_F(Rules, RemindersNeverComeAtNight)
{
    static std::vector<DateTime> reminders;
    reminders.clear();
    struct Phone : engine::Notifications {
        void schedule(const std::string&, DateTime when, bool) override { reminders.push_back(when); }
    };
    engine::Notifications::use(std::make_unique<Phone>());
    auto& reminder = Node::make("reminder").add<LocalNotificationLogic>();
    struct Row {
        int hour, minute, day, reminded;
    };
    for (const Row& r : {Row{10, 15, 1, 18}, {15, 0, 2, 8}, {16, 30, 2, 8}, {23, 59, 2, 8}, {0, 0, 1, 8}, {14, 59, 1, 22}}) {
        DateTime::setNow(DateTime(2026, 5, 1, r.hour, r.minute));
        reminder.onPause(true);
        reminder.onPause(false);
        EXPECT_EQ(reminders.back(), DateTime(2026, 5, r.day, r.reminded, r.minute)) << r.hour;
    }
    EXPECT_EQ(reminders.size(), 6u);
    engine::Notifications::use(nullptr);
    World::clear();
}
