// Reads layout files; assets/layout/README.md describes their form.
#include "engine/Engine.h"
#include "engine/Files.h"
#include "game/ui/layout/LayoutClass.h"
#include "game/ui/layout/PropertyParser.h"

#include <set>

namespace game {

namespace {

using common::inQuotes;
using common::SyntaxError;
using common::Word;
using common::Words;
using States = std::vector<std::string>;

constexpr const char* SHARED_FILE = "layout/shared.styles";

// A component's first word. readLine tries its own keywords first, so no kind may be called "in",
// "use" or the like.
const std::map<std::string_view, Component> KINDS = {
    {"board", Component::CT_SCALE9SPRITE},    {"picture", Component::CT_SPRITE},
    {"box", Component::CT_LAYERCOLOR},        {"label", Component::CT_LABEL},
    {"scrolllabel", Component::SCROLL_LABEL}, {"touch", Component::CT_TOUCHEDLAYER},
    {"button", Component::CT_BUTTON},         {"hlist", Component::CT_HSCROLLLIST},
    {"vlist", Component::CT_VSCROLLLIST},     {"pim", Component::CT_PIM},
};

// MAIN is the part named like its group, SIBLING another part that also lies on the group's
// "root", PLAIN all the rest.
enum class Role { PLAIN, MAIN, SIBLING }; // in a used group

// A component as its file declares it. Its states are settled when the file ends: only then are all known.
struct Declaration {
    Prop prop;
    // Each is a whole Prop, not a difference: a copy of `prop` as it stood when the "in" line was
    // read, with that line's changes.
    std::vector<std::pair<States, Prop>> variants; // its "in" lines
    States section;                                // of the "in" heading above it
    std::string part;                              // its name in the group that it came from
    Role role = Role::PLAIN;
};
using Declarations = std::vector<Declaration>;

// Each file's reader gets its own copy, so what one layout file defines doesn't reach the next.
struct Definitions {
    std::map<std::string, std::vector<Word>> styles;
    std::map<std::string, Declarations> groups;
};

template <class T>
const T& lookUp(const std::map<std::string, T>& map, const std::string& name, const char* what) {
    const auto found = map.find(name);
    if (found == map.end()) throw SyntaxError(std::string("no ") + what + " " + inQuotes(name));
    return found->second;
}

// "one two:" or "one two" up to the end of the line.
States readStates(Words& words) {
    // From "open closed: ..." it takes open and closed, strips the colon and leaves what follows
    // in `words`. Without a colon, the whole rest of the line is names.
    States states{words.next()};
    while (!states.back().ends_with(':') && !words.atEnd()) states.push_back(words.next());
    if (states.back().ends_with(':')) states.back().pop_back();
    return states;
}

// Whether `component`, if it names no states, takes those of `other`. A child takes those of its parent, and
// a part beside its group's main component takes those of that component. Both lie in the same list, where
// the earlier one has the lower address.
bool leads(const Declaration& other, const Declaration& component) {
    // The copies from one "use" line share its place, so two uses of a group don't mix up their
    // main components.
    if (component.role == Role::SIBLING)
        return other.role == Role::MAIN && other.prop.line == component.prop.line;
    // Looking at earlier components alone also makes sure that the recursion in statesOf ends.
    return &other < &component && other.prop.id == component.prop.parent;
}

// Reads one file into a layout.
class LayoutReader {
public:
    LayoutReader(LayoutClass& layout, Definitions known, std::vector<std::string>& errors)
        : layout_(layout)
        , known_(std::move(known))
        , errors_(errors) {}

    // Returns the styles and groups that are known at its end.
    Definitions read(std::string_view text, const std::string& file) {
        common::readLines(
            text, file, [this](const common::TextLine& line) { readLine(line); },
            [this](const std::string& error) { errors_.push_back(error); });
        if (!group_.empty()) errors_.push_back(file + ": the group " + inQuotes(group_) + " has no \"end\"");
        // Gives a state without components an entry as well, so that setState can enter it.
        for (const std::string& state : states_) layout_.states[state];
        for (const Declaration& component : components_) addToStates(component);
        return std::move(known_);
    }

private:
    void readLine(const common::TextLine& line) {
        Words words(line.text);
        place_ = line.place();
        // Indented lines rely on what the last unindented line left in style_, current_ and used_;
        // an unindented one clears all three, so details can't reach something further up.
        if (line.indented) return readDetail(words);
        style_.clear();
        current_.reset();
        used_.reset();
        const std::string& keyword = words.next();
        if (keyword == "layout") return readSize(words);
        if (keyword == "states") return void(declareStates(words));
        if (keyword == "in") return beginSection(words);
        if (keyword == "style") return beginStyle(words);
        if (keyword == "group") return beginGroup(words);
        if (keyword == "end") return endGroup();
        if (keyword == "use") return useGroup(words);
        const auto kind = KINDS.find(keyword);
        if (kind == KINDS.end()) throw SyntaxError(inQuotes(keyword) + " is no kind of component");
        beginComponent(kind->second, words);
    }

    // An indented line: more about what stands above it.
    void readDetail(Words& words) {
        if (!style_.empty()) return extendStyle(words);
        if (!current_) throw SyntaxError("nothing stands above this line");
        if (words.accept("in")) return readVariant(words);
        if (words.accept("without")) return dropParts(words);
        if (words.peek()->text.starts_with('.')) return selectPart(words);
        readProperties(words);
    }

    void readSize(Words& words) {
        words.next(); // the name, for whoever reads the file
        layout_.size = PropertyParser::size(words);
    }

    // --- Components

    void beginComponent(Component kind, Words& words) {
        Prop prop{.id = words.next(), .line = place_, .kind = kind};
        if (words.accept("on")) prop.parent = words.next();
        // An index, since a pointer would dangle once the vector grows.
        current_ = target().size();
        target().push_back({.prop = std::move(prop), .section = section_});
        readProperties(words);
    }

    void readProperties(Words& words) {
        Declaration& component = target()[*current_];
        // The variants are already copies of the prop, so a property that came later would miss
        // them.
        if (!component.variants.empty() && !words.atEnd())
            throw SyntaxError("what holds everywhere stands above the \"in\" lines");
        parse(withStyles(words), component.prop);
    }

    void readVariant(Words& words) {
        if (!group_.empty()) throw SyntaxError("a group has no states; name them where it is used");
        Declaration& component = components_[*current_];
        const States states = declareStates(words);
        // Every "in" line starts from the common properties, not from the "in" line before it.
        Prop variant = component.prop;
        variant.line = place_;
        parse(withStyles(words), variant);
        component.variants.emplace_back(states, std::move(variant));
    }

    static void parse(std::vector<Word> properties, Prop& prop) {
        Words words(std::move(properties));
        PropertyParser::parse(words, prop);
    }

    // --- Styles

    void beginStyle(Words& words) {
        style_ = words.next();
        // Defining a name again replaces its old properties, such as those from the shared file;
        // indented lines below then add to the new ones.
        known_.styles[style_].clear();
        extendStyle(words);
    }

    void extendStyle(Words& words) {
        // Styles inside a style are resolved here, so a later change to the inner one doesn't
        // reach it. The words are stored only once the trial has passed.
        const std::vector<Word> properties = withStyles(words);
        Prop trial; // an error is reported here, not at every use
        parse(properties, trial);
        std::ranges::copy(properties, std::back_inserter(known_.styles[style_]));
    }

    // The rest of the line, with its properties in place of each "style NAME".
    std::vector<Word> withStyles(Words& words) const {
        std::vector<Word> properties;
        while (const Word* word = words.peek()) {
            if (!words.accept("style")) {
                properties.push_back({words.next(), word->quoted});
                continue;
            }
            std::ranges::copy(lookUp(known_.styles, words.next(), "style"), std::back_inserter(properties));
            if (words.isNumber()) properties.push_back({"letters"}); // "style note 12" sets "letters 12"
        }
        return properties;
    }

    // --- Groups

    Declarations& target() { return group_.empty() ? components_ : parts_; }

    void beginGroup(Words& words) {
        if (!group_.empty()) throw SyntaxError("the group " + inQuotes(group_) + " has no \"end\"");
        group_ = words.next();
        words.expectEnd();
    }

    void endGroup() {
        // Both are taken out before the checks, so that the reader is outside the group even when
        // one of them throws.
        const std::string name = std::exchange(group_, {});
        Declarations parts = std::exchange(parts_, {});
        if (name.empty()) throw SyntaxError("no group ends here");
        // useGroup depends on this part: it is the one that gets the ID, the rest of the "use"
        // line and the indented lines.
        if (std::ranges::none_of(parts, [&](const Declaration& part) {
                return part.prop.id == name && part.prop.parent == "root";
            }))
            throw SyntaxError("the group needs a main component named " + inQuotes(name));
        known_.groups[name] = std::move(parts);
    }

    // use GROUP ID [on PARENT] properties: the main component becomes ID, any other part ID.PART.
    void useGroup(Words& words) {
        const std::string &name = words.next(), &id = words.next();
        const std::string parent = words.accept("on") ? words.next() : "root";
        // With the parts card, and title on card, "use card left on board" makes left on board and
        // left.title on left.
        const auto idOf = [&](const std::string& part) {
            return part == "root" ? parent : part == name ? id : id + "." + part;
        };
        const Declarations& parts = lookUp(known_.groups, name, "group");
        used_ = target().size();
        for (const Declaration& part : parts) {
            // `part` takes the id inside the group; a part that came from a group used in there is
            // thus reached as ".left.title".
            Declaration copy{.prop = part.prop, .section = section_, .part = part.prop.id};
            // The main component lies on "root" too, so MAIN has to be set after SIBLING.
            if (part.prop.parent == "root") copy.role = Role::SIBLING;
            if (copy.part == name) {
                copy.role = Role::MAIN;
                current_ = target().size();
            }
            copy.prop.id = idOf(part.prop.id);
            copy.prop.parent = idOf(part.prop.parent);
            copy.prop.line = place_;
            target().push_back(std::move(copy));
        }
        readProperties(words);
    }

    std::span<Declaration> usedParts() {
        if (!used_) throw SyntaxError("only a group has parts");
        // The copies are the last entries of the list, since the next unindented line clears used_
        // before anything is added behind them.
        return std::span(target()).subspan(*used_);
    }

    Declaration& usedPart(const std::string& name) {
        const auto parts = usedParts();
        const auto found = std::ranges::find(parts, name, &Declaration::part);
        if (found == parts.end()) throw SyntaxError("the group has no part " + inQuotes(name));
        return *found;
    }

    // .PART [as ID] properties
    void selectPart(Words& words) {
        Declaration& part = usedPart(words.next().substr(1));
        // From here on the part is the current component, so further properties and "in" lines
        // below belong to it.
        current_ = &part - target().data();
        if (words.accept("as")) {
            // Children refer to their parent by id, so a renamed part takes them along: after
            // ".title as heading", what lay on left.title lies on heading.
            const std::string before = std::exchange(part.prop.id, words.next());
            for (Declaration& other : usedParts()) {
                if (other.prop.parent == before) other.prop.parent = part.prop.id;
            }
        }
        readProperties(words);
    }

    void dropParts(Words& words) {
        for (const std::string& name : words.rest()) {
            const size_t index = &usedPart(name) - target().data();
            // The current component must stay, as the lines below describe it.
            if (index == *current_) throw SyntaxError(inQuotes(name) + " can't be left out here");
            target().erase(target().begin() + static_cast<std::ptrdiff_t>(index));
            // The parts behind the gap move up: with component 5 current, leaving out 3 makes it
            // 4.
            if (index < *current_) --*current_;
        }
    }

    // --- States

    States declareStates(Words& words) {
        const States states = readStates(words);
        states_.insert(states.begin(), states.end());
        return states;
    }

    void beginSection(Words& words) {
        // An empty section sets no limit, so "in *" ends the one before.
        section_ = words.accept("*") ? States() : declareStates(words);
        words.expectEnd();
    }

    std::set<std::string> statesOf(const Declaration& component) const {
        std::set<std::string> states;
        // States named by "in" lines settle it; neither the parent nor the section is asked.
        for (const auto& [named, variant] : component.variants) states.insert(named.begin(), named.end());
        if (!states.empty()) return states;
        for (const Declaration& other : components_) {
            if (leads(other, component)) states.merge(statesOf(other));
        }
        // With nothing to follow, a component stands in all states that the file names.
        // "rootState" is left out unless the component is in a section: from rootState, open and
        // closed it gets open and closed.
        if (states.empty()) {
            states = states_;
            if (component.section.empty()) states.erase("rootState");
        }
        // The section also narrows inherited states: a parent in open and closed, under the
        // heading "in open", gives open.
        if (!component.section.empty())
            std::erase_if(states,
                          [&](const auto& state) { return !std::ranges::count(component.section, state); });
        return states;
    }

    void addToStates(const Declaration& component) {
        for (const auto& [states, variant] : component.variants) {
            const auto prop = std::make_shared<Prop>(variant);
            // "as" may have renamed the part or its parent after the variant was copied, so both
            // ids come from the component.
            prop->id = component.prop.id;
            prop->parent = component.prop.parent;
            for (const std::string& state : states) layout_.states[state].push_back(prop);
        }
        if (!component.variants.empty()) return;
        const auto prop = std::make_shared<const Prop>(component.prop);
        const auto states = statesOf(component);
        // All its states share one Prop, appended in file order, which is the drawing order.
        for (const std::string& state : states) layout_.states[state].push_back(prop);
        if (states.empty()) errors_.push_back(prop->line + ": " + inQuotes(prop->id) + " is in no state");
    }

    LayoutClass& layout_;
    Definitions known_;
    std::vector<std::string>& errors_;
    std::set<std::string> states_{"rootState"}; // that this file names
    Declarations components_;

    // Where the reader is.
    std::string place_;
    States section_;
    std::string style_, group_;     // being defined
    Declarations parts_;            // of that group
    std::optional<size_t> current_; // the component that indented lines describe
    std::optional<size_t> used_;    // the first part that a "use" line has just copied
};

// Reports mistakes that can't be seen line by line.
void checkWhole(const LayoutClass& layout, std::vector<std::string>& errors) {
    // Layout::reuse casts a node by the kind in the new state's prop, so an id must keep one kind
    // throughout. emplace keeps the first kind seen, and later ones are compared with it.
    std::map<std::string_view, Component> kinds;
    for (const auto& [state, props] : layout.states) {
        std::set<std::string_view> seen{"root"};
        for (const auto& prop : props) {
            const auto report = [&](const std::string& what) {
                errors.push_back(prop->line + ": " + inQuotes(prop->id) + " in " + inQuotes(state) + " " +
                                 what);
            };
            // `seen` holds what stands earlier in this state, so a parent that comes too late is
            // reported like a missing one.
            if (!seen.contains(prop->parent))
                report("has no parent " + inQuotes(prop->parent) + " before it");
            if (!seen.insert(prop->id).second) report("stands twice");
            if (kinds.emplace(prop->id, prop->kind).first->second != prop->kind)
                report("is of another kind elsewhere");
        }
    }
}

}

LayoutClass LayoutClass::parse(const std::vector<File>& files, std::vector<std::string>& errors,
                               const File& shared) {
    LayoutClass layout;
    // The shared file goes first, and its definitions are handed to each reader. All readers fill
    // the same layout, so where files name the same state, the components of a later file come
    // after those of an earlier one.
    const Definitions known = LayoutReader(layout, {}, errors).read(shared.text, shared.name);
    for (const File& file : files) LayoutReader(layout, known, errors).read(file.text, file.name);
    checkWhole(layout, errors);
    return layout;
}

static std::shared_ptr<const LayoutClass> load(const std::string& name) {
    const engine::Files& shipped = engine::Engine::get().files();
    std::vector<std::string> paths = shipped.listShipped("layout/" + name);
    // A folder with files wins; the single file is tried when it lists none.
    if (paths.empty()) paths = {"layout/" + name + ".layout"};
    std::vector<LayoutClass::File> files;
    for (const std::string& path : paths) {
        const auto text = shipped.readShipped(path);
        // One file that can't be read makes the whole layout null.
        if (!text) return common::log("no layout " + inQuotes(name)), nullptr;
        files.push_back({path, *text});
    }
    std::vector<std::string> errors;
    const auto layout = std::make_shared<LayoutClass>(
        LayoutClass::parse(files, errors, {SHARED_FILE, shipped.readShipped(SHARED_FILE).value_or("")}));
    layout->name = name;
    // Errors don't stop the layout: it is used with what could be read.
    for (const std::string& error : errors) common::log(error);
    return layout;
}

std::shared_ptr<const LayoutClass> LayoutClass::get(std::string_view name) {
    // Files don't change while the program runs.
    static std::map<std::string, std::shared_ptr<const LayoutClass>, std::less<>> known;
    if (const auto found = known.find(name); found != known.end()) return found->second;
    // A null result is kept too, so a missing layout is searched for and logged once.
    return known[std::string(name)] = load(std::string(name));
}

// The view points into this Prop's texts, so it is good for as long as the Prop lives. It is empty
// when neither the language nor a shared text is there.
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

// Searches state by state, so Layout::getComponent calls it only after its own lookup has failed.
bool LayoutClass::hasInAnyState(std::string_view id) const {
    return std::ranges::any_of(states, [&](const auto& state) { return find(state.first, id) != nullptr; });
}

}
