#include "data/game_config_data.h"
#include "screens/roster/led.h"
#include "screens/roster/own_general.h"
#include "screens/roster/ui_general.h"

namespace {
constexpr int napoleon = 1, davout = 3;

class Generals : public Led {
protected:
    void open() { Led::open(View_Id::ui_general); }
    [[nodiscard]] static General& own(int id) { return *PlayerData::getGeneralById(id); }
};
}

TEST_F(Generals, GetAStarForEachRank)
{
    for (const auto& [id, general] : GameConfigData::mGeneralDatas) {
        if (general->m_canBuy == canNotBuy && id != CustomGeneral::id) continue; // nobody pays for his ranks
        for (int level = 1; level < general->m_maxjunxian; ++level) {
            int gained = 0;
            for (int ability = 0; ability < 5; ++ability)
                gained += general->getStarNum(ability, level) - general->getStarNum(ability, level - 1);
            EXPECT_GT(gained, 0) << general->m_name << ", level " << level;
        }
    }
}

TEST_F(Generals, AreHiredPromotedAndSchooled)
{
    PlayerData::mIsTeachGeneralView = PlayerData::mIsteachGeneralTrain = true;
    open();
    auto& screen = *allInScene<ui_general>().front();
    screen.showGeneralDetail(davout, false);
    const int price = GameConfigData::mGeneralDatas.at(davout)->Price, step = GameConfigData::mGeneralDatas.at(davout)->upgradePrice;
    driver.tap("btn_buy");
    driver.wait(4);
    EXPECT_TRUE(PlayerData::hasGeneral(davout) && isKept());
    driver.tap("btn_close");
    driver.wait(1);
    for (int level = 0; level < 2; ++level) {
        driver.tap("panel_generalBigInfo/btn_upgrade");
        driver.wait(1.2);
    }
    EXPECT_EQ(PlayerData::Medal, 1000 - price - step - (step + 20));
    EXPECT_EQ(own(davout).Level(), 2);
    EXPECT_TRUE(isKept());
    PlayerData::Medal = 5;
    driver.tap("panel_generalBigInfo/btn_upgrade");
    driver.wait(1);
    EXPECT_EQ(own(davout).Level(), 2);
    driver.tap("btn_exit"); // the small shop has what is missing
    driver.wait(1);
    PlayerData::Medal = 1000;
    own(davout).Level = GameConfigData::mGeneralDatas.at(davout)->m_maxjunxian - 1;
    driver.tap("panel_generalBigInfo/btn_upgrade");
    driver.wait(1);
    EXPECT_EQ(PlayerData::Medal, 1000) << "he has all his ranks";
    driver.tap("panel_generalBigInfo/btn_train");
    driver.wait(1);
    EXPECT_NE(driver.text("img_skill1/txt_detail").find("→"), std::string::npos) << "what the next level brings";
    driver.tap("img_skill1/btn_cost");
    driver.wait(1);
    EXPECT_EQ(own(davout).getSkillLevelBySortIdx(0), 1);
    EXPECT_TRUE(isKept());
    for (int back = 0; back < 2; ++back) {
        driver.tap("btn_return");
        driver.wait(1);
    }
    EXPECT_FALSE(driver.get("panel_generalList").find("panel_generalBigInfo"));
    EXPECT_EQ(count("ui_general"), 1);
}

TEST_F(Generals, WhoJoinsInTheShopServesAfterwards)
{
    PlayerData::mIsTeachGeneralView = PlayerData::mIsteachGeneralTrain = true;
    open();
    allInScene<ui_general>().front()->showGeneralDetail(davout, false);
    driver.tap("panel_medal/btn_add");
    driver.wait(1);
    PlayerData::addGeneral(davout);
    driver.tap("btn_return");
    driver.wait(1);
    EXPECT_TRUE(driver.find("panel_generalBigInfo/btn_upgrade"));
    EXPECT_FALSE(driver.find("panel_generalBigInfo/btn_buy"));
}

TEST_F(Generals, AreWonAtTheFairWhoseGuestsTheyAre)
{
    PlayerData::mIsTeachGeneralView = PlayerData::mIsteachGeneralTrain = true;
    Global::mIsShowEaster = true;
    open();
    allInScene<ui_general>().front()->showGeneralDetail(GameConfigData::mEasterExChangeConfig.at(0).mItemId, false);
    driver.tap("panel_generalBigInfo/btn_gift");
    driver.wait(1);
    EXPECT_EQ(count("ui_easter"), 1);
    Global::mIsShowEaster = false;
}

TEST_F(Generals, TellWhichVictoryWillBringThem)
{
    PlayerData::mIsTeachGeneralView = PlayerData::mIsteachGeneralTrain = true;
    const auto& missions = GameConfigData::mLevelDatasCamp.at(CampType::type_France);
    const auto gift = std::ranges::find_if(missions, [](const LevelData& m) { return m.m_giftGeneral >= 0; });
    for (const int won : {0, 1}) {
        PlayerData::setOpenLevel(CampType::type_France, int(gift - missions.begin()) + won);
        open();
        allInScene<ui_general>().front()->showGeneralDetail(gift->m_giftGeneral, false);
        EXPECT_EQ(driver.text("txt_tip_activity"), won ? "" : Msg::getMsgByKey("key_joinsAfter", gift->mName));
    }
}

TEST_F(Generals, ArentHiredByAFingerThatMeantTheNextOne)
{
    PlayerData::mIsTeachGeneralView = PlayerData::mIsteachGeneralTrain = true;
    open();
    allInScene<ui_general>().front()->showGeneralDetail(davout, false);
    driver.wait(.2);
    for (const bool hired : {false, true}) {
        driver.tap(driver.pointOn("btn_buy"));
        driver.wait(.5);
        EXPECT_EQ(PlayerData::hasGeneral(davout), hired);
    }
}

TEST_F(Generals, ArePaidOnceForAQuickSecondTap)
{
    PlayerData::mIsTeachGeneralView = PlayerData::mIsteachGeneralTrain = true;
    PlayerData::addGeneral(davout);
    open();
    allInScene<ui_general>().front()->showGeneralDetail(davout, false);
    for (int tap = 0; tap < 2; ++tap) {
        driver.tap("panel_generalBigInfo/btn_upgrade");
        driver.wait(.05);
    }
    EXPECT_EQ(own(davout).Level(), 1);
    EXPECT_EQ(PlayerData::Medal, 1000 - GameConfigData::mGeneralDatas.at(davout)->upgradePrice);
}

TEST_F(Generals, TheOwnOneKeepsHisFaceNameAndCommand)
{
    PlayerData::addGeneral(CustomGeneral::id);
    const auto him = std::dynamic_pointer_cast<CustomGeneral>(PlayerData::getGeneralById(CustomGeneral::id));
    m_setGeneralName::showDialog(him);
    driver.wait(1);
    driver.tap("icons/face1");
    EXPECT_TRUE(him->mIconIdx == 1 && isKept());
    driver.get("bg/InputField").the<TextInput>().setText("Lannes");
    driver.tap("bg/Button");
    driver.wait(1);
    EXPECT_TRUE(him->getGeneralName() == "Lannes" && isKept());
    m_changeMainSkill::showDialog(him);
    driver.wait(1);
    driver.tap("command1/bg");
    EXPECT_EQ(him->getSkillIdxBySortIdx(0), GameConfigData::mGeneralDatas.at(him->m_idx)->mMianSkillIdx[1]);
    EXPECT_TRUE(isKept());
}

// Every tour can be followed from its first tap to its last.
TEST_F(Generals, LeadANewPlayerOneTourAfterTheOther)
{
    open();
    EXPECT_EQ(follow(), 5); // him, his stars, his skills, the way to them, their prices
    EXPECT_TRUE(PlayerData::mIsTeachGeneralView);

    PlayerData::addGeneral(CustomGeneral::id);
    open();
    EXPECT_EQ(follow(), 2); // him, what makes him special
    driver.tap("btnok");
    driver.wait(1);
    EXPECT_EQ(follow(), 1); // his command
    driver.tap("btn_close");
    driver.wait(1);
    EXPECT_TRUE(PlayerData::mIsteachCustomGeneral);

    PlayerData::addGeneral(napoleon);
    for (int slot = 1; slot < 4; ++slot) own(napoleon).setSkillLevel(slot, 2);
    const int money = PlayerData::Money;
    open();
    EXPECT_EQ(follow(), 6); // the pupil, his skills, the training, the trainer's place, the trainer, the lesson
    EXPECT_TRUE(PlayerData::mIsteachGeneralTrain);
    EXPECT_EQ(PlayerData::Money, money) << "the first lesson is free";
    EXPECT_TRUE(driver.get("ui_getSkill").shown()) << "and understood";
    const int learned = PlayerData::mLessons.begin()->second.skill;
    EXPECT_EQ(driver.text("img_bg/txt_detail"), GameConfigData::m_skillData.at(learned)->getDescrib(2));

    driver.tap("btn_return");
    driver.wait(1);
    EXPECT_FALSE(allInScene<SkillTraining>().front()->m_getSkillPanel->shownSelf());
    startAgain();
    ASSERT_EQ(PlayerData::mLessons.size(), 1u);
    const auto [pupil, lesson] = *PlayerData::mLessons.begin();
    open();
    allInScene<ui_general>().front()->showGeneralDetail(pupil, false);
    allInScene<SkillTraining>().front()->open(pupil);
    driver.wait(2);
    driver.tap("btn_change"); // it has waited for its place
    driver.wait(1);
    EXPECT_EQ(std::ranges::count(own(pupil).getSkillIndex(), lesson.skill), 1);
    EXPECT_TRUE(PlayerData::mLessons.empty() && isKept());
}

// Also for who comes to it by himself, quits before he takes it, and leaves before what was learned has its place.
TEST_F(Generals, LearnTheirFirstLessonForNothing)
{
    PlayerData::mIsTeachGeneralView = true;
    PlayerData::addGeneral(napoleon);
    PlayerData::addGeneral(davout);
    PlayerData::saveToFile();
    const auto chooseTrainer = [this] {
        open();
        allInScene<ui_general>().front()->showGeneralDetail(davout, false);
        driver.tap("panel_generalBigInfo/btn_train");
        driver.wait(1);
        driver.tap("panel_skillUpgrade/img_secondTitle/btn_training");
        driver.wait(.5);
        driver.tap("img_general2/img_general/img_icon1");
        driver.wait(.5);
        driver.tap("box_skill/btn_seclet");
        driver.wait(2);
    };
    chooseTrainer();
    startAgain();
    chooseTrainer();
    EXPECT_TRUE(driver.find("ui_rightPart/btn_train/txt_free"));
    const int money = PlayerData::Money;
    driver.tap("ui_rightPart/btn_train");
    driver.wait(1);
    EXPECT_EQ(PlayerData::Money, money);
    ASSERT_TRUE(PlayerData::mLessons.contains(davout) && isKept());
    driver.tap("btn_return");
    driver.wait(1);
    EXPECT_FALSE(driver.find("ui_rightPart/btn_train/txt_free")) << "another one with the same trainer";
    driver.tap("ui_rightPart/btn_train");
    driver.wait(1);
    driver.tap("btncancle");
    driver.wait(1);
    EXPECT_TRUE(driver.get("ui_getSkill").shown()) << "to the places of what waits";
    EXPECT_EQ(PlayerData::Money, money);
    driver.tap("btn_return");
    driver.wait(1);
    driver.tap("ui_rightPart/btn_train");
    driver.wait(1);
    driver.tap("btnok");
    driver.wait(1);
    EXPECT_LT(PlayerData::Money, money);
    EXPECT_TRUE(PlayerData::mLessons.contains(davout) && isKept()) << "also when he hasn't understood the second one";
    open();
    EXPECT_EQ(findInScene<GuidView>(), nullptr);
    PlayerData::mIsteachGeneralTrain = false; // an earlier game let him pay without noting it
    EXPECT_NE(GeneralTour::firstGeneral(), davout) << "he would be led to what covers the light";
}

// A tour points only at what can be tapped, also when the player taps ahead while his general's page still falls into its place.
class Hasty : public Generals, public testing::WithParamInterface<const char*> {};

TEST_P(Hasty, AreNotHeldByATour)
{
    PlayerData::mIsTeachGeneralView = true;
    PlayerData::addGeneral(napoleon);
    open();
    driver.tap(screenArea(*allInScene<GuidView>().front()->mTarget).centre());
    driver.wait(.3);
    driver.tap(GetParam());
    driver.wait(2);
    for (const GuidView* guide : allInScene<GuidView>()) EXPECT_NO_THROW((void)driver.pointOn(*guide->mTarget));
}
INSTANTIATE_TEST_SUITE_P(ToLessonsAndHelp, Hasty, testing::Values("panel_generalBigInfo/ui_generalSkill/img_skillPart/skill4", "btn_tips"));
