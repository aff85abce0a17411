#include "data/game_config_data.h"
#include "foundation/text.h"
#include "screens/roster/ui_cancel_fight.h"
#include "screens/roster/ui_troopgeneral_detail.h"
#include "start/table.h"

namespace {
constexpr int napoleon = 1, gunners = 115;

class Offers : public AtTheTable {
protected:
    Offers() { enter(); }
    [[nodiscard]] int shownBelow(const std::string& path)
    {
        const auto children = driver.get(path).children();
        return int(std::ranges::count_if(children, &Node::shownSelf));
    }
};
}

TEST_F(Offers, ShowAGeneralAndATroopAtTheirBest)
{
    int closed = 0;
    const auto bag = [&](int type, const std::string& id) {
        return uiParam().setValue("rewardType", type).setValue("rewardId", id).setValue("closeEvent", Callback<>([&] { ++closed; }));
    };
    ui_troopgeneralDetail::showDialog(bag(TYPE_GENERAL, toText(napoleon)));
    driver.wait(1);
    const GeneralData& general = *GameConfigData::mGeneralDatas.at(napoleon);
    const int stars = general.getStarNum(1, general.m_maxjunxian - 1);
    EXPECT_EQ(driver.get("generalPanel").child(1)->the<Text>("txt_num").text(), fmt::format("+{}%", 6 * stars));
    const auto lit = driver.get("generalPanel").child(1)->at("starPanel").children();
    EXPECT_EQ(std::ranges::count_if(lit, &Node::shownSelf), stars);
    driver.tap("btn_close");
    driver.wait(1);
    EXPECT_EQ(closed, 1);

    auto* troop = ui_troopgeneralDetail::showDialog(bag(TYPE_TROOP, "115|-1-107|5")); // with what else it brings
    driver.wait(1);
    EXPECT_EQ(driver.text("txt_name"), GameConfigData::mPiecesConfig.at(gunners).mName);
    EXPECT_EQ(shownBelow("panel_troopskill"), 6); // one of its own, five to learn
    troop->closeOnTap();
    driver.wait(.1);
    driver.tap(Vec2{-400, -200});
    driver.wait(1);
    EXPECT_EQ(closed, 2);

    ui_troopgeneralDetail::showDialog(bag(TYPE_TROOP, "-1"));
    driver.wait(1);
    EXPECT_EQ(count("ui_troopgeneralDetail"), 0);
    EXPECT_EQ(closed, 2) << "nobody closed it";
}

TEST_F(Offers, AMissionIsGivenUpOnlyWhenThePlayerAgrees)
{
    PlayerData::addTroopSlot(CountryType::type_France);
    const int troop = PlayerData::addSpecialTroop(CountryType::type_France, "", gunners, 5)->m_idx;
    Global::m_curFightLevel = 4;
    Global::m_diffMode = game_DiffcultMode_normal;
    PlayerData::addUsedTroop(troop, int(CountryType::type_France));
    int agreed = 0;
    for (const char* answer : {"btn_cancel", "btn_confirm"}) {
        ui_cancelFight::showDialog(uiParam().setValue("troopId", troop).setValue("closeCallback", Callback<>([&] { ++agreed; })));
        driver.wait(1);
        EXPECT_EQ(driver.text("txt_mission"), "France Normal Level 5  " + Msg::getMsgByKey("key_cancelFight"));
        EXPECT_EQ(shownBelow("Canvas/Panel/bg/troopPanel"), 1);
        EXPECT_EQ(agreed, 0);
        driver.tap(answer);
        driver.wait(1);
        EXPECT_EQ(count("ui_cancelFight"), 0);
    }
    EXPECT_EQ(agreed, 1);
}
