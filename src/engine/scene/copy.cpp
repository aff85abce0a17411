#include "world_data.h"

#include <unordered_map>

namespace engine {

namespace {
using Copies = std::unordered_map<const Node*, Node*>;
using Data = World::Data;

bool copied(const Component& c) { return !c.destroying() && Data::kind(c).make; }

Node& copyTree(const Node& from, Node* parent, Copies& copies)
{
    Node& to = Node::make(from.name(), parent);
    copies[&from] = &to;
    to.setTag(from.tag());
    to.setShown(from.shownSelf());
    if (from.hasBox()) to.setBox(from.box()); // its parent may have another size
    to.setLocalPosition(from.hasBox() ? Vec3(to.localPosition().xy(), from.localPosition().z) : from.localPosition());
    to.setScale(from.scale());
    to.setTurn(from.turn());
    for (const auto& c : from.components())
        if (copied(*c)) Data::attach(to, Data::kind(*c)).setEnabled(c->enabled());
    for (const Node* c : from.children()) copyTree(*c, &to, copies);
    return to;
}

void copyFields(const Node& from, const Node& to, const Links& links)
{
    std::size_t n = 0;
    for (const auto& c : from.components()) {
        if (!copied(*c)) continue;
        Component& copy = *to.components()[n++];
        for (const Field& f : Data::kind(*c).fields) f.copy(*c, copy, links);
        copy.onFieldsSet();
    }
    for (int i = 0; i < to.childCount(); ++i) copyFields(*from.child(i), *to.child(i), links); // the copy may hang below its source
}
}

Node& copyOf(const Node& source, Node* parent)
{
    Copies copies;
    Node& copy = copyTree(source, nullptr, copies);
    copy.setName(source.name() + "(Clone)");
    copy.setParent(parent, Node::Keep::local);
    const auto copyOfNode = [&](const Node& n) {
        const auto found = copies.find(&n);
        return found == copies.end() ? const_cast<Node*>(&n) : found->second;
    };
    try {
        copyFields(source, copy, {{}, copyOfNode});
        Data::all().createdTree(copy);
    } catch (...) {
        destroy(copy);
        throw;
    }
    return copy;
}

}
