/*
 * Tests buttons, scrolling lists and scrolling labels with simulated fingers and a mouse wheel, in
 * frames of a sixtieth of a second. The lists' handlers and the buttons' callbacks write what
 * happens into one string, which a test takes out and compares, so the order of the calls is
 * checked along with the calls themselves. Lists do their layout in a frame, not in the setters,
 * and so a frame has to pass between a change and the touch that relies on it.
 */
#include "engine/Canvas.h"
#include "engine/Engine.h"
#include "engine/Touch.h"
#include "lanholm/widgets/UIFlowButton.h"
#include "lanholm/widgets/UIFlowScrollLabel.h"
#include "lanholm/widgets/UIFlowScrollList.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace Lanholm;

namespace {

struct Widgets : testing::Test {
    Engine engine{{.headless = true}};
    std::string story;

    void frames(int n) {
        for (int i = 0; i < n; ++i) engine.frame(1 / 60.);
    }
    void drag(Point from, Point to, int steps = 10) {
        engine.touches().down(from);
        for (int i = 1; i <= steps; ++i) {
            engine.touches().move(from + (to - from) * (float(i) / float(steps)));
            frames(1);
        }
        frames(10); // the finger rests before it leaves, so nothing coasts
        engine.touches().up(to);
    }
    void tap(Point p) {
        while (engine.touches().ignores(p)) engine.frame(0.1);
        engine.touches().down(p);
        engine.touches().up(p);
    }

    // A list of 100 x 100 at the origin with cells of 40 that tell what is asked of them.
    std::shared_ptr<UIFlowScrollList> list(ScrollDirection direction, int count) {
        const auto made = engine.root().add(make<UIFlowScrollList>(direction, Size{100, 100}));
        // Makes one handler for each event: f when a slot is to be filled, s when it is shown, h
        // when it is hidden and ! when it is selected, each followed by the entry's number.
        const auto note = [this](char what) {
            return [this, what](UIFlowScrollList&, const NodePtr&, int i) {
                (story += what) += std::to_string(i) + " ";
            };
        };
        made->setCellSize({40, 40});
        made->setFactoryHandler(note('f'));
        made->setShowSlotHandler(note('s'));
        made->setHideSlotHandler(note('h'));
        made->setSelectHandler(note('!'));
        made->setMaxSlotNum(count);
        return made;
    }
    // Empties the story as it returns it, so each check sees what happened since the last one.
    std::string told() { return std::exchange(story, {}); }
};

}

TEST_F(Widgets, VerticalListsCountFromTheBottomAndShowTheirTop) {
    const auto list = this->list(SD_VERTICAL, 1);
    list->setScrollIndex(0);
    list->setMaxSlotNum(10);
    EXPECT_EQ(told(), "") << "nothing is called before the next frame";
    frames(1);
    // A view of 100 holds two and a half cells of 40, hence three slots. Entry 9 is at the top,
    // and a point 95 below the top falls into the third row, entry 7.
    EXPECT_EQ(told(), "f9 s9 f8 s8 f7 s7 ");
    tap({5, 95});
    tap({5, 5});
    EXPECT_EQ(told(), "!9 !7 ");

    list->setMaxSlotNum(10);
    frames(1);
    // Setting the count again, even to the same number, fills the visible slots anew but does not
    // show them a second time.
    EXPECT_EQ(told(), "f9 f8 f7 ");

    drag({50, 20}, {50, 60}); // up by one cell, the way a page is pushed up
    EXPECT_EQ(told(), "f6 s6 h9 ");
    list->setScrollIndex(0);
    frames(1);
    tap({5, 5});
    EXPECT_EQ(told(), "h8 h7 h6 f2 s2 f1 s1 f0 s0 !0 ");
    // While scrolling, 6 was shown before 9 was hidden, so four slots were in use at once. The
    // jump to the bottom hid its three first and made do with those four.
    EXPECT_EQ(list->children().size(), 4u) << "slots are used again";
}

TEST_F(Widgets, ListsGoWhereTheyAreSent) {
    struct Case {
        ScrollDirection direction;
        int count, perPage, index, reads;
        const char* shown; // the entries at the beginning and the end of the view
    };
    // The index read back is the first entry wholly in view, counted from the left or from the
    // bottom. Ten cells are 400 long, so index 10 stops at 300, where 7 is cut in half and 8 is
    // read. Two vertical entries fill 80 of the 100 and keep to the top, so the tap at the bottom
    // meets nothing.
    const Case cases[] = {
        {SD_HORIZONTAL, 10, 0, 3, 3, "!3 !5 "}, {SD_HORIZONTAL, 10, 0, 10, 8, "!7 !9 "},
        {SD_HORIZONTAL, 4, 1, 2, 2, "!2 !2 "},  {SD_HORIZONTAL, 2, 0, 1, 0, "!0 "},
        {SD_VERTICAL, 10, 0, 3, 3, "!2 !4 "},   {SD_VERTICAL, 10, 0, 10, 8, "!7 !9 "},
        {SD_VERTICAL, 10, 0, -5, 0, "!0 !2 "},  {SD_VERTICAL, 2, 0, 0, 0, "!1 "},
        {SD_VERTICAL, 10, 2, 4, 4, "!4 !5 "},
    };
    for (const Case& c : cases) {
        const auto list = this->list(c.direction, c.count);
        list->setCellSize(c.perPage == 1 ? Size{100, 100} : Size{40, 40});
        list->setSlotNumPerPage(c.perPage);
        list->setScrollIndex(c.index);
        frames(1);
        told();
        const std::string name = std::to_string(&c - cases);
        EXPECT_EQ(list->getScrollIndex(), c.reads) << name;
        tap({8, 8});
        tap(c.direction == SD_VERTICAL ? Point{8, 92} : Point{92, 8});
        EXPECT_EQ(told(), c.shown) << name;
        // An index of 8 would start at 320, past the last possible place of 300, and must be cut
        // back to where the list already is.
        list->setScrollIndex(list->getScrollIndex());
        frames(1);
        EXPECT_EQ(told(), "") << name << ": what it reads leads back to the same place";
        list->removeFromParent();
    }
}

TEST_F(Widgets, ButtonsInListsTapButDontDrag) {
    const auto list = this->list(SD_VERTICAL, 10);
    list->setFactoryHandler([this](UIFlowScrollList&, const NodePtr& slot, int) {
        // Slots are used again for other entries, so without this check a slot would collect a
        // second button.
        if (!slot->children().empty()) return;
        const auto button = slot->add(
            make<UIFlowButton>(Size{40, 40}, [this] { story += "down "; }, [this] { story += "tap "; }));
        button->setPosition({20, 20});
        button->setTouchEndHandler([this] { story += "too "; });
    });
    frames(1);
    told();
    tap({5, 95});
    EXPECT_EQ(told(), "down tap too ");
    drag({5, 20}, {5, 60});
    EXPECT_EQ(told(), "down s6 h9 ");
}

TEST_F(Widgets, ButtonsAndRowsSinkWhileTheFingerIsOnThem) {
    struct Mark : Node {
        float height = 0;
        void draw(Canvas& canvas) override { height = canvas.transform().ty; }
    };
    const auto screen = engine.root().add(make<Layer>());
    const auto list = screen->add(this->list(SD_VERTICAL, 10));
    const auto button = screen->add(make<UIFlowButton>(Size{20, 20}, nullptr, nullptr));
    button->setPosition({200, 200});
    // A button's position is its middle. This inner one reaches 30 to each side of {200, 200}, the
    // outer one 10, so a finger at {225, 200} touches the inner one alone.
    button->add(make<UIFlowButton>(Size{60, 60}, nullptr, nullptr))->setPosition({10, 10});
    const auto boardUnderPlace = [&](Size size, Point corner) {
        const auto board = screen->add(make<Layer>(size));
        board->setPosition(corner);
        screen->add(make<UIFlowButton>(size, nullptr, nullptr))->setPosition(corner + board->box().center());
        return board;
    };
    const auto counter = boardUnderPlace({40, 20}, {200, 100});
    const auto window = boardUnderPlace({300, 60}, {150, 10});
    const auto holder = boardUnderPlace({40, 20}, {300, 100});
    holder->setOpacity(0);
    const auto held = holder->add(make<Layer>(Size{20, 20})), farOff = holder->add(make<Layer>(Size{20, 20}));
    farOff->setPosition({60, 0});
    frames(1);

    const std::pair<const char*, std::function<void(Point)>> ends[] = {
        {"the finger leaves it", [&](Point at) { engine.touches().move(at + Point{60, 0}); }},
        {"a second finger", [&](Point) { engine.touches().cancel(); }},
        {"the window closes and opens", [&](Point) { engine.root().add(screen->detach()); }},
        {"it hides and shows",
         [&](Point at) {
             screen->setVisible(false);
             engine.touches().up(at);
             screen->setVisible(true);
         }},
    };
    const auto sinks = [&](Node& node, Point at) {
        const auto mark = node.add(make<Mark>());
        // Draws and then reads the height at which the mark was drawn. The mark is a child of the
        // node under test, so it goes down when that node sinks.
        const auto drawn = [&] { return engine.draw(), mark->height; };
        const float rests = drawn();
        bool sunk = true;
        for (const auto& [name, end] : ends) {
            engine.touches().down(at);
            sunk &= drawn() < rests;
            end(at);
            EXPECT_EQ(drawn(), rests) << "after " << name;
            engine.touches().cancel();
        }
        return sunk;
    };
    EXPECT_TRUE(sinks(*button, {200, 200}));
    EXPECT_TRUE(sinks(*button, {225, 200})) << "by the larger area around it";
    EXPECT_TRUE(sinks(*list->getSlot(9), {8, 92}));
    EXPECT_TRUE(sinks(*counter, {210, 110})) << "by the bare place over it";
    EXPECT_TRUE(sinks(*held, {310, 110})) << "in an invisible holder";
    EXPECT_FALSE(sinks(*farOff, {310, 110})) << "though the same holder has it";
    EXPECT_FALSE(sinks(*window, {400, 30})) << "though all of it takes taps";
}

TEST_F(Widgets, ListsSwingBackFromTheirEnds) {
    const auto list = this->list(SD_HORIZONTAL, 10);
    frames(1);
    drag({10, 50}, {90, 50});
    // The list gives way under the finger beyond its first entry, and needs frames after the
    // release to swing back.
    EXPECT_GT(list->children().front()->position().x, 10);
    frames(60);
    EXPECT_EQ(list->children().front()->position().x, 0);
    list->setBouncing(false);
    drag({10, 50}, {90, 50});
    EXPECT_EQ(list->children().front()->position().x, 0);
}

// A quick finger passes a few rows, not the whole list. A touch on a gliding list stops it, and reaches
// neither the row nor the button that happens to be there.
TEST_F(Widgets, ASwipeEndsAtAWholeRow) {
    const auto list = this->list(SD_HORIZONTAL, 30);
    list->setFactoryHandler([this](UIFlowScrollList&, const NodePtr& slot, int) {
        if (!slot->children().empty()) return;
        slot->add(make<UIFlowButton>(
                      Size{40, 40}, [] {}, [this] { story += "button "; }))
            ->setPosition({20, 20});
    });
    const auto swipe = [this] {
        engine.touches().down({90, 80});
        for (int i = 1; i <= 8; ++i) {
            engine.touches().move({90 - 10.f * float(i), 80});
            frames(1);
        }
        engine.touches().up({10, 80});
    };
    const auto rest = [&] { return list->getSlot(list->getScrollIndex())->position().x; };
    frames(1);
    swipe();
    frames(90);
    // The finger covers 80, two cells, and the list glides two more before it stops at a whole
    // one.
    EXPECT_EQ(list->getScrollIndex(), 4);
    EXPECT_EQ(rest(), 0);

    swipe();
    frames(3);
    told();
    tap({50, 20});
    frames(90);
    EXPECT_EQ(told().find_first_of("b!"), std::string::npos);
    // A second full swipe would have led from 4 to 8; the touch after three frames cut the glide
    // short, and the list still settled on a whole cell.
    EXPECT_LT(list->getScrollIndex(), 8);
    EXPECT_EQ(rest(), 0);
    tap({50, 20});
    EXPECT_EQ(told(), "button ");
}

TEST_F(Widgets, LongTextsScrollByThemselves) {
    const auto text = engine.root().add(
        make<UIFlowScrollLabel>("1\n2\n3\n4\n5\n6", Font{10}, HAlign::LEFT, VAlign::CENTER));
    text->setViewSize({50, 40});
    text->setAutoScrollSpeed(10);
    text->setScrollResetDelay(1);
    const float length = text->label().size().height;
    const auto scrolled = [&] { return text->label().position().y - 40; };
    frames(59);
    EXPECT_FLOAT_EQ(scrolled(), 0);
    // The first second is the delay. These frames complete two seconds, so one second of scrolling
    // at speed 10 has moved the text by 10.
    frames(61);
    EXPECT_NEAR(scrolled(), 10, 0.5);
    frames(60 * 20);
    EXPECT_LE(scrolled(), length - 40);

    text->setText("1");
    // A label shorter than the view is lowered by half of the space left over: one 12 high would
    // stand 14 below the top. No frame passes before this check.
    EXPECT_NEAR(scrolled(), -(40 - text->label().size().height) / 2, 0.01)
        << "a short one stands in the middle at once";
}

TEST_F(Widgets, TheWheelScrollsWhatIsUnderThePointer) {
    const auto longText = [](Node& parent) {
        const auto text =
            parent.add(make<UIFlowScrollLabel>("1\n2\n3\n4\n5\n6", Font{10}, HAlign::LEFT, VAlign::TOP));
        text->setViewSize({40, 40});
        return text;
    };
    const auto turn = [this](Point at, float notches) {
        frames(1);
        engine.touches().wheel(at, {0, notches});
        frames(90);
    };
    const auto row = list(SD_HORIZONTAL, 10);
    row->setFactoryHandler([&](UIFlowScrollList&, const NodePtr& slot, int) { longText(*slot); });
    const auto text = longText(engine.root()); // it takes no touches
    text->setPosition({200, 0});

    // One notch is one cell here, and turning back by 100 stops at the first entry.
    turn({20, 20}, -6);
    EXPECT_EQ(row->getScrollIndex(), 6) << "the list, not the text in its slot";
    turn({20, 20}, 100);
    EXPECT_EQ(row->getScrollIndex(), 0);

    const float top = text->label().position().y;
    turn({220, 20}, -1);
    EXPECT_GT(text->label().position().y, top);

    // Even a list with nothing to scroll keeps the wheel from what lies behind it.
    engine.root().add(make<UIFlowScrollList>(SD_VERTICAL, Size{100, 100})); // empty, and in front
    turn({20, 20}, -6);
    EXPECT_EQ(row->getScrollIndex(), 0);
}
