#pragma once
#include "common/Log.h"

#include <functional>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

// Lines and words of the text files that people write by hand: layouts, animations, tunes, texts, scripts.
namespace common {

// What is wrong with a line. readLines adds file and line number.
struct SyntaxError : std::runtime_error {
    using runtime_error::runtime_error;
};

std::string_view trimmed(std::string_view text);
std::string unescaped(std::string_view text); // \n is a line break; any other character after \ is itself
std::string inQuotes(std::string_view text);
std::optional<float> parseNumber(std::string_view word);
float toNumber(std::string_view word); // throws SyntaxError

struct Word {
    std::string text;
    bool quoted = false;
};

// The words of a line, taken one after the other; asking for what isn't there throws SyntaxError.
//
// Blanks separate them, except in quotes. A "#" that stands alone begins a comment, so that #fffaf0 and f#4
// are words.
class Words {
public:
    // Each character of `punctuation` is a word of its own, with or without blanks around it.
    explicit Words(std::string_view line, std::string_view punctuation = {});
    explicit Words(std::vector<Word> words)
        : words_(std::move(words)) {}

    bool atEnd() const { return next_ == words_.size(); }
    const Word* peek(size_t ahead = 0) const; // null beyond the end
    bool isNumber(size_t ahead = 0) const;

    const std::string& next();
    bool accept(std::string_view keyword); // takes the next word only if it is this one
    float number() { return toNumber(next()); }
    int integer() { return static_cast<int>(number()); }
    std::vector<std::string> rest();
    void expectEnd() const;

private:
    std::vector<Word> words_;
    size_t next_ = 0;
};

struct TextLine {
    std::string_view file;
    int number = 0;
    std::string_view text; // trimmed
    bool indented = false;

    std::string place() const { return std::string(file) + ":" + std::to_string(number); }
};

// All lines but the empty ones and those that begin with "#". They refer to `text` and `file`.
std::vector<TextLine> linesOf(std::string_view text, std::string_view file);

// Calls `read` for each line of `linesOf`. A SyntaxError skips the rest of its line and is reported as
// "file:line: what". False when there was such an error.
bool readLines(std::string_view text, std::string_view file, const std::function<void(const TextLine&)>& read,
               const std::function<void(const std::string&)>& report = log);

}
