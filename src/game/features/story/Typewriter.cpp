/*
 * Reveals a growing part of a line on a repeating timer. type() first takes the speed tags out,
 * then finds the row ends, and only then starts ticking; each tick moves textStep_ on and has
 * show() draw the text up to there. Places are counted in bytes of the line without its tags, so
 * the tags have to go first.
 */
#include "game/features/story/Typewriter.h"

#include "common/TextReader.h"
#include "engine/Action.h"
#include "engine/Engine.h"
#include "engine/LineBreaks.h"

namespace game {

namespace {

constexpr float USUAL_STEP = 0.02f; // seconds
constexpr std::string_view TAG = "<speed:";

// Kana, Chinese characters and Korean syllables take one step; anything else takes a step a byte.
std::size_t bytesOfStep(unsigned char first) { return first >= 0xE3 && first <= 0xED ? 3 : 1; }

bool isInsideCharacter(const std::string& text, std::size_t at) {
    return at < text.size() && (text[at] & 0xC0) == 0x80;
}

std::size_t endOfCharacter(const std::string& text, std::size_t at) {
    ++at;
    while (isInsideCharacter(text, at)) ++at;
    return at;
}

}

void Typewriter::type(std::string line) {
    clear();
    currentScriptText_ = std::move(line);
    takeTagsOut();
    findBreaks();
    if (textSpeed_.empty() || textSpeed_.front().place > 0) return tickEvery(USUAL_STEP);
    tickEvery(textSpeed_.front().seconds);
    textSpeed_.pop_front();
}

void Typewriter::takeTagsOut() {
    std::string& text = currentScriptText_;
    // Earlier tags are already gone when a place is noted: "ab<speed:0.1>cd<speed:0.3>" gives the
    // places 2 and 4.
    for (std::size_t at; (at = text.find(TAG)) != text.npos;) {
        const std::size_t number = at + TAG.size(), end = text.find('>', number);
        // An unclosed tag stays in the text. Searching on would find the same one forever.
        if (end == text.npos) return;
        const auto seconds = common::parseNumber(std::string_view(text).substr(number, end - number));
        textSpeed_.push_back({at, seconds.value_or(USUAL_STEP)});
        text.erase(at, end + 1 - at);
    }
}

// The whole line is wrapped beforehand, or its words would jump between the rows as it grows.
void Typewriter::findBreaks() {
    std::string& text = currentScriptText_;
    std::size_t at = 0;
    for (const auto& row :
         engine::breakLines(engine::Engine::get().typeface(), text, font().size, size().width)) {
        // A row counts its letters, while places count bytes, so each letter is stepped over as a
        // whole character.
        for (std::size_t i = 0; i < row.letters.size(); ++i) at = endOfCharacter(text, at);
        at = std::min(text.find_first_not_of(' ', at), text.size());
        if (at == text.size()) return;
        // A line break that is there already only needs stepping over. A blank is overwritten by
        // one byte, so later places stay right: "ab cd" wrapped after "ab" has at = 3, and byte 2
        // becomes the break. Only a row that ends without a blank goes into breaks_.
        if (text[at] == '\n')
            ++at;
        else if (at > 0 && text[at - 1] == ' ')
            text[at - 1] = '\n'; // in place of the blank, which would count as part of its row
        else
            breaks_.push_back(at);
    }
}

void Typewriter::show(std::size_t bytes) {
    while (bytes > 0 && isInsideCharacter(currentScriptText_, bytes)) --bytes;
    std::string shown = currentScriptText_.substr(0, bytes);
    // From the last to the first, as an insertion shifts the places behind it.
    for (auto at = breaks_.rbegin(); at != breaks_.rend(); ++at)
        if (*at < shown.size()) shown.insert(*at, "\n");
    setText(std::move(shown));
}

void Typewriter::tickEvery(float seconds) {
    // Without this the former timer would go on typing beside the new one.
    stopAllActions();
    run(action::repeatAction(
        action::sequence({action::delay(seconds), action::callback([this] { tick(); })})));
}

void Typewriter::tick() {
    if (textStep_ >= currentScriptText_.size()) return showAll();
    textStep_ += bytesOfStep(static_cast<unsigned char>(currentScriptText_[textStep_]));
    show(textStep_);
    if (onStep) onStep();
    // One tag is taken per step; a second at the same place takes over on the next tick.
    if (textSpeed_.empty() || textSpeed_.front().place > textStep_) return;
    tickEvery(textSpeed_.front().seconds);
    textSpeed_.pop_front();
}

void Typewriter::showAll() {
    stopAllActions();
    show(currentScriptText_.size());
    if (onDone) onDone();
}

void Typewriter::clear() {
    stopAllActions();
    setText("");
    textSpeed_.clear();
    breaks_.clear();
    textStep_ = 0;
}

}
