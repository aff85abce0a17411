#pragma once
// The war for Europe: its countries, whose turn it is, and the orders that can be given. It outlives scenes.
//
// Whoever plays gives orders and waits for them: `co_await game.handleAiLegion(legion, city)` comes back when march, fight and all that
// follows are over. Screens don't wait: they call what stands under "the player", which does nothing when it isn't the time for it, and
// hear through WarView what has changed. Nothing here needs a map.
#include "battlemode/battle_random_general_logic.h"
#include "battlemode/bm_common_define.h"
#include "battlemode/country_data.h"
#include "battlemode/legion_draft.h"
#include "battlemode/the_fallen.h"
#include "battlemode/war_opponents.h"
#include "battlemode/war_statistics.h"
#include "battlemode/war_view.h"
#include "data/campaign.h"

enum BattleMode_State : int {
    State_none = -1,
    State_init,
    State_selectScenario,
    State_selectCountry,
    State_gameStarted, // never
    State_playerControl,
    State_AIControl,
    State_handlerEvent,    // the player fights on a board
    State_playerDealRebel, // rebels rise in his cities
    State_scenarioEnd,
    State_max
};

// What the map shows over its cities.
enum class LegionShowState : int { Amy, Military, Busy, Population };

class GameController : public WarStatistics {
public:
    using LegionRef = std::shared_ptr<Legion>;
    using CityRef = std::shared_ptr<CityData>;
    using CountryRef = std::shared_ptr<CountryData>;
    using Countries = engine::OrderedMap<int, CountryRef>;

    [[nodiscard]] static GameController* instance() { return _instance.get(); } // none before battle mode was entered
    static void init();                                                         // once; later calls do nothing
    GameController();
    ~GameController();

    // ================================================================ who sees it
    // Any number of views, each for its part. They leave by themselves when they are destroyed.
    void show(WarView& view);
    [[nodiscard]] WarView& view();   // moments: silent while the player skips the computers' turn
    [[nodiscard]] WarView& screen(); // what stays

    // ================================================================ countries, cities, legions; none for what is not there
    [[nodiscard]] CountryRef getCountryData(int countryId) const;
    [[nodiscard]] CountryRef getPlayerCountryData() const { return getCountryData(mPlayerCountryId); }
    [[nodiscard]] int getPlayerCountryId() const { return mPlayerCountryId; }
    [[nodiscard]] const Countries& getAllCountryData() const { return mCountriesData; }
    [[nodiscard]] std::vector<CountryRef> GetAllCountories() const;
    [[nodiscard]] CityRef getCityDataByCityId(int cityId) const;
    [[nodiscard]] std::vector<CityRef> getAllCitys() const;
    [[nodiscard]] std::vector<LegionRef> getLegionByCityId(int cityId) const;
    [[nodiscard]] std::vector<LegionRef> getLegionsByCountryId(int countryId) const;
    [[nodiscard]] bool isPlayers(const CityData& city) const { return city.mCountryId == mPlayerCountryId; }
    [[nodiscard]] bool isSpared(const CityData& city) const;             // its country is not at war with the player's
    [[nodiscard]] bool isCountryRuin(int countryId) const;               // it holds no city
    [[nodiscard]] const engine::OrderedMap<int, bool>& aiCountryState(); // the computer's countries that were ever found without one
    [[nodiscard]] float getScenarioResourceBoost(int countryId) const;   // a factor of its income
    [[nodiscard]] const Scenario* scenario() const;                      // the chosen one
    void addCountry(CountryRef country) { mCountriesData[country->mCountryId] = std::move(country); }

    // ================================================================ before the war: picker and story
    void selectedScenario(int sid);
    void toSelectCountry(); // the scenario on the map: as it was left when there is a save, else as it begins
    void onCountrySelected(int countryId, engine::Vec2 offset = {}); // the player's; all stocks as they begin
    [[nodiscard]] bool hasSave() const;                              // of the chosen scenario
    void restartGame();                                              // the save goes; then as toSelectCountry()
    void clearAllData();                                             // the save and all that a war leaves behind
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
    void onLegionOrdered(LegionRef legion, int toCity); // the same order without taps
    [[nodiscard]] bool canUndoMove() const { return mMovedLegion != nullptr; }
    void handleEventMoveRetreat(); // the last move is undone
    void playerEndTurn();          // income and upkeep, then the computers' turn
    void RemoveLegion(const LegionRef& legion);

    // ---- where legions may go
    [[nodiscard]] static bool canLegionMoveTohere(const Legion& legion, const CityData& city); // has it acted, and is there room?
    [[nodiscard]] LegionRef legionThatCanGo(const CityData& from, const CityData& to) const;   // the first one; none
    [[nodiscard]] std::vector<int> canMoveCitys(int cityId) const; // neighbours that one of its legions may enter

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
    void showReport(int countryId) { view().countryActs(countryId); }
    void addReport(const std::string& text) { view().report(text); }

    // ================================================================ the end
    [[nodiscard]] bool IsOccupyAllCitys() const; // the player holds them
    [[nodiscard]] bool IsLostAllCitys() const;
    bool showGameEnd(); // whether the war is over; then the views are told, and nothing goes on

    // ================================================================ generals for hire, and the fallen
    [[nodiscard]] std::vector<int>& getCanRecuitRandomGeneral() { return mRandomGeneralLogic.getCanRecuitRandomGeneral(); }
    [[nodiscard]] std::vector<int>& getHaveRandomGeneralList() { return mRandomGeneralLogic.getHaveRandomGeneralList(); }
    [[nodiscard]] std::vector<int> getCanRecruitList(int countryId) const { return mRandomGeneralLogic.getCanRecruitList(countryId); }
    void RecuitRandomGeneralList(int id) { mRandomGeneralLogic.RecuitRandomGeneralList(id), ++mGeneralRecuitedCount; }
    void RecycleRandomGeneralList(int id) { mRandomGeneralLogic.RecycleRandomGeneralList(id); }
    [[nodiscard]] const OneDeadGeneralData* GetDeadGeneral(int id) const { return mDeadGeneralLogic.getDeadGeneralById(id); }
    void RemoveDeadGeneral(int id) { mDeadGeneralLogic.removeDeadGeneralById(id); }
    [[nodiscard]] const OneDeadSpecialTroopData* getDeadSpecialTroopById(int id) const
    {
        return mDeadSpecialTroopLogic.getDeadSpecialTroopById(id);
    }
    void RemoveDeadSpecialTroop(int id) { mDeadSpecialTroopLogic.removeDeadSpecialTroopById(id); }
    void AddUsedSpecialtroop(int id) { mDeadSpecialTroopLogic.addUsedSpecialTroop(id); }
    [[nodiscard]] std::vector<int>& GetAllUsedSpecialTroop() { return mDeadSpecialTroopLogic.getAllUsedSpecialTroop(); }

    // ================================================================ money
    [[nodiscard]] bool isCanMaintainCurLegion() const; // the player's stocks last for the next turn's upkeep

    // ================================================================ map, camera and sound, for screens
    void foucsCity(int cityId, bool select);
    void changeLegionShowState();
    void changeBgAudio(); // by the number of the player's cities
    static void setFingerControll(bool on);
    static void changeCameraToMaxSize();
    static void changeCameraToSize(float size);
    static void setLockCameraScroll(bool lock);

    // ================================================================ for the steps of a turn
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
    Countries mCountriesData; // in the order of the saved game
    int mPlayerCountryId = -1, mCurSelectedScenario = -1;
    BattleMode_State mState = State_init; // setState() changes it
    void setState(BattleMode_State state);
    int mCurrentTurn = 0; // from 0
    int mStep = -1;       // 5: an order of the player is carried out

    int mCurSelectedCity = -1;        // none
    std::vector<int> CurSelectCities; // the player's cities beside it that have a legion
    std::vector<LegionRef> canMoveLegions;
    LegionRef mMovedLegion; // whose move can be undone

    LegionShowState mCurLegionShowState = LegionShowState::Amy;
    int mBMTeachStep = -1;                                               // of the guided first game: a BMTeachStep
    int mStartGuidStep = 0;                                              // a bit for each StartGuidEnum that was shown
    bool mIsWillBornRebelGameStart = false, mIsHadShowGameStart = false; // the first turn is still to begin; its opening was shown
    engine::OrderedMap<int, bool> mAiOccupiedCountry, mAiLostCountry;    // found without a city; and the player knows it
    int mCurOccupyCountry = -1;                                          // the one that he was told of last
    bool mHasFallToTell = false;                                         // he hasn't read of it yet
    std::vector<std::string> mNewsToTell;                                // wars and treaties that others made with him since his turn
    std::unique_ptr<LegionDraft> mDraft;                                 // the legion that the player is raising; none
    std::vector<int> mTempUseSpecialtroopList;                           // his own troops in it

    BattleRandomGeneralLogic mRandomGeneralLogic;
    DeadGeneralLogic mDeadGeneralLogic;
    DeadSpecialTroopLogic mDeadSpecialTroopLogic;
    std::unique_ptr<WarOpponents> mAiManage;
    bool mIsFighting = false; // a garrison may stand where the saved war has none

private:
    [[nodiscard]] engine::Component& host(); // runs the steps, through all scenes
    void forgetWar();
    void begin(BattleMode_State state);

    struct Parts;
    std::unique_ptr<Parts> parts_;
    engine::Handle<engine::Component> host_;
    engine::OwnSignal away_; // the player is not on the map: told when he is back
    bool waits_ = false;     // for the HUD
    static inline std::unique_ptr<GameController> _instance;
};
