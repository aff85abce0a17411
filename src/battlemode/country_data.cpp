#include "battlemode/country_data.h"

#include "foundation/file_utils.h"

void CountryData::saveToStream(engine::ByteWriter& bw) const
{
    engine::ByteWriter out;
    out(mCountryId), out(mGold), out(mIron), out(mWood);
    saveRecords(out, mCities);
    FileUtils::WriteDataToWriter(bw, out);
}

void CountryData::loadFromStream(engine::ByteReader& br)
{
    br(mCountryId), br(mGold), br(mIron), br(mWood);
    loadRecords(br, mCities);
}

std::shared_ptr<CityData> CountryData::getCityByIndex(int index) const
{
    return index >= 0 && index < cityCount() ? mCities[std::size_t(index)] : nullptr;
}

std::shared_ptr<CityData> CountryData::getCityById(int cityId) const
{
    const auto found = std::ranges::find(mCities, cityId, [](const auto& city) { return city->mId; });
    return found == mCities.end() ? nullptr : *found;
}
