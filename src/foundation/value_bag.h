#pragma once
// Values of any kind by name: what a view is opened with, and what a broadcast carries.
#include "engine/scene/callback.h"
#include "engine/scene/log.h"

#include <any>
#include <string>
#include <type_traits>
#include <unordered_map>

class ValueBag {
public:
    [[nodiscard]] bool haskey(const std::string& key) const { return m_dicParams.contains(key); }
    void clearData() { m_dicParams.clear(); }
    explicit operator bool() const { return !m_dicParams.empty(); }

protected:
    // The first value of a key stays; a second one is refused and logged.
    template<class T> void put(const std::string& key, T value)
    {
        if (!m_dicParams.emplace(key, Stored<T>(std::move(value))).second) engine::logError("重复的key值");
    }
    template<class T> [[nodiscard]] T get(const std::string& key, T defaultvalue) const
    {
        const auto found = m_dicParams.find(key);
        if (found == m_dicParams.end()) {
            engine::logInfo("没有key值为：{}的相关内容", key);
            return defaultvalue;
        }
        if (const auto* value = std::any_cast<Stored<T>>(&found->second)) return static_cast<T>(*value);
        engine::logError("\"{}\" was put as another kind of value", key);
        return defaultvalue;
    }

private:
    // Enumerations are numbers, literals are texts, and functions are callbacks of their parameters, whoever puts or reads them.
    template<class T> struct StoredAs {
        using type = T;
    };
    template<class T>
    requires std::is_enum_v<T>
    struct StoredAs<T> {
        using type = int;
    };
    template<class C, class R, class... A> static engine::Callback<std::decay_t<A>...> callbackOf(R (C::*)(A...) const);
    template<class C, class R, class... A> static engine::Callback<std::decay_t<A>...> callbackOf(R (C::*)(A...));
    template<class T>
    requires requires { &T::operator(); }
    struct StoredAs<T> {
        using type = decltype(callbackOf(&T::operator()));
    };
    template<class T> using Stored =
        std::conditional_t<std::is_convertible_v<T, const char*>, std::string, typename StoredAs<std::decay_t<T>>::type>;

    std::unordered_map<std::string, std::any> m_dicParams;
};
