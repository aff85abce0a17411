#pragma once
// The screen over the board of every battle (view 0): stocks and round above, the orders for what is chosen below, the end of the turn in
// the corner, and the panels that open over them. The board tells it what to show, through BattleScreen, and it hands on what the player
// presses; it knows no rules. The start-up of "GameScene" opens it, and it lets the battle begin.
#include "board/board_logic.h"
#include "board/screens/build_view.h"
#include "board/screens/commander_skill.h"
#include "board/screens/minimap_component.h"
#include "board/screens/mission_goals.h"
#include "board/screens/pause_panel.h"
#include "board/screens/round_banner.h"
#include "board/screens/unit_info.h"
#include "foundation/main_camera.h"
#include "ui/view.h"

class GameUI : public View<GameUI, View_Id::GameUI> {
public:
    void onStart() override;
    void initView(const uiParam& param) override;
    Handle<BoardLogic> mBoardLogic; // none when the screen is shown by itself
    [[nodiscard]] bool inMission() const { return !mBoardLogic || !mBoardLogic->mBattle.city; }

    // ================================================================ what the board tells
    [[nodiscard]] bool isTouchEnable() const { return !touchBlock_->shownSelf(); }
    void setTouchFuntion(bool enable);
    void flushMaterial(const std::array<int, 4>& mts); // by materials
    void flushMapIcon(int tpid);                       // the ground of the chosen tile: a pieces_type, -1 for open ground
    void flushMapName(const std::string& name);        // empty for open ground
    void flushMapData(float attack, float defence);    // its help in percent
    void flushUnControlNum();
    void showCmd(const std::vector<std::string>& cmds);
    [[nodiscard]] Node* getCmdObj(const std::string& cmd) const; // its button; none when it isn't offered
    void setBackBtnVisiable(bool enable) { backBtn_.node().setShown(enable); }
    void showActing(int country); // its flag on the button that skips its turn
    void setTurnBtnVisiable(bool enable) { exitTurnBtn_.node().setShown(enable); }
    void choose(Tile tile);                      // the ground's help is shown while there is something chosen
    Signal showTurnPanel(BattleView::Turn turn); // told when the player has closed it
    void updateTaskPanel()                       // the round's banner names the main goal, too
    {
        goals_->updateTaskPanel();
        mTrunPanel->setGoal(goals_->mainGoal());
    }
    [[nodiscard]] bool blackEdgeOpen() const { return m_blackEdgeOpen; }
    Steps moveBlackEdge(bool open); // until the bars above and below are there, or gone
    void showGameEndEft(bool isWin) { run(endBattle(isWin)); }
    void teachCommand(const std::string& tag, const std::string& tips); // a light on its button
    Steps handleGameTaregtTeach() { return goals_->teach(); }

    // ================================================================ what the player presses
    void keyCmd(Node& obj);
    void keyExitContral(); // ends his turn
    void keySkipAI();
    void putSkipAside(bool away); // it lies above all panels
    void holdTouches(bool held) { controls_->setTouches(!held); }
    [[nodiscard]] bool isPaused() const;     // by the player, or by a question that lies over the battle
    [[nodiscard]] bool hasPanelOpen() const; // over the board
    [[nodiscard]] bool watches() const;      // how an event goes on, or the enemy's turn
    void keyBack();
    void keySelectedUnControl(); // the next unit that can still act
    void keyExitTurnPanel();
    void leave();                                                 // a mission goes on later from its record, a fight for a city is lost
    [[nodiscard]] std::string lostByQuitting() const;             // what the player would have to fight again; empty for nothing
    static void leaveBoard(std::string scene, std::any bag = {}); // the board is gone then

    // Where n buttons of one width stand, side by side around the middle.
    [[nodiscard]] static std::vector<float> rowPlaces(int count, float width);

private:
    void join(BoardLogic& board);
    void bindButtons();
    void showInfo(const PiecesLogic& piece);
    void showProductView();
    void showGeneral(PiecesLogic& unit);
    void keyAddGeneral(PiecesLogic& unit);
    void takeGeneral(Unit unit, int generalId);
    void handOver();
    void makeRoom(bool away);
    [[nodiscard]] bool eventRuns() const { return mBoardLogic && mBoardLogic->CurrentGameState() == gameState_handleEvent; }
    [[nodiscard]] bool needsHint() const;
    void showEndTurnHint();
    void showRound();
    Steps turnPanelGoes();
    void closeTurnPanel();
    void showGains();
    static void cameraSelectShowHide(bool show);
    [[nodiscard]] MianCamera::Bars bars() const; // at present
    Steps endBattle(bool isWin);
    Steps settle(bool isWin);
    Steps RecoverMusicVolume(double sec);
    void showSettlement(bool isWin);
    void showFightSettlement(bool isWin, bool isRetreat);

    Handle<Node> teachobj;        // the arrow on the end of the turn
    Handle<GuidView> mTeachPanel; // the tutorial's light on one of the buttons
    int mSelectUnControlIndex = 0;
    bool eventRan_ = false;          // when the board last told
    bool skipWaits_ = false;         // for the pause panel to close
    std::optional<Vec3> lookedAt_;   // where the player left the camera when he ended his turn
    std::array<int, 4> tempAddNum{}; // gained at the start of this turn, by materials
    OwnSignal turnPanelClosed_;
    StepsId panelGoes_ = 0; // by itself
    Tween edgeMove_;
    bool m_blackEdgeOpen = false;

    Child<Node> touchBlock_{this, "Canvas/ClearTouchPanel"};
    Child<Node> mViewRoot{this, "Canvas/Panel"};
    Child<Group> controls_{this, "Canvas/Panel"};
    Child<Button> m_skipBtn{this, "Canvas/btnskip"};
    Child<Image> acting_{m_skipBtn, "img_country"};

    Child<Node> m_topBanner{this, "Canvas/topBanner"}, m_bottomBanner{this, "Canvas/bottomBanner"};

    Child<Node> top_{mViewRoot, "UI_TopPart"};
    struct Stock { // of one of the materials
        Stock(const ChildBase& top, const char* name) : node{top, name} {}
        Child<Node> node;
        Child<Text> number{node, "txt_Number"}, gain{node, "txt_addNum"};
    };
    std::array<Stock, 4> stocks_{Stock{top_, "UI_Gold"}, {top_, "UI_Wood"}, {top_, "UI_Iron"}, {top_, "UI_Point"}};
    Child<Text> m_round{top_, "UI_Round/txt_round"};
    Child<Button> stop_{top_, "btn_stop"};

    Child<Node> groundPlate_{mViewRoot, "UI_LiftTop/plate"};
    Child<Image> mapIcon_{mViewRoot, "UI_LiftTop/UI_map"};
    Child<Text> mapName_{mViewRoot, "UI_LiftTop/txt_map"};
    Child<Group> atk_{mViewRoot, "UI_LiftTop/UI_atk"}, def_{mViewRoot, "UI_LiftTop/UI_def"};
    Child<Text> atkNumber_{atk_, "txt_number"}, defNumber_{def_, "txt_number"};
    Child<Button> surplus_{mViewRoot, "UI_LiftTop/img_SurplusUnit"};
    Child<Text> surplusNumber_{surplus_, "txt_num"};

    Child<Node> mBottom{mViewRoot, "UI_UnderPart"};
    std::vector<Handle<Button>> mBottomBtns; // one for each of its children
    Child<Button> exitTurnBtn_{mViewRoot, "btn_next"}, backBtn_{mViewRoot, "btn_back"};

    Child<MissionGoals> goals_{this, "Canvas/Panel"};
    Child<CommanderSkill> commander_{this, "Canvas/Panel"};
    Child<RoundBanner> mTrunPanel{mViewRoot, "turnpanel"};
    Child<FightBanner> mBMTurnPanel{mViewRoot, "battleModeTurnPanel"};
    Child<BuildView> mBuildPanel{mViewRoot, "builePanel"};
    Child<PausePanel> mPausePanel{mViewRoot, "pausePanel"};
    Child<MinimapComponent> mMinimapPanel{mViewRoot, "minmapPanel"};
    Child<UnitInfo> mInfoPanel{mViewRoot, "infoturnpanel"};
    Child<BuildingInfo> mBuildingInfoPanel{mViewRoot, "buildinfopanel"};
};
