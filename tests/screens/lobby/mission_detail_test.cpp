#include "foundation/file_utils.h"
#include "profile/ads_script.h"
#include "profile/mission_record.h"
#include "screens/lobby/army_slot.h"
#include "screens/lobby/troop_card.h"
#include "start/table.h"
#include "ui/view_id.h"

namespace {
constexpr int gunners = 115, hussars = 107, frigate = 117;
constexpr int arcole = 1, marengo = 3, nile = 10;

class BeforeAMission : public AtTheTable {
protected:
    BeforeAMission()
    {
        PlayerData::setOpenLevel(CampType::type_France, 5);
        PlayerData::setOpenLevel(CampType::type_Other, 5);
        for (const int type : {gunners, hussars, frigate}) {
            PlayerData::addTroopSlot(CountryType::type_France);
            PlayerData::addSpecialTroop(CountryType::type_France, "", type, 1);
        }
    }
    ~BeforeAMission() override { Global::m_troopIdxInGame.fill(-1); } // the next test sends nobody
    void look(int level, CampType camp = CampType::type_France)
    {
        Global::mCurGameMode = GameMode::Mission;
        Global::m_curSelectCamp = camp;
        Global::m_diffMode = game_DiffcultMode_easy;
        Global::m_troopIdxInGame.fill(-1);
        enter();
        UIManager::LoadDialg(int(View_Id::ui_MissionDetail), uiParam().setValue("selectLevel", level));
        driver.wait(2);
    }
    void tapTroop(int number)
    {
        for (TroopCard* card : allInScene<TroopCard>())
            if (card->node().findBelow("txt_name")->the<Text>().text() == typeOf(number).mName)
                return driver.tap(card->button.node().position().xy());
        FAIL() << "this troop isn't offered";
    }
    [[nodiscard]] static const PiecesConfig& typeOf(int number)
    {
        return GameConfigData::mPiecesConfig.at(PlayerData::mTroopDatas[std::size_t(number)]->m_piecesId);
    }
    [[nodiscard]] static std::vector<int> army() { return {Global::m_troopIdxInGame.begin(), Global::m_troopIdxInGame.begin() + 3}; }
    [[nodiscard]] static int id(int number) { return PlayerData::mTroopDatas[std::size_t(number)]->m_idx; }
};
}

TEST(ArmySlots, ShowWhoStandsThereAndWhatATapDoes)
{
    using Tap = ArmySlot::Tap;
    struct Case {
        const char* what;
        ArmySlot::State state;
        ArmySlot::Look look;
    };
    for (const Case& c : {Case{"empty", {}, {.add = true, .tap = Tap::openTroops}},
                          {"empty, somebody waits", {.choosing = true, .otherWaits = true}, {.add = true, .tap = Tap::place}},
                          {"empty, nobody waits", {.choosing = true}, {.add = true}},
                          {"taken", {.troop = 3}, {.icon = true, .tap = Tap::openTroops}},
                          {"taken, may go", {.choosing = true, .troop = 3}, {.icon = true, .cross = true, .tap = Tap::remove}},
                          {"under way", {.record = true, .choosing = true, .troop = 3}, {.icon = true, .lock = true}}})
        EXPECT_EQ(ArmySlot::look(c.state), c.look) << c.what;
}

TEST_F(BeforeAMission, ATapSendsATroopOrTakesItBack)
{
    look(marengo); // two places
    tapTroop(0);
    tapTroop(1);
    EXPECT_EQ(army(), (std::vector{id(0), id(1), -1}));
    EXPECT_TRUE(driver.find("num_mov/sign")) << "its values have lost their signs";
    tapTroop(0);
    EXPECT_EQ(army(), (std::vector{-1, id(1), -1}));
    tapTroop(2); // a ship
    EXPECT_EQ(driver.text("toastText"), Msg::getMsgByKey("key_navyOnlyTips2"));
    EXPECT_EQ(army(), (std::vector{-1, id(1), -1}));
    look(nile, CampType::type_Other);
    tapTroop(0);
    tapTroop(2);
    EXPECT_EQ(army(), (std::vector{id(2), -1, -1}));
    look(marengo);
    PlayerData::mTroopDatas[0]->setHpPercent(0);
    tapTroop(0);
    EXPECT_EQ(army(), (std::vector{-1, -1, -1})) << "who has fallen recovers first";
    const auto cards = allInScene<TroopCard>();
    EXPECT_EQ(std::ranges::count_if(cards, [](TroopCard* card) { return card->node().at("health").shown(); }), 1) << "and one can see it";
}

TEST_F(BeforeAMission, WhoHasNoTroopsIsShownHisGenerals)
{
    PlayerData::mTroopDatas.clear();
    for (const bool knows : {false, true}) {
        PlayerData::mIsTeachAddGeneral = knows; // that generals can command
        look(marengo);
        EXPECT_EQ(driver.find("ui_generalActiveSkill(Clone)") != nullptr, knows);
    }
}

TEST_F(BeforeAMission, ATroopLeavesItsOldMissionForThisOne)
{
    Global::m_curFightLevel = arcole;
    Global::m_diffMode = game_DiffcultMode_easy;
    PlayerData::addUsedTroop(id(0), 0);
    const MissionRecord old{CountryType::type_France, arcole, game_DiffcultMode_easy};
    writeFile(Global::missionFile(*old.level(), old.difficulty), Bytes{1});
    ASSERT_TRUE(old.exists());
    EXPECT_EQ(old.name(), "France Easy Level 2");
    look(marengo);
    tapTroop(0);
    driver.wait(1);
    driver.tap("btn_confirm");
    driver.wait(1);
    EXPECT_FALSE(old.exists() || PlayerData::isTroopUsed(id(0)));
    tapTroop(0); // the second tap looks at it as one that is free
    EXPECT_EQ(army()[0], id(0));
}

TEST_F(BeforeAMission, StartingOverIsAskedFirst)
{
    const MissionRecord fought{CountryType::type_France, marengo, game_DiffcultMode_easy};
    writeFile(Global::missionFile(*fought.level(), fought.difficulty), Bytes{1});
    EXPECT_FALSE(fought.exists()) << "it is over, though its file could not go";
    PlayerData::addSavedMission({fought.country, fought.number, fought.difficulty});
    look(marengo);
    for (const char* answer : {"btncancle", "btnok"}) {
        driver.tap("btn_restart");
        driver.wait(1);
        EXPECT_TRUE(fought.exists());
        driver.tap(answer);
        driver.wait(1);
    }
    EXPECT_FALSE(fought.exists());
    EXPECT_TRUE(isKept());
}

TEST_F(BeforeAMission, AVideoHelpsTheTroopThatAskedForIt)
{
    for (const int hurt : {0, 1}) PlayerData::mTroopDatas[std::size_t(hurt)]->setHpPercent(.6f);
    look(marengo);
    driver.tap("btn_recruit"); // begins
    driver.wait(.5);
    driver.tap("btn_recruit"); // offers more
    driver.wait(1);
    driver.tap("btn_cancel");
    driver.wait(.2);
    std::exchange(AdsScript::mVideoCallback, {})(true, ""); // he has seen it
    EXPECT_EQ(PlayerData::mTroopDatas[0]->getHpPercent(), 1);
    EXPECT_EQ(PlayerData::mTroopDatas[1]->getHpPercent(), .6f);
    EXPECT_EQ(PlayerData::mRecuitTroopByAdsCount, 1);
    EXPECT_TRUE(isKept());
}
