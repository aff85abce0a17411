#pragma once
#include <string>

namespace engine {

// MD5 in Base64 without slashes: tells accounts apart in names of files. It protects nothing.
[[nodiscard]] std::string shortDigest(const std::string& text);

}
