#pragma once
// A component does one job for a scene object. Derive from it, override the hooks you need, and add it with
// node.add<T>() or by its class name in a template.
#include "errors.h"
#include "fields.h"
#include "steps.h"

#include <memory>
#include <type_traits>

namespace engine {

class WorldDrawable;

class Component : public Entity {
public:
    ~Component() override;

    // The life of a component, in this order. None of them needs the base to be called.
    virtual void onFieldsSet() {}   // its own fields are set: read from a template, copied, or left as they begin
    virtual void onCreate() {}      // inside the call that makes the object, its fields and children set
    virtual void onEnable() {}      // it is switched on and its object shown; also each time this comes back
    virtual void onStart() {}       // once, before its first frame: the first time it is on and shown
    virtual void onStartFailed() {} // that threw an error
    virtual void onFixedStep() {}   // every 0.02 s
    virtual void onFrame() {}       // each frame
    virtual void onAnimate() {}     // each frame behind steps and tweens: for what plays by itself
    virtual void onDisable() {}     // the reverse of onEnable, also before the end
    virtual void onDestroy() {}     // once, at the end of the frame in which its object was destroyed
    virtual void onPause(bool) {}   // the game went to the background, or came back; only while it runs, as onQuit
    virtual void onQuit() {}        // the game ends; the scene is still whole

    [[nodiscard]] Node& node() const { return *node_; }
    [[nodiscard]] bool enabled() const { return enabled_; }
    void setEnabled(bool on);
    // Switched on, and its object and everything above it shown.
    [[nodiscard]] bool running() const;

    // Runs steps that take time; they end with this component. StepsId stops them earlier; steps that stop themselves
    // go on to their next wait.
    StepsId run(Steps steps);
    void stop(StepsId id);
    void stopAllSteps();

    // Does what may fail: an error costs this alone. The frame tells of it at its end, and whoever has called goes on.
    template<class Do> void attempt(const Do& deed) requires std::is_invocable_v<const Do&>
    {
        try {
            deed();
        } catch (...) {
            keepError(this);
        }
    }
    Steps attempt(Steps deed);

    [[nodiscard]] std::uint64_t serial() const { return serial_; } // rises with each component that is made

    // Redraw: what this component shows has changed.
    void changed() const;

protected:
    Component() = default;

private:
    friend class Node;
    friend class World;
    friend void destroy(Component&);

    Node* node_ = nullptr;
    const Kind* kind_ = nullptr;
    bool enabled_ = true;
    bool created_ = false, on_ = false, started_ = false;
    std::uint64_t serial_ = 0;
    std::uint32_t places_[4]{}; // in the world's lists of hooks
    std::vector<std::pair<StepsId, Steps>> steps_;
    StepsId nextSteps_ = 1;
};

// Runs steps on their owner while somebody else waits for them: `co_await runOn(*board, board->attack(unit, target));`. They end
// with their owner, or when they fail; who waits goes on either way.
[[nodiscard]] Signal runOn(Component& owner, Steps steps);

template<class T> const Kind& kindOf()
{
    static const Kind kind = [] {
        Kind k;
        k.name = readableName(typeid(T));
        Fields f;
        if constexpr (requires { T::fields(f); }) T::fields(f);
        k.fields = std::move(f.all);
        // A class that does not override a hook costs nothing each frame.
        if constexpr (!std::is_same_v<decltype(&T::onFrame), void (Component::*)()>) k.hooks |= FrameHook;
        if constexpr (!std::is_same_v<decltype(&T::onFixedStep), void (Component::*)()>) k.hooks |= FixedHook;
        if constexpr (!std::is_same_v<decltype(&T::onAnimate), void (Component::*)()>) k.hooks |= AnimateHook;
        if constexpr (!std::is_same_v<decltype(&T::onStart), void (Component::*)()>) k.hooks |= StartHook;
        if constexpr (std::is_base_of_v<WorldDrawable, T>) k.hooks |= DrawnHook;
        if constexpr (!std::is_abstract_v<T> && std::is_default_constructible_v<T>) k.make = []() -> Component* { return new T; };
        return k;
    }();
    return kind;
}

}
