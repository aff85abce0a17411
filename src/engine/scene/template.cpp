#include "template.h"

#include "world_data.h"
#include "xml.h"

#include <map>

namespace engine {

namespace {
using pugi::xml_node;

constexpr const char* placeMark = "in"; // every element of the expanded tree tells its file and line here

struct NamedAnchor {
    std::string_view name;
    Vec2 min, max;
};
constexpr NamedAnchor anchors[] = {
    {"center", {.5f, .5f}, {.5f, .5f}}, {"left", {0, .5f}, {0, .5f}},    {"right", {1, .5f}, {1, .5f}},  {"top", {.5f, 1}, {.5f, 1}},
    {"bottom", {.5f, 0}, {.5f, 0}},     {"top-left", {0, 1}, {0, 1}},    {"top-right", {1, 1}, {1, 1}},  {"bottom-left", {0, 0}, {0, 0}},
    {"bottom-right", {1, 0}, {1, 0}},   {"fill", {0, 0}, {1, 1}},        {"fill-x", {0, .5f}, {1, .5f}}, {"fill-y", {.5f, 0}, {.5f, 1}},
    {"fill-top", {0, 1}, {1, 1}},       {"fill-bottom", {0, 0}, {1, 0}}, {"fill-left", {0, 0}, {0, 1}},  {"fill-right", {1, 0}, {1, 1}}};

constexpr std::string_view nodeAttributes[] = {"name", "tag",    "shown", "at",     "scale",  "turn",
                                               "size", "anchor", "pivot", "margin", placeMark};

bool isNodeAttribute(std::string_view name) { return std::ranges::find(nodeAttributes, name) != std::end(nodeAttributes); }

std::string filled(std::string_view text, const std::map<std::string, std::string, std::less<>>& values)
{
    std::string out;
    while (true) {
        const auto open = text.find('{'), close = text.find('}', open);
        if (open == text.npos || close == text.npos) return out += text;
        const auto value = values.find(text.substr(open + 1, close - open - 1));
        out += text.substr(0, open);
        out += value == values.end() ? text.substr(open, close + 1 - open) : std::string_view(value->second);
        text.remove_prefix(close + 1);
    }
}

// Replaces parts, styles and includes until only nodes and components are left.
class Expansion {
public:
    explicit Expansion(pugi::xml_document& out) : out_(out) {}

    void expand(const std::shared_ptr<XmlFile>& file, std::string_view rootName)
    {
        const xml_node root = file->root(rootName);
        define(file);
        xml_node result = out_.append_child("template");
        contents(*file, root, result, {}, {});
    }

private:
    using Values = std::map<std::string, std::string, std::less<>>;
    struct Part {
        std::shared_ptr<XmlFile> file;
        xml_node body;
    };
    struct Slot { // where the children written at a part's use go
        const XmlFile* file = nullptr;
        xml_node use;
        const Values* values = nullptr;
        const Slot* outer = nullptr;
    };

    void define(const std::shared_ptr<XmlFile>& file)
    {
        for (const xml_node n : file->root().children()) {
            const std::string_view kind = n.name();
            if (kind == "include") {
                const auto path = file->get<std::string>(n, "path");
                if (!Resources::has(path)) file->fail(n, fmt::format("there is no \"{}\" to include", path));
                if (included_.emplace(lowerCase(path), true).second) define(std::make_shared<XmlFile>(path));
            } else if (kind == "part" || kind == "style") {
                auto& known = kind == "part" ? parts_ : styles_;
                if (!known.emplace(file->get<std::string>(n, "name"), Part{file, n}).second)
                    file->fail(n, fmt::format("the {} \"{}\" is there already", kind, n.attribute("name").value()));
            }
        }
    }

    void contents(const XmlFile& file, xml_node from, xml_node to, const Values& values, const Slot& slot)
    {
        const Depth depth(depth_);
        if (depth_ > 100 || ++uses_ > 100'000) file.fail(from, "this makes too much; is it inside itself?");
        for (const xml_node n : from.children()) {
            const std::string_view name = n.name();
            if (n.type() != pugi::node_element || name == "include" || name == "part" || name == "style") continue;
            if (name == "repeat") {
                Values counted = values;
                for (int i = 0, count = file.get<int>(n, "count"); i < count; ++i) {
                    counted["i"] = std::to_string(i);
                    contents(file, n, to, counted, slot);
                }
            } else if (name == "children") {
                if (slot.file) contents(*slot.file, slot.use, to, *slot.values, slot.outer ? *slot.outer : Slot());
            } else if (const auto part = parts_.find(name); part != parts_.end())
                use(file, n, part->second, to, values, slot);
            else
                element(file, n, to, values, slot);
        }
    }

    void element(const XmlFile& file, xml_node from, xml_node to, const Values& values, const Slot& slot)
    {
        xml_node made = to.append_child(from.name());
        made.append_attribute(placeMark) = fmt::format("{}:{}", file.name(), file.line(from)).c_str();
        for (const auto a : from.attributes())
            if (std::string_view(a.name()) != "style") made.append_attribute(a.name()) = filled(a.value(), values).c_str();
        if (const auto style = from.attribute("style")) dress(file, from, made, filled(style.value(), values));
        if (std::string_view(from.name()) == "node")
            contents(file, from, made, values, slot);
        else if (from.first_child())
            file.fail(from, fmt::format("<{}> is no <node>: nothing stands inside it", from.name()));
    }

    void dress(const XmlFile& file, xml_node from, xml_node made, const std::string& style)
    {
        const auto found = styles_.find(style);
        if (found == styles_.end()) file.fail(from, fmt::format("there is no style \"{}\"", style));
        const xml_node body = found->second.body, own = body.child(from.name()); // a style of Text dresses what derives from it, too
        for (const auto a : (own ? own : body.first_child()).attributes())
            if (!made.attribute(a.name())) made.append_attribute(a.name()) = a.value();
    }

    void use(const XmlFile& file, xml_node from, const Part& part, xml_node to, const Values& outer, const Slot& slot)
    {
        Values values;
        for (const auto a : part.body.attributes())
            if (std::string_view(a.name()) != "name") values[a.name()] = filled(a.value(), outer);
        std::vector<std::pair<std::string, std::string>> onRoot;
        for (const auto a : from.attributes()) {
            if (const auto known = values.find(a.name()); known != values.end())
                known->second = filled(a.value(), outer);
            else if (isNodeAttribute(a.name()))
                onRoot.emplace_back(a.name(), filled(a.value(), outer));
            else
                file.fail(from, fmt::format("the part \"{}\" takes no \"{}\"", from.name(), a.name()));
        }
        const xml_node last = to.last_child();
        const Slot inner{&file, from, &outer, &slot};
        contents(*part.file, part.body, to, values, inner);
        const xml_node root = last ? last.next_sibling() : to.first_child();
        if (!root || std::string_view(root.name()) != "node")
            file.fail(from, fmt::format("the part \"{}\" starts with no <node>", from.name()));
        for (const auto& [name, value] : onRoot) {
            auto a = root.attribute(name.c_str());
            (a ? a : xml_node(root).append_attribute(name.c_str())) = value.c_str();
        }
        if (!part.body.find_node([](xml_node n) { return std::string_view(n.name()) == "children"; }))
            contents(file, from, root, outer, slot);
    }

    struct Depth {
        explicit Depth(int& level) : level(level) { ++level; }
        Depth(const Depth&) = delete;
        ~Depth() { --level; }
        int& level;
    };
    int depth_ = 0, uses_ = 0;
    pugi::xml_document& out_;
    std::map<std::string, Part, std::less<>> parts_, styles_;
    std::map<std::string, bool> included_;
};

[[noreturn]] void fail(xml_node at, std::string_view what)
{
    throw BadResource(fmt::format("{}: {}", at.attribute(placeMark).value(), what));
}

template<class T> bool read(xml_node n, const char* name, T& value)
{
    const auto a = n.attribute(name);
    if (!a) return false;
    if (!parse(a.value(), value)) fail(n, fmt::format("{}=\"{}\" can't be read", name, a.value()));
    return true;
}

Node::Box readBox(xml_node n)
{
    Node::Box box;
    if (const auto a = n.attribute("anchor")) {
        const auto named = std::ranges::find(anchors, std::string_view(a.value()), &NamedAnchor::name);
        Edges e;
        if (named != std::end(anchors))
            box.anchorMin = named->min, box.anchorMax = named->max;
        else if (parse(a.value(), e))
            box.anchorMin = {e.left, e.top}, box.anchorMax = {e.right, e.bottom};
        else
            fail(n, fmt::format("there is no anchor \"{}\"", a.value()));
    }
    read(n, "pivot", box.pivot);
    read(n, "size", box.extra);
    Vec3 at;
    if (read(n, "at", at)) box.position = at.xy();
    if (Edges m; read(n, "margin", m)) {
        if (box.anchorMin.x != box.anchorMax.x) {
            box.extra.x = -m.left - m.right;
            box.position.x = mix(m.left, -m.right, box.pivot.x);
        }
        if (box.anchorMin.y != box.anchorMax.y) {
            box.extra.y = -m.top - m.bottom;
            box.position.y = mix(m.bottom, -m.top, box.pivot.y);
        }
    }
    return box;
}

void readNode(xml_node n, Node& node)
{
    for (const auto a : n.attributes())
        if (!isNodeAttribute(a.name())) fail(n, fmt::format("a node has no \"{}\"", a.name()));
    std::string tag;
    if (read(n, "tag", tag)) node.setTag(tag);
    if (bool shown = true; read(n, "shown", shown)) node.setShown(shown);
    if (n.attribute("size") || n.attribute("anchor") || n.attribute("pivot") || n.attribute("margin")) node.setBox(readBox(n));
    if (Vec3 at; read(n, "at", at)) {
        if (!node.hasBox())
            node.setLocalPosition(at);
        else if (at.z != 0)
            node.setLocalPosition({node.localPosition().xy(), at.z});
    }
    if (Vec2 scale; read(n, "scale", scale)) node.setScale(scale);
    if (float turn = 0; read(n, "turn", turn)) node.setTurn(turn);
}

using Pending = std::vector<std::pair<xml_node, Component*>>;

void build(xml_node n, Node& node, Pending& pending)
{
    readNode(n, node);
    for (const xml_node c : n.children()) {
        if (std::string_view(c.name()) == "node") {
            build(c, Node::make(c.attribute("name").as_string("node"), &node), pending);
            continue;
        }
        const Kind* kind = findKind(c.name());
        if (!kind || !kind->make) fail(c, fmt::format("there is no class or part \"{}\"", c.name()));
        pending.emplace_back(c, &World::Data::attach(node, *kind));
    }
}

void fillFields(const Pending& pending, Node& root)
{
    const Links links{[&](std::string_view path) { return root.find(path); }, {}};
    for (const auto& [from, component] : pending) {
        for (const auto a : from.attributes()) {
            const std::string_view name = a.name();
            if (name == placeMark) continue;
            if (name == "enabled") {
                bool on = true;
                read(from, "enabled", on);
                component->setEnabled(on);
                continue;
            }
            const auto& fields = World::Data::kind(*component).fields;
            const auto field = std::ranges::find(fields, name, &Field::name);
            if (field == fields.end()) fail(from, fmt::format("{} has no field \"{}\"", from.name(), name));
            if (!field->read(*component, a.value(), links))
                fail(from, fmt::format("{}=\"{}\" does not fit {}", name, a.value(), from.name()));
        }
        component->onFieldsSet();
    }
}

Node& makeOne(xml_node n, Node* parent, std::string name)
{
    Node& node = Node::make(std::move(name), parent);
    Pending pending;
    try {
        build(n, node, pending);
        fillFields(pending, node);
        World::Data::all().createdTree(node);
    } catch (...) {
        destroy(node);
        throw;
    }
    return node;
}

struct Kept {
    std::shared_ptr<const Template> file;
    bool used = true; // since unused ones were dropped last: what a loading screen prepares outlives the change of scene
};
std::map<std::string, Kept>& kept()
{
    static std::map<std::string, Kept> all;
    return all;
}

void dropUnused()
{
    std::erase_if(kept(), [](const auto& k) { return !k.second.used && k.second.file.use_count() == 1; });
    for (auto& [path, k] : kept()) k.used = false;
}
}

struct Template::Data {
    pugi::xml_document tree;
};

Template::Template() : data_(std::make_unique<Data>()) {}
Template::~Template() = default;

std::shared_ptr<const Template> Template::load(std::string_view path)
{
    [[maybe_unused]] static const bool listening = [] {
        Resources::dropUnused().add([] { dropUnused(); });
        return true;
    }();
    const std::string key = lowerCase(path);
    if (const auto known = kept().find(key); known != kept().end()) {
        known->second.used = true;
        return known->second.file;
    }
    std::shared_ptr<Template> made(new Template);
    const auto file = std::make_shared<XmlFile>(path);
    Expansion(made->data_->tree).expand(file, file->root().name() == std::string_view("scene") ? "scene" : "template");
    return kept()[key].file = made;
}

std::shared_ptr<const Template> Template::of(std::string name, std::string text)
{
    std::shared_ptr<Template> made(new Template);
    const auto file = std::make_shared<XmlFile>(std::move(name), std::move(text));
    Expansion(made->data_->tree).expand(file, file->root().name());
    return made;
}

Node& Template::make(Node* parent) const
{
    const xml_node root = data_->tree.document_element().child("node");
    if (!root) throw BadResource("a template without a <node>");
    return makeOne(root, parent, root.attribute("name").as_string("node") + std::string("(Clone)"));
}

void Template::makeScene() const
{
    for (const xml_node n : data_->tree.document_element().children("node")) makeOne(n, nullptr, n.attribute("name").as_string("node"));
}

std::vector<std::string> Template::pictures() const
{
    std::vector<std::string> found;
    data_->tree.document_element().find_node([&](xml_node n) {
        for (const char* name : {"picture", "source"})
            if (const auto a = n.attribute(name); a && *a.value()) found.emplace_back(a.value());
        return false;
    });
    return found;
}

Node& makeFrom(std::string_view path, Node* parent) { return Template::load(path)->make(parent); }

}
