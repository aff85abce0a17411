#pragma once
// The course of a war for Europe: whose turn it is, and the orders that can be given. It outlives scenes. The war itself is a value, and
// this is that value in motion: whoever is handed a War can be handed its controller. There may be several, each with a war and views of
// its own.
//
// Whoever plays gives orders and waits for them: `co_await game.handleAiLegion(legion, city)` comes back when march, fight and all that
// follows are over. Screens don't wait: they call what stands under "the player", which does nothing when it isn't the time for it, and
// hear through WarView what has changed. Nothing here needs a map.
#include "battlemode/bm_common_define.h"
#include "battlemode/legion_draft.h"
#include "battlemode/war.h"
#include "battlemode/war_opponents.h"
#include "battlemode/war_views.h"

// What the map shows over its cities.
enum class LegionShowState : int { Amy, Military, Busy, Population };

class GameController : public War {
public:
    GameController();
    ~GameController();
    void goOnWith(War war) { War::operator=(std::move(war)); } // in the place of this one, all at once

    // ================================================================ who sees it
    // Any number of views, each for its part. They leave by themselves when they are destroyed.
    void show(WarView& view);
    [[nodiscard]] WarView& view();   // moments: silent while the player skips the computers' turn
    [[nodiscard]] WarView& screen(); // what stays

    // ================================================================ before the war: picker and story
    void selectedScenario(int sid) { mCurSelectedScenario = sid; }
    void toSelectCountry(); // the scenario on the map: as it was left when there is a save, else as it begins
    void onCountrySelected(int countryId, engine::Vec2 offset = {}); // the player's; all stocks as they begin
    [[nodiscard]] bool hasSave() const;                              // of the chosen scenario
    [[nodiscard]] bool hasEnded();                                   // that save: its closing pages and the reward wait
    void restartGame();                                              // the save goes; then as toSelectCountry()
    void clearAllData();                                             // the save; the next war begins anew
    std::string mBrokenFile;                                         // where a save lies that could not be read; the player is told

    // Both only set up the war. It goes on when the HUD stands and calls onGameUILoadedAndAnimFinish(); who has no HUD calls it himself.
    void gameStart();
    bool resumeGame();                  // false: there is none, or none that can be read
    void onGameUILoadedAndAnimFinish(); // also after a fight on the board
    void leave();                       // back to the picker or the title: whatever is under way ends here
    void saveToFile();                  // after each change that a screen makes; nothing while the computers act, or a fight is under way

    // ================================================================ the player
    [[nodiscard]] bool canCommand() const { return mState == State_playerControl && mStep == -1; }
    void onCitySelected(int cityId);                    // a tap on the map: chooses a city, or sends the chosen one's legion there
    [[nodiscard]] bool beginsWar(int cityId) const;     // such a tap, when it sends a legion against a country that is no enemy yet
    void onRevertSelected();                            // nothing is chosen any more
    void letGo();                                       // the same, but his last move can still be undone
    void onLegionOrdered(LegionRef legion, int toCity); // the same order without taps
    [[nodiscard]] bool canUndoMove() const { return mMovedLegion != nullptr; }
    void handleEventMoveRetreat(); // the last move is undone
    void playerEndTurn();          // income and upkeep, then the computers' turn
    void RemoveLegion(const LegionRef& legion);

    // ---- legions that can still march in this turn
    [[nodiscard]] int getCanMoveLegionCount();
    [[nodiscard]] int getCanMoveLegionCountOnly() const { return int(canMoveLegions.size()); }
    void updateCanMoveLegion();
    void moveToNextCanMoveLegion(int index); // the camera goes there

    // ================================================================ the computers, and whoever else waits
    [[nodiscard]] Steps handleAiLegion(LegionRef legion, int toCity); // an order from its record to its last consequence
    void bornOneRebel(CityData& city);                                // rebels may rise there
    [[nodiscard]] Steps handleOneRebelLegion(int cityId);             // they attack, when there are any
    [[nodiscard]] bool isInAiControl() const { return mAiManage->IsInAiControl(); }
    [[nodiscard]] bool isSkipAiAnima() const { return mAiManage->IsSkipAnim(); }
    void setSkipAiAnima(bool skip);
    void showReport(int countryId) { screen().countryActs(countryId); } // whoever skips may still see a fight of his
    void addReport(const std::string& text) { view().report(text); }

    // ================================================================ the end
    bool showGameEnd(); // whether the war is over; then the views are told, and nothing goes on

    // ================================================================ map, camera and sound, for screens
    void foucsCity(int cityId, bool select);
    void changeLegionShowState();
    void changeBgAudio(); // by the number of the player's cities
    static void setFingerControll(bool on);
    static void changeCameraToMaxSize();
    static void changeCameraToSize(float size);
    static void setLockCameraScroll(bool lock);

    // ================================================================ for the steps of a turn
    [[nodiscard]] engine::Component& host(); // runs them, through all scenes
    // A deed that fails has never been done: the war is again what it was before it, and whoever leads goes on.
    [[nodiscard]] Steps carryOut(std::function<Steps()> deed);
    [[nodiscard]] Steps backOnMap();                         // at once where the map was never left
    void tellMoved(int fromCity, int toCity, bool conquest); // legions went there, or fought

    // ================================================================ a fight on the board
    // What WarView::fight() does where there is a window: through the loading screen to the board, until the player leaves the result.
    [[nodiscard]] Steps handleEventBattle(WarFight fight, std::shared_ptr<std::unique_ptr<WarFightOutcome>> answer);

    // ================================================================ broadcasts of its own
    static inline const std::string BROADCAST_LEGIONCREATE = "BROADCAST_LEGIONCREATE";
    static inline const std::string BROADCAST_YINCANG = "BROADCAST_YINCANG";  // nothing is chosen any more
    static inline const std::string LEGION_CHANGE = "BOARDCAST_LegionChange"; // the player has a legion more, or less

    // ================================================================ data
    void setState(BattleMode_State state);
    static constexpr int carriesOut = 5; // an order of the player's
    int mStep = -1;                      // that, or nothing

    int mCurSelectedCity = -1;        // none
    int mNextCity = -1;               // where "Next" has led, until the player chooses one
    std::vector<int> CurSelectCities; // the player's cities beside it that have a legion
    std::vector<LegionRef> canMoveLegions;
    LegionRef mMovedLegion; // whose move can be undone

    int mBMTeachStep = -1;                                               // of the guided first game: a BMTeachStep
    bool mIsWillBornRebelGameStart = false, mIsHadShowGameStart = false; // the first turn is still to begin; its opening was shown
    bool mHasFallToTell = false;                                         // a country has fallen, and the player hasn't read of it
    std::vector<int> mTempUseSpecialtroopList;                           // the player's own troops in the legion that he is raising,
    std::unique_ptr<LegionDraft> mDraft;                                 // which is this one; none
    std::unique_ptr<WarOpponents> mAiManage;
    bool mIsFighting = false; // a garrison may stand where the saved war has none

    // ---- what the player has chosen for the screens, from one war to the next
    LegionShowState mCurLegionShowState = LegionShowState::Amy;
    bool mCityRes = false;           // the map shows what cities yield
    bool mIsChoseAutoBattle = false; // his staff leads the next fight, too
    bool isShowFeedback = false;     // asked once, after the first war

private:
    void begin(BattleMode_State state);
    void goBackTo(const Bytes& war);
    Steps upTo(int turn, Steps turns); // the player's

    WarViews views_;
    struct Parts;
    std::unique_ptr<Parts> parts_;
    engine::Handle<engine::Component> host_;
    engine::OwnSignal away_; // the player is not on the map: told when he is back
    bool waits_ = false;     // for the HUD
};
