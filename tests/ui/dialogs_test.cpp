#include "foundation/text.h"
#include "profile/rewards.h"
#include "ui/buy_dialog.h"
#include "ui/darkness.h"
#include "ui/msg_dialog.h"
#include "ui/ui_item_get.h"
#include "views.h"

namespace {
class Dialogs : public Views {
protected:
    static void ask(DialogType type, Callback<> yes, Callback<> ok)
    {
        MsgDialog* dialog = MsgDialog::showDialog();
        ASSERT_TRUE(dialog);
        dialog->m_dialogType = type;
        dialog->m_showMessage = "Attack?";
        dialog->m_ClickYes = std::move(yes);
        dialog->m_ClickOk = std::move(ok);
    }
    void offer(int cost, RewardType currency = TYPE_MEDAL, commonPopConfirmType type = commonPopConfirmType::troopRecruit)
    {
        BuyDialog* dialog = BuyDialog::showDialog();
        ASSERT_TRUE(dialog);
        dialog->m_rewardType = currency;
        dialog->m_costNum = cost;
        dialog->m_showMessage = "Hire them?";
        dialog->mPopConfirmType = type;
        dialog->m_buySuccess = [this] { told += "bought "; };
        dialog->mCancle = [this] { told += "cancelled "; };
        driver.wait(.5);
    }
    std::string told;
};
}

TEST_F(Dialogs, AMessageRunsTheActionOfTheButton)
{
    const Callback<> yes = [this] { told += "yes "; }, ok = [this] { told += "ok "; };
    const struct {
        DialogType type;
        const char *button, *runs;
    } rows[] = {{DialogType::Choose, "btnok", "yes "}, {DialogType::Choose, "btncancle", "ok "}, {DialogType::Check, "btnok", "ok "}};
    for (const auto& row : rows) {
        told.clear();
        ask(row.type, yes, ok);
        driver.wait(.5);
        driver.tap(row.button);
        driver.tap(Vec2{}); // the sheet takes it
        driver.wait(.5);
        EXPECT_EQ(told, row.runs) << row.button;
        EXPECT_FALSE(driver.find("ui_MsgDialog"));
    }
    MsgDialog::showDialog();
    driver.wait(.1);
    EXPECT_FALSE(driver.find("ui_MsgDialog")) << "nobody set it up";
}

TEST_F(Dialogs, AnActionMayAskTheNextQuestion)
{
    ask(DialogType::Choose, [this] { ask(DialogType::Choose, [this] { told += "second "; }, {}); }, {});
    driver.wait(.5);
    driver.tap("btnok");
    driver.wait(.5);
    driver.tap("btnok");
    EXPECT_EQ(told, "second ");
}

TEST_F(Dialogs, ShareOneDarkness)
{
    constexpr float full = .68f; // of its picture, on the whole
    const auto dark = [] {
        float light = 1;
        for (const Darkness* d : allInScene<Darkness>())
            if (d->running()) light *= 1 - full * d->seen();
        return 1 - light;
    };
    for (const char* button : {"btnok", "btncancle"}) { // one closes at once, the other shrinks before the next one comes
        const Callback<> next = [this] { ask(DialogType::Choose, {}, {}); };
        ask(DialogType::Choose, next, next);
        driver.wait(.5);
        EXPECT_NEAR(dark(), full, .01);
        driver.tap(button);
        for (int frame = 0; frame < 60; ++frame) {
            driver.wait(1. / 60);
            EXPECT_GT(dark(), .7f * full) << button << " " << frame;
            EXPECT_LT(dark(), full + .02f) << button << " " << frame;
        }
        ask(DialogType::Choose, {}, {}); // above the other
        driver.wait(.5);
        EXPECT_NEAR(dark(), full, .01);
        for (int i = 0; i < 2; ++i) {
            driver.tap("btnok");
            driver.wait(.5);
            EXPECT_NEAR(dark(), i == 0 ? full : 0, .01);
        }
    }
}

TEST_F(Dialogs, TheUpperOneLeavesTheActionsOfTheLower)
{
    for (const bool atOnce : {true, false}) {
        ask(DialogType::Choose, [this] { told += "lower "; }, {});
        if (!atOnce) driver.wait(.5);
        ask(DialogType::Choose, [this] { told += "upper "; }, {});
        driver.wait(.5);
        driver.tap("btncancle");
        driver.wait(.5);
        driver.tap("btnok");
        driver.wait(.5);
        EXPECT_EQ(std::exchange(told, {}), "lower ");
    }
    PlayerData::Medal = 50;
    offer(20);
    offer(10);
    driver.tap("btn_cancel");
    driver.wait(.5);
    driver.tap("btn_buy");
    EXPECT_EQ(told + std::to_string(PlayerData::Medal()), "cancelled bought 30");
}

TEST_F(Dialogs, ThePurseIsChargedOnce)
{
    PlayerData::Medal = 50;
    offer(20);
    driver.tap("btn_buy");
    driver.tap(Vec2{92, -82});
    driver.wait(.5);
    EXPECT_EQ(told + std::to_string(PlayerData::Medal()), "bought 30");
    EXPECT_FALSE(saved().empty());

    told.clear();
    offer(30);
    driver.tap("btn_buy"); // exactly enough
    EXPECT_EQ(told + std::to_string(PlayerData::Medal()), "bought 0");

    told.clear();
    offer(1);
    driver.tap("btn_buy");
    driver.wait(.5);
    EXPECT_EQ(told, "cancelled ");
    EXPECT_FALSE(driver.find("BuyDialog"));

    told.clear();
    offer(1);
    allInScene<BuyDialog>().front()->m_isNeeded = [] { return false; };
    driver.tap("btn_cancel");
    driver.wait(.5);
    EXPECT_EQ(told, "") << "no film for a regiment that has recovered meanwhile";

    told.clear();
    offer(1, TYPE_MONEY, commonPopConfirmType::buySomething);
    driver.tap("btn_cancel");
    driver.wait(.5);
    EXPECT_EQ(told, "");

    offer(0);
    EXPECT_FALSE(driver.find("BuyDialog")) << "there is nothing to pay";
}

TEST_F(Dialogs, RewardsRefreshTheCountersHoweverSoonTheyAreClosed)
{
    Node& counter = Node::make("counter");
    int refreshed = 0, closed = 0;
    BroadcastCenter::addListener(ConstantData::REFRESH_REFRESH_MONEY,
                                 BroadcastListener(counter.add<Group>(), [&](const std::string&, DataBundle*) { ++refreshed; }));
    const auto show = [&] {
        ui_itemGet::showRewards({{TYPE_MONEY, "", 500}, {TYPE_MONEY, "", 20}, {TYPE_TROOP, "101|102-103|5"}, {TYPE_MEDAL, "", 7}},
                                uiParam().setValue("closeEvent", [&] { ++closed; }));
        driver.wait(.5);
    };
    show();
    EXPECT_EQ(driver.text("item0/txt_name"), "500 coins");
    EXPECT_EQ(driver.text("item2/txt_name"), Global::getItemName(TYPE_TROOP, "101"));
    EXPECT_EQ(refreshed, 0);
    driver.wait(2);
    EXPECT_EQ(refreshed, 2) << "once for each flight";
    driver.tap("btn_close");
    driver.wait(1);
    EXPECT_EQ(closed, 1);

    refreshed = 0;
    show();
    driver.tap("btn_close");
    driver.wait(.7);
    EXPECT_EQ(refreshed, 2);
    EXPECT_EQ(closed, 2);
}
