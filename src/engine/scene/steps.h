#pragma once
// What takes time is written from top to bottom as a coroutine that returns Steps:
//
//     Steps Banner::show() { co_await seconds(0.5); co_await moveTo(node(), {0, 0}, 0.3); hide(); }
//     ...  run(show());                                     // ends with the component that runs it
//
// It starts at once and runs inside the frame. Steps may await other steps. Destroying them ends them wherever they wait.
//
// GCC 12 destroys some of what a line makes for its co_await twice: captures of a lambda, what is put together in braces, and the steps
// themselves where "?:" chooses them. These get a name first: `Steps next = far ? march() : fight(); co_await next;`
//
// What steps keep must outlive their waits, so they take handles and values. The compiler refuses captures, pointers and
// references to scene objects, and const references, which may lead to something temporary. Only a component or a const reference
// as the first parameter of a plain function escapes it, as it looks like a member's own object.
#include "handle.h"

#include <coroutine>
#include <cstdint>
#include <exception>
#include <memory>
#include <utility>

namespace engine {

using StepsId = std::uint32_t;
class Node;

template<class T>
concept LambdaWithCaptures = requires
{
    &T::operator();
}
&&!std::is_default_constructible_v<std::remove_const_t<T>>;
template<class T>
concept LeadsToObject = std::is_base_of_v<Entity, std::remove_pointer_t<std::remove_cvref_t<T>>>;

class Steps {
public:
    struct promise_type {
        std::coroutine_handle<> caller = std::noop_coroutine();

        promise_type() = default;
        // Gets the parameters; the first is the object of a member or of a lambda, where there is one.
        template<class First, class... Others> explicit promise_type(First&, Others&...)
        {
            static_assert(!LambdaWithCaptures<std::remove_reference_t<First>>,
                          "a lambda's captures are gone at its first wait: hand them over as parameters");
            static_assert(!std::is_pointer_v<First> || !LeadsToObject<First>, "the object may be gone after a wait: take a Handle");
            static_assert(!std::is_same_v<std::remove_cvref_t<First>, Node>, "the object may be gone after a wait: take a Handle");
            static_assert((!LeadsToObject<Others> && ...), "the object may be gone after a wait: take a Handle");
            static_assert((!std::is_const_v<std::remove_reference_t<Others>> && ...),
                          "it may be gone after a wait: take it by value, and not const");
        }

        Steps get_return_object() { return Steps(std::coroutine_handle<promise_type>::from_promise(*this)); }
        std::suspend_never initial_suspend() noexcept { return {}; }
        auto final_suspend() noexcept
        {
            struct BackToCaller {
                bool await_ready() noexcept { return false; }
                std::coroutine_handle<> await_suspend(std::coroutine_handle<promise_type> h) noexcept { return h.promise().caller; }
                void await_resume() noexcept {}
            };
            return BackToCaller{};
        }
        void return_void() {}
        void unhandled_exception() { error = std::current_exception(); }

        std::exception_ptr error;
    };

    Steps(Steps&& other) noexcept : frame_(std::exchange(other.frame_, {})) {}
    Steps& operator=(Steps other) noexcept
    {
        std::swap(frame_, other.frame_);
        return *this;
    }
    ~Steps()
    {
        if (frame_) frame_.destroy();
    }

    [[nodiscard]] bool done() const { return !frame_ || frame_.done(); }
    void rethrow() const
    {
        if (frame_ && frame_.done() && frame_.promise().error) std::rethrow_exception(frame_.promise().error);
    }

    bool await_ready() const { return done(); }
    void await_suspend(std::coroutine_handle<> caller) { frame_.promise().caller = caller; }
    void await_resume() const { rethrow(); }

private:
    explicit Steps(std::coroutine_handle<promise_type> frame) : frame_(frame) {}
    std::coroutine_handle<promise_type> frame_;
};

// A wait inside steps. It ends at the earliest in the next frame; order of waits that end together: as they began.
class Wait {
public:
    enum class Clock { game, real, frames };
    Wait(Clock clock, double length);
    Wait(const Wait&) = delete;
    Wait& operator=(const Wait&) = delete;
    ~Wait();

    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<> steps);
    void await_resume() {}

private:
    friend class Waits;
    Clock clock_;
    double length_, due_ = 0;
    std::uint64_t order_ = 0;
    std::coroutine_handle<> steps_;
};

[[nodiscard]] inline Wait seconds(double s) { return {Wait::Clock::game, s}; } // the game's time, which may run slower
[[nodiscard]] inline Wait realSeconds(double s) { return {Wait::Clock::real, s}; }
[[nodiscard]] inline Wait nextFrame() { return {Wait::Clock::frames, 1}; }

// Waits until somebody tells: `co_await done;` … `done.tell();`. Once told, nobody waits for it any more. The steps go on
// in the same frame, or in the next one when this one has run its steps, but never inside tell().
class Signal {
    struct State;

public:
    class Awaiter {
    public:
        explicit Awaiter(std::shared_ptr<State> state) : state_(std::move(state)) {}
        Awaiter(const Awaiter&) = delete;
        Awaiter& operator=(const Awaiter&) = delete;
        ~Awaiter();
        bool await_ready() const;
        void await_suspend(std::coroutine_handle<> steps);
        void await_resume() {}

    private:
        friend class Signal;
        friend class Waits;
        std::shared_ptr<State> state_;
        std::coroutine_handle<> steps_;
    };

    Signal();
    void tell();
    [[nodiscard]] bool told() const;
    Awaiter operator co_await() const { return Awaiter(state_); }

private:
    std::shared_ptr<State> state_;
};

// Kept by whoever will tell: the signal is told at the latest when it is destroyed, so that nobody waits for ever.
struct TellAtEnd {
    void operator()(Signal* signal) const
    {
        signal->tell();
        delete signal;
    }
};
using OwnSignal = std::unique_ptr<Signal, TellAtEnd>;

}
