#include "profile/festival.h"
#include "profile/rewards.h"
#include "screens/festival/ui_christmasday.h"
#include "screens/festival/ui_easter_confirm.h"
#include "screens/shop/customer.h"

namespace {
constexpr int guest = 57, scotsGreys = 313;

class Fair : public Customer {
protected:
    void visit(int gingerbread)
    {
        P::ChristmasGingerbreadCount = gingerbread;
        ui_christmasday::showDialog();
        driver.wait(1);
    }
    void exchange(const std::string& what)
    {
        tap((what + "/bg").c_str());
        tap("ui_easterConfirm(Clone)/Canvas/Panel/bg/btn_ok");
    }
};
}

TEST_F(Fair, SellsOverTheCounter)
{
    visit(2800);
    tap("easterItem3/bg");
    EXPECT_EQ(driver.text("trade/giftName"), "100" + Msg::getMsgByKey("key_itemMedal"));
    tap("ui_easterConfirm(Clone)/Canvas/Panel/bg/btn_ok");
    EXPECT_EQ(std::pair(P::ChristmasGingerbreadCount(), P::mGainChristmasItemCount[3]), std::pair(2500, 1));
    tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close");
    const std::size_t troops = P::mTroopDatas.size();
    exchange("easterBigItem");
    startAgain();
    EXPECT_TRUE(P::hasGeneral(guest) && P::ChristmasGingerbreadCount == 100) << "and it was saved";
    EXPECT_EQ(P::mTroopDatas.size(), troops);
    driver.wait(4);
    tap("ui_getGeneral(Clone)/Canvas/Panel/bg/btn_close");
    for (const char* what : {"easterBigItem/bg", "easterItem1/bg"}) tap(what); // his, and too dear
    EXPECT_EQ(count("ui_easterConfirm"), 0);

    P::ChristmasGingerbreadCount = 1200;
    exchange("easterItem1");
    startAgain();
    EXPECT_EQ(P::mTroopDatas.size(), troops + 1);
    EXPECT_EQ(P::ChristmasGingerbreadCount, 0);
}

TEST_F(Fair, AsksHowMany)
{
    int told = -1;
    const auto ask = [&](int price) {
        return ui_easterConfirm::showDialog(
            uiParam().setValue("giftName", " coins").setValue("eggCount", 20).setValue("confirmEvent", [&told](int n) { told = n; }),
            int(View_Id::ui_easterConfirm), 350, price);
    };
    const auto* dialog = ask(5);
    driver.wait(.6);
    EXPECT_EQ(driver.text("trade/giftName"), "100 coins");
    EXPECT_EQ(dialog->m_selectNum, 20);
    driver.drag("num_select/Slider/knob", {400, 0});
    EXPECT_EQ(driver.text("trade/giftName"), "1750 coins");
    tap("ui_easterConfirm(Clone)/Canvas/Panel/bg/btn_close");
    EXPECT_EQ(told, -1);
    ask(0);
    tap("btn_ok");
    EXPECT_EQ(told, 20);
}

TEST_F(Fair, ThanksForWhatWasSpent)
{
    const auto first = winterFair.steps().front(), second = winterFair.steps()[1];
    P::PayInChristmas = first.price;
    visit(0);
    EXPECT_TRUE(driver.find("toggle2/reddot"));
    tap("LeftPanel/toggle2");
    tap("easterRewardItem0/btn_buy");
    startAgain();
    EXPECT_EQ(P::ChristmasGingerbreadCount, first.gain);
    EXPECT_FALSE(driver.find("toggle2/reddot"));
    tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close");
    tap("easterRewardItem0/btn_buy");
    EXPECT_EQ(P::ChristmasGingerbreadCount, first.gain) << "once";

    PurchaseHelper::pauchesSuccess("58,1,gingerbread"); // while it is open
    driver.wait(.5);
    EXPECT_EQ(driver.text("eggInfo/eggCount"), "1,540");
    EXPECT_FALSE(driver.find("bg/btn_AnniversaryCelebration")) << "the tin is sold once";
    EXPECT_LT(P::PayInChristmas, second.price);
}

TEST_F(Fair, CountsWhatCanStillBeWon)
{
    EXPECT_EQ(ui_christmasday::calculateFreeItem(), 4200);
    P::m_GainGingerbreadManDailyTaskCount = 13, P::m_GainGingerbreadManByWinCountTotalCount = 28,
    P::m_GainGingerBreadManByAdsTotalCount = 139;
    EXPECT_EQ(ui_christmasday::calculateFreeItem(), 110);
    P::m_GainGingerbreadManDailyTaskCount = 10, P::m_GainGingerBreadManByAdsTotalCount = 100; // victories bring none any more
    visit(1700);
    EXPECT_EQ(driver.text("today"), Msg::getMsgByKey("key_gingerbreadToday", 0, 200));
    EXPECT_EQ(driver.text("txt_role"), Msg::getMsgByKey("key_guestIn", 3)) << "700 are missing, and 200 come a day";
}

TEST_F(Fair, OffersMedalsForARegimentAtTheJubileeAlone)
{
    P::addSpecialTroop(CountryType::type_Britain, "Greys", scotsGreys, 1);
    UIManager::LoadDialg(int(View_Id::ui_anniversary));
    driver.wait(.6);
    EXPECT_EQ(driver.text("easterItem2/gain_bg/gain_count"), "1,500");
    UIManager::DestoryCurActived();
    driver.wait(.6);
    visit(0);
    EXPECT_EQ(driver.text("easterItem2/img_qualify/txt_name"), Global::getItemName(TYPE_TROOP, "313"));
}
