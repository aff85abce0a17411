#include "handle.h"

#include "fields.h"

#include <stdexcept>
#include <vector>

namespace engine {

struct Entity::Slots {
    std::vector<EntitySlot> all{1}; // slot 0 stays empty: a fresh handle points at it
    std::vector<std::uint32_t> free;
};

Entity::Slots& Entity::slots()
{
    static Slots& s = *new Slots; // objects may outlive the end of main
    return s;
}

Entity::Entity()
{
    Slots& s = slots();
    if (s.free.empty()) {
        s.free.push_back(std::uint32_t(s.all.size()));
        s.all.emplace_back();
        slots_ = s.all.data();
    }
    self_.slot = s.free.back();
    s.free.pop_back();
    EntitySlot& slot = s.all[self_.slot];
    slot.object = this;
    self_.generation = slot.generation;
}

Entity::~Entity()
{
    Slots& s = slots();
    s.all[self_.slot] = {nullptr, self_.generation + 1};
    s.free.push_back(self_.slot);
}

void Entity::missing(const std::type_info& type)
{
    throw std::logic_error("used after it was freed, or never set: a handle to " + readableName(type));
}

}
