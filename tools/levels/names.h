#pragma once
// How the texts of battles name what the tables number: countries, generals and technologies by their pictures ("austria", "murat",
// "ramrod"), pieces by their figure ("austria_line") or template ("redoubt"). Each complains with the line of the text.
#include "data/table.h"

namespace names {
void country(int& id, const Cell& cell);
void piece(int& id, const Cell& cell); // or its number
void general(int& id, const Cell& cell);
void sciences(std::vector<int>& ids, const Cell& cell);
void graph(std::string& ai, const Cell& cell); // a way in which the computer plays a unit
}
