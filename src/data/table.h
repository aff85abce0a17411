#pragma once
// How the files of the game's tables become records. A list of columns tells which attribute fills which field:
//
//     const Columns<MedalData> medalColumns{{"id", &MedalData::m_id}, {"des", &MedalData::m_des, translated}};
//
// The field's type decides how the text is read: a number, a text, a flag (true when it is 1), a list between commas, as many
// values as an array has room for, pairs "key,value;key,value" of a map. What differs is named behind the field. An attribute
// must be there unless its name ends with "?". What does not fit throws BadResource with the file, the line, the row, the
// attribute and what belongs there.
#include "engine/scene/ordered_map.h"
#include "engine/scene/xml.h"
#include "foundation/types.h"

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace zem::Common {

// The path of a table that is the same in every language, and of one in the player's.
[[nodiscard]] std::string neutral(const std::string& name);
[[nodiscard]] std::string localised(const std::string& name);

struct Row {
    [[noreturn]] void fail(std::string_view what) const;
    const engine::XmlFile& file;
    pugi::xml_node element;
};

// The text of an attribute, or a part of it, on its way into a field.
struct Cell {
    [[nodiscard]] Cell part(std::string_view of) const { return {row, attribute, of}; }
    [[noreturn]] void mustBe(std::string_view what) const;
    const Row& row;
    const char* attribute;
    std::string_view text;
};

// ---- how texts are read

template<class F> void eachPart(std::string_view text, char separator, F use)
{
    for (std::size_t from = 0, to; from <= text.size(); from = to + 1) {
        to = std::min(text.find(separator, from), text.size());
        use(text.substr(from, to - from));
    }
}

template<class T>
requires(std::is_integral_v<T> || std::is_enum_v<T>) void readCell(T& value, const Cell& cell)
{
    int number = 0;
    if (!engine::parse(cell.text, number)) cell.mustBe("a whole number");
    if constexpr (std::is_same_v<T, bool>)
        value = number == 1;
    else
        value = static_cast<T>(number);
}
void readCell(float& value, const Cell& cell);
void readCell(std::string& value, const Cell& cell);
void readCell(engine::Vec3& value, const Cell& cell); // where a camera stands: x and y; it looks from 10 units above

template<class T> void readCell(std::vector<T>& values, const Cell& cell, char separator = ',')
{
    values.clear();
    eachPart(cell.text, separator, [&](std::string_view part) { readCell(values.emplace_back(), cell.part(part)); });
}

template<class T, std::size_t N> void readCell(std::array<T, N>& values, const Cell& cell)
{
    std::size_t n = 0;
    eachPart(cell.text, ',', [&](std::string_view part) {
        if (n == N) cell.mustBe(fmt::format("at most {} values", N));
        readCell(values[n++], cell.part(part));
    });
}

// Key and value of each group, checked; what stands behind them in a group is ignored.
template<class F> void eachPair(const Cell& cell, char groups, char between, F use)
{
    eachPart(cell.text, groups, [&](std::string_view group) {
        const std::size_t key = group.find(between);
        if (key == group.npos) cell.part(group).mustBe(fmt::format("two numbers with \"{}\" between them", between));
        int first = 0, second = 0;
        readCell(first, cell.part(group.substr(0, key)));
        readCell(second, cell.part(group.substr(key + 1, group.find(between, key + 1) - key - 1)));
        use(first, second);
    });
}

template<class K, class V> void readCell(engine::OrderedMap<K, V>& values, const Cell& cell, char groups = ';', char between = ',')
{
    eachPair(cell, groups, between, [&](int key, int value) {
        const V stored = std::is_same_v<V, bool> ? value != -1 : static_cast<V>(value);
        if (!values.add(static_cast<K>(key), stored)) cell.mustBe(fmt::format("without a second value for {}", key));
    });
}

// ---- what can be named behind a field

// A list between other signs.
inline auto parts(char separator)
{
    return [separator](auto& values, const Cell& cell) { readCell(values, cell, separator); };
}
// These texts leave the field as it is.
template<class... Marks> auto unless(Marks... marks)
{
    return [=](auto& value, const Cell& cell) {
        if (((cell.text != marks) && ...)) readCell(value, cell);
    };
}
// One place of an array.
inline auto at(std::size_t place)
{
    return [place](auto& values, const Cell& cell) { readCell(values[place], cell); };
}
// A whole number between two others.
inline auto within(int least, int most)
{
    return [=](auto& value, const Cell& cell) {
        int number = 0;
        if (!engine::parse(cell.text, number) || number < least || number > most)
            cell.mustBe(fmt::format("a whole number from {} to {}", least, most));
        value = static_cast<std::decay_t<decltype(value)>>(number);
    };
}
// Numbers of bits; "-1" and nothing are none.
inline auto bits(char separator)
{
    return [separator](int& set, const Cell& cell) {
        std::vector<int> numbers;
        if (!cell.text.empty() && cell.text != "-1") readCell(numbers, cell, separator);
        for (const int n : numbers) set |= 1 << (n & 31);
    };
}
// So many numbers of a list; what stands behind them is ignored.
inline auto first(std::size_t count)
{
    return [count](auto& values, const Cell& cell) {
        std::vector<float> numbers;
        eachPart(cell.text, ',', [&](std::string_view part) {
            if (numbers.size() < count) readCell(numbers.emplace_back(), cell.part(part));
        });
        if (numbers.size() < count) cell.mustBe(fmt::format("at least {} numbers", count));
        if constexpr (requires { values.clear(); })
            values.assign(numbers.begin(), numbers.end());
        else
            std::ranges::copy(numbers, values.begin());
    };
}
void whole(float& value, const Cell& cell);            // a whole number, although the field is none
void translated(std::string& value, const Cell& cell); // the text of that key

// ---- columns and tables

template<class R> class Column {
public:
    template<class V, class Owner> Column(const char* attribute, V Owner::*field) :
        Column(attribute, field, [](V& value, const Cell& cell) { readCell(value, cell); })
    {
    }
    template<class V, class Owner, class How> Column(const char* attribute, V Owner::*field, How how) :
        Column(attribute, [field, how](R& record, const Cell& cell) { how(record.*field, cell); })
    {
    }
    Column(const char* attribute, std::function<void(R&, const Cell&)> read) : attribute_(attribute), read_(std::move(read))
    {
        if (attribute_.ends_with('?')) attribute_.pop_back(), needed_ = false;
    }

    void read(R& record, const Row& row, pugi::xml_attribute& last) const
    {
        const pugi::xml_attribute found = row.element.attribute(attribute_.c_str(), last);
        if (found)
            read_(record, {row, attribute_.c_str(), found.value()});
        else if (needed_)
            row.fail(fmt::format("lacks \"{}\"", attribute_));
    }
    [[nodiscard]] const std::string& attribute() const { return attribute_; }

private:
    std::string attribute_;
    bool needed_ = true;
    std::function<void(R&, const Cell&)> read_;
};
template<class R> using Columns = std::vector<Column<R>>;

template<class R> void fill(R& record, const Row& row, const std::type_identity_t<Columns<R>>& columns)
{
    pugi::xml_attribute last;
    for (const Column<R>& column : columns) column.read(record, row, last);
}

// The rows below another one, or those of a whole table, in their order.
template<class F> void eachRow(const Row& above, const char* element, F use)
{
    for (const pugi::xml_node child : above.element.children(element)) use(Row{above.file, child});
}
template<class F> void eachRow(const std::string& path, const char* root, const char* element, F use)
{
    const engine::XmlFile file(path);
    eachRow(Row{file, file.root(root)}, element, use);
}

template<class R> [[nodiscard]] std::vector<R> readList(const Row& above, const char* element, const Columns<R>& columns)
{
    std::vector<R> records;
    eachRow(above, element, [&](const Row& row) { fill(records.emplace_back(), row, columns); });
    return records;
}

// Refuses a key that is there already.
template<class K, class V>
void add(engine::OrderedMap<K, V>& table, const std::type_identity_t<K>& key, std::type_identity_t<V> record, const Row& row)
{
    if (!table.add(key, std::move(record))) row.fail("has an id that an earlier row has");
}

// A whole table whose rows are told apart by a field. `more` sees each record before it is kept.
template<class K, class R, class Owner, class F> void readTable(engine::OrderedMap<K, R>& table, K Owner::*id, const std::string& path,
                                                                const char* root, const char* element, const Columns<R>& columns, F more)
{
    eachRow(path, root, element, [&](const Row& row) {
        R record{};
        fill(record, row, columns);
        more(record, row);
        const K key = record.*id;
        add(table, key, std::move(record), row);
    });
}
template<class K, class R, class Owner> void readTable(engine::OrderedMap<K, R>& table, K Owner::*id, const std::string& path,
                                                       const char* root, const char* element, const Columns<R>& columns)
{
    readTable(table, id, path, root, element, columns, [](R&, const Row&) {});
}

}
