#include "errors.h"

#include "node.h"

#include <fmt/format.h>

namespace engine {

namespace {
struct Blamed {
    std::exception_ptr error;
    std::string who;
};
Blamed& last()
{
    static Blamed& blamed = *new Blamed; // objects may outlive the end of main
    return blamed;
}

std::string nameOf(const Entity* who)
{
    if (const auto* node = dynamic_cast<const Node*>(who)) return node->path();
    const auto* component = dynamic_cast<const Component*>(who);
    return component ? fmt::format("{} of {}", readableName(typeid(*component)), component->node().path()) : "";
}
}

void blame(const Entity* who)
{
    const std::exception_ptr error = std::current_exception();
    if (who && last().error != error) last() = {error, nameOf(who)};
}

std::string errorText()
{
    const std::exception_ptr error = std::current_exception();
    const std::string who = last().error == error && error ? last().who + ": " : "";
    try {
        throw;
    } catch (const std::exception& e) {
        return who + e.what();
    } catch (...) {
        return who + "something unknown was thrown";
    }
}

}
