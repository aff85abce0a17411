#pragma once
// Whose code threw an error. Both are called in a catch block and tell of the error that it holds.
#include <string>

namespace engine {

class Entity;

void blame(const Entity* who);         // unless somebody nearer to the error has been named
[[nodiscard]] std::string errorText(); // with who was blamed

}
