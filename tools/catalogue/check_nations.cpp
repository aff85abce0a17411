/*
 * Checks the catalogue's countries, medals and technologies: the texts, pictures and sounds they
 * name, and the ids by which they point to generals, units and each other. checkNations walks the
 * three tables of GameConfigData, which must be filled by then, and passes one Check through to
 * collect what is wrong. Technologies get two passes, one for the row itself and one along the
 * chain of what it needs.
 */
#include "check.h"

#include <algorithm>

using C = GameConfigData;

namespace {
constexpr int common = 9, rebels = 107, colours = 11, defenceLevels = 5;

void checkCountry(Check& check, const CountryConfg& country)
{
    const std::string who = fmt::format("country {} ({})", country.mId, country.mName);
    // The empty suffix asks for the flag itself, the others for its variants: a texture "x" needs
    // "x", "x_g", "x_cf" and so on.
    for (const char* flag : {"", "_g", "_cf", "_cif", "_dip", "_bmf", "_skill"}) check.resource(country.mFlagTexture + flag, who);
    check.sound(country.mBackoundMusic, who, false);
    if (country.mId < 0) return; // stands for whoever plays, and has no name
    check.text(country.mName, who);
    check.unless(country.mLineIndex >= 0 && country.mLineIndex < colours, "{}: there is no colour {}", who, country.mLineIndex);
    check.id(C::mGeneralDatas, country.generalId, "general", who, false);
    // Just the number of levels is fixed at five; how many defenders a level lists is left open.
    check.unless(country.defenseGeneral.size() == defenceLevels && country.defenseTroop.size() == defenceLevels,
                 "{}: needs defenders for each of the {} levels of a city's defence", who, defenceLevels);
    for (const auto& generals : country.defenseGeneral)
        for (const int id : generals) check.id(C::mGeneralDatas, id, "general", who, false);
    for (const auto& troops : country.defenseTroop)
        for (const int id : troops) check.id(C::mPiecesConfig, id, "unit", who, false);
}

// Whether one of those whom players of its campaign can lead gets better by it.
bool servesSomebody(const ScienceData& science)
{
    return std::ranges::any_of(C::mPiecesConfig, [&](const auto& entry) {
        const PiecesConfig& piece = entry.second;
        // Country 9 fits any unit. Otherwise just zero or not zero counts: science of country 3
        // fits a unit of country 5, science of country 0 doesn't.
        const bool there = int(science.m_country) == common || (int(science.m_country) == 0) == (piece.m_country == 0);
        return there && piece.m_canShowInTroop && std::ranges::find(science.m_linkPieces, piece.mType) != science.m_linkPieces.end();
    });
}

void checkScience(Check& check, const ScienceData& science)
{
    const std::string who = fmt::format("Science {} ({})", science.m_id, science.m_name);
    check.text({science.m_name, science.m_describ}, who);
    check.resource(science.m_icon, who);
    check.unless(servesSomebody(science), "{}: serves nobody whom players of its campaign can lead", who);
    // Two equal answers fail: 500 cash and 0 medals pass, 0 and 0 don't, nor do 500 and 20.
    check.unless((science.m_costCash > 0) != (science.m_costMedal > 0), "{}: must cost money or medals, and not both", who);
    check.unless(std::ranges::find(science.m_baseId, -1) == science.m_baseId.end() || science.m_baseId.size() == 1,
                 "{}: -1 stands alone in \"baseId\"", who);
    for (const pieces_type type : science.m_linkPieces) check.id(C::mTypechian, type, "piece type", who);
    for (const int id : science.m_baseId) {
        check.id(C::mScienceData, id, "technology", who, false);
        // An id without a row, such as -1, has no page to compare.
        if (const ScienceData* base = C::mScienceData.find(id))
            check.unless(base->m_country == science.m_country, "{}: technology {} before it is on another page", who, id);
    }
}

// Whether one comes back to `id` on the way through what must be known before `from`.
bool leadsTo(int id, int from, std::set<int>& seen)
{
    // `seen` ends the walk on loops that don't pass through `id`; without it they would recurse
    // forever.
    if (from < 0 || !seen.insert(from).second || !C::mScienceData.contains(from)) return false;
    const auto& before = C::mScienceData.at(from).m_baseId;
    // The walk starts at `id` itself, so what counts is meeting it again as a predecessor: if 5
    // needs 6 and 6 needs 5, the second step finds 5.
    return std::ranges::any_of(before, [&](int b) { return b == id || leadsTo(id, b, seen); });
}
}

void checkNations(Check& check)
{
    for (const int id : {-1, common, rebels}) check.id(C::mCountryConfig, id, "country", "country");
    for (const auto& [id, country] : C::mCountryConfig) checkCountry(check, country);

    check.unless(std::ranges::any_of(C::mMedalData, [](const auto& m) { return m.second.m_type == 1; }), "medal: needs one of type 1");
    for (const auto& [id, medal] : C::mMedalData) {
        const std::string who = fmt::format("medal {}", id);
        check.text(medal.m_des, who);
        check.resource(medal.m_icon, who);
    }

    for (const auto& [id, science] : C::mScienceData) {
        checkScience(check, science);
        // Must be new for each science, as entries left from the last one would cut the walk
        // short.
        std::set<int> seen;
        check.unless(!leadsTo(id, id, seen), "Science {}: needs itself", id);
    }
}
