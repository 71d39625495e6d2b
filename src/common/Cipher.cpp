/*
 * Turns a text into one URL-safe word and back, and makes, loads and saves the keys for that. The
 * packed bytes are 12 of nonce, the ciphertext, which is as long as the text, and 16 of tag;
 * encrypt() writes this layout and decrypt() relies on it, so both must change together. Input
 * that doesn't decode, is too short or doesn't match its tag gives an empty optional, while a
 * failing library call in encrypt() or fillRandom() throws.
 */
#include "common/Cipher.h"

#include "common/Digest.h"
#include "common/wholeFiles.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>
#include <cstring>
#include <fstream>
#include <memory>
#include <stdexcept>

namespace common {
namespace {

constexpr std::size_t NONCE = 12;
constexpr std::size_t TAG = 16;

using Context = std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)>;

Context makeContext() { return {EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free}; }

unsigned char* bytes(std::string& text) { return reinterpret_cast<unsigned char*>(text.data()); }
const unsigned char* bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}
std::string_view view(const Key& key) { return {reinterpret_cast<const char*>(key.data()), key.size()}; }

std::string toBase64Url(std::string_view plain) {
    // EVP_EncodeBlock also writes a terminating NUL, hence the extra character. 28 bytes need (28
    // + 2) / 3 * 4 = 40 characters plus that NUL; without its two '=' the result has 38.
    std::string text((plain.size() + 2) / 3 * 4 + 1, '\0');
    text.resize(EVP_EncodeBlock(bytes(text), bytes(plain), static_cast<int>(plain.size())));
    std::ranges::replace(text, '+', '-');
    std::ranges::replace(text, '/', '_');
    text.erase(text.find_last_not_of('=') + 1);
    return text;
}

std::optional<std::string> fromBase64Url(std::string text) {
    std::ranges::replace(text, '-', '+');
    std::ranges::replace(text, '_', '/');
    const std::size_t padding = (4 - text.size() % 4) % 4;
    text.append(padding, '=');
    std::string plain(text.size() / 4 * 3, '\0');
    const int length = EVP_DecodeBlock(bytes(plain), bytes(text), static_cast<int>(text.size()));
    // The decoder counts padding as bytes, so they are taken off below: 38 characters get two '=',
    // decode to 30 bytes and leave 28. No base64 text lacks three characters, so such a length is
    // refused.
    if (length < 0 || padding > 2) return std::nullopt;
    plain.resize(static_cast<std::size_t>(length) - padding);
    return plain;
}

}

std::string Cipher::encrypt(std::string_view text) const {
    std::string packed(NONCE + text.size() + TAG, '\0');
    // A nonce from the text is the first 12 of the 32 HMAC bytes, so one key and one text give one
    // ciphertext.
    if (nonce_ == Nonce::RANDOM)
        fillRandom(packed.data(), NONCE);
    else
        std::memcpy(packed.data(), hmac(view(key_), text).data(), NONCE);

    const auto context = makeContext();
    unsigned char* out = bytes(packed) + NONCE;
    int length = 0;
    // GCM adds no bytes in the final step, so the tag goes right behind text.size() bytes of
    // ciphertext.
    const bool done =
        EVP_EncryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, key_.data(), bytes(packed)) &&
        EVP_EncryptUpdate(context.get(), out, &length, bytes(text), static_cast<int>(text.size())) &&
        EVP_EncryptFinal_ex(context.get(), out + length, &length) &&
        EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_GET_TAG, TAG, out + text.size());
    if (!done) throw std::runtime_error("a text could not be enciphered");
    return toBase64Url(packed);
}

std::optional<std::string> Cipher::decrypt(std::string_view cipherText) const {
    auto packed = fromBase64Url(std::string(cipherText));
    if (!packed || packed->size() < NONCE + TAG) return std::nullopt;

    std::string text(packed->size() - NONCE - TAG, '\0');
    const auto context = makeContext();
    unsigned char* in = bytes(*packed) + NONCE;
    int length = 0;
    // The tag has to be set before the final step, which compares it. Until that succeeds the
    // deciphered text is unverified, so it isn't returned.
    const bool done =
        EVP_DecryptInit_ex(context.get(), EVP_aes_256_gcm(), nullptr, key_.data(), bytes(*packed)) &&
        EVP_DecryptUpdate(context.get(), bytes(text), &length, in, static_cast<int>(text.size())) &&
        EVP_CIPHER_CTX_ctrl(context.get(), EVP_CTRL_GCM_SET_TAG, TAG, in + text.size()) &&
        EVP_DecryptFinal_ex(context.get(), bytes(text) + length, &length) > 0;
    if (!done) return std::nullopt;
    return text;
}

CipherKeys CipherKeys::random() {
    CipherKeys keys;
    fillRandom(keys.request.data(), keys.request.size());
    fillRandom(keys.field.data(), keys.field.size());
    return keys;
}

std::optional<CipherKeys> CipherKeys::load(const std::filesystem::path& file) {
    std::ifstream in(file);
    std::string request, field;
    in >> request >> field;
    request = fromHex(request);
    field = fromHex(field);
    CipherKeys keys;
    // A missing file leaves both strings empty, and so does bad hex, so this one check covers
    // them. A key takes 64 hex digits.
    if (request.size() != keys.request.size() || field.size() != keys.field.size()) return std::nullopt;
    std::ranges::copy(request, keys.request.begin());
    std::ranges::copy(field, keys.field.begin());
    return keys;
}

void CipherKeys::save(const std::filesystem::path& file) const {
    const std::string text = toHex(view(request)) + '\n' + toHex(view(field)) + '\n';
    if (const std::error_code error = replaceFile(file, text, 0600))
        throw std::system_error(error, "cannot write the keys to " + file.string());
}

void fillRandom(void* out, std::size_t count) {
    if (RAND_bytes(static_cast<unsigned char*>(out), static_cast<int>(count)) != 1)
        throw std::runtime_error("no random numbers");
}

std::string randomToken() {
    std::string random(16, '\0');
    fillRandom(random.data(), random.size());
    return toHex(random);
}

}
