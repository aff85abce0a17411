#pragma once
// A country of the strategic map: its cities and its stocks.
#include "battlemode/city_data.h"

class CountryData : public SavedRecord<CountryData> {
public:
    CountryData() = default;
    explicit CountryData(int countryId) : mCountryId(countryId) {}
    template<class S> void fields(S& s) { s(mCountryId, mGold, mIron, mWood, mCities); }

    void addCity(std::shared_ptr<CityData> city) { mCities.push_back(std::move(city)); }
    void removeCity(const std::shared_ptr<CityData>& city) { std::erase(mCities, city); }
    [[nodiscard]] const std::vector<std::shared_ptr<CityData>>& getCitys() const { return mCities; }
    [[nodiscard]] int cityCount() const { return int(mCities.size()); }
    [[nodiscard]] std::shared_ptr<CityData> getCityByIndex(int index) const; // none outside the list
    [[nodiscard]] std::shared_ptr<CityData> getCityById(int cityId) const;   // none that is not its own
    [[nodiscard]] bool isContainCity(int cityId) const { return getCityById(cityId) != nullptr; }

    // Money, wood and iron, a turn.
    [[nodiscard]] std::array<int, 3> getAddMaterial(const War& war) const;
    [[nodiscard]] std::array<int, 3> getCostMaterial(const War& war,
                                                     const Legion* more = nullptr) const; // what its legions eat, and one more

    std::vector<std::shared_ptr<CityData>> mCities;
    int mGold = 0, mIron = 0, mWood = 0;
    int mCountryId = -1;
};

// A city changed hands.
struct Evolve {
    int cityId = -1, startCountry = -1, endCountry = -1;
};
