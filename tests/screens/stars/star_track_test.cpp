#include "data/game_config_data.h"
#include "screens/roster/hiring.h"
#include "screens/shop/customer.h"
#include "screens/stars/ui_star_award.h"

namespace {
using Stars = Customer;
}

TEST_F(Stars, HonoursAreSoldForLessAsWell)
{
    P::setCurSpecilOfferGift(102);
    PurchaseHelper::pauchesSuccess("102,1,honours_coalition_offer");
    EXPECT_TRUE(StarTrack{CampType::type_Other}.hasHonours());
    EXPECT_FALSE(StarTrack{CampType::type_France}.hasHonours());
}

TEST_F(Stars, AGiftIsCollectedOnceAndTheOthersAreShown)
{
    auto& stars = *P::getStarNum(CampType::type_France);
    stars[0] = stars[1] = {7, 7, 7};
    int closed = 0;
    ui_starAward::showDialog(uiParam().setValue("closeEvent", [&] { ++closed; }));
    driver.wait(1);
    const auto gift = [&](int tier, bool top) {
        const auto tiers = UIManager::instance->top()->node().allBelow<StarTier>();
        driver.tap((top ? tiers[std::size_t(tier)]->top : tiers[std::size_t(tier)]->bottom)->button.node().position().xy());
        driver.wait(1.5);
    };
    const int medals = P::Medal;
    gift(0, true);
    tap("ui_itemGet(Clone)/Canvas/Panel/bg/btn_close");
    gift(0, true);
    EXPECT_EQ(std::pair(P::Medal - medals, count("ui_itemGet")), std::pair(30, 0));
    gift(1, false); // cuirassiers, for the honours
    EXPECT_EQ(count("ui_troopgeneralDetail"), 1);
    tap("ui_troopgeneralDetail(Clone)/Canvas/Panel/bg/btn_close");
    tap("ui_starAward(Clone)/Canvas/Panel/bg/btn_close");
    EXPECT_EQ(closed, 1);
}

TEST_F(Stars, InAWarAGeneralLeadsToHisOwnCampaignsTrack)
{
    Global::mCurGameMode = GameMode::Battle;
    for (const auto& [general, side] : {std::pair(21, CampType::type_Other), {1, CampType::type_France}}) { // Wellington, Napoleon
        auto& row = *GameConfigData::mGeneralDatas.at(general);
        const int pack = std::exchange(row.m_giftIdx, shopItem_44);
        openPackOf(general, {});
        row.m_giftIdx = pack;
        driver.wait(.6);
        ASSERT_EQ(count("ui_starAward"), 1);
        EXPECT_EQ(driver.text("ui_starAward(Clone)/Canvas/Panel/bg/rows/img_left/Text"), Products::find(StarTrack{side}.product())->m_name);
        tap("ui_starAward(Clone)/Canvas/Panel/bg/btn_close");
    }
    Global::mCurGameMode = GameMode::Mission;
}
