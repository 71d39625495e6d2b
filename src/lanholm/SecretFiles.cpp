/*
 * Keeps files encrypted under a random key, which is itself stored as hexadecimal text in a file.
 * Reading and writing both get their cipher from `cipher`, but only writing may make a key.
 */
#include "lanholm/SecretFiles.h"

#include "common/Cipher.h"
#include "common/Digest.h"
#include "engine/Files.h"

namespace Lanholm {

std::optional<std::string> SecretFiles::read(std::string_view name) const {
    const std::optional<std::string> content = files_.read(name);
    if (!content) return std::nullopt;
    if (content->starts_with('{')) {
        // The result is ignored: the plain text is returned even if it couldn't be encrypted.
        write(name, *content);
        return content;
    }
    const std::optional<common::Cipher> hidden = cipher(false);
    return hidden ? hidden->decrypt(*content) : std::nullopt;
}

bool SecretFiles::write(std::string_view name, std::string_view text) const {
    const std::optional<common::Cipher> hiding = cipher(true);
    return hiding && files_.write(name, hiding->encrypt(text), true);
}

void SecretFiles::setAsideCorruptKey() const {
    if (!files_.isUnreadable(KEY_FILE) && !cipher(false)) files_.setAside(KEY_FILE);
}

std::optional<common::Cipher> SecretFiles::cipher(bool makeKey) const {
    common::Key key;
    std::string bytes = common::fromHex(files_.read(KEY_FILE).value_or(""));
    if (bytes.size() != key.size()) {
        // A key file of the wrong length blocks a new key, which couldn't decrypt what an earlier
        // one encrypted.
        if (!makeKey || files_.exists(KEY_FILE) || files_.isUnreadable(KEY_FILE)) return std::nullopt;
        bytes.resize(key.size());
        common::fillRandom(bytes.data(), bytes.size());
        // A key that isn't stored must not be used: its texts would be lost with it.
        if (!files_.write(KEY_FILE, common::toHex(bytes), true)) return std::nullopt;
    }
    std::copy(bytes.begin(), bytes.end(), key.begin());
    return common::Cipher(key, common::Cipher::Nonce::RANDOM);
}

}
