#pragma once
// The campaign on the strategic map. It outlives scenes: a battle finds here who fights for which city.
#include "battlemode/country_data.h"

class GameController {
public:
    [[nodiscard]] static GameController* instance() { return _instance.get(); } // none before battle mode was entered
    static void init();

    // ---- countries and cities; none for one that is not there
    void addCountry(std::shared_ptr<CountryData> country) { mCountriesData[country->mCountryId] = std::move(country); }
    [[nodiscard]] std::shared_ptr<CountryData> getCountryData(int countryId) const;
    [[nodiscard]] std::shared_ptr<CountryData> getPlayerCountryData() const { return getCountryData(mPlayerCountryId); }
    [[nodiscard]] std::shared_ptr<CityData> getCityDataByCityId(int cityId) const;

    // ---- the fight under way
    struct Fight {
        std::shared_ptr<CityData> from, to; // the same when rebels rise
    };
    [[nodiscard]] Fight getFight() const; // what the legion's latest order says
    void battleSuccess(); // the player has won it on the board
    void battleFailed(bool isRetreat);

    engine::OrderedMap<int, std::shared_ptr<CountryData>> mCountriesData;
    int mPlayerCountryId = -1, mCurrentTurn = 0;
    std::shared_ptr<Legion> mCurEventMainLegion; // who attacks
    bool mPlayerIsAttacker = false;

private:
    static inline std::unique_ptr<GameController> _instance;
};
