/*
 * Runs scripted commands against the engine, stepping its clock one fixed frame at a time.
 * `follow` reads a script and hands each line to `command`, which looks it up in a table filled by
 * the constructor and by `add`. Commands that name something on screen search the node tree with
 * `look`, and taps then turn the node into a point with `touchable` and send real touches there.
 * What can't be done is thrown as a `Failure`, whose text explains what is in the way, and
 * `follow` reports it and stops.
 */
#include "engine/Driver.h"

#include "common/Clock.h"
#include "common/TextReader.h"
#include "common/wholeFiles.h"
#include "engine/Audio.h"
#include "engine/EditBox.h"
#include "engine/Engine.h"
#include "engine/Touch.h"

#include <charconv>
#include <iostream>
#include <sstream>

namespace engine {

static constexpr double FRAME = Engine::FRAME;
// Measured by the engine's time, not by how long the script really runs.
static constexpr double UNTIL_TIMEOUT = 60;              // seconds
static constexpr double DOUBLE_CLICK = 0.15;             // seconds between its two clicks
static constexpr int DRAG_FRAMES = 15, REST_FRAMES = 10; // the pause before release prevents a fling

// A node on the stage, as the player sees it.
struct Driver::Seen {
    Node& node;
    // Points into the stack of `look`, so neither it nor a `Seen` may be kept after the callback
    // returns.
    const Seen* layout; // the root of its layout; null outside any layout
    Rect area;          // the visible part of its box
    const Node* hidden; // the hidden node, itself or an ancestor; null when shown

    bool isLayout() const { return !node.stateName().empty(); }
    bool inSight() const { return !hidden && !area.size.empty(); }
    // A name without a slash is compared with the id alone. With one, it is either a layout and
    // its state or a layout and a node in it: "MainUI/default" matches the layout `MainUI` in the
    // state `default`, or a node `default` whose nearest layout above is `MainUI`.
    bool is(std::string_view name) const {
        const std::string& id = node.id();
        // Nameless nodes match nothing, not even an empty name.
        if (id.empty()) return false;
        const size_t slash = name.find('/');
        if (slash == name.npos) return name == id;
        const std::string_view first = name.substr(0, slash), second = name.substr(slash + 1);
        if (isLayout() && first == id && second == node.stateName()) return true;
        return layout && first == layout->node.id() && second == id;
    }
};

static Rect overlap(const Rect& a, const Rect& b) {
    const Point low{std::max(a.left(), b.left()), std::max(a.bottom(), b.bottom())};
    const Point high{std::min(a.right(), b.right()), std::min(a.top(), b.top())};
    // Boxes that don't meet give a size of 0 instead of a negative one: 0 to 10 and 20 to 30 would
    // otherwise be -10 wide.
    return {low, {std::max(high.x - low.x, 0.f), std::max(high.y - low.y, 0.f)}};
}

// Left, bottom and size in whole units, such as "10 20 300x40".
static std::string inWords(const Rect& r) {
    std::ostringstream out;
    out << std::lround(r.left()) << ' ' << std::lround(r.bottom()) << ' ' << std::lround(r.size.width) << 'x'
        << std::lround(r.size.height);
    return out.str();
}

// The rest is left as it is written: it may be a text to type, or JSON.
static std::pair<std::string, std::string> splitFirstWord(std::string_view line) {
    // Without a separator the search gives `npos`; the minimum turns it into the end of the line,
    // and the rest is empty.
    const size_t end = std::min(line.find_first_of(" \t\n"), line.size());
    return {std::string(line.substr(0, end)), std::string(common::trimmed(line.substr(end)))};
}

Driver::Driver(Engine& engine, common::Clock& clock)
    : engine_(engine)
    , clock_(clock) {
    // The command functions below copy these helpers, since they run long after the constructor
    // has returned.
    const auto number = [](std::istream& in) {
        double value = 0;
        if (!(in >> value)) throw Failure("needs a number here");
        return value;
    };
    const auto point = [number](std::istream& in) {
        const auto x = float(number(in));
        return Point{x, float(number(in))};
    };
    add("wait", [=, this](const std::string& rest) {
        std::istringstream in(rest);
        wait(number(in));
    });
    add("until", [this](const std::string& rest) { until(rest); });
    add("tap", [this](const std::string& rest) { tap(rest); });
    // Wins over "tap" because `command` tries two words first.
    add("tap at", [=, this](const std::string& rest) {
        std::istringstream in(rest);
        tap(point(in));
    });
    add("double tap", [this](const std::string& rest) {
        // Goes through the table again, so "double tap at 10 20" works as well.
        command("tap " + rest);
        tapAgain();
    });
    add("drag", [=, this](const std::string& rest) {
        std::istringstream in(rest);
        const Point from = point(in);
        std::string to;
        // Reading the word also moves the stream on to the second point.
        if (!(in >> to) || to != "to") throw Failure("is written \"drag X Y to X Y\"");
        drag(from, point(in));
    });
    add("type", [this](const std::string& rest) { type(rest); });
    add("shot", [this](const std::string& rest) { shot(rest); });
    add("dump", [this](const std::string&) { std::cout << dump() << std::flush; });
    add("clock", [=, this](const std::string& rest) {
        std::istringstream in(rest);
        moveClock(number(in));
    });
    add("quit", [this](const std::string&) { engine_.quit(); });
}

int Driver::follow(const std::filesystem::path& script) {
    const std::optional<std::string> text = common::readFile(script);
    if (!text) {
        std::cerr << "can't read the script " << script.string() << '\n';
        return 1;
    }
    const std::string file = script.string();
    for (const common::TextLine& line : common::linesOf(*text, file)) {
        // Once the program has quit, the remaining lines are skipped without an error and its own
        // status is returned.
        if (engine_.quitStatus()) break;
        try {
            // Any standard exception ends the script, not just a `Failure`: a command added from
            // elsewhere may throw others.
            command(line.text);
        } catch (const std::exception& failure) {
            std::cerr << line.place() << ": " << line.text << ": " << failure.what() << '\n';
            return 1;
        }
    }
    return engine_.quitStatus().value_or(0);
}

void Driver::command(std::string_view line) {
    const auto [first, afterFirst] = splitFirstWord(common::trimmed(line));
    // Blank lines and comments.
    if (first.empty() || first[0] == '#') return;
    const auto [second, afterSecond] = splitFirstWord(afterFirst);
    // The longer name goes first; otherwise "tap at 10 20" would look for something called "at 10
    // 20".
    if (const auto found = commands_.find(first + ' ' + second); found != commands_.end())
        return found->second(afterSecond);
    if (const auto found = commands_.find(first); found != commands_.end()) return found->second(afterFirst);
    std::string known;
    for (const auto& [name, f] : commands_) known += ' ' + name;
    throw Failure("unknown command; there are:" + known);
}

// The clock goes on only when the workers are done, so that a request is answered at the time when it was
// sent, however slow its thread: scripts repeat exactly.
void Driver::frame() {
    engine_.waitForWorkers();
    // The clock moves first, so the engine's frame already sees the new time.
    clock_.advance(FRAME);
    engine_.frame(FRAME);
}

void Driver::wait(double seconds) {
    // Half a frame less makes up for rounding errors in the summed time: waiting for 3 frames
    // stops at 2.5 and so runs 3, even if the sum falls a hair short.
    const double end = engine_.time() + seconds - FRAME / 2;
    while (engine_.time() < end && !engine_.quitStatus()) frame();
}

// Jumps in a single step. Requests under way are finished at the old time, and the engine is still
// told of only one ordinary frame, however far the clock went.
void Driver::moveClock(double seconds) {
    engine_.waitForWorkers();
    clock_.advance(seconds);
    frame();
}

// --- Queries

// Visits the nodes on the stage, parents first, until f returns true.
void Driver::look(Depth depth, const std::function<bool(const Seen&)>& f) const {
    struct Walk {
        const Depth depth;
        const std::function<bool(const Seen&)>& f;

        bool go(Node& node, const Transform& above, Rect window, const Seen* layout, const Node* hidden) {
            // Skips everything below the node too.
            if (!node.visible() && depth == SHOWN) return false;
            // Set only once on the way down, so it names the outermost hidden node, the one that
            // would have to be shown first.
            if (!node.visible() && !hidden) hidden = &node;
            const Transform place = above * node.toParent();
            // The window is what the clipping ancestors leave of the screen. Outside it the area
            // is empty, and `inSight` is false.
            const Rect area = overlap(window, place.bounds(node.box()));
            const Seen seen{node, layout, area, hidden};
            if (f(seen)) return true;
            // Narrows the window for the children only. Without clipping they may reach beyond
            // their parent's box.
            if (node.clips()) window = area;
            const std::vector<NodePtr> children = node.children();
            return std::any_of(children.begin(), children.end(), [&](const NodePtr& child) {
                // A layout inside another one takes over as the layout of its own descendants, but
                // is itself seen as part of the outer one.
                return go(*child, place, window, seen.isLayout() ? &seen : layout, hidden);
            });
        }
    };
    Walk{depth, f}.go(engine_.root(), {}, engine_.visible(), nullptr, nullptr);
}

bool Driver::sees(std::string_view name) const {
    bool found = false;
    // The assignment is meant: its value also ends the walk at the first match.
    look(SHOWN, [&](const Seen& seen) { return found = seen.is(name) && seen.inSight(); });
    return found;
}

// Walks the tree itself instead of using `look`, as neither visibility nor position matters here.
std::set<std::string> Driver::layoutsOnStage() const {
    std::set<std::string> names;
    const std::function<void(const Node&)> collect = [&](const Node& node) {
        if (!node.stateName().empty()) names.insert(node.id());
        for (const NodePtr& child : node.children()) collect(*child);
    };
    collect(engine_.root());
    return names;
}

void Driver::until(std::string_view name) {
    const double end = engine_.time() + UNTIL_TIMEOUT;
    // Looks before it steps, so something that already shows costs no frame.
    while (!sees(name)) {
        if (engine_.time() >= end) throw Failure("didn't come within a minute; " + whyMissing(name));
        if (engine_.quitStatus()) throw Failure("the program ended before");
        frame();
    }
}

std::string Driver::layoutsOnScreen() const {
    std::string names;
    look(SHOWN, [&](const Seen& seen) {
        // Returning false throughout makes the walk visit the whole stage.
        if (!seen.isLayout() || !seen.inSight()) return false;
        const std::string name = nameOf(seen.node);
        if (names.find(name) == names.npos) names += (names.empty() ? "" : ", ") + name;
        return false;
    });
    return names.empty() ? "no layout is on screen" : "on screen: " + names;
}

// Goes from the most precise answer to the vaguest: the thing exists but can't be seen, its layout
// is there without such a part, or else just the layouts on screen. It has to look at hidden nodes
// for the first two.
std::string Driver::whyMissing(std::string_view name) const {
    std::string why, components;
    const std::string_view layout = name.substr(0, name.find('/'));
    look(HIDDEN_TOO, [&](const Seen& seen) {
        if (seen.is(name)) {
            if (seen.hidden == &seen.node)
                why = "it is hidden";
            else if (seen.hidden)
                why = "it is hidden with " + nameOf(*seen.hidden);
            else
                why = "it is out of sight";
            return seen.inSight();
        }
        // Collected in case nothing matches: for "MainUI/foo" these are the ids of the nodes in
        // `MainUI`, among which the right spelling can be found.
        if (seen.layout && seen.layout->node.id() == layout && !seen.node.id().empty())
            components += ' ' + seen.node.id();
        return false;
    });
    if (!why.empty()) return why;
    if (!components.empty()) return std::string(layout) + " has no such component or state, but" + components;
    return layoutsOnScreen();
}

// Climbs to the nearest node with an id and puts the layout around it in front. A component comes
// out as "MainUI/ok", a top layout with its state as "MainUI/default".
std::string Driver::nameOf(const Node& node) const {
    const Node* named = &node;
    while (named->id().empty() && named->parent()) named = named->parent();
    std::string name = named->id();
    if (!named->stateName().empty()) name += '/' + std::string(named->stateName());
    for (const Node* above = named->parent(); above; above = above->parent()) {
        if (above->stateName().empty()) continue;
        // Only the nearest layout above is added.
        name = above->id() + '/' + name;
        break;
    }
    // Otherwise the name belongs to an ancestor, and the node's own place has to tell it apart.
    if (named == &node) return name;
    const Rect area = node.toWorld().bounds(node.box());
    return "something nameless at " + inWords(area) + (name.empty() ? "" : " in " + name);
}

std::string Driver::dump() const {
    std::ostringstream out;
    const Node* last = nullptr;
    look(SHOWN, [&](const Seen& seen) {
        // A layout appears only as the heading over its nodes.
        if (!seen.inSight() || seen.isLayout()) return false;
        const std::string_view text = seen.node.text();
        const bool named = !seen.node.id().empty();
        const bool told = seen.node.parent() && seen.node.parent()->text() == text; // the label of a button
        if (!named && (text.empty() || told)) return false;
        const Node* layout = seen.layout ? &seen.layout->node : nullptr;
        // Nodes outside of layouts have a null layout, just like the initial `last`. The test for
        // empty output gives them their heading when they come first.
        if (layout != last || out.tellp() == 0)
            out << (layout ? nameOf(*layout) : "outside of layouts") << '\n';
        last = layout;
        out << "  " << (named ? seen.node.id() : "-") << "  " << inWords(seen.area);
        if (!text.empty()) out << "  \"" << text << '"';
        out << '\n';
        return false;
    });
    if (const auto music = engine_.audio().musicName(); !music.empty()) out << "music  " << music << '\n';
    return out.str();
}

// --- Touching

// A tappable point of the target: its centre, or any point that is not covered.
Point Driver::touchable(const Seen& target, bool throughChildren) const {
    // If the target itself takes touches, only a point where it receives them will do; a relative
    // is accepted only for one that doesn't.
    const bool takes = target.node.takesTouch(target.node.toLocal(target.area.center()));
    // Whether the node is the other one or lies below it. A null node is below nothing.
    const auto within = [](const Node* node, const Node* parent) {
        while (node && node != parent) node = node->parent();
        return node != nullptr;
    };
    NodePtr inTheWay;
    // Tries 25 points, from the middle outwards along each line: in a box of 100x40 at the origin
    // first 50 20, then 25 20, and 5 or 90 per cent marks only later.
    for (const float y : {0.5f, 0.25f, 0.75f, 0.1f, 0.9f}) {
        for (const float x : {0.5f, 0.25f, 0.75f, 0.1f, 0.9f}) {
            const Rect& area = target.area;
            const Point at = area.origin + Point{area.size.width * x, area.size.height * y};
            const NodePtr taker = engine_.touches().takerAt(at);
            if (taker.get() == &target.node) return at;
            // A picture or a label is tapped through an ancestor or a descendant that takes touches.
            if (!takes && taker && within(&target.node, taker.get())) return at;
            if (!takes && throughChildren && within(taker.get(), &target.node)) return at;
            // Keeps the first taker for the message, which is the one nearest to the centre that
            // was tried.
            if (!inTheWay) inTheWay = taker;
        }
    }
    throw Failure(inTheWay ? "it is covered by " + nameOf(*inTheWay) : "it takes no touches");
}

Node& Driver::find(std::string_view name) const {
    Node* found = nullptr;
    // Parents come first, so of several nodes with the same name the outermost on its branch is
    // found.
    look(SHOWN, [&](const Seen& seen) {
        if (seen.is(name) && seen.inSight()) found = &seen.node;
        return found != nullptr;
    });
    if (!found) throw Failure(whyMissing(name));
    return *found;
}

// The row is "3" or "3/button". The row itself is tapped beside its buttons.
void Driver::tapInList(std::string_view list, std::string_view row) {
    const std::string_view number = row.substr(0, row.find('/'));
    int index = 0;
    const auto [end, error] = std::from_chars(number.data(), number.data() + number.size(), index);
    // The whole text must be a number: "3x" is refused, as is an empty one.
    if (error != std::errc() || end != number.data() + number.size())
        throw Failure("needs a number after the #");
    if (!rowFinder_) throw Failure("there are no lists here");
    const Node* target = &rowFinder_(find(list), index);
    // In "3/button" the number is shorter than the row, and what follows the slash names the
    // component.
    const bool isRow = number == row;
    if (!isRow) target = target->findChild(row.substr(number.size() + 1));
    if (!target) throw Failure("that row has no such component");
    std::optional<Point> at;
    // The row finder may have scrolled the list, so the position is looked up only now.
    look(SHOWN, [&](const Seen& seen) {
        // For the row itself its children don't count, or the tap could land on one of its
        // buttons.
        if (&seen.node == target && seen.inSight()) at = touchable(seen, !isRow);
        return at.has_value();
    });
    if (!at) throw Failure("it is hidden");
    tap(*at);
}

void Driver::tap(std::string_view name) {
    // What precedes the # names the list and what follows it the row.
    if (const size_t mark = name.find('#'); mark != name.npos)
        return tapInList(name.substr(0, mark), name.substr(mark + 1));
    std::optional<Point> at;
    std::string obstacle;
    look(SHOWN, [&](const Seen& seen) {
        if (!seen.is(name) || !seen.inSight()) return false;
        try {
            at = touchable(seen);
        } catch (const Failure& failure) {
            // The search goes on after an obstacle, and the first one is reported if no other node
            // can be tapped.
            if (obstacle.empty()) obstacle = failure.what(); // another one of that name may be free
        }
        return at.has_value();
    });
    // Without an obstacle nothing of that name was in sight, so the reason is sought among the
    // hidden nodes too.
    if (!at) throw Failure(obstacle.empty() ? whyMissing(name) : obstacle);
    tap(*at);
}

// Lets frames pass while the touch handling still ignores this place, and only then clicks.
void Driver::tap(Point at) {
    if (!engine_.visible().contains(at))
        throw Failure("is off the screen, which is " + inWords(engine_.visible()));
    while (engine_.touches().ignores(at)) frame();
    click(at);
}

void Driver::tapAgain() {
    wait(DOUBLE_CLICK);
    // Calls `click` directly: `tap` would wait until the second click no longer belonged to the
    // first. The old point is used even if the node has moved since.
    click(lastTap_);
}

void Driver::click(Point at) {
    lastTap_ = at;
    engine_.touches().down(at);
    // Press and release fall into different frames, and the last frame lets the release take
    // effect.
    frame();
    engine_.touches().up(at);
    frame();
}

void Driver::drag(Point from, Point to) {
    engine_.touches().down(from);
    for (int i = 1; i <= DRAG_FRAMES; ++i) {
        frame();
        // Moves in equal steps that end exactly at the target: over 150 units the finger goes 10 a
        // frame.
        engine_.touches().move(from + (to - from) * (float(i) / DRAG_FRAMES));
    }
    for (int i = 0; i < REST_FRAMES; ++i) frame();
    engine_.touches().up(to);
    frame();
}

void Driver::type(std::string_view text) {
    // The text goes to whichever box has the focus, so the script has to tap one before.
    const std::shared_ptr<EditBox> box = EditBox::focused();
    if (!box) throw Failure("no text field has the keyboard: tap one first");
    box->type(text);
    frame();
}

void Driver::shot(const std::filesystem::path& png) {
    // An absolute path replaces the folder; a relative one is put inside it.
    if (!engine_.screenshot(shotFolder_ / png)) throw Failure("can't write that picture");
}

}
