#pragma once
// A value that is read and written like a field although code may run behind it. All such members of the game have this form.
#include <algorithm>
#include <cstdint>
#include <functional>
#include <limits>
#include <utility>

template<class T> class Property {
public:
    explicit Property(T& field) : get_([&field] { return field; }), set_([&field](T value) { field = std::move(value); }) {}
    Property(std::function<T()> get, std::function<void(T)> set) : get_(std::move(get)), set_(std::move(set)) {}
    Property(const Property&) = delete;

    operator T() const { return get_(); }
    [[nodiscard]] T operator()() const { return get_(); }
    Property& operator=(T value) { return set_(std::move(value)), *this; }
    Property& operator=(const Property& other) { return *this = T(other); }
    // A sum past the largest number stops there.
    Property& operator+=(T by) { return *this = within(std::int64_t(get_()) + by); }
    Property& operator-=(T by) { return *this = within(std::int64_t(get_()) - by); }
    Property& operator++() { return *this += T(1); }
    Property& operator--() { return *this -= T(1); }

private:
    static T within(std::int64_t sum)
    {
        static_assert(sizeof(T) < sizeof sum);
        return T(std::clamp<std::int64_t>(sum, std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
    }
    std::function<T()> get_;
    std::function<void(T)> set_;
};
