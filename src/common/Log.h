#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace common {

// Writes a line to the log: stderr, unless a sink was set. Thread-safe.
void log(std::string_view line);

// Redirects the log, as tests do; an empty sink restores stderr.
void setLogSink(std::function<void(std::string_view line)> sink);

// Redacts the values of keys, tokens and secrets with asterisks.
std::string withoutSecrets(std::string text);
// Sanitises untrusted text against log injection.
std::string inOneLine(std::string text);

}
