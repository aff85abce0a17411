#include "battlemode/game_controller.h"

void GameController::init()
{
    if (!_instance) _instance = std::make_unique<GameController>();
}

std::shared_ptr<CountryData> GameController::getCountryData(int countryId) const
{
    const auto* country = mCountriesData.find(countryId);
    return country ? *country : nullptr;
}

std::shared_ptr<CityData> GameController::getCityDataByCityId(int cityId) const
{
    for (const auto& [id, country] : mCountriesData)
        if (auto city = country->getCityById(cityId)) return city;
    return nullptr;
}

GameController::Fight GameController::getFight() const
{
    const auto order = mCurEventMainLegion ? mCurEventMainLegion->getLatestActionRecord() : nullptr;
    if (!order) return {};
    return {getCityDataByCityId(order->getParamByKey("from", -1)), getCityDataByCityId(order->getParamByKey("to", -1))};
}
