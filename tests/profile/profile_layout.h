#pragma once
// A profile's file written field by field with values of its own, and what each field holds after it was read. It repeats the order of
// the file on purpose: players' files from older versions lie that way.
#include "engine/services/desktop.h"
#include "player_files.h"

#include <functional>

class ProfileLayout {
public:
    struct Field {
        int group;
        const void* where;
        std::function<bool()> asWritten, initial;
    };
    static constexpr int groups = 65, alwaysThere = 17;

    ProfileLayout();
    [[nodiscard]] std::span<const std::uint8_t> upTo(int group) const { return std::span(out.bytes()).first(ends.at(std::size_t(group))); }
    [[nodiscard]] std::span<const std::uint8_t> all() const { return out.bytes(); }

    // Where a file that was written is unlike the one that players have; "" for the same.
    [[nodiscard]] std::string difference(std::span<const std::uint8_t> written) const;

    std::vector<Field> fields;
    std::vector<std::size_t> ends{0}; // behind each group

private:
    using P = PlayerData;
    void countries(), roster(), common(), campaigns(), festivals(), later();

    template<class... T> void group(T&... values)
    {
        (next(values), ...);
        ends.push_back(out.size());
    }
    template<class T> void next(T& field)
    {
        ++number;
        if constexpr (std::is_same_v<T, bool>)
            is(field, !field);
        else if constexpr (std::is_same_v<T, DateTime>)
            is(field, DateTime(2026, 1, 2, 3, 4, 5).plusSeconds(number));
        else if constexpr (std::is_same_v<T, std::string>)
            is(field, "text " + std::to_string(number));
        else if constexpr (std::is_same_v<T, FirstChargeState>)
            is(field, gotReward);
        else if constexpr (requires { field.size(); })
            for (auto& n : field) next(n);
        else
            is(field, T(number));
    }
    template<class T> void is(T& field, T value)
    {
        if constexpr (std::is_same_v<T, DateTime>)
            out.write(value.text());
        else
            out(value);
        fields.push_back(
            {int(ends.size()), &field, [&field, value] { return field == value; }, [&field, first = field] { return field == first; }});
    }
    template<class A> void counted(A& array)
    {
        out.write(int(array.size()));
        next(array);
    }
    template<class... N> void ints(N... n) { (out.write(int(n)), ...); }
    void byte(int value) { out.write(std::uint8_t(value)); }
    void list(const std::vector<int>& values)
    {
        ints(values.size());
        for (const int v : values) ints(v);
    }
    template<class Levels> void openLevels(const Levels& levels);
    template<class Levels> void difficulties(const Levels& levels);
    template<class Levels> void stars(const Levels& levels);

    engine::ByteWriter out;
    int number = 1000;
};
