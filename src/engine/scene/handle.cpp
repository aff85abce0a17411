#include "handle.h"

#include "fields.h"

#include <stdexcept>
#include <vector>

namespace engine {

namespace {
struct Slot {
    Entity* object = nullptr;
    std::uint32_t generation = 1;
};
struct Slots {
    std::vector<Slot> all{1}; // slot 0 stays empty: a fresh handle points at it
    std::vector<std::uint32_t> free;
};
Slots& slots()
{
    static Slots& s = *new Slots; // objects may outlive the end of main
    return s;
}
}

Entity::Entity()
{
    Slots& s = slots();
    if (s.free.empty()) {
        s.free.push_back(std::uint32_t(s.all.size()));
        s.all.emplace_back();
    }
    self_.slot = s.free.back();
    s.free.pop_back();
    Slot& slot = s.all[self_.slot];
    slot.object = this;
    self_.generation = slot.generation;
}

Entity::~Entity()
{
    Slots& s = slots();
    s.all[self_.slot] = {nullptr, self_.generation + 1};
    s.free.push_back(self_.slot);
}

Entity* Entity::find(Ref ref)
{
    const Slot& slot = slots().all[ref.slot];
    return slot.generation == ref.generation ? slot.object : nullptr;
}

void Entity::missing(const std::type_info& type)
{
    throw std::logic_error("used after it was freed, or never set: a handle to " + readableName(type));
}

}
