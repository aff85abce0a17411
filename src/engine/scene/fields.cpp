#include "component.h"

#include <cstdlib>
#include <cxxabi.h>
#include <map>
#include <memory>

namespace engine {

namespace {
std::map<std::string, const Kind& (*)(), std::less<>>& kinds()
{
    static std::map<std::string, const Kind& (*)(), std::less<>> all;
    return all;
}

std::string withoutNamespaces(const std::string& name)
{
    const std::size_t angle = name.find('<'), colon = name.rfind("::", angle);
    return colon == name.npos ? name : name.substr(colon + 2);
}
}

void registerKind(const std::string& name, const Kind& (*kind)()) { kinds()[withoutNamespaces(name)] = kind; }

const Kind* findKind(std::string_view name)
{
    const auto kind = kinds().find(name);
    return kind == kinds().end() ? nullptr : &kind->second();
}

std::string readableName(const std::type_info& type)
{
    int status = 0;
    const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), &std::free);
    return withoutNamespaces(status == 0 ? name.get() : type.name());
}

}
