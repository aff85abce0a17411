#pragma once
// Which help the top bar offers on the war's screens.
#include "foundation/constant_data.h"

#include <string_view>

[[nodiscard]] PanelTab helpOfWar(std::string_view view);
