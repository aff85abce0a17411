#pragma once
// What a component class tells about itself, so that templates can make it by name, fill its fields and copy it.
//
//     class Lamp : public engine::Component {
//     public:
//         static void fields(engine::Fields& f) { f("light", &Lamp::light_); }   // a derived class calls its base's first
//     ...
//     REGISTER_COMPONENT(Lamp)      // in its .cpp
#include "handle.h"
#include "parse.h"

#include <functional>
#include <string>
#include <typeindex>
#include <vector>

namespace engine {

class Component;
class Node;

// While a tree is filled from a template or copied, finds the object that a handle field means.
struct Links {
    std::function<Node*(std::string_view path)> byPath; // from the root of the template; "" is the root
    std::function<Node*(const Node& source)> copyOf;    // the copy of an object inside the copied tree, else the same object
};

struct Field {
    std::string name;
    std::function<bool(Component&, std::string_view, const Links&)> read; // false: the text does not fit
    std::function<void(const Component& from, Component& to, const Links&)> copy;
};

class Fields {
public:
    template<class C, class V> void operator()(std::string name, V C::*member)
    {
        all.push_back({std::move(name),
                       [member](Component& c, std::string_view text, const Links& links) { return set(as<C>(c).*member, text, links); },
                       [member](const Component& from, Component& to, const Links& links) {
                           take(as<const C>(from).*member, as<C>(to).*member, links);
                       }});
    }
    std::vector<Field> all;

private:
    // The class itself, or one that it has beside Component.
    template<class C, class From> static C& as(From& component)
    {
        if constexpr (std::is_base_of_v<Component, C>)
            return static_cast<C&>(component);
        else
            return dynamic_cast<C&>(component);
    }
    template<class V> static bool set(V& value, std::string_view text, const Links&) { return parse(text, value); }
    template<class V> static void take(const V& from, V& to, const Links&) { to = from; }
    template<class T> static bool set(Handle<T>& value, std::string_view text, const Links& links);
    template<class T> static void take(const Handle<T>& from, Handle<T>& to, const Links& links);
};

enum Hook : unsigned { FrameHook = 1, FixedHook = 2, AnimateHook = 4, DrawnHook = 8, StartHook = 16 }; // DrawnHook: seen in the world

// One component class.
struct Kind {
    std::string name;
    std::vector<Field> fields;
    unsigned hooks = 0;
    Component* (*make)() = nullptr;
};

template<class T> const Kind& kindOf();
void registerKind(const std::string& name, const Kind& (*kind)());
[[nodiscard]] const Kind* findKind(std::string_view name);
[[nodiscard]] std::string readableName(const std::type_info& type); // without namespaces

}

#define ENGINE_JOIN2(a, b) a##b
#define ENGINE_JOIN(a, b) ENGINE_JOIN2(a, b)
#define REGISTER_COMPONENT(T)                                                                                                              \
    [[maybe_unused]] static const bool ENGINE_JOIN(registered, __COUNTER__) = (::engine::registerKind(#T, &::engine::kindOf<T>), true);
