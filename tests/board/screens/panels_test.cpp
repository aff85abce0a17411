#include "at_the_board.h"
#include "board/screens/ui_settlement.h"
#include "units/general_manager.h"

namespace {
constexpr int town = 7000, grenadiers = 7005, lineInfantry = 7004; // of the player, in the second mission

int unitsOf(int country) { return int(PieceManager::mInstance->getPiecesByCountry(country).size()); }
}

// ---------------------------------------------------------------- production
TEST_F(AtTheBoard, AUnitIsPaidAndRaisedOnceHoweverOftenTheButtonIsTapped)
{
    BoardLogic& board = fight(1);
    closeBanner();
    driver.wait(2); // the round's gains come in
    for (const materials kind : {materials_qian, materials_oil, materials_steel}) board.addMaterial(kind, 5000);
    tapTile(board, town);
    driver.tap("\"Recruit\"");
    driver.wait(.7);
    EXPECT_EQ(driver.get("builePanel/bg/list").the<ScrollView>().content().childCount(), 4) << "with empty places";
    const int money = board.getMaterialNum(materials_qian), units = unitsOf(0);
    const Vec2 button = driver.pointOn("btn_recuit");
    driver.tap(button);
    driver.tap(button);
    driver.wait(1);
    EXPECT_FALSE(shown("builePanel"));
    EXPECT_EQ(unitsOf(0), units + 1);
    EXPECT_EQ(board.getMaterialNum(materials_qian), money - board.mOrders.mCurSelectedTile->mObjPiece->ConfigData().mCoastMoney);
}

// ---------------------------------------------------------------- who leads, and what there is to know
TEST_F(AtTheBoard, AGeneralLeadsOneUnitAndIsShownWithIt)
{
    for (const int id : {1, 2}) PlayerData::addGeneral(id);
    BoardLogic& board = fight(1);
    closeBanner();
    tapTile(board, grenadiers);
    const Unit unit = board.mOrders.mCurSelectedTile->mObjPiece;
    driver.tap("\"General\"");
    driver.wait(.7);
    driver.tap("generalSelectItem/icon");
    driver.wait(.3);
    driver.tap("Canvas/Panel/bg/btn_close"); // back to the list only
    driver.wait(.5);
    driver.tap("generalSelectItem/icon");
    driver.wait(.3);
    EXPECT_EQ(unit->GeneralIdx(), -1);
    driver.tap("btn_generalUp");
    driver.wait(1);
    const auto general = PlayerData::getGeneralById(unit->GeneralIdx());
    ASSERT_TRUE(general);

    unit->addExp(PiecesLogic::expByJunJieLevel(1) + 5 - unit->Exp(), true);
    unit->addHp(-.5f);
    driver.tap("\"Details\"");
    driver.wait(.7);
    EXPECT_EQ(driver.text("img_HP_bg/txt_HP_bar"), "5 / 20") << "the next rank comes with the last point";
    EXPECT_EQ(driver.text("panel_ability/hp/txt_HP_value"), fmt::format("{0} / {0}", int(unit->getMaxHp())))
        << "part of a point is a point";
    EXPECT_EQ(driver.text("panel_name/txt_generalName"), general->getGeneralName());
    driver.tap("infoturnpanel/bg/Box_base/btn_close");
    driver.wait(.5);

    driver.tap("btn_back");
    tapTile(board, lineInfantry);
    driver.tap("\"General\"");
    driver.wait(.7);
    EXPECT_TRUE(shown("\"" + Msg::getMsgByKey("key_inUsed") + "\"")) << "he leads one unit";
}

TEST_F(AtTheBoard, ALoanedGeneralIsToldAsHeLeads)
{
    constexpr int lannes = 4, level = 8;
    BoardLogic& board = fight(1);
    closeBanner();
    const Unit unit = board.getTileDataByIdx(grenadiers)->mObjPiece;
    unit->mPiecesData.m_GeneralId = lannes;
    unit->mPiecesData.m_GeneralLevl = level;
    tapTile(board, grenadiers);
    driver.tap("\"General\"");
    driver.wait(.7);
    EXPECT_EQ(driver.text("txt_level/Text"), toText(level + 1));
    EXPECT_TRUE(shown("\"Lv.6\"")) << "his skills grow no further";
}

TEST_F(AtTheBoard, TheTutorialOfArcoleCantBeLeftHalfway)
{
    const BoardLogic& board = fight(1, [](BoardLogic&) {
        PlayerData::getOpenMode(CampType::type_France)[1] = game_DiffcultMode_easy;
        PlayerData::mIsTeachAddGeneral = false;
    });
    closeBanner();
    driver.tap("ui_teachTextPanel(Clone)/Panel");
    driver.wait(1);
    tapTile(board, grenadiers);
    EXPECT_FALSE(board.mOrders.mCurSelectedTile) << "it is not their turn yet";
    tapTile(board, town);
    driver.wait(1.5);
    driver.tap("\"Recruit\"");
    driver.wait(1.5);
    EXPECT_FALSE(shown("builePanel/bg/btn_close"));
    driver.tap("\"Light Infantry\"");
    driver.tap("btn_recuit");
    driver.wait(1);
    EXPECT_EQ(board.getTileDataByIdx(town)->mObjPiece->PiecesIdx(), 102) << "as the player has chosen";
    tapTile(board, grenadiers);
    driver.wait(1.5);
    driver.tap("\"General\"");
    driver.wait(.3);
    EXPECT_FALSE(shown("ui_generalSelect(Clone)/Canvas/Panel/bg/btn_close")) << "before the light is there";
    driver.wait(1.5);
    driver.tap("generalSelectItem/icon");
    driver.wait(1.5);
    driver.tap("btn_generalUp");
    driver.wait(1.5);
    EXPECT_TRUE(PlayerData::mIsTeachAddGeneral && board.getTileDataByIdx(grenadiers)->mObjPiece->GeneralIdx() >= 0);
    driver.tap("ui_teachTextPanel(Clone)/Panel");
    driver.wait(.5);
    EXPECT_TRUE(shown("\"General\"")) << "the orders are back, and the new one with them";
}

TEST_F(AtTheBoard, TheCommandersSkillTakesItsHonourOnce)
{
    constexpr int jomini = 0; // his order lets all troops go farther
    PlayerData::addGeneral(jomini);
    Global::m_leaderIdx = jomini;
    BoardLogic& board = fight(1);
    closeBanner();
    const Unit chosen = board.mOrders.mPlayerUnUsedPieces.at(0);
    tapTile(board, chosen->getTileId());
    const auto reach = chosen->moveAblePath.size();
    driver.tap("btn_releaseskill");
    driver.wait(.6);
    driver.tap("btn_active");
    driver.wait(.3);
    EXPECT_EQ(GeneralManager::getState(), GeneralManager::CommandSkillState_ready) << "too little honour";
    board.addMaterial(materials_honor, 100);
    board.flushMaterial();
    const int cost = std::stoi(driver.text("btn_active/Text"));
    const Vec2 button = driver.pointOn("btn_active");
    driver.tap(button);
    driver.tap(button);
    driver.wait(.3);
    EXPECT_NE(GeneralManager::getState(), GeneralManager::CommandSkillState_ready);
    EXPECT_EQ(board.getMaterialNum(materials_honor), 100 - cost);
    EXPECT_GT(chosen->moveAblePath.size(), reach) << "who is chosen hears of it";
    driver.wait(5);
    EXPECT_TRUE(shown("txt_turninfo")) << "the card tells how long it lasts, until it is tapped";
    for (const char* way : {"panel_commanderskill", "panel_commanderskill/cross"}) {
        driver.tap(way);
        driver.wait(.5);
        EXPECT_FALSE(shown("panel_commanderskill")) << way;
        driver.tap("btn_releaseskill");
        driver.wait(.6);
    }
}

TEST_F(AtTheBoard, TheCommandersCardRestsInTheEnemysTurn)
{
    PlayerData::addGeneral(1);
    Global::m_leaderIdx = 1;
    BoardLogic& board = fight(1);
    closeBanner();
    board.addMaterial(materials_honor, 100);
    board.flushMaterial();
    driver.tap("btn_releaseskill");
    driver.wait(.6);
    const auto ground = [&] { return driver.get("btn_active").the<Image>().picture(); };
    EXPECT_EQ(ground(), "UI/theme/button_main");
    driver.tap("btn_next");
    driver.wait(.6);
    driver.tap("btnok");
    driver.wait(.6);
    EXPECT_EQ(ground(), "UI/theme/button_off");
    driver.tap("btnskip");
    driver.waitFor("turnpanel/btn_close");
    EXPECT_EQ(ground(), "UI/theme/button_main");
}

// ---------------------------------------------------------------- before the first turn
class AtTheDeployment : public AtTheBoard {
protected:
    BoardLogic& begin(int troops)
    {
        for (int i = 0; i < troops; ++i) {
            PlayerData::addTroopSlot(CountryType(GameConfigData::mPiecesConfig.at(104).m_country));
            PlayerData::addSpecialTroop(CountryType(GameConfigData::mPiecesConfig.at(104).m_country), "", 104 + i, 1);
            Global::m_troopIdxInGame[std::size_t(i)] = i;
        }
        BoardLogic& board = prepare(1);
        enter("GameScene");
        driver.waitFor("ui_deployTroop");
        driver.wait(.6);
        return board;
    }
    [[nodiscard]] Vec2 placeOf(const BoardLogic& board, int number) const
    {
        const Tile tile = board.getTileDataByIdx(board.mDeployment.mPlayerTilesInBattleMode.at(std::size_t(number)));
        return Screen::toCanvas(Camera::main()->toPixels(tile->node().position().xy()));
    }
    [[nodiscard]] int troopOn(const BoardLogic& board, int number) const
    {
        const Unit unit = board.getTileDataByIdx(board.mDeployment.mPlayerTilesInBattleMode.at(std::size_t(number)))->mObjPiece;
        return unit && !unit->isMapData() ? unit->TroopId() : -1;
    }
    void drag(Vec2 from, Vec2 to)
    {
        driver.drag(from, to);
        driver.wait(.2);
    }
    const Vec2 firstCard{-395, -205}, list{0, -230};
};

TEST_F(AtTheDeployment, TroopsArePlacedMovedExchangedAndTakenBack)
{
    BoardLogic& board = begin(2);
    const Vec2 left = placeOf(board, 0), right = placeOf(board, 1);
    drag(firstCard, left);
    EXPECT_EQ(troopOn(board, 0), 0);
    drag(left, right);
    EXPECT_EQ(troopOn(board, 0), -1);
    EXPECT_EQ(troopOn(board, 1), 0);
    EXPECT_FALSE(shown("ui_deployTroop/Canvas/Confirm"));
    drag(firstCard, left);
    drag(left, right);
    EXPECT_EQ(troopOn(board, 0), 0);
    EXPECT_EQ(troopOn(board, 1), 1);
    EXPECT_TRUE(shown("ui_deployTroop/Canvas/Confirm"));
    drag(right, list);
    EXPECT_EQ(troopOn(board, 1), -1);
    EXPECT_FALSE(board.troopTmpDic.contains(1));
    drag(firstCard, left); // who stood there stands in the list again
    EXPECT_EQ(troopOn(board, 0), 1);
    EXPECT_FALSE(board.troopTmpDic.contains(0));
}

TEST_F(AtTheDeployment, NobodyLandsWhereNobodyPointed)
{
    BoardLogic& board = begin(1);
    const Vec2 place = placeOf(board, 0), hat = place + Vec2{0, 38};
    for (const Vec2 at : {firstCard, hat}) // there are tiles behind both
        board.mDeployment.addDeployTile(board.tileAt(Camera::main()->toWorld(Screen::toPixels(at)))->index());
    driver.tap(firstCard);
    driver.wait(.5);
    drag(firstCard, place);
    EXPECT_EQ(troopOn(board, 0), 0) << "he still stood in the list";
    driver.tap(hat);
    EXPECT_EQ(troopOn(board, 0), 0);
    driver.wait(.5);
    drag(place, firstCard);
    EXPECT_EQ(troopOn(board, 0), -1);
    EXPECT_EQ(troopOn(board, 2), -1) << "he stands behind the list";
}

TEST_F(AtTheDeployment, NobodyIsPickedUpWhereTheListHasEnded)
{
    const BoardLogic& board = begin(7);
    const Vec2 wood{290, -160}, sixthCard{258, -205}; // half of it is seen
    drag(wood, placeOf(board, 0));
    EXPECT_EQ(troopOn(board, 0), -1);
    drag(sixthCard, placeOf(board, 0));
    EXPECT_EQ(troopOn(board, 0), 5);
}

TEST_F(AtTheDeployment, WhoFindsNoPlaceStaysBehind)
{
    BoardLogic& board = begin(3); // and there are two places
    driver.tap("\"Place all\"");
    driver.wait(.2);
    EXPECT_NE(troopOn(board, 0), -1);
    driver.tap("ui_deployTroop/Canvas/Confirm");
    driver.waitFor("turnpanel");
    EXPECT_EQ(board.troopTmpDic.size(), 2);
}

// ---------------------------------------------------------------- the settlement
TEST_F(AtTheBoard, StarsStayAboveTheResultWhenTheWindowChangesItsShape)
{
    fight(1);
    closeBanner();
    ui_settlement::showDialog(uiParam().setValue("isWin", true));
    driver.wait(10);
    const auto height = [this] { return driver.get("bg/img_star2").anchoredPosition().y; };
    const float before = height();
    driver.resize(720, 960);
    driver.wait(.1);
    EXPECT_GT(height(), before);
    driver.resize(960, 540);
    driver.wait(.1);
    EXPECT_EQ(height(), before);
}

TEST_F(AtTheBoard, ARecruitWithoutAPlacePaysForOne)
{
    constexpr int place = 50;
    PlayerData::setOpenLevel(CampType::type_France, 3);
    fight(1);
    closeBanner();
    while (MissionResult::hasRoom()) PlayerData::addSpecialTroop(CountryType::type_France, "Line", 104, 1);
    const int troops = PlayerData::getAllTroopCount();
    ui_settlement::showDialog(uiParam().setValue("isWin", true));
    driver.wait(10);
    PlayerData::Medal = 5000;
    driver.tap("ui_btn1");
    driver.wait(.6);
    driver.tap("btnok");
    driver.wait(.6);
    ASSERT_EQ(PlayerData::getAllTroopCount(), troops + 1);
    EXPECT_EQ(PlayerData::getAllTroopSlotCount(), troops + 1);
    EXPECT_EQ(PlayerData::Medal,
              5000 - place - GameConfigData::mPiecesConfig.at(PlayerData::mTroopDatas.back()->m_piecesId).ConscriptionPrice);
    EXPECT_TRUE(isKept());
}
