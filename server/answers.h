#pragma once
#include "store.h"

#include <chrono>
#include <httplib.h>
#include <optional>

// What the game asks its server, by path. `today` stands in for the machine's date.
void answer(httplib::Server& server, Store& store, std::optional<std::chrono::sys_days> today = {});
