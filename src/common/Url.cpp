/*
 * Encodes text for a URL query and reads it back. A line break travels as %0D%0A and becomes a
 * single \n again on decoding. readQuery splits at & and = before it decodes, so that a value may
 * hold both in escaped form.
 */
#include "common/Url.h"

#include <charconv>

namespace common {
namespace {

bool isPlain(char c) { return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9'); }

void addEscaped(std::string& to, char c) {
    constexpr char DIGITS[] = "0123456789ABCDEF";
    // A char may be negative and would then index before DIGITS; as a byte, 0xC3 gives %C3.
    const auto byte = static_cast<unsigned char>(c);
    to += {'%', DIGITS[byte >> 4], DIGITS[byte & 15]};
}

}

std::string urlEncode(std::string_view text) {
    std::string encoded;
    encoded.reserve(text.size());
    for (const char c : text) {
        if (isPlain(c))
            encoded += c;
        else if (c == ' ')
            encoded += '+';
        else if (c == '\n')
            encoded += "%0D%0A";
        else
            addEscaped(encoded, c);
    }
    return encoded;
}

std::string urlDecode(std::string_view text) {
    std::string decoded;
    decoded.reserve(text.size());
    for (std::size_t i = 0; i < text.size(); ++i) {
        // Checked on the raw text, so that an escaped plus, %2B, stays a plus.
        char c = text[i] == '+' ? ' ' : text[i];
        // Without two hex digits after it, as in 100%, the percent sign is kept.
        if (c == '%' && i + 2 < text.size()) {
            unsigned char byte = 0;
            const char* end = text.data() + i + 3;
            if (std::from_chars(text.data() + i + 1, end, byte, 16).ptr == end) {
                c = static_cast<char>(byte);
                i += 2;
            }
        }
        if (c == '\n' && !decoded.empty() && decoded.back() == '\r')
            decoded.back() = c;
        else
            decoded += c;
    }
    return decoded;
}

std::map<std::string, std::string, std::less<>> readQuery(std::string_view query) {
    std::map<std::string, std::string, std::less<>> parameters;
    while (!query.empty()) {
        const std::string_view parameter = query.substr(0, query.find('&'));
        query.remove_prefix(std::min(parameter.size() + 1, query.size()));
        const auto equals = parameter.find('=');
        if (equals == std::string_view::npos) continue;
        // A later parameter replaces an earlier one of the same name. The first = separates, so
        // a=b=c gives a the value b=c.
        parameters.insert_or_assign(std::string(parameter.substr(0, equals)),
                                    urlDecode(parameter.substr(equals + 1)));
    }
    return parameters;
}

}
