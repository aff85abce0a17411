#pragma once
// How the game's files keep records. A record describes itself once, and the description is written as well as read:
//
//     struct Ruin {
//         int tile = 0;
//         std::string name;
//         template<class S> void fields(S& s) { s(tile, name); }
//     };
//     RecordWriter{bytes}(ruins); // numbers, texts, dates, lists, maps, arrays and records of all these
//
// A record that later versions may lengthen derives from SavedRecord: it lies in a block of its own.
#include "engine/scene/date_time.h"
#include "engine/scene/ordered_map.h"
#include "foundation/file_utils.h"
#include "foundation/serialize_object.h"
#include "foundation/types.h"

#include <array>
#include <optional>
#include <vector>

namespace zem {

// Raw is an engine::ByteWriter or ByteReader.
template<class Raw> class RecordStream {
public:
    static constexpr bool reading = Raw::reading;
    explicit RecordStream(Raw& raw) : raw_(raw) {}

    // Lists and maps stand behind their count, arrays without one. Countries, campaigns and difficulties take one byte.
    template<class... T> void operator()(T&... values) { (value(values), ...); }

    // A number in one byte; `small` reads it from 0 to 255, `smallSigned` from -128.
    template<class T> void small(T& number) { as<std::uint8_t>(number); }
    template<class T> void smallSigned(T& number) { as<std::int8_t>(number); }
    // False where older files end.
    [[nodiscard]] bool more() const
    {
        if constexpr (reading)
            return !raw_.atEnd();
        else
            return true;
    }
    // What older files lack at their end: false, and nothing changes, when there is nothing more to read.
    template<class... T> bool newer(T&... values)
    {
        if (!more()) return false;
        (value(values), ...);
        return true;
    }
    // A text or list that is left out when it is empty.
    template<class T> void unlessEmpty(T& values)
    {
        bool there = !values.empty();
        raw_(there);
        if constexpr (reading) values.clear();
        if (there) value(values);
    }
    // Behind its length: a reader skips what it doesn't know. `inside` gets a stream of its own.
    template<class F> void block(F inside)
    {
        if constexpr (reading) {
            Raw contents = raw_.block();
            RecordStream stream(contents);
            inside(stream);
        } else {
            Raw contents;
            RecordStream stream(contents);
            inside(stream);
            raw_.block(contents);
        }
    }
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

private:
    template<class T> struct IsArray : std::false_type {
    };
    template<class T, std::size_t n> struct IsArray<std::array<T, n>> : std::true_type {
    };
    template<template<class...> class Kind, class T> struct Is : std::false_type {
    };
    template<template<class...> class Kind, class... T> struct Is<Kind, Kind<T...>> : std::true_type {
    };

    template<class T> void value(T& v)
    {
        using V = std::remove_const_t<T>;
        if constexpr (std::is_same_v<V, CountryType> || std::is_same_v<V, CampType> || std::is_same_v<V, game_DiffcultMode>)
            small(v);
        else if constexpr (std::is_same_v<V, engine::DateTime>)
            date(v);
        else if constexpr (IsArray<V>::value)
            for (auto& element : v) value(element);
        else if constexpr (Is<std::vector, V>::value)
            list(v);
        else if constexpr (Is<engine::OrderedMap, V>::value)
            entries(v, [this](auto& key) { value(key); });
        else if constexpr (Is<std::optional, V>::value)
            optional(v);
        else if constexpr (Is<std::shared_ptr, V>::value)
            owned(v);
        else if constexpr (std::is_base_of_v<SerializeObject, V>)
            saved(v);
        else if constexpr (std::is_class_v<V> && !std::is_same_v<V, std::string>)
            const_cast<V&>(v).fields(*this); // a writer only looks
        else
            raw_(v);
    }
    template<class Kept, class T> void as(T& v)
    {
        auto kept = Kept(v);
        raw_(kept);
        if constexpr (reading) v = static_cast<T>(kept);
    }
    template<class C> int count(const C& all)
    {
        if constexpr (reading)
            return raw_.count();
        else
            raw_(std::int32_t(all.size()));
        return int(all.size());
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
            for (int i = 0; i < n; ++i) value(v.emplace_back()); // a false count must not take room beforehand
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
    template<class T> void optional(T& v)
    {
        bool there = v.has_value();
        raw_(there);
        if constexpr (reading) v = there ? T(std::in_place) : T();
        if (there) value(*v);
    }
    template<class T> void owned(T& v)
    {
        if constexpr (reading) v = std::make_shared<typename T::element_type>();
        value(*v);
    }
    template<class T> void saved(T& v)
    {
        if constexpr (reading) {
            Raw contents = raw_.block();
            v.loadFromStream(contents);
        } else
            v.saveToStream(raw_);
    }

    Raw& raw_;
};
using RecordWriter = RecordStream<engine::ByteWriter>;
using RecordReader = RecordStream<engine::ByteReader>;

// Gives T, which has fields(), the two operations of a record that saves itself.
template<class T> class SavedRecord : public SerializeObject {
public:
    void loadFromStream(engine::ByteReader& br) override
    {
        RecordReader s(br);
        static_cast<T&>(*this).fields(s);
    }
    void saveToStream(engine::ByteWriter& bw) const override
    {
        engine::ByteWriter ms;
        RecordWriter s(ms);
        const_cast<T&>(static_cast<const T&>(*this)).fields(s);
        FileUtils::WriteDataToWriter(bw, ms);
    }
};

}
