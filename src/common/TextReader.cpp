/*
 * Splits hand-written text into lines and lines into words, and turns broken input into a
 * SyntaxError. linesOf yields views, so the text must outlive its lines; readLines hands them to a
 * callback one by one and stops such errors there. Words copies what it finds in a line and then
 * moves an index forward over it.
 */
#include "common/TextReader.h"

#include <charconv>
#include <cmath>

namespace common {

namespace {

constexpr std::string_view BLANKS = " \t\n\r\v\f";

// The length of the quoted word with which the text begins, both quotes included.
size_t quotedLength(std::string_view text) {
    // A backslash is stepped over together with the character after it, so an escaped quote
    // doesn't end the word: "a\"b" has length 6, not 4.
    for (size_t i = 1; i < text.size(); i += text[i] == '\\' ? 2 : 1) {
        if (text[i] == '"') return i + 1;
    }
    throw SyntaxError("a quote is not closed");
}

size_t wordLength(std::string_view text, std::string_view punctuation) {
    const size_t end = std::min({text.find_first_of(BLANKS), text.find_first_of(punctuation), text.size()});
    // At least 1, so that a punctuation character at the front becomes a word and the loop in
    // Words moves on: with = as punctuation, a=1 gives three words.
    return std::max<size_t>(end, 1);
}

}

std::string_view trimmed(std::string_view text) {
    const size_t begin = text.find_first_not_of(BLANKS);
    if (begin == text.npos) return {};
    return text.substr(begin, text.find_last_not_of(BLANKS) - begin + 1);
}

std::string unescaped(std::string_view text) {
    std::string result;
    for (size_t i = 0; i < text.size(); ++i) {
        const bool escaped = text[i] == '\\' && i + 1 < text.size();
        if (escaped) ++i;
        result += escaped && text[i] == 'n' ? '\n' : text[i];
    }
    return result;
}

std::string inQuotes(std::string_view text) { return '"' + std::string(text) + '"'; }

std::optional<float> parseNumber(std::string_view word) {
    float value = 0;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
    // The whole word must be used up, so 12px is no number; inf and nan are parsed but refused
    // here.
    if (error != std::errc() || end != word.data() + word.size() || !std::isfinite(value))
        return std::nullopt;
    return value;
}

float toNumber(std::string_view word) {
    if (const auto value = parseNumber(word)) return *value;
    throw SyntaxError(inQuotes(word) + " is no number");
}

Words::Words(std::string_view line, std::string_view punctuation) {
    while (!(line = trimmed(line)).empty()) {
        const bool quoted = line[0] == '"';
        const std::string_view word =
            line.substr(0, quoted ? quotedLength(line) : wordLength(line, punctuation));
        // A quoted "#" still has its quotes here, so it doesn't begin a comment.
        if (word == "#") return;
        words_.push_back({quoted ? unescaped(word.substr(1, word.size() - 2)) : std::string(word), quoted});
        line.remove_prefix(word.size());
    }
}

const Word* Words::peek(size_t ahead) const {
    return next_ + ahead < words_.size() ? &words_[next_ + ahead] : nullptr;
}

bool Words::isNumber(size_t ahead) const {
    const Word* word = peek(ahead);
    return word && !word->quoted && parseNumber(word->text);
}

const std::string& Words::next() {
    if (atEnd()) throw SyntaxError("the line ends too early");
    return words_[next_++].text;
}

bool Words::accept(std::string_view keyword) {
    if (atEnd() || peek()->quoted || peek()->text != keyword) return false;
    ++next_;
    return true;
}

std::vector<std::string> Words::rest() {
    std::vector<std::string> texts;
    while (!atEnd()) texts.push_back(next());
    return texts;
}

void Words::expectEnd() const {
    if (!atEnd()) throw SyntaxError(inQuotes(peek()->text) + " is one word too many");
}

std::vector<TextLine> linesOf(std::string_view text, std::string_view file) {
    std::vector<TextLine> lines;
    for (int number = 1; !text.empty(); ++number) {
        const std::string_view whole = text.substr(0, text.find('\n')), line = trimmed(whole);
        // The trimmed line can't begin with a blank, so a different first character means that
        // blanks were cut off in front.
        if (!line.empty() && line[0] != '#') lines.push_back({file, number, line, whole[0] != line[0]});
        // The last line may lack a line break; the limit keeps the cut within the text.
        text.remove_prefix(std::min(whole.size() + 1, text.size()));
    }
    return lines;
}

bool readLines(std::string_view text, std::string_view file, const std::function<void(const TextLine&)>& read,
               const std::function<void(const std::string&)>& report) {
    bool sound = true;
    for (const TextLine& line : linesOf(text, file)) {
        try {
            // Exceptions other than SyntaxError pass through and end the reading.
            read(line);
        } catch (const SyntaxError& error) {
            sound = false;
            report(line.place() + ": " + error.what());
        }
    }
    return sound;
}

}
