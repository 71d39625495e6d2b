/*
 * Builds a still scene under a given root: tiled ground at the back, props and named sheep sorted
 * by depth, and a naming board in front. showMeadow runs once and keeps no state; from then on the
 * nodes live in the tree and the sheep hop by their own repeating actions. The engine must already
 * exist, because the ground takes its size from the visible area and the sheep draw on the
 * engine's chance.
 */
#include "app/Meadow.h"

#include "engine/Action.h"
#include "engine/Canvas.h"
#include "engine/Engine.h"
#include "engine/Label.h"
#include "engine/Sprite.h"

namespace app {

using namespace engine;

namespace {

constexpr Color BROWN{90, 61, 43}, LIGHT_BROWN{138, 90, 53};
constexpr Size TILE{50, 25};

class Ground : public Node {
public:
    Ground()
        : Node(Placing::CORNER, Engine::get().visible().size) {
        setPosition(Engine::get().visible().origin);
    }

protected:
    void draw(Canvas& canvas) override {
        // Rows lie half a tile apart, 12.5 units, beginning one step below the edge. For a height
        // of 320 they run from row 0 to row 26.
        for (int row = 0; float(row - 1) * TILE.height / 2 < size().height; ++row) {
            const Picture& tile = row % 2 == 0 ? *even_ : *odd_;
            // Even rows start at -25 and odd ones at -50, so the tiles interlock and no gap opens
            // at the left edge.
            const float indent = row % 2 == 0 ? -TILE.width / 2 : -TILE.width;
            for (float x = indent; x < size().width; x += TILE.width)
                canvas.draw(tile, {x - 2, float(row - 1) * TILE.height / 2 - 1});
        }
    }

private:
    PicturePtr even_ = pictures().get("farm/tile_a"), odd_ = pictures().get("farm/tile_b");
};

void addThing(Node& farm, const char* key, Point at) {
    // The order is the negated y, so what stands lower covers what is behind it: y 190 gives -190,
    // which is above -235.
    farm.add(make<Sprite>(key), int(-at.y))->setPosition(at);
}

void addSheep(Node& farm, const std::string& name, Point at, float size) {
    const auto sheep = farm.add(make<Sprite>("start/sheep"), int(-at.y));
    sheep->setPosition(at);
    sheep->setScale(size);
    // The label is a child of the scaled sheep, so dividing by the scale cancels it: 10 / 0.55 is
    // about 18.2, which shows as 10 again.
    const auto label = sheep->add(make<Label>(name, Letters{.size = 10 / size, .stroke = 1.5f / size}));
    label->setPosition({60, 120});
    const Point hop{0, 6};
    // Drawn once for each sheep, from 1 to 3.99, so that they don't hop in step.
    const float pause = 1 + float(Engine::get().random()() % 300) / 100;
    // The two moves cancel out, so a sheep lands where it began and doesn't drift over the
    // repeats.
    sheep->run(action::repeatAction(
        action::sequence({action::delay(pause), action::easeOut(action::moveBy(hop, 0.15f), 2),
                          action::easeIn(action::moveBy(hop * -1, 0.15f), 2)})));
}

void addButton(Node& board, const char* key, const char* text, float x) {
    const auto button = board.add(make<NineSlice>(key, Size{76, 30}));
    button->setPosition({x, 28});
    button->add(make<Label>(text, Letters{.size = 11, .stroke = 1.5f}))->setPosition({38, 17});
}

}

void showMeadow(Node& root) {
    // Orders of -1000 here and 1000 for the board leave the range between them to the things
    // sorted by their y.
    root.add(make<Ground>(), -1000);
    addThing(root, "farm/deco/cottage", {105, 235});
    addThing(root, "farm/deco/apple_tree", {215, 262});
    addThing(root, "farm/deco/sunflower_bed", {300, 225});
    addThing(root, "farm/deco/bench", {225, 190});
    addSheep(root, "ころん", {60, 80}, 0.65f);
    addSheep(root, "몽실이", {150, 118}, 0.55f);
    addSheep(root, "Dolly", {400, 245}, 0.55f);

    const auto board = root.add(make<NineSlice>("UI/board_popup__50p", Size{220, 130}), 1000);
    board->setPosition({345, 92});
    const auto title = board->add(make<Label>("ひつじが生まれました!", Letters{14}));
    title->setPosition({110, 102});
    title->setColor(BROWN);
    const auto text = board->add(make<Label>("名前をつけてください。", Letters{11}));
    text->setPosition({110, 76});
    text->setColor(LIGHT_BROWN);
    addButton(*board, "UI/ok_button__50p", "決定", 64);
    addButton(*board, "UI/cancle_button__50p", "やめる", 156);
}

}
