#pragma once
// A country's name in capital letters, where its script has any.
#include <string>

inline std::string capitals(std::string name)
{
    for (char& letter : name)
        if (letter >= 'a' && letter <= 'z') letter = char(letter - 'a' + 'A');
    return name;
}
