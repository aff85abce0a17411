#pragma once
// A scene object: a name, a place, children in order, and components that do the work.
#include "component.h"

#include <memory>
#include <span>

namespace engine {

class Node final : public Entity {
public:
    // Made at the top of the active scene, or below a parent at its end.
    static Node& make(std::string name, Node* parent = nullptr);

    [[nodiscard]] const std::string& name() const { return name_; }
    void setName(std::string name) { name_ = std::move(name); }
    [[nodiscard]] const std::string& tag() const { return tag_; }
    void setTag(std::string tag) { tag_ = std::move(tag); }

    // ---- tree
    [[nodiscard]] Node* parent() const { return parent_; }
    [[nodiscard]] std::span<Node* const> children() const { return children_; }
    [[nodiscard]] int childCount() const { return int(children_.size()); }
    [[nodiscard]] Node* child(int index) const;                 // none outside the list
    [[nodiscard]] Node* find(std::string_view path) const;      // "a/b": names separated by "/"; "" is this object
    [[nodiscard]] Node& at(std::string_view path) const;        // the same, but throws an error that names what is missing
    [[nodiscard]] Node* findBelow(std::string_view name) const; // depth-first, hidden ones included
    [[nodiscard]] std::string path() const;                     // for messages
    enum class Keep { local, world };
    void setParent(Node* parent, Keep place = Keep::world); // none: the top of the scene; the object becomes the last child
    [[nodiscard]] int index() const;                        // among its siblings
    void setIndex(int index);
    void toFront() { setIndex(1 << 30); } // last sibling, drawn above the others
    void toBack() { setIndex(0); }

    // ---- shown or hidden
    [[nodiscard]] bool shown() const { return shownSelf_ && shownAbove_; } // with everything above it
    [[nodiscard]] bool shownSelf() const { return shownSelf_; }
    void setShown(bool shown);

    // ---- components
    template<class T> T& add() { return static_cast<T&>(attach(new T, kindOf<T>())); }
    template<class T> [[nodiscard]] T* get() const
    {
        for (const auto& c : components_)
            if (T* t = as<T>(*c); t && (destroying() || !t->destroying())) return t;
        return nullptr;
    }
    template<class T> [[nodiscard]] T& the() const // throws an error that names object and class where there is none
    {
        if (T* t = get<T>()) return *t;
        lacks(typeid(T));
    }
    template<class T> [[nodiscard]] T& the(std::string_view path) const { return at(path).the<T>(); }
    template<class T> [[nodiscard]] T* getAbove() const // on this object or the nearest one above it
    {
        for (const Node* n = this; n; n = n->parent_)
            if (T* t = n->get<T>()) return t;
        return nullptr;
    }
    template<class T> [[nodiscard]] T* getBelow() const // on this object or the first one below it, hidden ones included
    {
        if (T* t = get<T>()) return t;
        for (const Node* c : children_)
            if (T* t = c->getBelow<T>()) return t;
        return nullptr;
    }
    template<class T> [[nodiscard]] std::vector<T*> allBelow() const // in the order of the tree, this object's own first
    {
        std::vector<T*> found;
        collect(found);
        return found;
    }
    [[nodiscard]] std::span<const std::unique_ptr<Component>> components() const { return components_; }

    // ---- place. Positions of widgets are measured between pivots; all canvases share one space whose origin
    // is the middle of the screen.
    [[nodiscard]] Vec3 localPosition() const;
    void setLocalPosition(Vec3 p);
    [[nodiscard]] Vec3 position() const; // in the world
    void setPosition(Vec3 p);
    [[nodiscard]] Vec2 scale() const { return scale_; }
    void setScale(Vec2 s);
    void setScale(float s) { setScale({s, s}); }
    [[nodiscard]] float turn() const { return turn_; } // degrees, counter-clockwise
    void setTurn(float degrees);
    [[nodiscard]] Matrix localMatrix() const;
    [[nodiscard]] Matrix worldMatrix() const;
    [[nodiscard]] Vec2 toWorld(Vec2 local) const { return worldMatrix()(local); }
    [[nodiscard]] Vec2 toLocal(Vec2 world) const { return worldMatrix().inverse()(world); }

    // ---- a widget's rectangle: its anchors say where in the parent it hangs, the rest is relative to them
    struct Box {
        Vec2 anchorMin{.5f, .5f}, anchorMax{.5f, .5f}, pivot{.5f, .5f};
        Vec2 position{};     // of the pivot, from the anchors
        Vec2 extra{};        // size beyond the anchors' span
        bool screen = false; // as large as the screen whatever the rest says
    };
    [[nodiscard]] bool hasBox() const { return box_ != nullptr; }
    [[nodiscard]] const Box& box() const; // a standard one where there is none
    void setBox(const Box& box);
    [[nodiscard]] Vec2 size() const;
    void setSize(Vec2 size); // keeps anchors, pivot and position
    [[nodiscard]] Vec2 pivot() const { return box().pivot; }
    [[nodiscard]] Vec2 anchoredPosition() const { return box().position; }
    void setAnchoredPosition(Vec2 p);
    [[nodiscard]] Area area() const; // of its own rectangle, around its pivot

    // ---- redrawing
    void changed();                                                  // it, or something below it, looks different now
    [[nodiscard]] std::uint64_t version() const { return version_; } // rises with every such change

    ~Node() override;

private:
    friend class World;
    friend void destroy(Node&);
    friend void surviveScenes(Node&);

    explicit Node(std::string name) : name_(std::move(name)) {}
    template<class T> static T* as(Component& c)
    {
        if constexpr (std::is_final_v<T>) // many times faster
            return c.kind_ == &kindOf<T>() ? static_cast<T*>(&c) : nullptr;
        else
            return dynamic_cast<T*>(&c);
    }
    template<class T> void collect(std::vector<T*>& found) const
    {
        for (const auto& c : components_)
            if (T* t = as<T>(*c); t && !t->destroying()) found.push_back(t);
        for (const Node* c : children_) c->collect(found);
    }
    Component& attach(Component* component, const Kind& kind, bool create = true);
    [[noreturn]] void lacks(const std::type_info& type) const;
    void leaveParent();
    void updateShown(bool above);
    void passShown(bool above, std::vector<Handle<Component>>& turned);
    Vec2 anchorPoint() const;

    std::string name_, tag_;
    Node* parent_ = nullptr;
    std::vector<Node*> children_;
    std::vector<std::unique_ptr<Component>> components_;
    bool shownSelf_ = true, shownAbove_ = true, kept_ = false;
    Vec3 local_;
    Vec2 scale_{1, 1};
    float turn_ = 0;
    std::unique_ptr<Box> box_;
    std::uint64_t version_ = 0;
};

// Takes the object out of its parent now and frees it, with everything below it, at the end of the frame.
void destroy(Node& node);
void destroy(Component& component);
void destroyAfter(Node& node, double seconds);
// At once, hooks included: only where nothing of the object is being called. What hangs below something that is being
// destroyed goes with it.
void destroyNow(Node& node);

// A copy of a living object with everything below it, named after it with "(Clone)" behind.
Node& copyOf(const Node& source, Node* parent = nullptr);

template<class T> bool Fields::set(Handle<T>& value, std::string_view text, const Links& links)
{
    Node* found = links.byPath(text);
    if (!found) return false;
    if constexpr (std::is_same_v<T, Node>)
        return value = found, true;
    else {
        value = found->template get<T>();
        return bool(value);
    }
}
template<class T> void Fields::take(const Handle<T>& from, Handle<T>& to, const Links& links)
{
    to = from;
    T* source = from.get();
    if (!source) return;
    if constexpr (std::is_same_v<T, Node>)
        to = links.copyOf(*source);
    else if (Node* copy = links.copyOf(source->node()); copy != &source->node()) {
        int before = 0; // the same one of several
        for (const auto& c : source->node().components()) {
            if (c.get() == source) break;
            before += !c->destroying() && typeid(*c) == typeid(*source);
        }
        to = nullptr;
        for (const auto& c : copy->components())
            if (typeid(*c) == typeid(*source) && before-- == 0) to = dynamic_cast<T*>(c.get());
    }
}

}
