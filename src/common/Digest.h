/*
 * Offers digests, a keyed digest and hex conversion on byte strings.
 */
#pragma once
#include <string>
#include <string_view>

namespace common {

// Digests in lower-case hex.
std::string md5(std::string_view bytes);
std::string sha256(std::string_view bytes);

// HMAC-SHA-256: 32 bytes.
std::string hmac(std::string_view key, std::string_view bytes);

std::string toHex(std::string_view bytes);
// Empty if any pair isn't hex.
std::string fromHex(std::string_view hex);

}
