#pragma once
#include <string>

namespace engine {

// MD5 in Base64 without slashes: tells accounts apart in names of files. It protects nothing.
[[nodiscard]] std::string shortDigest(const std::string& text);
// Another one each time, 32 letters and digits that nobody can guess.
[[nodiscard]] std::string newSecret();
// A code however it is typed: "Jena 1806" is as good as "JENA1806".
[[nodiscard]] std::string plainCode(std::string code);

}
