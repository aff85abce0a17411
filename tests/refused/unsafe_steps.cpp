// Each of these steps would use something that is gone after its wait. The compiler refuses them, in this order.
#include "engine/scene/node.h"

using namespace engine;

Steps objectByReference(Node&) { co_await nextFrame(); }
Steps objectByPointer(Component*) { co_await nextFrame(); }
Steps anotherObject(int, Component&) { co_await nextFrame(); }
Steps perhapsTemporary(int, const std::string&) { co_await nextFrame(); }
Steps captures(int number)
{
    return [number]() -> Steps { co_await seconds(number); }();
}
