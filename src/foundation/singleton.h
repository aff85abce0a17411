#pragma once
// A component of which one lives at a time; a second one destroys its own object. A class with work of its own in onCreate
// starts it with `if (!becomeInstance()) return;`.
#include "engine/scene/callback.h"
#include "engine/scene/node.h"

namespace zem {

template<class T> class Singleton : public engine::Component {
public:
    static inline engine::Handle<T> s_instance;
    static inline engine::Event<> InstanceSet;
    [[nodiscard]] static bool s_InstanceExists() { return s_instance.alive(); }

    void onCreate() override { becomeInstance(); }
    void onDestroy() override
    {
        if (isInstance()) s_instance = nullptr;
    }

protected:
    [[nodiscard]] bool isInstance() const { return s_instance.get() == this; }
    // False for a second one, which has destroyed its object and does nothing else.
    bool becomeInstance()
    {
        if (s_InstanceExists() && !isInstance()) {
            destroy(node());
            return false;
        }
        s_instance = static_cast<T*>(this);
        InstanceSet();
        return true;
    }
};

}
