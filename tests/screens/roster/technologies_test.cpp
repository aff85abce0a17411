#include "data/game_config_data.h"
#include "foundation/text.h"
#include "screens/roster/led.h"
#include "screens/roster/ui_science.h"

namespace {
constexpr int cadence = 1, horses = 2, ramrods = 4, flankCompanies = 5, kitchens = 8;
class Technologies : public Led {};
}

TEST_F(Technologies, TellWhatTheyBring)
{
    const auto valueOf = [](valueType type, float value) {
        ScienceData science;
        science.m_ValueType = type;
        science.m_Value = value;
        return ui_science::valueOf(science);
    };
    EXPECT_EQ(valueOf(valueType_pecent, .05f), "+5%  ");
    EXPECT_EQ(valueOf(valueType_pecent, .07f), "+7%  ");
    EXPECT_EQ(valueOf(valueType_num, -5), "-5  ");
    EXPECT_EQ(valueOf(valueType_num, 2.5f), "+2.5  ");
}

TEST_F(Technologies, OpenOneAfterTheOther)
{
    open(View_Id::ui_science);
    EXPECT_EQ(follow(), 2); // both pages are introduced
    EXPECT_TRUE(PlayerData::mIsteachScienceView);

    const auto name = [](int id) { return GameConfigData::mScienceData.at(id).m_name; };
    const auto known = [](int id) { return PlayerData::IsPlayerHasScience(id, CampType::type_France); };
    const auto look = [&](int id) {
        driver.tap(driver.get("commonPanel/item").child(id - 1)->position().xy());
        driver.wait(.2);
    };
    EXPECT_EQ(driver.text("rightPanel/txt_name"), name(cadence));
    look(kitchens);
    EXPECT_EQ(driver.text("rightPanel/btn_lock"), Msg::getMsgByKey("key_proLock"));
    look(cadence);
    const int money = PlayerData::Money, price = GameConfigData::mScienceData.at(cadence).m_costCash;
    driver.tap("rightPanel/btn_unlock");
    driver.wait(2);
    EXPECT_TRUE(known(cadence) && isKept());
    EXPECT_EQ(PlayerData::Money, money - price);
    EXPECT_EQ(driver.text("rightPanel/txt_name"), name(ramrods)) << "what it has opened";

    PlayerData::Money = 10;
    driver.tap("rightPanel/btn_unlock");
    driver.wait(2);
    EXPECT_FALSE(known(ramrods));
    EXPECT_EQ(PlayerData::Money, 10);
    driver.tap("btn_exit"); // the small shop has coins
    driver.wait(1);
    PlayerData::Money = 5000;
    driver.tap("rightPanel/btn_unlock");
    driver.wait(2);
    EXPECT_EQ(driver.text("rightPanel/txt_name"), name(flankCompanies)) << "what the next one still lacks";
    driver.tap("rightPanel/btn_unlock");
    look(horses);
    driver.wait(2);
    EXPECT_TRUE(known(flankCompanies));
    EXPECT_EQ(driver.text("rightPanel/txt_name"), name(horses)) << "he has chosen another one while the lock opened";
}
