#pragma once
// The name and the number of a resident identity card, as the Chinese edition for one phone asks for them. Neither is kept or sent
// anywhere.
#include <string>

struct IdentityNumber {
    [[nodiscard]] static bool isName(const std::string& name);
    [[nodiscard]] static bool isValid(std::string number);        // area, birthday and check character
    [[nodiscard]] static bool isMinor(const std::string& number); // by the year of birth alone
};
