#pragma once
// Work that is shared by several processes, for the game has one world in each.
#include "engine/scene/bytes.h"

#include <functional>

// Each worker hands over what it has done, in the order of their numbers. Throws when one has failed.
void onCores(int cores, const std::function<engine::Bytes(int worker)>& work, const std::function<void(const engine::Bytes&)>& take);
