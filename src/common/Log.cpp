/*
 * Sends lines to one shared destination and prepares texts for it. The mutex guards the sink and
 * is held while the sink runs. A sink must therefore not call log() or setLogSink() itself.
 */
#include "common/Log.h"

#include <cstdio>
#include <mutex>

namespace common {
namespace {

std::mutex mutex;
std::function<void(std::string_view)> currentSink;

}

void log(std::string_view line) {
    std::lock_guard lock(mutex);
    if (currentSink) return currentSink(line);
    std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
}

void setLogSink(std::function<void(std::string_view)> sink) {
    std::lock_guard lock(mutex);
    currentSink = std::move(sink);
}

// Redacts every word that is as long as a key, too: a damaged text may have lost the name before it.
std::string withoutSecrets(std::string text) {
    constexpr std::size_t SHORTEST_SECRET = 32;
    for (std::size_t at = 0; at < text.size(); ++at) {
        const std::size_t first = at;
        while (at < text.size() && std::isalnum(static_cast<unsigned char>(text[at]))) ++at;
        // A token of randomToken() has exactly 32 characters and is redacted; shorter words stay.
        if (at - first < SHORTEST_SECRET) continue;
        text.replace(first, at - first, "***");
        // Goes on behind the asterisks, as the text has changed its length.
        at = first + 3;
    }
    for (const std::string_view word : {"key", "Key", "token", "Token", "secret", "Secret"}) {
        for (auto at = text.find(word); at != std::string::npos; at = text.find(word, at)) {
            at += word.size();
            const auto value = text.find_first_not_of("\\\"'= :\t\r\n", at);
            // Without a separator the word merely goes on, as in "keys". With one, key=ab&x=1
            // becomes key=***&x=1.
            if (value == at || value == std::string::npos) continue;
            const auto end = std::min(text.find_first_of("\\\"'& ,\r\n", value), text.size());
            text.replace(value, end - value, "***");
        }
    }
    return text;
}

std::string inOneLine(std::string text) {
    std::ranges::replace_if(text, [](unsigned char c) { return c < ' ' || c == 0x7f; }, ' ');
    return text;
}

}
