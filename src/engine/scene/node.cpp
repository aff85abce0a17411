#include "node.h"

#include "input.h"
#include "world_data.h"

#include <algorithm>
#include <fmt/format.h>
#include <stdexcept>

namespace engine {

// ---------------------------------------------------------------- tree
Node& Node::make(std::string name, Node* parent)
{
    Node& node = *new Node(std::move(name));
    node.setParent(parent, Keep::local);
    return node;
}

Node::~Node()
{
    for (Node* c : children_) delete c;
}

Node* Node::child(int index) const { return index >= 0 && index < childCount() ? children_[std::size_t(index)] : nullptr; }

Node* Node::find(std::string_view path) const
{
    const Node* at = this;
    while (at && !path.empty()) {
        const std::string_view name = path.substr(0, path.find('/'));
        path.remove_prefix(std::min(path.size(), name.size() + 1));
        const auto next = std::ranges::find(at->children_, name, [](const Node* c) -> std::string_view { return c->name_; });
        at = next == at->children_.end() ? nullptr : *next;
    }
    return const_cast<Node*>(at);
}

Node& Node::at(std::string_view path) const
{
    if (Node* found = find(path)) return *found;
    throw std::logic_error(fmt::format("{} has no \"{}\"", this->path(), path));
}

Node* Node::findBelow(std::string_view name) const
{
    for (Node* c : children_) {
        if (c->name_ == name) return c;
        if (Node* found = c->findBelow(name)) return found;
    }
    return nullptr;
}

std::string Node::path() const { return parent_ ? parent_->path() + "/" + name_ : name_; }

void Node::leaveParent()
{
    if (parent_)
        parent_->changed();
    else
        ++World::Data::all().version;
    std::erase(parent_ ? parent_->children_ : World::Data::all().top, this);
    parent_ = nullptr;
}

void Node::setParent(Node* parent, Keep place)
{
    if (destroying()) return; // nothing leaves what is on its way out
    for (const Node* n = parent; n; n = n->parent_)
        if (n == this) throw std::logic_error(fmt::format("{} can't hang below itself", path()));
    const Vec3 world = place == Keep::world ? position() : Vec3();
    const Matrix before = place == Keep::world ? worldMatrix() : Matrix();
    leaveParent();
    parent_ = parent;
    (parent ? parent->children_ : World::Data::all().top).push_back(this);
    if (place == Keep::world) {
        const Matrix m = parent ? parent->worldMatrix().inverse() * before : before;
        const float sx = std::hypot(m.a, m.b), det = m.a * m.d - m.b * m.c;
        if (sx > 0 && det != 0) {
            const bool mirrored = scale_.x < 0; // a mirrored object stays a mirrored one, not a turned one
            scale_ = {mirrored ? -sx : sx, (mirrored ? -det : det) / sx};
            turn_ = std::atan2(mirrored ? -m.b : m.b, mirrored ? -m.a : m.a) * 57.29578f;
        }
        setPosition(world);
    }
    if (parent && parent->destroying()) World::Data::mark(*this);
    updateShown(!parent || parent->shown());
    changed();
}

int Node::index() const
{
    const auto& siblings = parent_ ? parent_->children_ : World::Data::all().top;
    return int(std::ranges::find(siblings, this) - siblings.begin());
}

void Node::setIndex(int index)
{
    if (destroying()) return;
    auto& siblings = parent_ ? parent_->children_ : World::Data::all().top;
    std::erase(siblings, this);
    siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
    changed();
}

// ---------------------------------------------------------------- shown
void Node::setShown(bool shown)
{
    if (shown == shownSelf_) return;
    shownSelf_ = shown;
    updateShown(shownAbove_);
    changed();
}

// The whole tree knows it before the first hook runs, and hooks may change the tree.
void Node::updateShown(bool above)
{
    std::vector<Handle<Component>> turned;
    passShown(above, turned);
    for (const auto& c : turned)
        if (c) World::Data::all().changeRunning(*c);
}

void Node::passShown(bool above, std::vector<Handle<Component>>& turned)
{
    shownAbove_ = above;
    for (const auto& c : components_)
        if (c->on_ != c->running()) turned.emplace_back(*c);
    for (Node* c : children_) c->passShown(shown(), turned);
}

// ---------------------------------------------------------------- components
Component& Node::attach(Component* component, const Kind& kind, bool create)
{
    component->node_ = this;
    component->kind_ = &kind;
    if (destroying()) component->destroying_ = true;
    components_.emplace_back(component);
    if (!create) return *component;
    try {
        component->onFieldsSet();
        World::Data::all().created(*component);
    } catch (...) {
        destroy(*component);
        throw;
    }
    changed();
    return *component;
}

void Node::lacks(const std::type_info& type) const { throw std::logic_error(fmt::format("{} has no {}", path(), readableName(type))); }

Component::~Component() { World::Data::all().forget(*this); }

void Component::setEnabled(bool on)
{
    if (on == enabled_) return;
    enabled_ = on;
    World::Data::all().changeRunning(*this);
    changed();
}

bool Component::running() const { return enabled_ && node_->shown() && !destroying(); }
void Component::changed() const
{
    if (node_) node_->changed();
}

StepsId Component::run(Steps steps)
{
    steps.rethrow();
    const StepsId id = nextSteps_++;
    if (steps.done() || destroying()) return id;
    steps_.emplace_back(id, std::move(steps));
    World::Data::all().stepping.insert(this);
    return id;
}

void Component::stop(StepsId id)
{
    const auto found = std::ranges::find(steps_, id, &std::pair<StepsId, Steps>::first);
    if (found == steps_.end()) return;
    World::Data::all().stopped.emplace_back(this, std::move(found->second));
    steps_.erase(found);
}

void Component::stopAllSteps()
{
    for (auto& [id, steps] : steps_) World::Data::all().stopped.emplace_back(this, std::move(steps));
    steps_.clear();
}

Steps Component::attempt(Steps deed)
{
    const Handle<Component> me = *this; // it may be gone when they fail
    try {
        co_await deed;
    } catch (...) {
        keepError(me.get());
    }
}

Signal runOn(Component& owner, Steps steps)
{
    OwnSignal own(new Signal);
    Signal ended = *own;
    Steps all = [](Steps steps, OwnSignal own) -> Steps {
        const OwnSignal told = std::move(own); // as soon as it ends, not when its frame is freed
        co_await steps;
    }(std::move(steps), std::move(own));
    owner.attempt([&] { owner.run(std::move(all)); }); // it may have failed before its first wait
    return ended;
}

// ---------------------------------------------------------------- place
const Node::Box& Node::box() const
{
    static const Box standard;
    return box_ ? *box_ : standard;
}

void Node::setBox(const Box& box)
{
    box_ = std::make_unique<Box>(box);
    changed();
}

Vec2 Node::size() const
{
    if (!box_) return {};
    if (box_->screen) return Screen::reference();
    const Vec2 span = box_->anchorMax - box_->anchorMin;
    if (span == Vec2() || !parent_ || !parent_->box_) return box_->extra;
    return box_->extra + span * parent_->size();
}

void Node::setSize(Vec2 size)
{
    Box box = this->box();
    const Vec2 span = box.anchorMax - box.anchorMin;
    box.extra = parent_ && parent_->box_ && span != Vec2() ? size - span * parent_->size() : size;
    if (!box_) box.position = local_.xy();
    setBox(box);
}

Vec2 Node::anchorPoint() const
{
    if (!parent_ || !parent_->box_ || box_->screen) return {};
    const Vec2 share = box_->anchorMin + (box_->anchorMax - box_->anchorMin) * box_->pivot;
    return (share - parent_->box_->pivot) * parent_->size();
}

void Node::setAnchoredPosition(Vec2 p)
{
    Box box = this->box();
    box.position = p;
    setBox(box);
}

Area Node::area() const
{
    const Vec2 s = size(), p = box().pivot;
    return {-p.x * s.x, -p.y * s.y, s.x, s.y};
}

Vec3 Node::localPosition() const { return box_ ? Vec3(anchorPoint() + box_->position, local_.z) : local_; }

void Node::setLocalPosition(Vec3 p)
{
    local_ = p;
    if (box_) box_->position = p.xy() - anchorPoint();
    changed();
}

Vec3 Node::position() const
{
    const Vec3 here = localPosition();
    if (!parent_) return here;
    return {parent_->toWorld(here.xy()), parent_->position().z + here.z};
}

void Node::setPosition(Vec3 p) { setLocalPosition(parent_ ? Vec3(parent_->toLocal(p.xy()), p.z - parent_->position().z) : p); }

void Node::setScale(Vec2 s)
{
    if (s == scale_) return;
    scale_ = s;
    changed();
}

void Node::setTurn(float degrees)
{
    if (degrees == turn_) return;
    turn_ = degrees;
    changed();
}

Matrix Node::localMatrix() const { return Matrix::place(localPosition().xy(), scale_, turn_); }
Matrix Node::worldMatrix() const { return parent_ ? parent_->worldMatrix() * localMatrix() : localMatrix(); }

void Node::changed()
{
    const std::uint64_t version = ++World::Data::all().version;
    for (Node* n = this; n; n = n->parent_) n->version_ = version;
}

}
