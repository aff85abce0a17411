#pragma once
// Callback: a function that knows whom it belongs to and stays silent once its owner is gone.
// Event: a list of them that may change while it is being called.
#include "errors.h"
#include "handle.h"

#include <algorithm>
#include <array>
#include <cstring>
#include <functional>
#include <memory>
#include <vector>

namespace engine {

template<class... Args> class Callback {
public:
    Callback() = default;
    Callback(std::nullptr_t) {}
    // Belongs to nobody: for functions that need no object.
    template<class F>
    requires std::is_invocable_v<F&, Args...> &&(!std::is_same_v<std::remove_cvref_t<F>, Callback>)Callback(F function) :
        target_(std::make_shared<Target>(Target{std::move(function), {}, false, {}}))
    {
    }
    // Ends with its owner, a component or scene object.
    template<class F> Callback(const Entity& owner, F function) requires std::is_invocable_v<F&, Args...>
        : target_(std::make_shared<Target>(Target{std::move(function), owner, true, {}}))
    {
    }
    // A member function of its owner; equal to any other callback of the same function and owner.
    template<class T, class B> Callback(T& owner, void (B::*method)(Args...)) :
        Callback(owner, [&owner, method](Args... a) { (owner.*method)(a...); })
    {
        static_assert(sizeof method <= sizeof(Method));
        std::memcpy(target_->method.data(), &method, sizeof method);
    }

    explicit operator bool() const { return target_ && (!target_->owned || target_->owner.alive()); }
    void operator()(Args... args) const
    {
        if (!*this) return;
        auto kept = target_; // the call may drop this callback
        try {
            kept->function(args...);
        } catch (...) {
            blame(kept->owner.get());
            throw;
        }
    }
    friend bool operator==(const Callback& a, const Callback& b)
    {
        if (a.target_ == b.target_) return true;
        return a.target_ && b.target_ && a.target_->method != Method{} && a.target_->method == b.target_->method &&
               a.target_->owner == b.target_->owner;
    }

private:
    using Method = std::array<unsigned char, 2 * sizeof(void*)>;
    struct Target {
        std::function<void(Args...)> function;
        Handle<Entity> owner;
        bool owned;
        Method method;
    };
    std::shared_ptr<Target> target_;
};

template<class... Args> class Event {
public:
    void add(Callback<Args...> listener)
    {
        dropSilent();
        listeners_.push_back(std::move(listener));
    }
    template<class T, class F> void add(T& owner, F function) { add(Callback<Args...>(owner, function)); }
    void remove(const Callback<Args...>& listener) { std::erase(listeners_, listener); }
    void clear() { listeners_.clear(); }
    [[nodiscard]] bool has(const Callback<Args...>& listener) const { return std::ranges::find(listeners_, listener) != listeners_.end(); }
    [[nodiscard]] bool empty() const { return listeners_.empty(); }
    // Listeners added during the call are first called next time; those removed during it are not called any more.
    void operator()(Args... args)
    {
        dropSilent();
        const auto called = listeners_;
        for (const auto& listener : called)
            if (has(listener)) listener(args...);
    }

    void dropSilent() // those whose owner is gone
    {
        std::erase_if(listeners_, [](const Callback<Args...>& c) { return !c; });
    }

private:
    std::vector<Callback<Args...>> listeners_;
};

}
