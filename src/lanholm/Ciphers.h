#pragma once
#include "common/Cipher.h"

namespace Lanholm {

// Hides what the game asks the server.
class FarmCrypto {
public:
    explicit FarmCrypto(const common::CipherKeys& keys)
        : cipher_(keys.requestCipher()) {}
    std::string encode(std::string_view query) const { return cipher_.encrypt(query); }

private:
    common::Cipher cipher_;
};

// Hides single texts, such as names, on the road and in memory. Equal texts look the same.
class AESCrypt {
public:
    explicit AESCrypt(const common::CipherKeys& keys)
        : cipher_(keys.fieldCipher()) {}
    std::string encrypt(std::string_view text) const { return cipher_.encrypt(text); }
    // Empty for what was not hidden here.
    std::string decrypt(std::string_view text) const { return cipher_.decrypt(text).value_or(""); }

private:
    common::Cipher cipher_;
};

}
