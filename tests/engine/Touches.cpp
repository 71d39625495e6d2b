/*
 * Sends touches into a tree of nodes that note what reaches them, and compares the notes as one
 * string, so a test sees who was reached and also in which order. Most tests drive a dispatcher of
 * their own by hand and move time only with engine.frame, on which the rules about repeated and
 * surprising touches depend. The last one pushes SDL events instead and lets the engine turn them
 * into touches and pinches.
 */
#include "engine/EditBox.h"
#include "engine/Engine.h"
#include "engine/Touch.h"

#include <SDL.h>
#include <gtest/gtest.h>

using namespace engine;

namespace {

// Writes down what touches do to it.
class Taker : public Node {
public:
    // The node is placed by its corner, so a Rect reads as its area within the parent.
    Taker(std::string& story, char name, Rect at)
        : Node(Placing::CORNER, at.size)
        , story_(story)
        , name_(name) {
        setPosition(at.origin);
    }
    bool takesTouch(Point p) const override { return box().contains(p); }
    void touchBegan(const Touch&) override { record("+"); }
    // The first move still has the start as its previous point and is noted as ">", later ones as
    // ".".
    void touchMoved(const Touch& t) override { record(t.previous == t.start ? ">" : "."); }
    void touchEnded(const Touch&) override { record("!"); }
    void touchCancelled(const Touch&) override { record("x"); }
    void pinched(Point, float) override { record("%"); }
    bool wantsDragsOfChildren() const override { return list; }
    bool clips() const override { return window; }
    bool window = false, list = false;

private:
    // Puts the name before the mark, as in "b+b!" for a tap on b.
    void record(const char* what) { (story_ += name_) += what; }
    // Shared by all takers of a test, which is what keeps the order between different nodes.
    std::string& story_;
    char name_;
};

// The engine has to stay before the dispatcher, as members are built in this order and the
// dispatcher needs its root.
struct Touches : testing::Test {
    Engine engine{{.headless = true}};
    std::string story;
    TouchDispatcher touches{engine.root()};

    std::shared_ptr<Taker> put(Node& parent, char name, Rect at, int z = 0) {
        return parent.add(make<Taker>(story, name, at), z);
    }
    // Lets time pass until the dispatcher would take a touch here, so that taps in a row aren't
    // refused as double clicks. The story is emptied only after that and holds this tap alone.
    std::string tap(Point p) {
        while (touches.ignores(p)) engine.frame(0.1);
        story.clear();
        touches.down(p);
        touches.up(p);
        return story;
    }
};

}

TEST_F(Touches, GoToTheTopmostThatIsThere) {
    const auto map = put(engine.root(), 'm', {{0, 0}, {480, 320}});
    const auto window = put(engine.root(), 'w', {{100, 100}, {100, 100}}, 2);
    put(*window, 'b', {{10, 10}, {20, 20}});
    put(*window, 'u', {{0, 0}, {50, 50}}, -1);            // behind its parent
    put(*window, 'o', {{200, 0}, {20, 20}});              // sticks out of the window
    put(engine.root(), 'l', {{100, 100}, {100, 100}}, 1); // covered by the window
    // Called after the node has heard of the end, and also when the touch met no node, as the tap
    // at -5 shows.
    touches.onScreenTouchEnded = [this](const Node*) { story += "end"; };

    EXPECT_EQ(tap({115, 115}), "b+b!end");
    EXPECT_EQ(tap({140, 140}), "w+w!end");
    EXPECT_EQ(tap({305, 105}), "o+o!end");
    EXPECT_EQ(tap({5, 5}), "m+m!end");
    EXPECT_EQ(tap({-5, 5}), "end");
    // Now the window cuts off its children: o stands at x 300 to 320, the window ends at 200, and
    // the map gets the tap.
    window->window = true;
    EXPECT_EQ(tap({305, 105}), "m+m!end");
    // Shrunk to nothing, the window and its children take no touch, and l behind them is reached.
    window->setScale(0);
    EXPECT_EQ(tap({150, 150}), "l+l!end");
    // The middle is 150, 150. The corners of b, at 110 and 130, move to 150 - 2 * 40 = 70 and 150
    // - 2 * 20 = 110, so 75 hits it.
    window->setScale(2); // around its middle
    EXPECT_EQ(tap({75, 75}), "b+b!end");
    window->setVisible(false);
    EXPECT_EQ(tap({115, 115}), "l+l!end");
    story.clear();
    // A pinch finds its node by the point as a touch does, but leaves a single note.
    touches.pinch({5, 5}, 2);
    EXPECT_EQ(story, "m%");
}

TEST_F(Touches, OfADoubleClickOnlyTheFirstCounts) {
    put(engine.root(), 'm', {{0, 0}, {100, 100}});
    const auto click = [&](Point p) {
        touches.down(p);
        touches.up(p);
        // Short enough for the next click nearby to pass for the second half of a double click.
        engine.frame(0.2);
    };
    click({50, 50});
    put(engine.root(), 'w', {{40, 40}, {20, 20}}); // opened by the first click
    // Two pixels beside the first click, so it is refused: w hears of the beginning and then of a
    // cancel, never of an end. The click after it is refused as well, though 0.4 s have passed
    // since the first.
    click({52, 50});
    click({52, 50});
    EXPECT_EQ(story, "m+m!w+wxw+wx");
    click({80, 50});                                                        // elsewhere
    const auto name = engine.root().add(make<EditBox>(Size{20, 20}, 12.f)); // opened by that click
    name->setFocus();
    // Refused like the others, so it doesn't take the focus from the box either. The next click is
    // 28 pixels away, counts, and does take it.
    click({80, 50});
    EXPECT_EQ(EditBox::focused(), name);
    click({52, 50});
    EXPECT_EQ(EditBox::focused(), nullptr);
    EXPECT_EQ(story, "m+m!w+wxw+wxm+m!m+mxw+w!");
}

TEST_F(Touches, ReachNothingThatHasJustComeByItself) {
    put(engine.root(), 'm', {{0, 0}, {480, 320}});
    const auto letter = put(engine.root(), 'l', {{100, 100}, {100, 100}});
    // From now on touches on the letter are refused for a while, but not those beside it: the map
    // gets its tap at 5, 5. The last tap comes 0.6 s after the surprise and counts.
    touches.surprise(letter);
    for (const Point p : {Point{110, 110}, Point{5, 5}, Point{190, 190}}) {
        touches.down(p);
        touches.up(p);
        for (int i = 0; i < 3; ++i) engine.frame(0.1);
    }
    EXPECT_EQ(story, "l+lxm+m!l+l!");

    story.clear();
    // Each refused tap starts the 2 s anew. The taps come after 1.5, 3 and 4.5 s and are all
    // refused, though the last is far beyond 2 s; only the pause of 2.1 s lets one through.
    touches.surprise(letter, 2); // who taps on in a slow rhythm has to pause
    for (const int frames : {15, 15, 15, 21}) {
        for (int i = 0; i < frames; ++i) engine.frame(0.1);
        touches.down({110, 110});
        touches.up({110, 110});
    }
    EXPECT_EQ(story, "l+lxl+lxl+lxl+l!");
}

TEST_F(Touches, BecomeDragsOfWhoeverKeepsThem) {
    const auto list = put(engine.root(), 'l', {{0, 0}, {100, 100}});
    const auto cell = put(*list, 'b', {{0, 0}, {50, 50}});
    const auto button = put(*cell, 'c', {{0, 0}, {50, 50}});
    list->list = true;
    // Four pixels are still a move of the button. At 15 pixels the button is cancelled and the
    // touch climbs from parent to parent: the cell begins and is cancelled at once, the list wants
    // drags and keeps it. For the list it is a new touch, so its first move is a ">".
    touches.down({5, 5});
    touches.move({5, 9});
    touches.move({5, 20});
    touches.move({5, 30});
    touches.up({5, 30});
    EXPECT_EQ(story, "c+c>cxb+bxl+l>l.l!");

    story.clear();
    touches.down({5, 5});
    // The test still holds the nodes, so the silence comes from their having left the tree, not
    // from their end. There isn't even a cancel.
    list->removeFromParent();
    touches.move({50, 50});
    touches.up({50, 50});
    EXPECT_EQ(story, "c+") << "what left the stage hears no more";

    story.clear();
    const auto window = put(engine.root(), 'w', {{0, 0}, {100, 100}});
    touches.down({5, 5});
    window->setVisible(false);
    touches.up({5, 5});
    EXPECT_EQ(story, "w+wx") << "what was hidden meanwhile is not tapped";

    story.clear();
    put(engine.root(), 'm', {{0, 0}, {100, 100}});
    const auto above = put(engine.root(), 'a', {{0, 0}, {50, 50}});
    above->setHandleMoveEvent(false);
    touches.down({5, 5});
    // An end at another place counts as a move first. As a takes no moves, it is cancelled and m
    // behind it gets the whole drag.
    touches.up({50, 50});
    EXPECT_EQ(story, "a+axm+m>m!");
    story.clear();
    // The point lies on a, but a node without moves is passed over for pinches too.
    touches.pinch({5, 5}, 2);
    EXPECT_EQ(story, "m%");
}

// A window that is higher than any phone has a margin, which hides what goes on behind it.
TEST(Window, OnlyItsStageTakesClicksWheelAndGestures) {
    // The stage is 320 high, so 80 of the 400 are left over, 40 above and 40 below. The taker
    // reaches beyond the stage on all sides, so only the margin can keep events from it.
    Engine engine{{.width = 480, .height = 400, .headless = true}};
    std::string story;
    engine.root().add(make<Taker>(story, 'm', Rect{{-100, -100}, {700, 600}}));
    const auto playAt = [&](Point world) {
        const Point at = engine.toWindow(world);
        story.clear();
        SDL_Event events[4]{};
        for (int i = 0; i < 2; ++i)
            events[i].button = {.type = i == 0 ? SDL_MOUSEBUTTONDOWN : SDL_MOUSEBUTTONUP,
                                .button = SDL_BUTTON_LEFT,
                                .x = int(at.x),
                                .y = int(at.y)};
        // The wheel and the gesture both arrive as pinches, hence the two "%". The gesture has its
        // place as a fraction of the window, the mouse in pixels.
        events[2].wheel = {.type = SDL_MOUSEWHEEL, .preciseY = 1, .mouseX = int(at.x), .mouseY = int(at.y)};
        events[3].mgesture = {.type = SDL_MULTIGESTURE, .dDist = 0.1f, .x = at.x / 480, .y = at.y / 400};
        for (SDL_Event& event : events) SDL_PushEvent(&event);
        // One second in all: the events are fetched, and the next click is too late for a double
        // click.
        for (int i = 0; i < 10; ++i) engine.frame(0.1);
        return story;
    };
    // World heights grow upwards and window heights downwards, so the top of the stage lies at 40,
    // just below the upper margin.
    EXPECT_EQ(engine.toWindow({0, 320}), (Point{0, 40}));
    for (const Point inside : {Point{240, 160}, {0, 0}, {0, 320}, {479, 0}})
        EXPECT_EQ(playAt(inside), "m+m!m%m%");
    // These lie at window heights 380 and 20, within the lower and the upper margin.
    for (const Point outside : {Point{240, -20}, {240, 340}}) EXPECT_EQ(playAt(outside), "");
}
