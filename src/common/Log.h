#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace common {

// Writes a line to the log: stderr, unless a sink was set. Safe from any thread.
void log(std::string_view line);

// Sends the log elsewhere, as tests do; an empty sink brings stderr back.
void setLogSink(std::function<void(std::string_view line)> sink);

// The text with stars over whatever stands behind a word for a secret: keys, tokens, secrets.
std::string withoutSecrets(std::string text);
// The text of a stranger, who might want to write lines of their own.
std::string inOneLine(std::string text);

}
