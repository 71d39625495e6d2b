#include "engine/LineBreaks.h"

namespace engine {

namespace {

// Invalid UTF-8, such as a truncated last character, is dropped.
std::u32string decode(std::string_view text) {
    std::u32string letters;
    for (size_t i = 0; i < text.size();) {
        const auto first = uint8_t(text[i]);
        const int more = first < 0x80       ? 0
                         : first >> 5 == 6  ? 1
                         : first >> 4 == 14 ? 2
                         : first >> 3 == 30 ? 3
                                            : -1;
        ++i;
        if (more < 0) continue;
        char32_t letter = more == 0 ? first : first & (0x3f >> more);
        int read = 0;
        for (; read < more && i < text.size() && (uint8_t(text[i]) & 0xc0) == 0x80; ++read, ++i)
            letter = letter << 6 | (uint8_t(text[i]) & 0x3f);
        if (read == more && letter != '\r') letters += letter;
    }
    return letters;
}

bool isOneOf(std::u32string_view letters, char32_t c) { return letters.find(c) != letters.npos; }

bool eastern(char32_t c) { return c >= 0x1100 && c < 0xfb00 && !(c >= 0x2000 && c < 0x2e80); }
bool hiragana(char32_t c) { return c >= 0x3041 && c < 0x30a0; }
bool katakana(char32_t c) { return c >= 0x30a1 && c < 0x30fd && c != U'・'; }

// Characters that must not start a line.
bool closing(char32_t c) {
    return isOneOf(U"、。，．・：；？！」』）】〉》ー～…をぁぃぅぇぉっゃゅょァィゥェォッャュョ,.!?:;)]}", c);
}
bool opening(char32_t c) { return isOneOf(U"「『（【〈《([{", c); }

// Whether the dots before this place begin a sentence, as in "うむ。……いや、".
bool followsOpeningDots(std::u32string_view letters, size_t at) {
    const size_t word = letters.substr(0, at).find_last_not_of(U'…');
    return letters[at - 1] == U'…' && (word == letters.npos || isOneOf(U" 。！？」", letters[word]));
}

// The penalty for a break at this place; a line itself costs 1 when full, up to 2 when empty.
float breakPenalty(std::u32string_view letters, size_t at) {
    constexpr float NONE = 0, PHRASE = 0.2f, PARTICLE = 0.25f, WORD = 0.35f, LOANWORDS = 0.6f,
                    LOANWORD = 0.8f, WRONG = 10;
    const char32_t before = letters[at - 1], after = letters[at];
    if (before == ' ' || (after == U'…' && isOneOf(U"。！？」", before))) return NONE;
    if (followsOpeningDots(letters, at)) return WRONG;
    if (after == ' ' || closing(after) || opening(before) || !(eastern(before) || eastern(after)))
        return WRONG;
    if (isOneOf(U"を、。，？！」』）…,.!?)", before) || opening(after)) return NONE;
    // A long vowel often ends a word, as in "ブルーベリー" before "タルト".
    if (katakana(before) && katakana(after)) return before == U'ー' ? LOANWORDS : LOANWORD;
    // A word not written in hiragana starts a phrase, unless it follows an honorific prefix.
    if (hiragana(before) && !hiragana(after) && !isOneOf(U"おご", before)) return PHRASE;
    // の is mostly a particle, but not in のびる or ものが.
    return before == U'の' && !isOneOf(U"がびぼぞ", after) ? PARTICLE : WORD;
}

// Finds the line breaks with the lowest total penalty.
class Paragraph {
public:
    Paragraph(Typeface& typeface, std::u32string_view letters, float size)
        : letters_(letters) {
        for (const char32_t letter : letters) ends_.push_back(ends_.back() + typeface.advance(letter) * size);
    }

    void breakInto(std::vector<Typeface::Line>& lines, float width) const {
        if (width <= 0) return lines.push_back(line(0, letters_.size()));
        std::vector<Way> ways(letters_.size() + 1); // the best solution up to each character
        for (size_t end = 1; end < ways.size(); ++end) {
            ways[end].cost = INFINITY;
            const float breaking = end < letters_.size() ? breakPenalty(letters_, end) : 0;
            for (size_t begin = end; begin-- > 0;) {
                const float empty = 1 - widthOf(begin, end) / width;
                if (empty < -0.001f && begin + 1 < end) break;
                const float cost = ways[begin].cost + 1 + empty * empty + breaking;
                if (cost < ways[end].cost) ways[end] = {cost, begin};
            }
        }
        const auto first = lines.end() - lines.begin();
        size_t end = letters_.size();
        do {
            const size_t begin = ways[end].begin;
            lines.insert(lines.begin() + first, line(begin, end));
            end = begin;
        } while (end > 0);
    }

private:
    struct Way {
        float cost = 0;
        size_t begin = 0; // of its last line
    };

    // Trailing spaces at a break don't count.
    size_t seenUntil(size_t begin, size_t end) const {
        if (end == letters_.size()) return end;
        while (end > begin && letters_[end - 1] == ' ') --end;
        return end;
    }
    float widthOf(size_t begin, size_t end) const { return ends_[seenUntil(begin, end)] - ends_[begin]; }
    Typeface::Line line(size_t begin, size_t end) const {
        return {std::u32string(letters_.substr(begin, seenUntil(begin, end) - begin)), widthOf(begin, end)};
    }

    std::u32string_view letters_;
    std::vector<float> ends_{0};
};

}

std::vector<Typeface::Line> breakLines(Typeface& typeface, std::string_view text, float size, float width) {
    std::vector<Typeface::Line> lines;
    const std::u32string letters = decode(text);
    for (size_t begin = 0; begin <= letters.size();) {
        const size_t end = std::min(letters.find(U'\n', begin), letters.size());
        Paragraph(typeface, std::u32string_view(letters).substr(begin, end - begin), size)
            .breakInto(lines, width);
        begin = end + 1;
    }
    return lines;
}

}
