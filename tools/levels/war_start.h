#pragma once
// How a war for Europe begins, content/levels/europe_1805.xml: who holds which cities, and where legions lie.
#include "battlemode/country_data.h"
#include "engine/scene/xml.h"

// Throws BadResource with the line of what the game could not use.
[[nodiscard]] std::vector<std::shared_ptr<CountryData>> warStart(const engine::XmlFile& text);
// What the game reads.
[[nodiscard]] engine::Bytes warStartFile(const std::vector<std::shared_ptr<CountryData>>& countries);
