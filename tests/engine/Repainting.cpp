/*
 * Checks that repainting just the changed parts of the screen gives the same pixels as painting
 * everything. Each frame is recorded into a display list that lasts as long as the test; finish()
 * returns the strips that differ from the frame before, and these alone are replayed onto a screen
 * that keeps its old pixels. A fresh raster painted in full serves as the truth. One test changes
 * random nodes, another counts the pixels that a change costs, and the last draws tiny turned
 * pictures directly.
 */
#include "engine/DisplayList.h"
#include "engine/Engine.h"
#include "engine/Label.h"
#include "engine/PaintedCanvas.h"
#include "engine/SoftwarePainter.h"
#include "engine/Sprite.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace engine;

namespace {

constexpr PixelBox SCREEN{0, 0, 250, 170}; // ends within a block on both sides
// The odd scale of 1.3 puts most edges between pixels, where rounding matters. The y axis is
// turned over at the height of 170.
constexpr Transform TO_PIXELS{1.3f, 0, 0, -1.3f, 0, 170};

struct Viewport : Layer {
    using Layer::Layer;
    bool clips() const override { return true; }
};

struct Repainting : testing::Test {
    Engine engine{{.headless = true, .assets = "assets"}};
    DisplayList commands;
    Raster screen{SCREEN.width, SCREEN.height};
    std::mt19937 random{1};

    void paint(Painter& painter) {
        PaintedCanvas canvas(painter, TO_PIXELS, SCREEN);
        engine.root().visit(canvas);
    }
    // Returns the number of repainted pixels.
    int repaintChanges() {
        // Call this once for each frame and before comparing: the screen is right only if every
        // earlier change was replayed onto it.
        commands.begin(SCREEN.width, SCREEN.height);
        paint(commands);
        SoftwarePainter painter(screen);
        int pixels = 0;
        for (const PixelBox& strip : commands.finish()) {
            commands.replay(painter, strip);
            pixels += strip.width * strip.height;
        }
        return pixels;
    }
    bool matchesFullRepaint() {
        Raster full(SCREEN.width, SCREEN.height);
        SoftwarePainter painter(full);
        // What no node covers must be black on the kept screen too, including places that a node
        // has left.
        painter.fill(SCREEN, {0, 0, 0});
        paint(painter);
        // The row after the last one serves as the end, so the rows must follow one another
        // without gaps.
        return std::equal(full.row(0), full.row(SCREEN.height), screen.row(0));
    }

    int below(size_t limit) { return int(random() % limit); }
    float between(float low, float high) { return std::uniform_real_distribution(low, high)(random); }
    Color anyColor() { return {uint8_t(random()), uint8_t(random()), uint8_t(random())}; }

    NodePtr anyNode() {
        switch (below(6)) {
        case 0: return make<ColorLayer>(anyColor(), Size{between(5, 120), between(5, 120)});
        case 1: return make<Label>("羊 " + std::to_string(below(100)), Font{.size = 14, .stroke = 1});
        case 2: return make<Sprite>("UI/yellow_button__50p"); // a nine-slice
        case 3: return make<Sprite>("icon");                  // opaque but for its corners
        case 4: return make<Viewport>(Size{90, 70});
        default: return make<Sprite>("item/item101__50p");
        }
    }

    // Plain values come up often, such as no rotation in two cases of three and full opacity in at
    // least half, so that nodes also return to the ordinary state and cover others fully.
    void change(Node& node) {
        switch (below(11)) {
        case 0: return node.setPosition({between(-30, 170), between(-30, 120)});
        // A move of less than one unit may shift an edge by a fraction of a pixel, which must
        // still count as a change.
        case 1: return node.setPosition(node.position() + Point{between(-1, 1), between(-1, 1)});
        case 2: return node.setScale(below(3) ? between(0.5f, 2) : -1, 1);
        case 3: return node.setRotation(below(3) ? 0 : between(0, 360));
        case 4: return node.setOpacity(below(2) ? 255 : below(256));
        case 5: return node.setColor(below(2) ? Color{} : anyColor());
        case 6: return node.setVisible(below(4) != 0);
        case 7: return node.setZ(below(5) - 1);
        case 8: return node.setSize({between(10, 150), between(10, 110)});
        case 9:
            if (auto* sprite = dynamic_cast<Sprite*>(&node)) sprite->setAdditive(below(2) != 0);
            return;
        default: node.removeAllChildren(); node.add(anyNode());
        }
    }
};

}

TEST_F(Repainting, ChangedBlocksGiveThePixelsOfAFullRepaint) {
    std::vector<NodePtr> nodes(12);
    for (int frame = 0; frame < 600; ++frame) {
        NodePtr& node = nodes[size_t(below(nodes.size()))];
        // An empty place is filled at once; a node in use is changed 14 times out of 15 and
        // otherwise replaced by a new one.
        if (node && below(15) != 0) {
            change(*node);
        } else {
            if (node) node->removeFromParent();
            node = engine.root().add(anyNode());
            node->setPosition({between(0, 150), between(0, 100)});
        }
        repaintChanges();
        // Comparing after each frame stops the test at the change that went wrong, before later
        // ones paint over it.
        ASSERT_TRUE(matchesFullRepaint()) << "frame " << frame;
    }
}

TEST_F(Repainting, OnlyVisibleChangesCostPixels) {
    constexpr int ALL = SCREEN.width * SCREEN.height;
    const auto dot = engine.root().add(make<ColorLayer>(Color{255, 0, 0}, Size{4, 4}));
    // The layer covers the screen but lets the dot shine through, so the dot's move below it must
    // still be repainted.
    engine.root().add(make<ColorLayer>(Color{0, 0, 90, 100}, Size{480, 320})); // like the night
    EXPECT_EQ(repaintChanges(), ALL);
    EXPECT_EQ(repaintChanges(), 0);

    dot->setPosition({5, 0});
    const int moved = repaintChanges();
    EXPECT_GT(moved, 0);
    // The dot is about 5 pixels wide, and its old and new places need repainting. Whole blocks
    // cost more than that, but must stay below 2125 of the 42,500 pixels.
    EXPECT_LT(moved, ALL / 20);

    engine.root().add(make<ColorLayer>(Color{}, Size{480, 320}));
    repaintChanges();
    dot->setPosition({50, 50});
    EXPECT_EQ(repaintChanges(), 0) << "it moved behind something opaque";

    // This drops the knowledge of what is on the screen, so an unchanged scene is painted in full
    // again.
    commands.invalidate();
    EXPECT_EQ(repaintChanges(), ALL);
}

// The game draws tiny turned pictures where stars grow out of nothing.
TEST(SoftwarePainter, ReadsNothingBesideATurnedPictureThatIsTiny) {
    Raster white(60, 40), screen(SCREEN.width, SCREEN.height);
    std::fill(white.row(0), white.row(40), 0xffffffff);
    white.seal();
    SoftwarePainter painter(screen);
    // The smaller the picture, the further one screen pixel reaches in it: at 1e-9 a step to the
    // next pixel is a billion picture pixels, far beyond its 60 by 40.
    for (const float scale : {1.f, 1e-3f, 1e-5f, 1e-7f, 1e-9f}) {
        for (float angle = 0.1f; angle < 6.3f; angle += 0.1f) {
            const float a = scale * std::cos(angle), b = scale * std::sin(angle);
            // The picture's centre (30, 20) is turned and scaled like the rest; the shift below
            // then puts it at (200.5, 100.5), the middle of the pixel checked at the end.
            const Point middle{30 * a - 20 * b, 30 * b + 20 * a}; // of the picture, on the middle of a pixel
            painter.copy(white, {0, 0, 60, 40}, {a, b, -b, a, 200.5f - middle.x, 100.5f - middle.y}, {});
        }
    }
    EXPECT_EQ(screen.row(100)[200], 0xffffffff);
}
