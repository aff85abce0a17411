#include "parse.h"

#include <charconv>
#include <fmt/format.h>

namespace engine {

namespace {
std::string_view trimmed(std::string_view text)
{
    const auto first = text.find_first_not_of(" \t\r\n"), last = text.find_last_not_of(" \t\r\n");
    return first == text.npos ? std::string_view{} : text.substr(first, last - first + 1);
}

template<class T> bool number(std::string_view text, T& value)
{
    text = trimmed(text);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    T read{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), read);
    if (error != std::errc{} || end != text.data() + text.size() || text.empty()) return false;
    if constexpr (std::is_floating_point_v<T>)
        if (!std::isfinite(read)) return false;
    return value = read, true;
}

// As many numbers as the text has, up to four; 0 when one of them is none.
int numbers(std::string_view text, float (&values)[4])
{
    int n = 0;
    for (const std::string& part : split(text, ','))
        if (n == 4 || !number(part, values[n++])) return 0;
    return n;
}

template<class T> std::string plain(T value, int digits)
{
    std::string text = fmt::format("{:.{}g}", value, digits);
    if (text.find('e') != text.npos && std::abs(value) < 1e15 && std::abs(value) >= 1e-5) {
        text = fmt::format("{:.{}f}", value, std::max(0, digits - 1 - int(std::floor(std::log10(std::abs(value))))));
        if (text.find('.') != text.npos) text.erase(text.find_last_not_of('0') + 1);
        if (text.ends_with('.')) text.pop_back();
    }
    return text == "-0" ? "0" : text;
}
}

bool parse(std::string_view text, int& value) { return number(text, value); }
bool parse(std::string_view text, std::int64_t& value) { return number(text, value); }
bool parse(std::string_view text, float& value) { return number(text, value); }
bool parse(std::string_view text, double& value) { return number(text, value); }
bool parse(std::string_view text, std::string& value) { return value = text, true; }

bool parse(std::string_view text, bool& value)
{
    if (text == "true" || text == "1") return value = true;
    if (text == "false" || text == "0") return value = false, true;
    return false;
}

bool parse(std::string_view text, Vec2& value)
{
    float v[4];
    const int n = numbers(text, v);
    if (n != 1 && n != 2) return false;
    return value = {v[0], v[n - 1]}, true;
}

bool parse(std::string_view text, Vec3& value)
{
    float v[4]{};
    const int n = numbers(text, v);
    if (n != 2 && n != 3) return false;
    return value = {v[0], v[1], n == 3 ? v[2] : 0}, true;
}

bool parse(std::string_view text, Edges& value)
{
    float v[4];
    const int n = numbers(text, v);
    if (n == 1) return value = {v[0], v[0], v[0], v[0]}, true;
    if (n == 4) return value = {v[0], v[1], v[2], v[3]}, true;
    return false;
}

bool parse(std::string_view text, Color& value)
{
    if (text == "white") return value = {1, 1, 1, 1}, true;
    if (text == "black") return value = {0, 0, 0, 1}, true;
    if (text == "clear") return value = {1, 1, 1, 0}, true;
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return false;
    std::uint32_t bits = 0;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
    if (error != std::errc{} || end != text.data() + text.size()) return false;
    if (text.size() == 7) bits = bits << 8 | 255;
    return value = Color::bytes(int(bits >> 24), int(bits >> 16 & 255), int(bits >> 8 & 255), int(bits & 255)), true;
}

std::string toText(float value) { return plain(value, 7); }
std::string toText(double value) { return plain(value, 15); }
std::string toText(std::int64_t value) { return std::to_string(value); }

std::vector<std::string> split(std::string_view text, char separator)
{
    std::vector<std::string> parts;
    for (std::size_t from = 0;;) {
        const std::size_t to = text.find(separator, from);
        parts.emplace_back(text.substr(from, to - from));
        if (to == text.npos) return parts;
        from = to + 1;
    }
}

std::vector<std::string> words(std::string_view text)
{
    std::vector<std::string> found;
    while (!(text = trimmed(text)).empty()) {
        found.emplace_back(text.substr(0, text.find_first_of(" \t\r\n")));
        text.remove_prefix(found.back().size());
    }
    return found;
}

std::string lowerCase(std::string_view text)
{
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c = char(c + 'a' - 'A');
    return lower;
}

std::size_t countCharacters(std::string_view utf8)
{
    std::size_t n = 0;
    for (const char c : utf8) n += (c & 0xC0) != 0x80;
    return n;
}

}
