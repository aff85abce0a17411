#pragma once
#include "store.h"

#include <httplib.h>

#include <chrono>
#include <optional>

// What the game asks its server, by path. `today` stands in for the machine's date.
void answer(httplib::Server& server, Store& store, std::optional<std::chrono::sys_days> today = {});
