/*
 * Computes digests with OpenSSL and converts between bytes and hex; md5() and sha256() give hex,
 * whereas hmac() gives raw bytes, which serve directly as a key or a nonce.
 */
#include "common/Digest.h"

#include <openssl/evp.h>
#include <openssl/hmac.h>

#include <charconv>

namespace common {
namespace {

std::string digest(const EVP_MD* kind, std::string_view bytes) {
    unsigned char result[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    EVP_Digest(bytes.data(), bytes.size(), result, &length, kind, nullptr);
    return toHex({reinterpret_cast<char*>(result), length});
}

}

std::string md5(std::string_view bytes) { return digest(EVP_md5(), bytes); }
std::string sha256(std::string_view bytes) { return digest(EVP_sha256(), bytes); }

std::string hmac(std::string_view key, std::string_view bytes) {
    unsigned char result[EVP_MAX_MD_SIZE];
    unsigned length = 0;
    HMAC(EVP_sha256(), key.data(), static_cast<int>(key.size()),
         reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size(), result, &length);
    return {reinterpret_cast<char*>(result), length};
}

std::string toHex(std::string_view bytes) {
    constexpr char DIGITS[] = "0123456789abcdef";
    std::string hex;
    hex.reserve(bytes.size() * 2);
    // Unsigned, because a negative char would shift to a negative index. 0xa5 gives 'a' and then
    // '5'.
    for (const unsigned char byte : bytes) {
        hex += DIGITS[byte >> 4];
        hex += DIGITS[byte & 15];
    }
    return hex;
}

std::string fromHex(std::string_view hex) {
    std::string bytes;
    for (std::size_t i = 0; i + 1 < hex.size(); i += 2) {
        unsigned char byte = 0;
        const char* end = hex.data() + i + 2;
        // from_chars stops at the first character that isn't hex, so "4g" ends short of the pair
        // and empties the whole result.
        if (std::from_chars(hex.data() + i, end, byte, 16).ptr != end) return {};
        bytes += static_cast<char>(byte);
    }
    return bytes;
}

}
