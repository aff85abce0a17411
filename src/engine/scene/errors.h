#pragma once
// Whose code threw an error. All are called in a catch block, for the error that it holds.
#include <string>

namespace engine {

class Component;
class Entity;

void blame(const Entity* who);         // unless somebody nearer to the error has been named
[[nodiscard]] std::string errorText(); // with who was blamed
void keepError(const Component* who);  // whoever has caught it goes on, and the frame throws it at its end
[[nodiscard]] bool wasKept();          // that is so: it has cost what it happened in, and not the frame

}
