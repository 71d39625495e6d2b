// The form of a layout file. A component begins at the start of a line, what is said about it stands indented
// below:
//
//     layout MessageBoxUI 480 320
//
//     board FW_MessageBox_BG
//         image UI/msgbox__50p.png   center 0 0   size 300 190
//     label FW_MessageBox_txt on FW_MessageBox_BG
//         top 0 70   size 260 80   letters 15 #5a3d2b
//     button FW_MessageBox_ok on FW_MessageBox_BG
//         image UI/ok_button__50p.png   bottom -65 -32   size 110 36   pop 0
//         text ja "はい"  ko "네"  en "Yes"   letters 15 #ffffff   stroke 2 #4d7d22
//         in type2 type3 type14
//         in type7: hidden   bottom 0 -32
//
// Places count from a corner, edge or the center of the parent, x to the right and y DOWN. The component
// stands in the states that its `in` lines name, with what follows the colon changed there; without such a
// line it stands in every state of the file but "rootState". `states NAME ...` names states that hold
// nothing, or only what stands everywhere. `fullscreen` lets a component cover the screen, however wide.
#include "common/Log.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "game/ui/layout/LayoutClass.h"

#include <charconv>
#include <set>
#include <stdexcept>

namespace game {

namespace {

struct Mistake : std::runtime_error {
    using runtime_error::runtime_error;
};

struct Word {
    std::string text;
    bool quoted = false;
};

// Words are parted by blanks; a quoted one may hold them, and \n and \" too. "#" alone begins a comment.
std::vector<Word> wordsOf(std::string_view line) {
    std::vector<Word> words;
    size_t i = 0;
    while (true) {
        while (i < line.size() && std::isspace(static_cast<unsigned char>(line[i]))) ++i;
        if (i == line.size()) return words;
        Word word;
        if (line[i] == '"') {
            word.quoted = true;
            for (++i; i < line.size() && line[i] != '"'; ++i) {
                const bool escaped = line[i] == '\\' && i + 1 < line.size();
                if (escaped) ++i;
                word.text += escaped && line[i] == 'n' ? '\n' : line[i];
            }
            if (i++ == line.size()) throw Mistake("a quote is not closed");
        } else {
            while (i < line.size() && !std::isspace(static_cast<unsigned char>(line[i])))
                word.text += line[i++];
            if (word.text == "#") return words;
        }
        words.push_back(std::move(word));
    }
}

template <class T> using Names = std::map<std::string_view, T>;

const Names<Component> KINDS = {
    {"board", Component::NINE_SLICE},
    {"picture", Component::SPRITE},
    {"box", Component::COLOR_LAYER},
    {"label", Component::LABEL},
    {"scrolllabel", Component::SCROLL_LABEL},
    {"touch", Component::TOUCH_LAYER},
    {"button", Component::BUTTON},
    {"hlist", Component::H_LIST},
    {"vlist", Component::V_LIST},
    {"pim", Component::PIM},
};
const Names<engine::Point> ORIGINS = {
    {"topleft", {0, 0}},    {"top", {0.5f, 0}},       {"topright", {1, 0}},
    {"left", {0, 0.5f}},    {"center", {0.5f, 0.5f}}, {"right", {1, 0.5f}},
    {"bottomleft", {0, 1}}, {"bottom", {0.5f, 1}},    {"bottomright", {1, 1}},
};
const Names<Entry> ENTRIES = {
    {"moved", Entry::TWEEN},        {"fadein", Entry::FADE_IN},         {"fadeout", Entry::FADE_OUT},
    {"fromtop", Entry::FROM_TOP},   {"frombottom", Entry::FROM_BOTTOM}, {"fromright", Entry::FROM_RIGHT},
    {"fromleft", Entry::FROM_LEFT},
};
const Names<Easing> EASINGS = {
    {"easein", Easing::IN},
    {"easeout", Easing::OUT},
    {"easeinout", Easing::IN_OUT},
    {"bouncein", Easing::BOUNCE_IN},
    {"bounceout", Easing::BOUNCE_OUT},
    {"bounceinout", Easing::BOUNCE_IN_OUT},
    {"elasticin", Easing::ELASTIC_IN},
    {"elasticout", Easing::ELASTIC_OUT},
    {"elasticinout", Easing::ELASTIC_IN_OUT},
};
const Names<engine::HAlign> H_ALIGNS = {
    {"left", engine::HAlign::LEFT}, {"center", engine::HAlign::CENTER}, {"right", engine::HAlign::RIGHT}};
const Names<engine::VAlign> V_ALIGNS = {
    {"top", engine::VAlign::TOP}, {"middle", engine::VAlign::CENTER}, {"bottom", engine::VAlign::BOTTOM}};

// What is said about a component, word by word.
class Saying {
public:
    Saying(std::vector<Word>::const_iterator from, std::vector<Word>::const_iterator to)
        : next_(from)
        , end_(to) {}

    void about(Prop& prop) {
        while (next_ != end_) one(prop, next().text);
    }
    engine::Size size() {
        const float width = number();
        return {width, number()};
    }

private:
    const Word& next() {
        if (next_ == end_) throw Mistake("the line ends too early");
        return *next_++;
    }
    bool nextIsNumber() const {
        return next_ != end_ && !next_->quoted && !next_->text.empty() &&
               std::string_view("-.0123456789").find(next_->text[0]) != std::string_view::npos;
    }
    float number() {
        const std::string& word = next().text;
        float value = 0;
        const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), value);
        if (error != std::errc() || end != word.data() + word.size())
            throw Mistake("\"" + word + "\" is no number");
        return value;
    }
    int whole() { return static_cast<int>(number()); }
    engine::Point point() {
        const float x = number();
        return {x, number()};
    }
    engine::Color color() {
        const std::string& word = next().text;
        uint32_t value = 0;
        const auto [end, error] = std::from_chars(word.data() + 1, word.data() + word.size(), value, 16);
        if (word.size() != 7 || word[0] != '#' || error != std::errc() || end != word.data() + 7)
            throw Mistake("\"" + word + "\" is no colour like #5a3d2b");
        return {static_cast<uint8_t>(value >> 16), static_cast<uint8_t>(value >> 8),
                static_cast<uint8_t>(value)};
    }
    template <class T> bool named(const Names<T>& names, T& value) {
        if (next_ == end_) return false;
        const auto found = names.find(next_->text);
        if (found == names.end()) return false;
        value = found->second;
        ++next_;
        return true;
    }

    void one(Prop& p, const std::string& word) {
        if (const auto origin = ORIGINS.find(word); origin != ORIGINS.end()) {
            p.origin = origin->second;
            p.fromAnchor = false;
            p.place = point();
        } else if (word == "anchored")
            p.fromAnchor = true, p.place = point(); // from the parent's own anchor point
        else if (word == "image")
            p.image = next().text;
        else if (word == "size")
            p.size = size();
        else if (word == "fullscreen")
            p.coversScreen = true;
        else if (word == "pivot")
            p.anchor = point();
        else if (word == "scale")
            p.scale = point();
        else if (word == "turn")
            p.rotation = number();
        else if (word == "z")
            p.z = whole();
        else if (word == "opacity")
            p.opacity = whole();
        else if (word == "color")
            p.color = color();
        else if (word == "hidden")
            p.visible = false;
        else if (word == "shown")
            p.visible = true;
        else if (word == "text")
            texts(p);
        else if (word == "letters")
            p.letters.size = number(), p.color = color();
        else if (word == "stroke")
            p.letters.stroke = number(), p.letters.strokeColor = color();
        else if (word == "align")
            align(p);
        else if (word == "enters")
            enters(p);
        else if (word == "pop")
            p.pop = whole();
        else if (word == "frame")
            p.frame = whole();
        else if (word == "cell")
            p.cell = size();
        else if (word == "slots")
            p.slots = whole();
        else if (word == "scrolls")
            scrolls(p);
        else
            throw Mistake("\"" + word + "\" says nothing about a component");
    }

    // text "for all"   or   text ja "はい" en "Yes"
    void texts(Prop& p) {
        p.texts.clear();
        if (next_ != end_ && next_->quoted) {
            p.texts[""] = next().text;
            return;
        }
        while (next_ != end_ && next_ + 1 != end_ && (next_ + 1)->quoted) {
            const std::string& language = next().text;
            p.texts[language] = next().text;
        }
        if (p.texts.empty()) throw Mistake("a text needs quotes");
    }
    void align(Prop& p) {
        if (!named(H_ALIGNS, p.hAlign)) throw Mistake("align left, center or right");
        named(V_ALIGNS, p.vAlign);
    }
    // enters fromtop 0.4 easeout 2
    void enters(Prop& p) {
        if (!named(ENTRIES, p.entry)) throw Mistake("no way to enter");
        p.seconds = number();
        if (named(EASINGS, p.easing) && nextIsNumber()) p.rate = number();
    }
    // scrolls down|across|byhand   speed 7   reset 1
    void scrolls(Prop& p) {
        while (next_ != end_) {
            if (next_->text == "down")
                p.scrollsDown = true;
            else if (next_->text == "across")
                p.scrollsDown = false;
            else if (next_->text == "byhand")
                p.scrollsByHand = true;
            else if (next_->text == "speed")
                ++next_, p.scrollSpeed = number(), --next_;
            else if (next_->text == "reset")
                ++next_, p.scrollReset = number(), --next_;
            else
                return;
            ++next_;
        }
    }

    std::vector<Word>::const_iterator next_, end_;
};

// Reads line by line and keeps what each component says until the file ends: only then are all states known.
class Reader {
public:
    explicit Reader(LayoutClass& layout)
        : layout_(layout) {}

    // `place` names the line in case of a mistake.
    void line(const std::vector<Word>& words, bool indented, const std::string& place) {
        const std::string& first = words[0].text;
        if (indented) return saying(words, place);
        if (first == "layout") {
            at(words, 1);
            layout_.size = Saying(words.begin() + 2, words.end()).size();
            return;
        }
        if (first == "states") {
            for (size_t i = 1; i < words.size(); ++i) states_.insert(words[i].text);
            return;
        }
        const auto kind = KINDS.find(first);
        if (kind == KINDS.end()) throw Mistake("\"" + first + "\" is no kind of component");
        Described component;
        component.prop.line = place;
        component.prop.kind = kind->second;
        component.prop.id = at(words, 1);
        if (words.size() > 2) {
            if (words[2].text != "on") throw Mistake("after the name comes only \"on\" and its parent");
            component.prop.parent = at(words, 3);
        }
        components_.push_back(std::move(component));
    }

    void finish() {
        for (const std::string& state : states_) layout_.states[state];
        for (const Described& component : components_) {
            if (component.looks.empty()) {
                const auto everywhere = std::make_shared<const Prop>(component.prop);
                for (const std::string& state : states_) {
                    if (state != "rootState") layout_.states[state].push_back(everywhere);
                }
            }
            for (const auto& [state, prop] : component.looks) layout_.states[state].push_back(prop);
        }
    }

private:
    struct Described {
        Prop prop;
        std::vector<std::pair<std::string, std::shared_ptr<const Prop>>> looks;
    };

    static const std::string& at(const std::vector<Word>& words, size_t place) {
        if (place >= words.size()) throw Mistake("the line ends too early");
        return words[place].text;
    }

    void saying(const std::vector<Word>& words, const std::string& place) {
        if (components_.empty()) throw Mistake("nothing stands above this line");
        Described& component = components_.back();
        if (words[0].text != "in") {
            if (!component.looks.empty())
                throw Mistake("what holds everywhere stands above the \"in\" lines");
            return Saying(words.begin(), words.end()).about(component.prop);
        }
        std::vector<std::string> states;
        auto word = words.begin() + 1;
        for (bool more = true; more && word != words.end(); ++word) {
            states.push_back(word->text);
            if (states.back().ends_with(':')) states.back().pop_back(), more = false;
        }
        auto look = std::make_shared<Prop>(component.prop);
        look->line = place;
        Saying(word, words.end()).about(*look);
        for (const std::string& state : states) component.looks.emplace_back(state, look);
        states_.insert(states.begin(), states.end());
    }

    LayoutClass& layout_;
    std::set<std::string> states_{"rootState"}; // that this file speaks of
    std::vector<Described> components_;
};

// What the reader can't see line by line.
void checkWhole(const LayoutClass& layout, std::vector<std::string>& mistakes) {
    std::map<std::string_view, Component> kinds;
    for (const auto& [state, props] : layout.states) {
        std::map<std::string_view, int> seen{{"root", 1}};
        for (const auto& prop : props) {
            const std::string where = prop->line + ": \"" + prop->id + "\" in \"" + state + "\" ";
            if (!seen.contains(prop->parent))
                mistakes.push_back(where + "has no parent \"" + prop->parent + "\" before it");
            if (seen[prop->id]++) mistakes.push_back(where + "stands twice");
            if (kinds.emplace(prop->id, prop->kind).first->second != prop->kind)
                mistakes.push_back(where + "is of another kind elsewhere");
        }
    }
}

}

std::string_view Prop::textIn(std::string_view language) const {
    auto text = texts.find(language);
    if (text == texts.end()) text = texts.find("");
    return text == texts.end() ? std::string_view() : text->second;
}

const Prop* LayoutClass::find(std::string_view state, std::string_view id) const {
    const auto props = states.find(state);
    if (props == states.end()) return nullptr;
    for (const auto& prop : props->second) {
        if (prop->id == id) return prop.get();
    }
    return nullptr;
}

void LayoutClass::add(std::string_view text, const std::string& file, std::vector<std::string>& mistakes) {
    Reader reader(*this);
    for (int number = 1; !text.empty(); ++number) {
        const size_t end = std::min(text.find('\n'), text.size());
        const std::string_view line = text.substr(0, end);
        text.remove_prefix(std::min(end + 1, text.size()));
        const std::string place = file + ":" + std::to_string(number);
        try {
            if (const auto words = wordsOf(line); !words.empty())
                reader.line(words, std::isspace(static_cast<unsigned char>(line[0])), place);
        } catch (const Mistake& mistake) {
            mistakes.push_back(place + ": " + mistake.what());
        }
    }
    reader.finish();
}

std::shared_ptr<const LayoutClass> LayoutClass::read(const std::string& name,
                                                     std::vector<std::string>& mistakes) {
    const engine::Files& files = engine::Engine::get().files();
    const std::string path = "layout/" + name;
    std::vector<std::string> parts = files.listShipped(path);
    if (parts.empty()) parts = {path + ".layout"};
    auto layout = std::make_shared<LayoutClass>();
    layout->name = name;
    for (const std::string& part : parts) {
        const auto text = files.readShipped(part);
        if (!text) return mistakes.push_back("no layout \"" + name + "\""), nullptr;
        layout->add(*text, part, mistakes);
    }
    checkWhole(*layout, mistakes);
    return layout;
}

std::shared_ptr<const LayoutClass> LayoutClass::get(std::string_view name) {
    // Files don't change while the program runs.
    static std::map<std::string, std::shared_ptr<const LayoutClass>, std::less<>> known;
    if (const auto found = known.find(name); found != known.end()) return found->second;
    std::vector<std::string> mistakes;
    const auto layout = read(std::string(name), mistakes);
    for (const std::string& mistake : mistakes) common::log(mistake);
    return known[std::string(name)] = layout;
}

}
