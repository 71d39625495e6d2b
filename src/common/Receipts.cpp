/*
 * Signs bytes with HMAC under a key derived for each signer, and checks them by signing again; the
 * order of SIGNERS must match the enum that indexes it.
 */
#include "common/Receipts.h"

#include "common/Digest.h"

#include <openssl/crypto.h>

namespace common {

Receipt Receipt::sign(const CipherKeys& keys, Signer signer, std::string bytes) {
    constexpr const char* SIGNERS[] = {"store", "video service", "social network"};
    const std::string shared(keys.request.begin(), keys.request.end());
    const std::string key = hmac(shared, SIGNERS[signer]);
    std::string mac = toHex(hmac(key, bytes));
    return {std::move(bytes), std::move(mac)};
}

bool Receipt::isSignedBy(const CipherKeys& keys, Signer signer) const {
    const std::string right = sign(keys, signer, data).signature;
    // CRYPTO_memcmp needs equal lengths; its time doesn't tell where a difference is.
    return signature.size() == right.size() &&
           CRYPTO_memcmp(signature.data(), right.data(), right.size()) == 0;
}

Receipt Receipt::split(std::string_view joined) {
    // The first dot ends the signature, since hex has none; the data may contain more.
    const std::size_t dot = joined.find('.');
    if (dot == joined.npos) return {};
    return {std::string(joined.substr(dot + 1)), std::string(joined.substr(0, dot))};
}

}
