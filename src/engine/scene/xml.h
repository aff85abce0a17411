#pragma once
// pugixml with the file's name and line in every complaint.
#include "parse.h"
#include "resources.h"

#include <fmt/format.h>
#include <pugixml.hpp>

namespace engine {

class XmlFile {
public:
    explicit XmlFile(std::string_view resourcePath); // throws BadResource when it is missing or not well-formed
    XmlFile(std::string name, std::string text);

    [[nodiscard]] pugi::xml_node root() const { return document_.document_element(); }
    [[nodiscard]] pugi::xml_node root(std::string_view name) const; // complains about a root of another name
    [[nodiscard]] const std::string& name() const { return name_; }
    [[nodiscard]] int line(pugi::xml_node node) const;
    [[noreturn]] void fail(pugi::xml_node where, std::string_view what) const; // BadResource: "name:line: what"

    // An attribute that must be there and fit.
    template<class T> [[nodiscard]] T get(pugi::xml_node node, const char* attribute) const
    {
        const auto a = node.attribute(attribute);
        if (!a) fail(node, fmt::format("<{}> lacks \"{}\"", node.name(), attribute));
        return convert<T>(node, a);
    }
    template<class T> [[nodiscard]] T get(pugi::xml_node node, const char* attribute, T otherwise) const
    {
        const auto a = node.attribute(attribute);
        return a ? convert<T>(node, a) : otherwise;
    }

private:
    template<class T> [[nodiscard]] T convert(pugi::xml_node node, pugi::xml_attribute a) const
    {
        T value{};
        if (!parse(a.value(), value)) fail(node, fmt::format("{}=\"{}\" is not {}", a.name(), a.value(), kindOfValue<T>()));
        return value;
    }
    template<class T> static constexpr const char* kindOfValue()
    {
        if constexpr (std::is_same_v<T, bool>)
            return "true or false";
        else if constexpr (std::is_integral_v<T>)
            return "a whole number";
        else if constexpr (std::is_floating_point_v<T>)
            return "a number";
        else if constexpr (std::is_enum_v<T>)
            return "one of its names";
        else
            return "what belongs here";
    }
    void parseText();
    std::string name_, text_;
    pugi::xml_document document_;
};

}
