#pragma once
#include <array>
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>

namespace common {

using Key = std::array<unsigned char, 32>;

// Hides texts with AES-256-GCM, as plain ASCII letters that fit into JSON and addresses.
// A text that was changed on its way does not decipher.
class Cipher {
public:
    enum class Nonce {
        RANDOM,   // equal texts look different each time
        FROM_TEXT // equal texts look the same, so that lists can be compared without deciphering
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

// The two keys that game and server share: one for requests, one for the texts inside records.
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
// Letters and digits that nobody can guess: 32 of them.
std::string randomToken();

}
