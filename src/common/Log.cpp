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

std::string withoutSecrets(std::string text) {
    for (const std::string_view word : {"key", "Key", "token", "Token", "secret", "Secret"}) {
        for (auto at = text.find(word); at != std::string::npos; at = text.find(word, at)) {
            at += word.size();
            const auto value = text.find_first_not_of("\\\"'= :\t\r\n", at);
            if (value == at || value == std::string::npos) continue;
            const auto end = std::min(text.find_first_of("\\\"'& ,\r\n", value), text.size());
            text.replace(value, end - value, "***");
        }
    }
    return text;
}

std::string inOneLine(std::string text) {
    std::ranges::replace_if(
        text, [](unsigned char c) { return c < ' ' || c == 0x7f; }, ' ');
    return text;
}

}
