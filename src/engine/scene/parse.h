#pragma once
// Texts to values and back, the same on every machine: a point for decimals, no thousands separators.
#include "values.h"

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Each returns false and leaves the value alone when the text is not exactly one of its kind.
bool parse(std::string_view text, int& value);
bool parse(std::string_view text, std::int64_t& value);
bool parse(std::string_view text, float& value);
bool parse(std::string_view text, double& value);
bool parse(std::string_view text, bool& value); // "true", "false", "1", "0"
bool parse(std::string_view text, std::string& value);
bool parse(std::string_view text, Vec2& value);  // "3,4"; one number stands for both
bool parse(std::string_view text, Vec3& value);  // "3,4" or "3,4,5"
bool parse(std::string_view text, Color& value); // "#rrggbb", "#rrggbbaa", "white", "black", "clear"
bool parse(std::string_view text, Edges& value); // left,top,right,bottom; one number stands for all

// Names of an enumeration's values, for files: specialise names() as a constexpr array of pairs.
template<class E> struct EnumNames;
template<class E>
requires requires { EnumNames<E>::names; }
bool parse(std::string_view text, E& value)
{
    for (const auto& [name, named] : EnumNames<E>::names)
        if (text == name) return value = named, true;
    return false;
}
// An enumeration without names is written as its number.
template<class E>
requires(std::is_enum_v<E> && !requires { EnumNames<E>::names; }) bool parse(std::string_view text, E& value)
{
    int number = 0;
    if (!parse(text, number)) return false;
    return value = static_cast<E>(number), true;
}

// A list, its values between blanks.
template<class T> bool parse(std::string_view text, std::vector<T>& values);
// What may be left out.
template<class T> bool parse(std::string_view text, std::optional<T>& value)
{
    T read{};
    if (!parse(text, read)) return false;
    return value = std::move(read), true;
}

// Up to seven significant digits, fifteen for a double, no trailing zeros, as the game's files and screens show numbers.
[[nodiscard]] std::string toText(float value);
[[nodiscard]] std::string toText(double value);
[[nodiscard]] std::string toText(std::int64_t value);
[[nodiscard]] inline std::string toText(int value) { return toText(std::int64_t{value}); }

// Parts between separators, empty ones kept: "a,,b" has three, "" has one.
[[nodiscard]] std::vector<std::string> split(std::string_view text, char separator);
[[nodiscard]] std::vector<std::string> words(std::string_view text); // between blanks and line breaks
[[nodiscard]] std::string lowerCase(std::string_view text);          // ASCII letters only
[[nodiscard]] std::size_t countCharacters(std::string_view utf8);

template<class T> bool parse(std::string_view text, std::vector<T>& values)
{
    std::vector<T> read;
    for (const std::string& word : words(text))
        if (!parse(word, read.emplace_back())) return false;
    return values = std::move(read), true;
}

}
