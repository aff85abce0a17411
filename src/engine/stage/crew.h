#pragma once
// Shares work on many pixels among the processor's cores.
#include <functional>

namespace engine {

// Does every part once, several at the same time, and returns when all are done. Then it throws what one of them has thrown.
void shareOut(int parts, const std::function<void(int part)>& work);

}
