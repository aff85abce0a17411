#pragma once
// The only way to keep a scene object or component beyond one call. A handle reads as none once its object
// is freed; destroying() tells earlier that it is on its way out.
#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <typeinfo>

namespace engine {

class Entity;
struct EntitySlot {
    Entity* object = nullptr;
    std::uint32_t generation = 1;
};

class Entity {
public:
    Entity(const Entity&) = delete;
    Entity& operator=(const Entity&) = delete;
    [[nodiscard]] bool destroying() const { return destroying_; }
    // Its own for ever, for whoever remembers something about it: another object may take its address.
    [[nodiscard]] std::uint64_t identity() const { return std::uint64_t(self_.slot) << 32 | self_.generation; }

protected:
    Entity();
    virtual ~Entity();

private:
    template<class> friend class Handle;
    friend class Node;
    friend class World;
    struct Ref {
        std::uint32_t slot = 0, generation = 0;
        bool operator==(const Ref&) const = default;
    };
    static constinit inline EntitySlot none_{};          // a fresh handle points at slot 0
    static constinit inline EntitySlot* slots_ = &none_; // all of them
    [[nodiscard]] static Entity* find(Ref ref)
    {
        const EntitySlot& slot = slots_[ref.slot];
        return slot.generation == ref.generation ? slot.object : nullptr;
    }
    struct Slots;
    static Slots& slots();
    [[noreturn]] static void missing(const std::type_info& type);

    Ref self_;
    bool destroying_ = false;
};

template<class T> class Handle {
public:
    Handle() = default;
    Handle(std::nullptr_t) {}
    Handle(const T* object)
    {
        if (object) ref_ = static_cast<const Entity*>(object)->self_;
    }
    Handle(const T& object) : Handle(&object) {}
    template<class U>
    requires std::is_convertible_v<U*, T*> Handle(const Handle<U>& other) : ref_(other.ref_) {}

    [[nodiscard]] T* get() const { return static_cast<T*>(Entity::find(ref_)); }
    // Using a handle that reads as none is an error in the calling code; it is thrown, never undefined.
    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if (T* object = get()) return *object;
        Entity::missing(typeid(T));
    }
    explicit operator bool() const { return Entity::find(ref_) != nullptr; }
    // There and not about to be freed.
    [[nodiscard]] bool alive() const
    {
        const Entity* object = Entity::find(ref_);
        return object && !object->destroying();
    }
    friend bool operator==(const Handle& a, const Handle& b) { return a.get() == b.get(); }

private:
    template<class> friend class Handle;
    Entity::Ref ref_;
};

}
