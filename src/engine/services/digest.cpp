#include "engine/services/digest.h"

#include <array>
#include <openssl/evp.h>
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

}
