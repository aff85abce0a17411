#pragma once
// A war for Europe as a value: all that its saved game holds, what its countries remember, and its dice. Rules are handed the war that they
// work on, or the part of it that they need. Another war can be made beside it, and moved into its place once it is whole.
#include "battlemode/battle_random_general_logic.h"
#include "battlemode/build_manager.h"
#include "battlemode/city_value_manager.h"
#include "battlemode/country_data.h"
#include "battlemode/diplomacy_manage.h"
#include "battlemode/tech_reform_manager.h"
#include "battlemode/the_fallen.h"
#include "battlemode/war_statistics.h"
#include "data/campaign.h"
#include "engine/scene/random.h"
#include "foundation/global.h"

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

struct War : WarStatistics {
    using LegionRef = std::shared_ptr<Legion>;
    using CityRef = std::shared_ptr<CityData>;
    using CountryRef = std::shared_ptr<CountryData>;
    using Countries = engine::OrderedMap<int, CountryRef>;

    explicit War(int scenario = -1, const engine::Random& dice = engine::Random(std::random_device{}()));
    War(War&& other);
    War& operator=(War&& other) = default; // its parts stay with this war, and take over what the other's hold
    [[nodiscard]] War another() const { return War(mCurSelectedScenario, random); } // an empty one of the same scenario, with the same dice

    // ================================================================ countries, cities, legions; none for what is not there
    [[nodiscard]] const Scenario* scenario() const; // the chosen one
    [[nodiscard]] const Global::CityTable& cityConfigs() const { return Global::citiesOf(mCurSelectedScenario); }
    [[nodiscard]] const CityConfig& cityConfig(int cityId) const { return *cityConfigs().at(cityId); }
    [[nodiscard]] CountryRef getCountryData(int countryId) const;
    [[nodiscard]] CountryRef getPlayerCountryData() const { return getCountryData(mPlayerCountryId); }
    [[nodiscard]] int getPlayerCountryId() const { return mPlayerCountryId; }
    [[nodiscard]] const Countries& getAllCountryData() const { return mCountriesData; }
    [[nodiscard]] std::vector<CountryRef> GetAllCountories() const;
    [[nodiscard]] CityRef getCityDataByCityId(int cityId) const;
    [[nodiscard]] std::vector<CityRef> getAllCitys() const;
    [[nodiscard]] std::vector<LegionRef> getLegionByCityId(int cityId) const;
    [[nodiscard]] std::vector<LegionRef> getLegionsByCountryId(int countryId) const;
    [[nodiscard]] bool canDefendCities(int general) const; // he neither leads a legion, whosoever it is, nor has fallen
    [[nodiscard]] bool isPlayers(const CityData& city) const { return city.mCountryId == mPlayerCountryId; }
    [[nodiscard]] bool isSpared(const CityData& city) const;           // its country is not at war with the player's
    [[nodiscard]] bool isCountryRuin(int countryId) const;             // it holds no city
    [[nodiscard]] std::vector<int> fallenCountries() const;            // the computer's that hold no city
    void knowFallen();                                                 // the player hears of the last one, and of none later
    [[nodiscard]] float getScenarioResourceBoost(int countryId) const; // a factor of its income
    [[nodiscard]] float rivalsBoost() const;                           // the same for all of the player's rivals
    void addCountry(CountryRef country) { mCountriesData[country->mCountryId] = std::move(country); }
    [[nodiscard]] LegionRef makeLegion(int countryId, int cityId); // a new one, with a name; it stands nowhere yet

    // ================================================================ where legions may go
    [[nodiscard]] bool canLegionMoveTohere(const Legion& legion, const CityData& city) const; // has it acted, and is there room?
    [[nodiscard]] LegionRef legionThatCanGo(const CityData& from, const CityData& to) const;  // the first one; none
    [[nodiscard]] std::vector<int> canMoveCitys(int cityId) const; // neighbours that one of its legions may enter

    // Where the city's legions go when it falls: the most experienced first, each into the next city of its country that has room. Who isn't
    // among them finds none, and is lost with the city.
    using WaysOut = std::vector<std::pair<LegionRef, CityRef>>;
    [[nodiscard]] WaysOut waysOut(const CityData& city) const;
    [[nodiscard]] Retreat retreatFrom(const CityData& city) const;

    void keepQuiet(); // until the next turn: no legion of the others marches, and nobody rises in the player's cities

    // ================================================================ its end, and money
    [[nodiscard]] bool IsOccupyAllCitys() const; // the player holds them
    [[nodiscard]] bool IsLostAllCitys() const { return isCountryRuin(mPlayerCountryId); }
    [[nodiscard]] bool isCanMaintainCurLegion() const; // the player's stocks last for the next turn's upkeep

    // ================================================================ the fallen
    [[nodiscard]] const OneDeadGeneralData* GetDeadGeneral(int id) const { return mDeadGeneralLogic.getDeadGeneralById(id); }
    void RemoveDeadGeneral(int id) { mDeadGeneralLogic.removeDeadGeneralById(id); }
    [[nodiscard]] const OneDeadSpecialTroopData* getDeadSpecialTroopById(int id) const
    {
        return mDeadSpecialTroopLogic.getDeadSpecialTroopById(id);
    }
    void RemoveDeadSpecialTroop(int id) { mDeadSpecialTroopLogic.removeDeadSpecialTroopById(id); }
    void AddUsedSpecialtroop(int id) { mDeadSpecialTroopLogic.addUsedSpecialTroop(id); }
    [[nodiscard]] std::vector<int>& GetAllUsedSpecialTroop() { return mDeadSpecialTroopLogic.getAllUsedSpecialTroop(); }

    // ================================================================ data
    engine::Random random;    // dice, risings, names and shuffles draw from it, and nothing that only looks
    Countries mCountriesData; // in the order of the saved game
    int mCurSelectedScenario = -1, mPlayerCountryId = -1;
    BattleMode_State mState = State_init;
    int mCurrentTurn = 0; // from 0
    int mNextLegion = 0;  // its number

    BuildManager buildings{*this};
    CityValueManager cityValues{*this};
    TechReformManager reforms;
    DiplomacyManage envoys{*this};
    BattleRandomGeneralLogic mRandomGeneralLogic{*this};
    DeadGeneralLogic mDeadGeneralLogic;
    DeadSpecialTroopLogic mDeadSpecialTroopLogic;

    engine::OrderedMap<int, CityRef> mAllCityDatas;    // by id, as the computers first saw them: their memory
    int mStartGuidStep = 0;                            // a bit for each StartGuidEnum that was shown
    engine::OrderedMap<int, bool> mAiLostCountry;      // found without a city, and the player knows it
    int mCurOccupyCountry = -1;                        // the one that he was told of last
    std::vector<std::string> mNewsToTell;              // wars and treaties that others made with him since his turn
    engine::OrderedMap<int, int> StabilityValueChange; // by city: numbers that are still to float over it
    void AddStabilityValueChange(int cityId, int value) { StabilityValueChange[cityId] += value; }
};
