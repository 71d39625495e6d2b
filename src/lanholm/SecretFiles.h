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
    explicit SecretFiles(const engine::Files& files)
        : files_(files) {}

    // Empty when missing or corrupt. A plain JSON file of that name is read too, and rewritten encrypted.
    std::optional<std::string> read(std::string_view name) const;
    bool write(std::string_view name, std::string_view text) const;

private:
    std::optional<common::Cipher> cipher(bool makeKey) const;

    const engine::Files& files_;
};

}
