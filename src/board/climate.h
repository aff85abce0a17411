#pragma once
// The weathers that a board may have, and what is seen of each beside its ground, which content/art/parts/tiles/climates.json paints.
#include "engine/scene/values.h"

#include <string_view>

struct Climate {
    std::string_view name;                       // as content/levels/grounds/ has it
    const char* falling = "luoye";               // all the time, below Prefabs/sceneEffect/; "": nothing
    bool snow = false;                           // lies everywhere
    const char* buildings = "";                  // behind the names of their pictures
    engine::Color fog{};                         // the sheet over what nobody sees
    engine::Color map{.769f, .784f, .549f, .3f}; // over the colours of small maps, so strongly

    [[nodiscard]] static const Climate* find(std::string_view name); // none for one that is not there
};
