#pragma once
#include <array>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace common {

using Key = std::array<unsigned char, 32>;

// Encrypts strings with AES-256-GCM into ASCII that is safe in JSON and URLs. Tampered ciphertext fails to
// decrypt.
class Cipher {
public:
    enum class Nonce {
        RANDOM,   // equal plaintexts encrypt differently each time
        FROM_TEXT // deterministic: a login file is named after an encrypted text (LoginRecord)
    };

    Cipher(const Key& key, Nonce nonce)
        : key_(key)
        , nonce_(nonce) {}

    std::string encrypt(std::string_view text) const;
    std::optional<std::string> decrypt(std::string_view cipherText) const;

private:
    Key key_;
    Nonce nonce_;
};

// The two keys that game and server share: one for requests, one for string fields inside records.
struct CipherKeys {
    Key request{};
    Key field{};

    static CipherKeys random();
    // Nothing when the file is missing or damaged.
    static std::optional<CipherKeys> load(const std::filesystem::path& file);
    // Readable by its owner only.
    void save(const std::filesystem::path& file) const;

    Cipher requestCipher() const { return {request, Cipher::Nonce::RANDOM}; }
    Cipher fieldCipher() const { return {field, Cipher::Nonce::FROM_TEXT}; }
};

void fillRandom(void* bytes, std::size_t count);
// 32 cryptographically random letters and digits.
std::string randomToken();

}
