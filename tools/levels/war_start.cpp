#include "war_start.h"

#include "data/game_config_data.h"
#include "engine/scene/parse.h"

#include <set>

namespace {
class StartText {
public:
    explicit StartText(const XmlFile& file) : file_(file) {}

    std::shared_ptr<CountryData> country(pugi::xml_node text)
    {
        const auto country = std::make_shared<CountryData>(known(text, GameConfigData::mCountryConfig));
        country->mGold = file_.get<int>(text, "money"), country->mWood = file_.get<int>(text, "wood");
        country->mIron = file_.get<int>(text, "iron");
        for (const auto city : text.children("City")) country->addCity(this->city(city, country->mCountryId));
        return country;
    }

    // Roads lead both ways, and to every city of the war.
    void checkRoads() const
    {
        for (const auto& [id, place] : cities_)
            for (const int next : place.city->mSurroundingCities)
                if (!cities_.contains(next) || !cities_.at(next).city->isCityConnect(id))
                    file_.fail(place.text, fmt::format("no road leads back from city {}", next));
        if (cities_.size() != GameConfigData::mCityConfig.size()) file_.fail(file_.root(), "a city of city.xml is missing");
    }

    // New legions get numbers above theirs.
    void tellNextNumber() const
    {
        for (const auto& [id, place] : cities_)
            for (const auto& legion : place.city->mLegions) legion->mNextLegion = legions_;
    }

private:
    struct Place {
        std::shared_ptr<CityData> city;
        pugi::xml_node text;
    };

    std::shared_ptr<CityData> city(pugi::xml_node text, int country)
    {
        const auto city = std::make_shared<CityData>(known(text, GameConfigData::mCityConfig), country);
        if (!cities_.emplace(city->mId, Place{city, text}).second) file_.fail(text, "this city is there already");
        city->mMaxLegion = GameConfigData::mCityConfig.at(city->mId)->mMaxLegion;
        for (const int next : numbers(text, "neighbours")) city->addSurroundingCity(next);
        for (const auto legion : text.children("Legion"))
            if (!city->addFriendLegion(this->legion(legion, *city))) file_.fail(legion, "the city has no room for it");
        return city;
    }

    std::shared_ptr<Legion> legion(pugi::xml_node text, const CityData& city)
    {
        const auto legion = std::make_shared<Legion>(legions_++, city.mCountryId, city.mId);
        legion->mName = "0,0,0"; // each new war gives others
        legion->mLevel = file_.get<int>(text, "level");
        const auto generals = numbers(text, "generals");
        if (generals.size() != 2) file_.fail(text, "generals: two of them, -1 for none");
        for (const int general : generals)
            if (general != -1 && (!GameConfigData::mGeneralDatas.contains(general) || !leading_.insert(general).second))
                file_.fail(text, fmt::format("general {} is unknown, or leads another legion", general));
        legion->addFirstGeneral(generals[0], 0), legion->addSecondGeneral(generals[1], 0);
        for (const int type : numbers(text, "troops")) {
            const PiecesConfig* unit = GameConfigData::mPiecesConfig.find(type);
            if (!unit) file_.fail(text, fmt::format("unit {} is unknown", type));
            const auto army = std::make_shared<Army>(type, 0, -1);
            army->mSortId = legion->getArmyCount();
            army->mCurHp = army->mHp = unit->mHp;
            legion->addArmy(army);
        }
        return legion;
    }

    template<class Table> int known(pugi::xml_node text, const Table& table) const
    {
        const int id = file_.get<int>(text, "id");
        if (!table.contains(id)) file_.fail(text, fmt::format("{} is unknown", id));
        return id;
    }
    [[nodiscard]] std::vector<int> numbers(pugi::xml_node text, const char* attribute) const
    {
        std::vector<int> all;
        for (const std::string& part : engine::split(file_.get<std::string>(text, attribute), ','))
            if (!engine::parse(part, all.emplace_back())) file_.fail(text, fmt::format("{}: \"{}\" is no number", attribute, part));
        return all;
    }

    const XmlFile& file_;
    std::map<int, Place> cities_;
    std::set<int> leading_;
    int legions_ = 0;
};
}

std::vector<std::shared_ptr<CountryData>> warStart(const XmlFile& text)
{
    StartText start(text);
    std::vector<std::shared_ptr<CountryData>> countries;
    for (const auto country : text.root("Start").children("Country")) countries.push_back(start.country(country));
    start.checkRoads();
    start.tellNextNumber();
    return countries;
}

Bytes warStartFile(const std::vector<std::shared_ptr<CountryData>>& countries)
{
    ByteWriter out;
    RecordWriter{out}(countries);
    return out.take();
}
