#include "engine/services/digest.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <fmt/format.h>
#include <openssl/evp.h>
#include <random>
#include <stdexcept>

namespace engine {

std::string shortDigest(const std::string& text)
{
    std::array<unsigned char, EVP_MAX_MD_SIZE> digest;
    unsigned size = 0;
    if (!EVP_Digest(text.data(), text.size(), digest.data(), &size, EVP_md5(), nullptr)) throw std::runtime_error("no MD5 on this machine");
    std::array<unsigned char, 2 * EVP_MAX_MD_SIZE> base64;
    const int length = EVP_EncodeBlock(base64.data(), digest.data(), int(size));
    std::string shown(base64.begin(), base64.begin() + length);
    std::erase(shown, '/');
    return shown;
}

std::string newSecret()
{
    std::random_device random;
    std::string secret;
    for (int i = 0; i < 4; ++i) secret += fmt::format("{:08x}", random());
    return secret;
}

std::string plainCode(std::string code)
{
    std::erase_if(code, [](unsigned char c) { return std::isspace(c) || std::ispunct(c); });
    std::ranges::transform(code, code.begin(), [](unsigned char c) { return char(std::toupper(c)); });
    return code;
}

}
