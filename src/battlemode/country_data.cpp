#include "battlemode/country_data.h"

std::shared_ptr<CityData> CountryData::getCityByIndex(int index) const
{
    return index >= 0 && index < cityCount() ? mCities[std::size_t(index)] : nullptr;
}

std::shared_ptr<CityData> CountryData::getCityById(int cityId) const
{
    const auto found = std::ranges::find(mCities, cityId, [](const auto& city) { return city->mId; });
    return found == mCities.end() ? nullptr : *found;
}
