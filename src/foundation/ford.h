#pragma once
#include "foundation/types.h"

// Where one wades through a river: a type of its own beside the named ones, for it looks and is called otherwise than a bridge.
inline constexpr auto piece_ford = pieces_type(75);
