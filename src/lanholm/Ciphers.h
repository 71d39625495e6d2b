#pragma once
#include "common/Cipher.h"

namespace Lanholm {

// Encrypts requests to the server.
class FarmCrypto {
public:
    explicit FarmCrypto(const common::CipherKeys& keys)
        : cipher_(keys.requestCipher()) {}
    std::string encode(std::string_view query) const { return cipher_.encrypt(query); }

private:
    common::Cipher cipher_;
};

// Encrypts single strings, such as names, in transit and in memory. Deterministic: equal strings encrypt
// alike.
class AESCrypt {
public:
    explicit AESCrypt(const common::CipherKeys& keys)
        : cipher_(keys.fieldCipher()) {}
    std::string encrypt(std::string_view text) const { return cipher_.encrypt(text); }
    // Empty when decryption fails.
    std::string decrypt(std::string_view text) const { return cipher_.decrypt(text).value_or(""); }

private:
    common::Cipher cipher_;
};

}
