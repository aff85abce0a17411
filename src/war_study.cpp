#include "war_study.h"

#include "battlemode/screens/hud/ui_battle_mode_event_info.h"
#include "battlemode/screens/hud/ui_battle_mode_game_ui.h"
#include "battlemode/screens/hud/ui_battle_mode_turn_info.h"
#include "data/game_config_data.h"
#include "driver/script.h"
#include "engine/scene/template.h"
#include "foundation/text.h"
#include "gallery.h"

namespace {
constexpr int france = 0, russia = 3, austria = 4, ney = 5, mack = 44, ulm = 32, brussels = 45, strasbourg = 47, bastion = 1013;

std::string cityName(int city) { return GameConfigData::mCityConfig.at(city)->mName; }

void show(std::initializer_list<Node*> nodes, bool shown)
{
    for (Node* node : nodes) node->setShown(shown);
}

// ---------------------------------------------------------------- the map
void showReport(ui_battleModeGameUI& hud)
{
    const auto name = [](int country) { return GameConfigData::mCountryConfig.at(country).mName; };
    hud.reportFlag->setPicture(GameConfigData::mCountryConfig.at(russia).mFlagTexture + "_dip");
    hud.reportName->setText(name(russia));
    int number = 0;
    for (const std::string& text :
         {Msg::getMsgByKey("key_makeNewLegion", name(russia)), Msg::getMsgByKey("key_makeAlly", name(russia), name(austria)),
          Msg::getMsgByKey("key_makeAttack", name(russia), cityName(brussels))}) {
        Node& row = makeFrom("Prefabs/Item/reportItem", &*hud.mReportContent);
        row.setPosition(hud.startPos->position() - Vec3(0, float(72 * number++), 0));
        row.the<Text>("txt_des").setText(text);
    }
}

void change(ui_battleModeGameUI& hud, const std::string& how)
{
    if (how == "short") {
        hud.showStocks({8420, 1960, 90}, {315, 120, -135});
    } else if (how == "done") {
        hud.showCanMove(0);
    } else if (how == "city") {
        show({&*hud.mLeftBottom, &hud.legionBtn.node(), &hud.mReturnBtn.node()}, false);
        show({&hud.mBuildInfoBtn.node(), &hud.moveRetreat.node(), &hud.mBackBtn.node()}, true);
    } else if (how == "people") {
        hud.labels0.node().setShown(false);
        hud.labels3.node().setShown(true);
    } else if (how == "rebels") {
        show({&*hud.mLeftTopBtns, &hud.searchBtn.node()}, false);
        hud.mTipRebel->setShown(true);
        hud.tip->setText(Msg::getMsgByKey("key_RebellionTip"));
        hud.mExitTurn->setInteractable(false);
    } else if (how == "others") {
        show({&*hud.mLeftTopBtns, &*hud.mOptBtns, &*hud.mLeftBottom, &*hud.mRightBottomBtns}, false);
        show({&*hud.mReportPanel, &hud.mSkipAiBtn.node()}, true);
        showReport(hud);
    }
}

void map(Driver& driver, const std::string& how = {})
{
    prepareViews();
    makeFrom("study/map");
    ui_battleModeGameUI& hud = *ui_battleModeGameUI::showView();
    driver.wait(.1); // the bar fills itself at its start
    hud.showStocks({8420, 1960, 1115}, {315, 120, -40});
    hud.showCountry(france, 14, 9);
    hud.showTurn(7);
    hud.showCanMove(4);
    change(hud, how);
}

// ---------------------------------------------------------------- a fight
void fight(Driver& driver, const std::string& how)
{
    map(driver);
    const bool defends = how == "defend" || how == "giveup", staff = how == "staff";
    if (defends) { // Strasbourg lies in the middle
        Node& picture = Canvas::inOrder().front()->node().at("picture");
        picture.setScale(1.2f);
        picture.setAnchoredPosition({212, -30});
    }
    const ui_battleModeEventInfo::Side own{france, ney, 53, true}, enemy{austria, mack, 61, false};
    ui_battleModeEventInfo& view = *ui_battleModeEventInfo::showDialog();
    view.show(cityName(defends ? strasbourg : ulm), defends ? enemy : own, defends ? own : enemy);
    view.showDefences(18, GameConfigData::mPiecesConfig.at(bastion).mName);
    view.autoBattle->setOn(staff);
    view.showLeader(staff);
    if (how != "giveup") return;
    view.twiceTipMask->setShown(true);
    view.twiceTip->setAnchoredPosition({0, 0});
}
}

void addWarStudy()
{
    addCommand("war", [](Driver& driver, const std::string& rest, std::ostream&) {
        const std::string what = rest.substr(0, rest.find(' ')), how = what.size() < rest.size() ? rest.substr(what.size() + 1) : "";
        if (what == "fight") {
            fight(driver, how);
        } else {
            map(driver, how);
            if (what == "turn") ui_battleModeTurnInfo::showDialog()->show(how == "begin" ? 1 : 7);
        }
        driver.wait(1);
    });
}
