#include "xml.h"

#include <algorithm>

namespace engine {

XmlFile::XmlFile(std::string_view resourcePath) : name_(resourcePath), text_(Resources::text(resourcePath)) { parseText(); }
XmlFile::XmlFile(std::string name, std::string text) : name_(std::move(name)), text_(std::move(text)) { parseText(); }

void XmlFile::parseText()
{
    const auto result = document_.load_buffer(text_.data(), text_.size(), pugi::parse_default, pugi::encoding_utf8);
    if (result && document_.document_element()) return;
    const auto at = std::min(text_.size(), std::size_t(std::max<std::ptrdiff_t>(0, result.offset)));
    const auto line = 1 + std::count(text_.begin(), text_.begin() + std::ptrdiff_t(at), '\n');
    throw BadResource(fmt::format("{}:{}: {}", name_, line, result ? "there is nothing in it" : result.description()));
}

pugi::xml_node XmlFile::root(std::string_view name) const
{
    if (root().name() != name) fail(root(), fmt::format("the file starts with <{}>, not with <{}>", root().name(), name));
    return root();
}

int XmlFile::line(pugi::xml_node node) const
{
    const auto at = std::clamp<std::ptrdiff_t>(node.offset_debug(), 0, std::ptrdiff_t(text_.size()));
    return 1 + int(std::count(text_.begin(), text_.begin() + at, '\n'));
}

void XmlFile::fail(pugi::xml_node where, std::string_view what) const
{
    throw BadResource(fmt::format("{}:{}: {}", name_, line(where), what));
}

}
