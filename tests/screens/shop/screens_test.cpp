#include "customer.h"
#include "data/game_config_data.h"
#include "screens/roster/hiring.h"
#include "screens/shop/goods_card.h"
#include "screens/shop/ui_first_charge.h"
#include "screens/shop/ui_gift_dialog.h"
#include "screens/shop/ui_little_shop.h"
#include "screens/shop/ui_shop.h"
#include "ui/payment.h"

namespace {
class ShopScreens : public Customer {
protected:
    [[nodiscard]] std::vector<PackCard*> packs() { return driver.get("itemPanel/Content").allBelow<PackCard>(); }
    void buyHeap() // the smallest one on the screen in front
    {
        driver.wait(.6);
        const Node& shop = UIManager::instance->top()->node();
        driver.tap(shop.allBelow<HeapCard>().front()->buy.node().position().xy());
        driver.wait(.6);
    }
    [[nodiscard]] bool told(const char* key) // and not on a card, of which it would seem to speak
    {
        for (Node* note : topNodes())
            if (const Text* text = note->name() == "toast" ? note->getBelow<Text>() : nullptr)
                if (text->text() == Msg::getMsgByKey(key))
                    return std::ranges::none_of(allInScene<GoodsCard>(), [at = toScreen(text->node(), {})](const GoodsCard* card) {
                        return isInside(card->node(), at);
                    });
        return false;
    }
};
}

TEST_F(ShopScreens, ThePageFollowsAPurchaseAndLeadsBack)
{
    UIManager::loadView(int(View_Id::ui_BigMap));
    driver.wait(3);
    tap("btn_6");
    driver.wait(1);
    tap("bg1/Content/btn2");
    ASSERT_GT(packs().size(), 2u);
    tap("itemPanel/Content/giftItem(Clone)/img_icon");
    EXPECT_EQ(count("ui_giftDialog"), 1);
    tap("ui_giftDialog(Clone)/Canvas/Panel/bg/btn_buy");
    tap("btn_sign");
    EXPECT_EQ(count("ui_giftDialog"), 0);
    EXPECT_FALSE(told("key_buySuccess")) << "it would cover what he got";
    tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close");
    EXPECT_TRUE(told("key_buySuccess"));
    EXPECT_FALSE(packs().back()->buy->interactable()) << "it is the last one now";
    EXPECT_TRUE(packs().back()->node().at("img_soldout").shown());
    EXPECT_TRUE(packs().front()->buy->interactable());
    tap("btn_return");
    EXPECT_EQ(count("ui_BigMap"), 1);
}

TEST_F(ShopScreens, InAWarWhatOpensAboveItLiesInFront)
{
    Global::mCurGameMode = GameMode::Battle;
    ui_shop::showDialog(uiParam().setValue("pageIdx", 3));
    tap("panel_money/btn_add");
    EXPECT_TRUE(driver.find("itemPanel/Content/shopItem(Clone)")) << "coins";
    tap("bg1/Content/btn1");
    tap("itemPanel/Content/giftItem(Clone)/img_icon");
    tap("btn_num1");
    tap("ui_troopgeneralDetail(Clone)/Canvas/Panel/bg/btn_close");
    tap("ui_giftDialog(Clone)/Canvas/Panel/bg/btn_buy");
    tap("btn_sign");
    driver.wait(3);
    tap("ui_getGeneral(Clone)/Canvas/Panel/bg/btn_close");
    tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close");
    EXPECT_EQ(heard.size(), 1u);
    Global::mCurGameMode = GameMode::Mission;
}

TEST_F(ShopScreens, CoinsArePaidInMedals)
{
    const ShopData& coins = product(4);
    ui_shop::showDialog(uiParam().setValue("pageIdx", 4));
    const int before = P::Money;
    for (const int missing : {2, 0}) {
        P::Medal = coins.Price - missing;
        buyHeap();
        EXPECT_EQ(P::Medal, missing ? coins.Price - missing : 0);
        EXPECT_EQ(P::Money - before, missing ? 0 : coins.m_rewardNums[0]);
        EXPECT_EQ(told("key_trs_moreMedal"), missing > 0);
        driver.wait(4);
    }
    EXPECT_EQ(P::mBuyGoldCount, 1);
    startAgain();
    EXPECT_EQ(std::pair(P::Money - before, P::mBuyGoldCount), std::pair(coins.m_rewardNums[0], 1));
    EXPECT_TRUE(isKept());
}

TEST_F(ShopScreens, TheSmallShopHasWhatIsMissing)
{
    P::Medal = 5;
    EXPECT_FALSE(pay(TYPE_MONEY, 1000000));
    buyHeap(); // costs medals, of which there are too few
    EXPECT_EQ(count("ui_LittleShop"), 2);
    EXPECT_EQ(P::Medal, 5);
    EXPECT_FALSE(pay(TYPE_MEDAL, 1000, Lack::soldInBattle));
    buyHeap();
    tap("btn_win"); // he doesn't sign
    buyHeap();
    tap("btn_sign");
    EXPECT_EQ(heard, std::vector{10});
    EXPECT_EQ(P::Medal, 5 + product(10).m_rewardNums[0]);
    EXPECT_EQ(std::pair(count("ui_LittleShop"), count("ui_itemGet")), std::pair(0, 0));
    EXPECT_FALSE(pay(TYPE_MEDAL, 1000, Lack::told));
    EXPECT_EQ(count("ui_LittleShop"), 0);

    driver.wait(4);
    Global::mCurGameMode = GameMode::Battle;
    P::Medal = 1000;
    EXPECT_FALSE(pay(TYPE_MONEY, 1000000));
    buyHeap();
    EXPECT_EQ(count("ui_LittleShop"), 0);
    tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close");
    EXPECT_TRUE(told("key_buySuccess")) << "at war, too";
    Global::mCurGameMode = GameMode::Mission;
}

TEST_F(ShopScreens, TheSecondTapOfADoubleTapPaysNothing)
{
    P::Medal = P::Money = 100;
    EXPECT_TRUE(pay(TYPE_MEDAL, 10));
    EXPECT_FALSE(pay(TYPE_MONEY, 10)) << "the button may ask for something else by now";
    driver.wait(.5);
    EXPECT_TRUE(pay(TYPE_MONEY, 10));
    driver.wait(.5);
}

TEST_F(ShopScreens, APackShowsWhatBelongsToIt)
{
    ui_giftDialog::showDialog();
    driver.wait(.2);
    EXPECT_EQ(count("ui_giftDialog"), 0) << "there is no product";

    constexpr int davout = 3, gneisenau = 13;
    int closed = 0;
    const auto open = [&](int id) {
        ui_giftDialog::showDialog(uiParam().setValue("shopIdx", id).setValue("closeEvent", [&] { ++closed; }));
        driver.wait(.6);
    };
    open(47); // two generals
    EXPECT_TRUE(driver.get("bg/btn_num2").shown());
    tap("bg/btn_close");
    EXPECT_EQ(std::pair(count("ui_giftDialog"), closed), std::pair(0, 1));
    open(78);
    EXPECT_EQ(driver.text("said/txt_won"), comesFree(gneisenau)) << "before anybody pays medals for him";
    tap("bg/btn_close");
    P::addGeneral(davout);
    open(47);
    EXPECT_EQ(driver.text("said/txt_won"), Msg::getMsgByKey("key_comesAsMedals", GameConfigData::mGeneralDatas.at(davout)->Price));
    tap("bg/btn_close");
    P::m_boughtTroopItem |= std::int64_t(1) << 22; // the horse grenadiers
    open(22);
    EXPECT_EQ(driver.text("said/txt_won"), Msg::getMsgByKey("key_comesAsMedals", 260));
    tap("bg/btn_close");

    P::setCurSpecilOfferGift(106);
    open(106);
    EXPECT_EQ(driver.text("img_time/Text"), "12h:00m:00s");
    DateTime::setNow(P::getSpecialOfferGiftEndTime().plusSeconds(-1));
    driver.wait(2);
    EXPECT_EQ(count("ui_giftDialog"), 0) << "the offer is over";

    const int coins = P::Money;
    open(62);
    tap("eggBtn");
    EXPECT_EQ(P::Money, coins + 2000);
    EXPECT_TRUE(isKept());
    tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close");
    tap("bg/btn_close");
    open(62);
    EXPECT_FALSE(driver.get("bg").at("eggBtn").shown());
    tap("bg/btn_buy");
    tap("btn_sign");
    tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close");
    open(62);
    EXPECT_FALSE(driver.get("bg/btn_buy").the<Button>().interactable()) << "it is sold once";
}

TEST_F(ShopScreens, ThePaymasterThanksOnce)
{
    constexpr int murat = 2;
    int told = 0;
    const uiParam bag = uiParam().setValue("closeEvent", [&] { ++told; });
    ui_firstCharge::showDialog(bag);
    driver.wait(.6);
    EXPECT_FALSE(driver.find("btn_get"));
    P::addGeneral(murat); // he has him already
    tap("btn_buy");
    PurchaseHelper::pauchesSuccess("35,1,cadet");
    driver.wait(.6);
    tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close");
    tap("ui_shop(Clone)/Canvas/Panel/ui_topComponent/btn_return");
    EXPECT_FALSE(driver.find("ui_firstCharge(Clone)/Canvas/Panel/bg/btn_buy"));
    const int medals = P::Medal;
    tap("btn_get");
    EXPECT_EQ(P::Medal - medals, 100 + GameConfigData::mGeneralDatas.at(murat)->Price);
    EXPECT_EQ(P::getAllTroopCount(), 1);
    EXPECT_EQ(std::pair(P::mFirstChargeState, told), std::pair(gotReward, 1));
    EXPECT_TRUE(isKept());
    ui_firstCharge::showDialog(bag);
    driver.wait(.6);
    EXPECT_FALSE(driver.find("ui_firstCharge(Clone)/Canvas/Panel/bg/btn_get"));
}

TEST_F(ShopScreens, TheLobbysBarTellsWhatIsReady)
{
    Settings::setInt("HasVelmorn", 1); // who comes next was looked at
    UIManager::loadView(int(View_Id::ui_BigMap));
    driver.wait(3);
    const auto dot = [this] { return driver.get("btn_ArrowBar").at("img_reddot").shown(); };
    EXPECT_GE(driver.get("window/bar").anchoredPosition().x, driver.get("window/bar").size().x) << "it is closed";
    EXPECT_FALSE(dot());
    PurchaseHelper::pauchesSuccess("35,1,cadet");
    tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close");
    EXPECT_TRUE(dot());
    tap("btn_ArrowBar");
    tap("btn_firstCharge");
    tap("btn_get");
    driver.wait(3);
    tap("ui_getGeneral(Clone)/Canvas/Panel/bg/btn_close");
    tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close");
    EXPECT_TRUE(dot()) << "supplies are new";
    tap("btn_warsupplies");
    tap("ui_giftDialog(Clone)/Canvas/Panel/bg/btn_close");
    EXPECT_FALSE(dot());
}
