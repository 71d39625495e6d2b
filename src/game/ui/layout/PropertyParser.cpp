/*
 * Turns the words of a layout line into fields of a Prop. parse looks each word up, first among
 * the origins and then in a table of functions, and the function it finds takes only the words
 * that belong to it. Whatever that function leaves is read as the next property. Fields that no
 * word mentions keep the value they had, and a later property overwrites an earlier one. A
 * SyntaxError stops the parse midway, with the fields read so far already set.
 */
#include "game/ui/layout/PropertyParser.h"

#include <charconv>

namespace game::PropertyParser {

using common::inQuotes;
using common::SyntaxError;
using common::Words;

namespace {

// The keys are views of string literals, which live as long as the program, so the tables own no
// text.
template <class T> using Names = std::map<std::string_view, T>;

// x grows to the right and y downwards, so bottom is {0.5, 1}.
const Names<engine::Point> ORIGINS = {
    {"topleft", {0, 0}},    {"top", {0.5f, 0}},       {"topright", {1, 0}},
    {"left", {0, 0.5f}},    {"center", {0.5f, 0.5f}}, {"right", {1, 0.5f}},
    {"bottomleft", {0, 1}}, {"bottom", {0.5f, 1}},    {"bottomright", {1, 1}},
};
const Names<Entry> ENTRIES = {
    {"moved", Entry::AT_TWEEN},           {"fadein", Entry::AT_FADEIN},
    {"fadeout", Entry::AT_FADEOUT},       {"fromtop", Entry::AT_FROMTOP},
    {"frombottom", Entry::AT_FROMBOTTOM}, {"fromright", Entry::AT_FROMRIGHT},
    {"fromleft", Entry::AT_FROMLEFT},
};
const Names<Easing> EASINGS = {
    {"easein", Easing::ET_EASEIN},
    {"easeout", Easing::ET_EASEOUT},
    {"easeinout", Easing::ET_EASEINOUT},
    {"bouncein", Easing::ET_BOUNCEIN},
    {"bounceout", Easing::ET_BOUNCEOUT},
    {"bounceinout", Easing::ET_BOUNCEINOUT},
    {"elasticin", Easing::ET_ELASTICEASEIN},
    {"elasticout", Easing::ET_ELASTICEASEOUT},
    {"elasticinout", Easing::ET_ELASTICEASEINOUT},
};
const Names<engine::HAlign> H_ALIGNS = {
    {"left", engine::HAlign::LEFT}, {"center", engine::HAlign::CENTER}, {"right", engine::HAlign::RIGHT}};
const Names<engine::VAlign> V_ALIGNS = {
    {"top", engine::VAlign::TOP}, {"middle", engine::VAlign::CENTER}, {"bottom", engine::VAlign::BOTTOM}};

// Takes the next word only if it is one of the names.
template <class T> bool accept(Words& words, const Names<T>& names, T& value) {
    // The quoted flag is not looked at, so a quoted word matches too. When nothing matches, value
    // and the word both stay as they are, which lets callers treat the word as optional.
    const auto found = words.atEnd() ? names.end() : names.find(words.peek()->text);
    if (found == names.end()) return false;
    value = found->second;
    words.next();
    return true;
}

// Braces run the two calls from left to right, so x is read before y; parentheses would leave the
// order open.
engine::Point point(Words& words) { return {words.number(), words.number()}; }

engine::Color color(Words& words) {
    const std::string& word = words.next();
    const char* end = word.data() + word.size();
    uint32_t value = 0;
    // The length is tested first, so there are exactly six digits to read. from_chars stops at the
    // first character that is not hexadecimal, so its end pointer reaches end only if all six are.
    if (word.size() != 7 || word[0] != '#' || std::from_chars(word.data() + 1, end, value, 16).ptr != end)
        throw SyntaxError(inQuotes(word) + " is no colour like #5a3d2b");
    // The casts keep the lowest byte: #5a3d2b gives 0x5a, then 0x3d out of 0x5a3d, then 0x2b,
    // which is 90, 61, 43.
    return {static_cast<uint8_t>(value >> 16), static_cast<uint8_t>(value >> 8), static_cast<uint8_t>(value)};
}

// scale 0.5   or   scale 1.4 1.2
void scale(Words& words, Prop& prop) {
    prop.scale.x = words.number();
    prop.scale.y = words.isNumber() ? words.number() : prop.scale.x;
}

// text "for all"   or   text ja "はい" en "Yes"
void text(Words& words, Prop& prop) {
    const auto isQuoted = [&](size_t ahead) { return words.peek(ahead) && words.peek(ahead)->quoted; };
    prop.hasLabel = true;
    // A second text property replaces all languages of the first instead of mixing with them.
    prop.texts.clear();
    if (isQuoted(0)) prop.texts[""] = words.next();
    // A language is a two-letter word with a quoted one after it. The length keeps a following
    // property such as image "a.png" from being taken for a language.
    while (isQuoted(1) && words.peek()->text.size() == 2) {
        const std::string& language = words.next();
        prop.texts[language] = words.next();
    }
    if (prop.texts.empty()) throw SyntaxError("a text needs quotes");
}

// letters 12   or   letters 12 #5a3d2b
void letters(Words& words, Prop& prop) {
    prop.hasLabel = true;
    prop.letters.size = words.number();
    // This is the same field that the color property sets, so the later of the two wins.
    if (words.peek() && words.peek()->text.starts_with('#')) prop.color = color(words);
}

void stroke(Words& words, Prop& prop) {
    prop.letters.stroke = words.number();
    // A stroke of 0 takes no colour; one written after it would reach parse and be refused as no
    // property.
    if (prop.letters.stroke > 0) prop.letters.strokeColor = color(words);
}

// align left   or   align left top; but "top 0 8" after it is a place
void align(Words& words, Prop& prop) {
    if (!accept(words, H_ALIGNS, prop.hAlign)) throw SyntaxError("align left, center or right");
    // isNumber(1) looks at the word after the next. In "align left top 0 8" that is 0, so top
    // stays for parse to read as an origin.
    if (!words.isNumber(1)) accept(words, V_ALIGNS, prop.vAlign);
}

// enters fromtop 0.4 easeout 2
void enters(Words& words, Prop& prop) {
    if (!accept(words, ENTRIES, prop.entry))
        throw SyntaxError(inQuotes(words.next()) + " is no way to enter");
    prop.seconds = words.number();
    // A rate is read only after an easing. In "enters fadein 0.4 2" the 2 is left over, and parse
    // refuses it.
    if (accept(words, EASINGS, prop.easing) && words.isNumber()) prop.rate = words.number();
}

// scrolls down|across   byhand   speed 7   reset 1
void scrolls(Words& words, Prop& prop) {
    // The options may come in any order; the first word that is none of them ends the list and is
    // left for parse.
    while (true) {
        if (words.accept("down"))
            prop.scrollsDown = true;
        else if (words.accept("across"))
            prop.scrollsDown = false;
        else if (words.accept("byhand"))
            prop.scrollsByHand = true;
        else if (words.accept("speed"))
            prop.scrollSpeed = words.number();
        else if (words.accept("reset"))
            prop.scrollReset = words.number();
        else
            return;
    }
}

// Both ways of placing write the same two fields, so the last one on the line decides. With
// "anchored", prop.origin keeps its value.
void place(Words& words, Prop& prop, bool fromAnchor) {
    prop.fromAnchor = fromAnchor;
    prop.place = point(words);
}

// The lambdas capture nothing, so they convert to plain function pointers and share the table with
// the named functions.
const Names<void (*)(Words&, Prop&)> PROPERTIES = {
    {"anchored", [](Words& w, Prop& p) { place(w, p, true); }},
    {"size", [](Words& w, Prop& p) { p.size = size(w); }},
    {"width", [](Words& w, Prop& p) { p.size.width = w.number(); }},
    {"fullscreen", [](Words&, Prop& p) { p.coversScreen = true; }},
    {"pivot", [](Words& w, Prop& p) { p.anchor = point(w); }},
    {"scale", scale},
    {"turn", [](Words& w, Prop& p) { p.rotation = w.number(); }},
    {"z", [](Words& w, Prop& p) { p.z = w.integer(); }},
    {"image", [](Words& w, Prop& p) { p.image = w.next(); }},
    {"frame", [](Words& w, Prop& p) { p.frame = w.integer(); }},
    {"color", [](Words& w, Prop& p) { p.color = color(w); }},
    {"opacity", [](Words& w, Prop& p) { p.opacity = w.integer(); }},
    {"hidden", [](Words&, Prop& p) { p.visible = false; }},
    {"shown", [](Words&, Prop& p) { p.visible = true; }},
    {"text", text},
    {"letters", letters},
    {"stroke", stroke},
    {"align", align},
    {"scrolls", scrolls},
    {"enters", enters},
    {"pop", [](Words& w, Prop& p) { p.pop = w.integer(); }},
    {"sound", [](Words& w, Prop& p) { p.sound = "sound/" + w.next() + ".mp3"; }},
    {"silent", [](Words&, Prop& p) { p.sound.clear(); }},
    {"quick", [](Words&, Prop& p) { p.quick = true; }},
    {"cell", [](Words& w, Prop& p) { p.cell = size(w); }},
    {"slots", [](Words& w, Prop& p) { p.slots = w.integer(); }},
};

}

engine::Size size(Words& words) { return {words.number(), words.number()}; }

void parse(Words& words, Prop& prop) {
    while (!words.atEnd()) {
        // "top 0 8" sets the origin to {0.5, 0} and the place to {0, 8}.
        if (accept(words, ORIGINS, prop.origin)) {
            place(words, prop, false);
            continue;
        }
        const std::string& name = words.next();
        const auto property = PROPERTIES.find(name);
        if (property == PROPERTIES.end()) throw SyntaxError(inQuotes(name) + " is no property");
        property->second(words, prop);
    }
}

}
