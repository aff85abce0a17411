#include "data/game_config_data.h"
#include "engine/stage/text_input.h"
#include "foundation/constant_data.h"
#include "foundation/text.h"
#include "profile/rewards.h"
#include "screens/roster/led.h"
#include "screens/roster/troop_row.h"
#include "screens/roster/ui_troop_skill_switch.h"
#include "units/pieces_logic.h"

namespace {
constexpr int gunners = 115, otherGunners = 116, rareGunners = 125, hussars = 107;

class Troops : public Led {
protected:
    Troops()
    {
        for (const char* news : {ConstantData::ADD_SPECIAL_TROOP, ConstantData::BUY_SUCCESS}) BroadcastCenter::registerBroadcast(news);
        PlayerData::mIsTeachTroopView = true;
        for (const int type : {gunners, hussars}) {
            PlayerData::addTroopSlot(CountryType::type_France);
            PlayerData::addSpecialTroop(CountryType::type_France, "Old Guard", type, 5);
        }
    }
    void open() { Led::open(View_Id::ui_troopPage); }
    [[nodiscard]] static SpecialTroop& troop(int number) { return *PlayerData::mTroopDatas[std::size_t(number)]; }
    [[nodiscard]] std::vector<TroopRow*> rows() { return driver.get("panel_troopLists/Content").allBelow<TroopRow>(); }
    void tap(const Node& what)
    {
        driver.tap(what.position().xy());
        driver.wait(1);
    }
    void tap(const char* what)
    {
        driver.tap(what);
        driver.wait(1);
    }
};
}

TEST_F(Troops, ANewPlayerDrillsHisFirstOneTwice)
{
    PlayerData::mIsTeachTroopView = false;
    open();
    EXPECT_EQ(follow(6), 6);
    tap("btn_troopChange");
    EXPECT_EQ(count("ui_changeTroop"), 1) << "the light holds him from nothing else";
    EXPECT_FALSE(PlayerData::mIsTeachTroopView);
    open();
    EXPECT_EQ(follow(), 7) << "he went before the second time";
    EXPECT_TRUE(PlayerData::mIsTeachTroopView);
    EXPECT_EQ(troop(0).getLevel(), 3);
}

TEST_F(Troops, ANewPlayerDrillsAVeteranOnlyAsFarAsItGoes)
{
    PlayerData::mIsTeachTroopView = false;
    troop(0).reachLevel(Global::m_troopMaxLv - 1);
    open();
    EXPECT_EQ(follow(), 6);
    EXPECT_TRUE(PlayerData::mIsTeachTroopView);
    tap("ui_troopSkillSwitch(Clone)/Canvas/Panel/bg/btn_exit");
    tap("btn_troopChange");
    EXPECT_EQ(count("ui_changeTroop"), 1) << "nothing lies over the page any more";
}

TEST_F(Troops, ANewPlayerHasDrilledTwiceAlsoWhenTheLightIsGone)
{
    PlayerData::mIsTeachTroopView = false;
    open();
    EXPECT_EQ(follow(6), 6);
    tap("btn_troopChange");
    tap("ui_changeTroop(Clone)/Canvas/Panel/ui_topComponent/btn_return");
    tap("panel_btn/btn_upgrade");
    EXPECT_TRUE(PlayerData::mIsTeachTroopView);
}

TEST_F(Troops, ANewPlayerDrillsOnlyAsLongAsHeCanPay)
{
    for (const int drills : {0, 1}) {
        PlayerData::mIsTeachTroopView = false;
        PlayerData::Money = drills * troop(0).nextLevelPrice();
        open();
        EXPECT_EQ(follow(), 5 + drills);
        EXPECT_TRUE(PlayerData::mIsTeachTroopView) << "the lobby would lead him here for ever";
    }
}

TEST_F(Troops, KeepThePlayersOrder)
{
    open();
    EXPECT_EQ(rows().size(), 4u); // two are locked
    tap(rows()[0]->up.node());    // the first one stays
    EXPECT_LT(troop(0).SortIdx(), troop(1).SortIdx());
    tap(rows()[0]->down.node());
    EXPECT_GT(troop(0).SortIdx(), troop(1).SortIdx());
    EXPECT_TRUE(isKept());
    EXPECT_EQ(driver.text("panel_right/txt_type"), GameConfigData::mPiecesConfig.at(gunners).mName) << "still the same one is looked at";
}

TEST_F(Troops, ASlotIsBoughtAndANewTroopRaisedInIt)
{
    open();
    PlayerData::Medal = 49;
    tap(rows()[2]->button.node());
    tap("btnok");
    EXPECT_EQ(PlayerData::getAllTroopSlotCount(), 2);
    tap("btn_exit"); // of the small shop
    PlayerData::Medal = 1000;
    tap(rows()[2]->button.node());
    tap("btnok");
    EXPECT_EQ(PlayerData::getAllTroopSlotCount(), 3);
    EXPECT_EQ(PlayerData::Medal, 950);
    EXPECT_TRUE(isKept());
    tap(rows()[2]->button.node());
    tap("btn_getTroop");
    tap("rightPanel/btn_upgrade");
    EXPECT_EQ(count("ui_changeTroop"), 0);
    ASSERT_EQ(PlayerData::getAllTroopCount(), 3);
    EXPECT_EQ(PlayerData::getAllTroopSlotCount(), 3);
    EXPECT_EQ(driver.text("panel_right/txt_name"), GameConfigData::mPiecesConfig.at(troop(2).m_piecesId).mName);
    PlayerData::loadFromFile();
    EXPECT_EQ(PlayerData::getAllTroopCount(), 3) << "it was saved";
}

TEST_F(Troops, APackForAFreeSlotFillsIt)
{
    for (int i = 0; i < 2; ++i) PlayerData::addTroopSlot(CountryType::type_France);
    open();
    for (const int troops : {3, 4}) {
        tap(rows()[std::size_t(troops - 1)]->button.node());
        tap("btn_buy");
        tap("btn_sign");
        EXPECT_EQ(std::pair(PlayerData::getAllTroopCount(), PlayerData::getAllTroopSlotCount()), std::pair(troops, 4));
        EXPECT_TRUE(rows()[std::size_t(troops - 1)]->up.node().shown()) << "the list has it";
        tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close");
    }
    Global::addItemByData(TYPE_TROOP, "105", 1);
    EXPECT_EQ(PlayerData::getAllTroopSlotCount(), 5) << "any other one brings its own";
    PlayerData::addTroopSlot(CountryType::type_France);
    open();
    rows()[5]->button->click(); // further down
    EXPECT_EQ(count("ui_changeTroop"), 1) << "nothing is left to offer";
}

TEST_F(Troops, APackThatWouldBringMedalsIsNotForAFreeSlot)
{
    for (const ShopItem pack : {shopItem_22, shopItem_23}) PlayerData::m_boughtTroopItem |= std::int64_t(1) << pack;
    PlayerData::addTroopSlot(CountryType::type_France);
    open();
    tap(rows()[2]->button.node());
    EXPECT_EQ(count("ui_changeTroop"), 1);
}

TEST_F(Troops, WhoJoinsInTheShopIsThereAfterwards)
{
    open();
    tap("panel_money/btn_add");
    Global::addItemByData(TYPE_TROOP, "105", 1);
    tap("btn_return");
    EXPECT_TRUE(rows()[2]->up.node().shown());
}

TEST_F(Troops, RiseLearnAndForget)
{
    troop(0).setLevel(3);
    open();
    tap("panel_btn/btn_upgrade");
    EXPECT_EQ(troop(0).getLevel(), 4);
    EXPECT_EQ(PiecesLogic::getJunJieLevelByExp(troop(0).getExp()), 4) << "its next battle doesn't take it back";
    EXPECT_TRUE(isKept());
    tap("btn_save"); // nothing is chosen yet
    EXPECT_EQ(count("ui_troopSkillSwitch"), 1);
    tap("second/k01");
    tap("btn_save");
    EXPECT_EQ(count("ui_troopSkillSwitch"), 0);
    EXPECT_EQ(troop(0).getExtraSkillId()[0], ConstantData::troopSkillDic.at(pieces_type_Artillery)[1]);
    EXPECT_TRUE(isKept());
    tap("btn_resetSkill");
    tap("btnok");
    EXPECT_EQ(troop(0).getExtraSkillId()[0], -1);
    EXPECT_EQ(PlayerData::Medal, 800);
    EXPECT_TRUE(isKept());
    EXPECT_EQ(openSkillSlot(troop(0)), 0);
    ui_troopSkillSwitch::offer(troop(0).m_idx, 1, {});
    driver.wait(1);
    tap("second/k01");
    tap("btn_save");
    EXPECT_EQ(troop(0).getExtraSkillId()[1], -1) << "it has to rise first";
}

TEST_F(Troops, GetANameAndAnotherArm)
{
    open();
    tap("btn_changeMedal2");
    tap("Input_name");
    driver.type("!");
    tap("btn_check");
    EXPECT_EQ(troop(0).m_name, "Old Guard!");
    EXPECT_TRUE(isKept());
    tap("btn_changeMedal2");
    driver.get("Input_name").the<TextInput>().setText("");
    tap("btn_check");
    EXPECT_FALSE(troop(0).hasOwnName()) << "he took it back";
    troop(0).addTroopItem(otherGunners);
    tap("btn_troopChange");
    EXPECT_EQ(count("ui_changeTroop"), 1);
    driver.tap("\"" + GameConfigData::mPiecesConfig.at(otherGunners).mName + "\"");
    EXPECT_EQ(troop(0).m_piecesId, otherGunners);
    EXPECT_TRUE(isKept());
    EXPECT_FALSE(troop(0).hasOwnName()) << "it is called as what it serves as";
    PlayerData::Medal = 240;
    driver.tap("\"" + GameConfigData::mPiecesConfig.at(rareGunners).mName + "\"");
    tap("rightPanel/btn_upgrade");
    EXPECT_EQ(troop(0).m_piecesId, rareGunners);
    EXPECT_EQ(PlayerData::Medal, 0);
    EXPECT_TRUE(PlayerData::hasBoughtTroopItem(shopItem_23)) << "nobody else gets them";
    EXPECT_TRUE(isKept());
    tap("btn_return");
    EXPECT_EQ(count("ui_changeTroop"), 0);
    EXPECT_EQ(count("ui_troopPage"), 1);
}

TEST_F(Troops, APurchaseClosesTheArmsOnlyWhenItBringsOne)
{
    open();
    tap("btn_troopChange");
    const auto buy = [this] {
        BroadcastCenter::BoradCast(ConstantData::BUY_SUCCESS, DataBundle::getDefaultBundle());
        driver.wait(1);
        return count("ui_changeTroop");
    };
    EXPECT_EQ(buy(), 1);
    PlayerData::addTroopSlot(CountryType::type_France);
    PlayerData::addSpecialTroop(CountryType::type_France, "Gift", hussars, 5);
    EXPECT_EQ(buy(), 0);
    EXPECT_EQ(driver.text("panel_right/txt_name"), "Gift");
}

TEST_F(Troops, RecoverOrFightElsewhere)
{
    troop(0).setHpPercent(.4f);
    Global::m_curFightLevel = 3;
    Global::m_diffMode = game_DiffcultMode_easy;
    PlayerData::addUsedTroop(troop(1).m_idx, int(CountryType::type_France));
    open();
    EXPECT_EQ(driver.text("btn_recruit"), Msg::getMsgByKey("key_recoverFor", 72));
    driver.tap("btn_recruit");
    driver.wait(.1);
    tap("btn_recruit"); // a double tap doesn't ask for money, too
    EXPECT_EQ(count("BuyDialog"), 0);
    EXPECT_TRUE(troop(0).getIsNeedRecuit() && isKept());
    EXPECT_EQ(driver.text("btn_recruit"), Msg::getMsgByKey("key_Expedite"));
    EXPECT_TRUE(driver.text("txt_remaintime").starts_with("01:1")); // of two hours
    tap(rows()[1]->button.node());
    EXPECT_EQ(driver.text("using_tip"), "France Easy Level 4");
    EXPECT_FALSE(driver.find("panel_btn/btn_upgrade"));
    EXPECT_FALSE(driver.find("btn_recruit"));
}
