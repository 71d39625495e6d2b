#pragma once
#include <optional>
#include <string>
#include <string_view>

namespace common {
class Cipher;
}
namespace engine {
class Files;
}

namespace Lanholm {

// Encrypted files in the writable folder, such as the account, that only their owner on this device can read.
class SecretFiles {
public:
    static constexpr const char* KEY_FILE = "device.key";

    explicit SecretFiles(const engine::Files& files)
        : files_(files) {}

    // Empty when missing or corrupt. A plain JSON file of that name is read too, and rewritten encrypted.
    std::optional<std::string> read(std::string_view name) const;
    // Makes the key when there is none. Fails when there is one that can't be used: it is never overwritten.
    bool write(std::string_view name, std::string_view text) const;
    // Renames a corrupt key file, so that `write` can make a new key.
    void setAsideCorruptKey() const;

private:
    std::optional<common::Cipher> cipher(bool makeKey) const;

    const engine::Files& files_;
};

}
