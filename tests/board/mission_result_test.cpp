#include "board/mission_result.h"
#include "engine/scene/files.h"
#include "profile/player.h"
#include "small_battle.h"

namespace {
constexpr int france = 0, austria = 4, line = 104, grenadier = 105, austrianLine = 504;

class MissionEnd : public Player {
protected:
    MissionEnd()
    {
        PlayerData::initData();
        PlayerData::isOpenChristmas = false;
        begin(0);
    }
    void begin(int mission, game_DiffcultMode difficulty = game_DiffcultMode_easy)
    {
        battle.reset();
        battle.emplace(7, 5,
                       std::vector<SmallBattle::Placed>{{line, france, 2000}, {grenadier, france, 2001}, {austrianLine, austria, 2005}});
        battle->board.mBattle.mission = {CampType::type_France, mission, difficulty};
        battle->board.mRecord.keepRecord();
        battle->start();
        battle->at(2001)->addKillNum();
    }
    [[nodiscard]] const Battle::Mission& mission() const { return battle->board.mBattle.mission; }
    MissionResult settle(bool won) { return MissionResult::settle(battle->board, won); }
    std::optional<SmallBattle> battle;
};
}

TEST_F(MissionEnd, AVictoryPaysOpensAndIsSavedBeforeItsRecordGoes)
{
    const LevelData& level = *mission().data();
    const std::string record = mission().record();
    engine::saveFile(record, Bytes{1});
    const int money = PlayerData::Money, medals = PlayerData::Medal;
    const MissionResult result = settle(true);
    EXPECT_EQ(result.stars(), 3) << "nobody was lost, and there are no side tasks";
    EXPECT_EQ(result.money, level.getMoney(game_DiffcultMode_easy));
    EXPECT_EQ(PlayerData::Money, money + result.money);
    EXPECT_EQ(PlayerData::Medal, medals + 3 * 8);
    EXPECT_EQ(PlayerData::getOpenLevel(CampType::type_France), 1);
    EXPECT_EQ(PlayerData::getOpenMode(CampType::type_France)[0], 1);
    EXPECT_EQ(result.recruits[0].type, 104) << "every player's first troop";
    EXPECT_EQ(result.recruits[1].type, grenadier) << "another one";
    EXPECT_FALSE(std::filesystem::exists(record));
    EXPECT_EQ(settle(true).medals, result.medals) << "who asks again is told the same";
    EXPECT_EQ(PlayerData::Money, money + result.money) << "and not paid again";
    engine::saveFile(record, Bytes{1}); // as if the game had been killed before it was gone
    startAgain();
    EXPECT_EQ(PlayerData::Money, money + result.money);
    EXPECT_EQ(PlayerData::getOpenLevel(CampType::type_France), 1);
    EXPECT_FALSE(std::filesystem::exists(record)) << "or it could be won again";

    begin(0); // once more
    const MissionResult again = settle(true);
    EXPECT_EQ(again.medals, 0) << "each goal pays once";
    EXPECT_EQ(again.money, result.money);
    EXPECT_FALSE(again.openedDifficulty);
    EXPECT_EQ(again.recruits[0].type, grenadier) << "who has defeated most";
    EXPECT_EQ(PlayerData::getOpenLevel(CampType::type_France), 1);
    begin(0, game_DiffcultMode_normal);
    const MissionResult harder = settle(true);
    EXPECT_GT(harder.stars(), 0);
    EXPECT_EQ(harder.medals, harder.stars() * 10) << "each difficulty has goals of its own";

    EXPECT_FALSE(PlayerData::mIsTeachAddGeneral);
    begin(1);
    (void)settle(true);
    EXPECT_TRUE(PlayerData::mIsTeachAddGeneral) << "also for who missed the lesson";
}

TEST_F(MissionEnd, TheCommandersSkillHelpedAlsoWhenItIsOver)
{
    constexpr int withSkill = 8, general = 1; // a task of the day
    PlayerData::addGeneral(general);
    for (const bool used : {false, true}) {
        begin(0);
        PlayerData::m_dailyTaskData = {std::make_shared<DailyTaskData>(withSkill)};
        GeneralManager::setCommanderGeneral(general);
        if (used) GeneralManager::activeCommanderSkill();
        while (GeneralManager::getState() == GeneralManager::CommandSkillState_active) GeneralManager::onTurnStart(france, false);
        (void)settle(true);
        EXPECT_EQ(PlayerData::m_dailyTaskData[0]->m_curVal, int(used));
    }
}

TEST_F(MissionEnd, ADefeatChangesNothingButFreesItsTroops)
{
    const auto troop = PlayerData::addSpecialTroop(CountryType::type_France, "Guard", grenadier, 1);
    PlayerData::addUsedTroop(troop->m_idx, france);
    battle->board.mBattle.troops[0] = troop->m_idx;
    const int money = PlayerData::Money;
    const MissionResult result = settle(false);
    EXPECT_EQ(result.stars(), 0);
    EXPECT_EQ(PlayerData::Money, money);
    EXPECT_EQ(PlayerData::getOpenLevel(CampType::type_France), 0);
    EXPECT_FALSE(PlayerData::isTroopUsed(troop->m_idx));
    EXPECT_EQ(troop->m_battleNum, 1);
}

TEST_F(MissionEnd, TwoVictoriesADayBringGingerbread)
{
    PlayerData::isOpenChristmas = true;
    for (const int have : {50, 100, 100}) {
        begin(0);
        (void)settle(true);
        EXPECT_EQ(PlayerData::ChristmasGingerbreadCount, have);
    }
}

TEST_F(MissionEnd, ItsRecordStaysUntilTheProfileIsSaved)
{
    const std::string record = mission().record();
    engine::saveFile(record, Bytes{1});
    std::filesystem::create_directory(data.profile + ".new"); // in the way of the next save
    (void)settle(true);
    EXPECT_TRUE(std::filesystem::exists(record));
    std::filesystem::remove(data.profile + ".new");
}

TEST_F(MissionEnd, GiftsComeWithTheFirstVictory)
{
    PlayerData::setOpenLevel(CampType::type_France, 3); // Marengo brings a general and a country, Arcole a troop
    begin(3);
    const int general = mission().data()->m_giftGeneral, country = mission().data()->mOpenCountry;
    EXPECT_EQ(settle(true).giftGeneral, general);
    EXPECT_TRUE(PlayerData::hasGeneral(general));
    EXPECT_TRUE(PlayerData::m_curOpenedCountry[std::size_t(country)]);
    PlayerData::setOpenLevel(CampType::type_France, 3); // he is there already: hired
    begin(3);
    EXPECT_EQ(settle(true).giftGeneral, -1);
    EXPECT_EQ(settle(true).medals, 0) << "nobody pays for him";
    PlayerData::setOpenLevel(CampType::type_France, 1);
    begin(1);
    const int troops = PlayerData::getAllTroopCount(), places = PlayerData::getAllTroopSlotCount();
    EXPECT_EQ(settle(true).giftTroop, mission().data()->m_giftTroop);
    EXPECT_EQ(PlayerData::getAllTroopCount(), troops + 1);
    EXPECT_EQ(PlayerData::getAllTroopSlotCount(), places + 1) << "it brings its own";
    PlayerData::setOpenLevel(CampType::type_France, 2);
    begin(2);
    EXPECT_FALSE(PlayerData::hasGeneral(CustomGeneral::id));
    (void)settle(true);
    EXPECT_TRUE(PlayerData::hasGeneral(CustomGeneral::id)) << "the player's own";
}

TEST_F(MissionEnd, ARecruitNeedsRoomAndBringsItsExperience)
{
    while (PlayerData::getAllTroopCount() < PlayerData::getAllTroopSlotCount())
        PlayerData::addSpecialTroop(CountryType::type_France, "Line", line, 1);
    EXPECT_FALSE(MissionResult::hasRoom());
    PlayerData::addTroopSlot(CountryType::type_France);
    EXPECT_TRUE(MissionResult::hasRoom());
    MissionResult::hire({grenadier, 40});
    EXPECT_EQ(PlayerData::mTroopDatas.back()->getExp(), 40);
}
