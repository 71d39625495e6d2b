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

// Files in the writable folder that only their owner and only this device can read, such as the account.
class SecretFiles {
public:
    explicit SecretFiles(const engine::Files& files)
        : files_(files) {}

    // Nothing when it is missing or damaged. A plain JSON file of that name is read too, and hidden from then
    // on.
    std::optional<std::string> read(std::string_view name) const;
    bool write(std::string_view name, std::string_view text) const;

private:
    std::optional<common::Cipher> cipher(bool makeKey) const;

    const engine::Files& files_;
};

}
