/*
 * Finds rows of the game's tables by the names that battle texts use, searching from the start for
 * the row whose picture, template or own name fits; whatever matches nothing is reported through
 * the cell.
 */
#include "names.h"

#include "data/ai_datas.h"
#include "data/game_config_data.h"

using C = GameConfigData;

namespace {
// Without a slash rfind() gives npos, and npos + 1 is 0, so the whole path is returned.
std::string_view last(std::string_view path) { return path.substr(path.rfind('/') + 1); }

template<class Table, class Name> int find(const Table& table, const Cell& cell, const char* what, Name nameOf)
{
    // The first match wins if two rows share a name.
    for (const auto& [id, row] : table)
        if (nameOf(row)) return int(id);
    cell.mustBe(fmt::format("the name of a {}", what));
}
}

void names::country(int& id, const Cell& cell)
{
    id = find(C::mCountryConfig, cell, "country", [&](const CountryConfg& c) { return last(c.mFlagTexture) == cell.text; });
}

void names::piece(int& id, const Cell& cell)
{
    // A number that the table lacks is tried as a name next.
    if (engine::parse(cell.text, id) && C::mPiecesConfig.contains(id)) return;
    id = find(C::mPiecesConfig, cell, "piece",
              [&](const PiecesConfig& p) { return last(p.mSpine) == cell.text || p.mPrefabPath == cell.text; });
}

void names::general(int& id, const Cell& cell)
{
    id = find(C::mGeneralDatas, cell, "general", [&](const auto& g) { return last(g->m_icon) == cell.text; });
}

void names::sciences(std::vector<int>& ids, const Cell& cell)
{
    for (const std::string& name : engine::words(cell.text))
        ids.push_back(find(C::mScienceData, cell.part(name), "technology", [&](const ScienceData& s) { return last(s.m_icon) == name; }));
}

void names::graph(std::string& ai, const Cell& cell)
{
    ai = cell.text;
    if (std::ranges::find(AIDatas::s_instance->m_aidata, ai, &AIData::m_name) == AIDatas::s_instance->m_aidata.end())
        cell.mustBe("the name of a graph in ai/units.xml");
}
