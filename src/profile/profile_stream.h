#pragma once
// The kinds of values in the profile's file. One description of a record, `s(m_a, m_b)`, is written, read or kept in memory.
#include "engine/scene/bytes.h"
#include "engine/scene/date_time.h"
#include "engine/scene/ordered_map.h"
#include "foundation/types.h"

#include <array>
#include <functional>
#include <vector>

namespace zem {

// Raw is an engine::ByteWriter or ByteReader.
template<class Raw> class ProfileStream {
public:
    static constexpr bool reading = Raw::reading;
    explicit ProfileStream(Raw& raw) : raw_(raw) {}

    // Lists and maps stand behind their count, arrays without one. Countries, campaigns and difficulties take one byte.
    template<class... T> void operator()(T&... values) { (value(values), ...); }
    // An array behind its count. Of a longer one the surplus is dropped.
    template<class A> void counted(A& array)
    {
        const int n = count(array);
        for (int i = 0; i < n; ++i) {
            if constexpr (reading) {
                typename A::value_type dropped{};
                value(std::size_t(i) < array.size() ? array[std::size_t(i)] : dropped);
            } else
                value(array[std::size_t(i)]);
        }
    }
    // A map whose keys take four bytes although their kind has a shorter form.
    template<class M> void wideKeys(M& map)
    {
        entries(map, [this](auto& key) { raw_(key); });
    }
    // Records behind their count that write and read themselves.
    template<class C, class Write, class Read> void records(C& all, Write write, Read read)
    {
        if constexpr (reading) {
            all.clear();
            for (int n = raw_.count(); n > 0; --n) read(raw_);
        } else {
            count(all);
            for (const auto& record : all) write(record, raw_);
        }
    }
    // What is written beside the values and means nothing to a reader.
    template<class T> void note(T written) { raw_(written); }

    template<class C> int count(const C& all)
    {
        if constexpr (reading)
            return raw_.count();
        else
            raw_(std::int32_t(all.size()));
        return int(all.size());
    }

private:
    template<class T> struct IsArray : std::false_type {
    };
    template<class T, std::size_t n> struct IsArray<std::array<T, n>> : std::true_type {
    };
    template<class T> struct IsList : std::false_type {
    };
    template<class T> struct IsList<std::vector<T>> : std::true_type {
    };
    template<class T> struct IsMap : std::false_type {
    };
    template<class K, class V> struct IsMap<engine::OrderedMap<K, V>> : std::true_type {
    };

    template<class T> void value(T& v)
    {
        using V = std::remove_const_t<T>;
        if constexpr (std::is_same_v<V, CountryType> || std::is_same_v<V, CampType> || std::is_same_v<V, game_DiffcultMode>)
            byte(v);
        else if constexpr (std::is_same_v<V, engine::DateTime>)
            date(v);
        else if constexpr (IsArray<V>::value)
            for (auto& element : v) value(element);
        else if constexpr (IsList<V>::value)
            list(v);
        else if constexpr (IsMap<V>::value)
            entries(v, [this](auto& key) { value(key); });
        else
            raw_(v);
    }
    template<class T> void byte(T& v)
    {
        auto small = std::uint8_t(v);
        raw_(small);
        if constexpr (reading) v = static_cast<T>(small);
    }
    // Whatever is no date reads as the first day of all, an empty text as no change.
    template<class T> void date(T& v)
    {
        if constexpr (reading) {
            const auto text = raw_.template read<std::string>();
            if (!text.empty()) v = engine::DateTime::parse(text).value_or(engine::DateTime{});
        } else
            raw_(v.text());
    }
    template<class T> void list(T& v)
    {
        const int n = count(v);
        if constexpr (reading) {
            v.clear();
            for (int i = 0; i < n; ++i) value(v.emplace_back());
        } else
            for (auto& element : v) value(element);
    }
    template<class M, class Key> void entries(M& map, Key readKey)
    {
        const int n = count(map);
        if constexpr (reading) {
            for (int i = 0; i < n; ++i) {
                std::remove_const_t<typename std::remove_reference_t<decltype(*map.begin())>::first_type> key{};
                readKey(key);
                value(map[key]);
            }
        } else
            for (auto& [key, v] : map) readKey(key), value(v);
    }

    Raw& raw_;
};

// Copies of the same values, to put them back.
class KeptValues {
public:
    template<class... T> void operator()(T&... values) { (keep(values), ...); }
    template<class A> void counted(A& array) { keep(array); }
    template<class M> void wideKeys(M& map) { keep(map); }
    template<class C, class Write, class Read> void records(C& all, Write, Read) { keep(all); }
    template<class T> void note(const T&) {}
    void putBack() const
    {
        for (const auto& restore : restores_) restore();
    }

private:
    template<class T> void keep(T& value)
    {
        restores_.push_back([&value, copy = value] { value = copy; });
    }
    std::vector<std::function<void()>> restores_;
};

}
