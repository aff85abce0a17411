#include "screens/lobby/identity_number.h"

#include "engine/scene/date_time.h"
#include "foundation/types.h"

#include <algorithm>

namespace {
// The characters of a text; none when it is broken.
std::u32string charactersOf(const std::string& text)
{
    std::u32string all;
    for (std::size_t i = 0; i < text.size();) {
        const auto first = static_cast<unsigned char>(text[i]);
        const std::size_t length = first < 0x80 ? 1 : first >> 5 == 6 ? 2 : first >> 4 == 14 ? 3 : first >> 3 == 30 ? 4 : 0;
        if (length == 0 || i + length > text.size()) return {};
        char32_t c = length == 1 ? first : first & (0x7f >> length);
        for (std::size_t k = 1; k < length; ++k) c = c << 6 | (static_cast<unsigned char>(text[i + k]) & 0x3f);
        all += c;
        i += length;
    }
    return all;
}

int numberAt(const std::string& text, std::size_t at, std::size_t length)
{
    int value = 0;
    for (const char c : text.substr(at, length)) value = value * 10 + (c - '0');
    return value;
}

bool isArea(int code)
{
    constexpr int areas[] = {11, 12, 13, 14, 15, 21, 22, 23, 31, 32, 33, 34, 35, 36, 37, 41, 42, 43,
                             44, 45, 46, 50, 51, 52, 53, 54, 61, 62, 63, 64, 65, 71, 81, 82, 91};
    return std::ranges::binary_search(areas, code);
}

// ISO 7064, MOD 11-2.
bool checks(const std::string& number)
{
    int sum = 0;
    for (const char c : number) sum = (sum * 2 + (c == 'x' ? 10 : c - '0')) % 11;
    return sum == 1;
}
}

bool IdentityNumber::isName(const std::string& name)
{
    const std::u32string all = charactersOf(name);
    return all.size() >= 2 && all.size() <= 6 &&
           std::ranges::all_of(all, [](char32_t c) { return (c >= 0x4e00 && c <= 0x9fa5) || c == 0xb7; });
}

bool IdentityNumber::isValid(std::string number)
{
    constexpr std::size_t length = 18;
    if (number.size() != length) return false;
    if (number.back() == 'X') number.back() = 'x';
    const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
    if (!std::all_of(number.begin(), number.end() - 1, isDigit) || (!isDigit(number.back()) && number.back() != 'x')) return false;
    const bool born = DateTime::of(numberAt(number, 6, 4), numberAt(number, 10, 2), numberAt(number, 12, 2)).has_value();
    return isArea(numberAt(number, 0, 2)) && born && checks(number);
}

bool IdentityNumber::isMinor(const std::string& number)
{
    constexpr int fullAge = 18;
    return DateTime::now().year() - numberAt(number, 6, 4) < fullAge;
}
