// A new player's way by touch alone: from the title through story, tutorial and battle to the reward, and back to the map.
#include "at_the_board.h"
#include "board/teach_manager.h"
#include "ui/bubble.h"

namespace {
class FirstMission : public AtTheBoard {
protected:
    static BoardLogic& board() { return *findInScene<BoardLogic>(); }
    void tap(int tile) { tapTile(board(), tile); }
    void tapThrough(const std::string& view) // what speaks, line by line
    {
        driver.waitFor(view);
        driver.wait(.5);
        while (shown(view)) driver.tap(Vec2()), driver.wait(.5);
    }
    void learn();
    void fight();
    void act(Unit unit, const Tile& goal);
    void waitOut(const std::function<bool()>& condition) // whoever speaks meanwhile
    {
        for (int i = 0; i < 300 && !board().isDecided() && !condition(); ++i) {
            if (shown("CinemaView(Clone)")) driver.tap(Vec2());
            driver.wait(.2);
        }
        ASSERT_TRUE(board().isDecided() || condition()) << driver.tree(&driver.get("GameUI(Clone)"));
    }
    void rest() // until the player may go on
    {
        waitOut([] { return board().screen().isTouchEnable(); });
    }
};

// Whatever the tutorial asks for.
void FirstMission::learn()
{
    driver.wait(1.5);
    driver.tap("UI_MissionGoal/cover");
    driver.wait(1.5);
    driver.tap("UI_SubGoalWindows/cover");
    int taps = 0;
    for (driver.wait(2); shown("ui_teachTextPanel(Clone)"); driver.wait(2)) {
        ASSERT_LT(++taps, 20);
        Tiles asked;
        std::ranges::copy_if(board().tiles(), std::back_inserter(asked), [](const Tile& t) { return TeachManager::canSelectedTile(*t); });
        if (asked.size() == 1) {
            const Vec3 eye = Camera::main()->node().position();
            driver.tap("btn_mission"); // neither of them takes away what he should tap
            driver.tap("minmapPanel");
            driver.wait(.7);
            EXPECT_FALSE(shown("UI_MissionGoal"));
            EXPECT_EQ(Camera::main()->node().position(), eye);
            tap(asked[0]->index());
        } else
            driver.tap(Vec2()); // the text waits for it
        rest();
    }
    EXPECT_GT(taps, 6);
}

// Strikes whom it can, else it goes nearer.
void FirstMission::act(Unit unit, const Tile& goal)
{
    const auto weakest = [&]() -> Tile {
        for (const Tile& t : unit->attackAbleTile)
            if (t->mObjPiece && t->mObjPiece->isShow()) return t;
        return {};
    };
    tap(unit->mBoardTileLogic->index());
    Tile to = weakest();
    for (const Tile& t : unit->moveAblePath)
        if (!to || (!weakest() && BoardLogic::getDistanceByTile(*t, *goal) < BoardLogic::getDistanceByTile(*to, *goal))) to = t;
    if (to) tap(to->index());
    if (to && unit.alive() && unit->State() == pieces_state::decisionMove) tap(to->index());
    rest();
    if (unit.alive() && unit->canStillAct()) board().mOrders.setCurSelectedTileStandby();
}

void FirstMission::fight()
{
    const Tile goal = board().mGoals.m_GameTask.at(0).m_objList.at(0)->mBoardTileLogic;
    for (int round = 1; !board().isDecided(); ++round) {
        ASSERT_LT(round, 14);
        for (const auto& [country, units] : PieceManager::mInstance->mPieces) // balance is no matter of this test
            for (const Unit& u : units)
                if (u->CountryCamp() != board().getPlayerCamp() && u->getCurHp() > 1) u->setHp(1);
        while (!board().isDecided() && !board().mOrders.mPlayerUnUsedPieces.empty()) act(board().mOrders.mPlayerUnUsedPieces.front(), goal);
        if (board().isDecided()) return;
        driver.tap("btn_next");
        waitOut([&] { return shown("turnpanel"); });
        if (board().isDecided()) return;
        driver.wait(.7);
        closeBanner();
    }
}
}

TEST_F(FirstMission, IsWonByTouchFromTheTitleToTheReward)
{
    for (const char* name : {ConstantData::REFRESH_BIGMAP, ConstantData::REFRESH_MEDAL_TIP}) BroadcastCenter::registerBroadcast(name);
    enter();
    driver.wait(3);
    driver.tap(Vec2());
    driver.wait(3);
    driver.tap("country0/level0");
    driver.wait(3);
    driver.tap("btn_start");
    for (int i = 0; i < 20 && activeScene() != "GameScene"; ++i) driver.tap(Vec2()), driver.wait(1);
    tapThrough("CinemaView(Clone)");
    driver.waitFor("turnpanel");
    driver.wait(.7);
    driver.tap("turnpanel/btn_close");
    driver.wait(.5);
    for (const char* early : {"btn_stop", "branchTask_cell(Clone)/btn_check"}) // before anybody can explain
        driver.tap(screenArea(driver.get(early)).centre());
    learn();
    fight();
    tapThrough("CinemaView(Clone)");
    driver.waitFor("ui_settlement(Clone)");
    driver.wait(9);
    driver.tap("ui_btn1");
    driver.wait(.5);
    EXPECT_EQ(PlayerData::getAllTroopCount(), 1);
    EXPECT_EQ(PlayerData::getOpenLevel(CampType::type_France), 1);
    driver.tap("ui_back");
    driver.waitFor("country0/level1", 20);
}
