#pragma once
// A question to the game's server whose answer counts: the server gives nothing twice. So it is heard also when the screen that asked has
// closed meanwhile; what follows from it must not rest on that screen.
#include "engine/stage/controls.h"
#include "profile/http_utils.h"

struct ServerQuestion {
    // `button`, where there is one, shows that the answer isn't there yet.
    static void ask(const char* servlet, const HttpUtils::Query& query, HttpUtils::httpCallBack heard,
                    const engine::Button* button = nullptr);
};
