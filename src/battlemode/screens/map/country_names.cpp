#include "battlemode/screens/map/country_names.h"

#include "battlemode/screens/map/big_map_controller.h"
#include "data/game_config_data.h"

#include <optional>

REGISTER_COMPONENT(CountryNames)

namespace {
struct NameRoom {
    std::vector<const PolygonCollider*> lands;
    std::vector<Vec2> taken; // by cities and armies
    [[nodiscard]] Vec2 middleOf(const PolygonCollider& land) const { return land.node().at("mask").position().xy(); }
    [[nodiscard]] bool inside(Vec2 p, Vec2 half) const
    {
        const auto holds = [this](Vec2 corner) {
            return std::ranges::any_of(lands, [&](const auto* land) { return land->holds(corner); });
        };
        return holds(p + half) && holds(p - half) && holds(p + half * Vec2{1, -1}) && holds(p - half * Vec2{1, -1});
    }
    // 0 where it is too narrow: most places are, and soon found to be.
    [[nodiscard]] float around(Vec2 p, Vec2 half) const
    {
        constexpr float least = .7f, most = 1.2f;
        float room = most * most;
        for (const Vec2 q : taken) {
            const float x = (p.x - q.x) / (half.x + .45f), y = (p.y - q.y) / (half.y + .4f);
            room = std::min(room, x * x + y * y);
            if (room <= least * least) return 0;
        }
        return std::sqrt(room);
    }
};

// Near the middle of the country, where the name covers nothing. None where it has no room.
std::optional<Vec2> placeFor(const NameRoom& room, Vec2 size)
{
    constexpr std::size_t everyFourthCorner = 4;
    const Vec2 half = size / 2;
    Vec2 middle;
    for (const auto* land : room.lands) middle += room.middleOf(*land) / float(room.lands.size());
    std::optional<Vec2> best;
    float most = 0;
    for (const auto* land : room.lands)
        for (std::size_t i = 0; i < land->points.size(); i += everyFourthCorner)
            for (const float t : {.3f, .6f, .9f}) { // between the land's middle and its border
                const Vec2 p = mix(room.middleOf(*land), land->node().position().xy() + land->points[i], t);
                const float free = room.around(p, half), worth = free + 1 / (1 + .15f * (p - middle).length());
                if (free > 0 && worth > most && room.inside(p, half)) most = worth, best = p;
            }
    return best;
}
}

WorldText& CountryNames::make(int country)
{
    auto& text = Node::make(fmt::format("name {}", country), &node()).add<WorldText>();
    std::string spaced;
    for (const char c : GameConfigData::mCountryConfig.at(country).mName) {
        const bool begins = (c & 0xc0) != 0x80; // a letter, which may take several bytes
        if (begins && !spaced.empty()) spaced += "\u200a";
        spaced += begins ? char(std::toupper(c)) : c;
    }
    text.setLayer("Background");
    text.setOrder(5); // on the ground
    text.setText(spaced);
    text.font = "title";
    text.bold = true;
    text.size = 21;
    text.setColor({.2f, .11f, .06f, 0});
    text.outline = CountryColors::cream.withAlpha(.5f);
    return text;
}

void CountryNames::write(const BigMapController& map)
{
    std::map<int, std::vector<int>> cities;
    for (const CityLogic* city : map.getAllCitys()) cities[city->mCountryId].push_back(city->mCityId);
    for (auto& [country, name] : names_) cities[country]; // also those that have lost their last one
    for (auto& [country, own] : cities) {
        Name& name = names_[country];
        if (name.text && name.cities == own) continue;
        if (!name.text) name.text = make(country);
        name.cities = own;
        write(map, country, name);
    }
    zoomed(size_, scale_);
}

void CountryNames::write(const BigMapController& map, int country, Name& name) const
{
    constexpr float fromAfar = 1.5f; // size of the pieces
    const auto pieces = map.lines().lands().pieces([&](int city) { return map.getCityLogic(city)->mCountryId; });
    const Territories::Piece* largest = nullptr; // of its own, for it may have cities overseas
    for (const auto& piece : pieces)
        if (map.getCityLogic(*piece.begin())->mCountryId == country && (!largest || piece.size() > largest->size())) largest = &piece;
    NameRoom room;
    for (const CityLogic* city : map.getAllCitys()) {
        if (largest && largest->contains(city->mCityId)) room.lands.push_back(&city->node().the<PolygonCollider>());
        const Vec2 legion = city->legionPos(fromAfar);
        room.taken.insert(room.taken.end(), {city->BuildingPos(), legion, legion + Vec2{0, .6f}}); // it stands taller than a city
    }
    const std::string& plain = GameConfigData::mCountryConfig.at(country).mName;
    const auto letters = countCharacters(plain);
    const float width = plain.size() > letters ? .26f : .17f; // Chinese ones are wider
    const auto place = placeFor(room, Vec2{float(letters) * width, .24f} * 1.85f);
    name.text->node().setShown(place.has_value());
    if (place) name.text->node().setLocalPosition(*place);
}

void CountryNames::zoomed(float size, float scale)
{
    size_ = size;
    scale_ = scale;
    for (const auto& [country, name] : names_) {
        name.text->node().setScale(scale);
        name.text->setAlpha(std::clamp((size - 3.1f) / .7f, 0.f, 1.f) * .72f);
    }
}
