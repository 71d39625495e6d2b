/*
 * Draws the ground under the farm's objects: land, lawn, floor decorations, the grid and new tiles
 * that come up. Still pictures are collected as pieces and composed into patches, which are kept
 * in patches_ and reused, so a change to what they show has to call invalidate. Things in motion
 * are child nodes instead, built by pass after setTiles has cleared them. When the light changes,
 * the finished patches move to inLastLight_ and new ones fade in over them.
 */
#include "lanholm/farm/Ground.h"

#include "engine/Canvas.h"
#include "engine/Engine.h"
#include "lanholm/farm/FarmDeco.h"
#include "lanholm/pim/PimObject.h"

namespace Lanholm {

using engine::Point;
using engine::Rect;

namespace {

constexpr engine::Size PATCH{400, 200};
// Not a hard limit: beyond it draw drops the patches out of sight, but those in view stay.
constexpr size_t PATCHES_KEPT = 120;
constexpr float GROWTH_SECONDS = 2;
constexpr engine::Color MEADOW{128, 195, 80}, LAWN_EDGE{96, 164, 62};

Rect grown(const Rect& r, float left, float right, float down, float up) {
    // y points up, so the origin moves left and down while the size grows by both sides. Grown by
    // 1 all round, a box at 0, 0 of 400 by 200 starts at -1, -1 and measures 402 by 202.
    return {{r.left() - left, r.bottom() - down}, {r.size.width + left + right, r.size.height + down + up}};
}

// Calls f(x, y) for the tiles of a farm of this size that reach into a box, from the back to the front.
template <class F> void eachTile(const Rect& box, int size, F f) {
    const float halfWidth = TILE.width / 2, halfHeight = TILE.height / 2;
    // Walks over rows of tiles instead of x and y: down is x + y and across is y - x, in half
    // tiles. Tile 3, 5 has down 8 and across 2, which gives back (8 - 2) / 2 = 3 and (8 + 2) / 2 =
    // 5. The margins take in tiles that begin outside the box but reach into it.
    const int left = static_cast<int>(std::floor(box.left() / halfWidth)) - 1;
    const int right = static_cast<int>(std::ceil(box.right() / halfWidth)) + 1;
    const int top = static_cast<int>(std::floor(-box.top() / halfHeight)) - 2;
    const int bottom = static_cast<int>(std::ceil(-box.bottom() / halfHeight));
    for (int down = top; down <= bottom; ++down) {
        for (int across = left; across <= right; ++across) {
            const int x = (down - across) / 2, y = (down + across) / 2;
            // An odd sum lies between tiles, and the division would round it to a neighbour, which
            // would then be visited twice.
            if ((down + across) % 2 == 0 && x >= 0 && y >= 0 && x < size && y < size) f(x, y);
        }
    }
}

template <class Pieces> void addWithin(Pieces& to, const Pieces& from, const Rect& box) {
    std::ranges::copy_if(from, std::back_inserter(to),
                         [&](const auto& piece) { return piece.box().meets(box); });
}

}

void Ground::Piece::draw(engine::Canvas& canvas, engine::Color tint) const {
    // Mirroring flips the picture about at.x, so it reaches to the left from there; box allows for
    // this. At 100 with a width of 40 it covers 60 to 100.
    const engine::Canvas::Scope place(canvas, {mirrored ? -1.0f : 1.0f, 0, 0, 1, at.x, at.y}, opacity);
    canvas.draw(*picture, {}, tint);
}

Rect Ground::Piece::box() const {
    return {{mirrored ? at.x - picture->size().width : at.x, at.y}, picture->size()};
}

void Ground::Mark::draw(engine::Canvas& canvas) const {
    if (occupied) canvas.fill(tile, {138, 90, 53, 60});
    const std::array edges{tile[3], tile[0], tile[1]}; // its neighbours draw the others
    canvas.line(edges, 1, {255, 251, 234, 150});
}

Rect Ground::Patch::box() const {
    return {{static_cast<float>(column) * PATCH.width, static_cast<float>(row) * PATCH.height}, PATCH};
}

Ground::Ground(const Looks& looks)
    : Node(Placing::ORIGIN)
    , looks_(looks) {}

void Ground::setTiles(int count) {
    if (count == tiles_) return;
    // The former size is kept for showGrowth, which therefore has to be called after this.
    tilesBefore_ = std::exchange(tiles_, count);
    // Land and moving things depend on the number of tiles. Emptied here, they are built again
    // when next needed; an empty moving_ is what tells setLandInMotion to do so.
    land_.clear();
    removeAllChildren();
    moving_.clear();
    growth_.reset();
    invalidate();
}

void Ground::setLandVisible(bool on) {
    if (std::exchange(landVisible_, on) == on) return;
    // Moving things are just hidden, but still ones are part of the patches, which have to be
    // composed anew.
    for (const auto& [layer, group] : moving_) group->setVisible(on);
    invalidate();
}

void Ground::setColor(engine::Color tint) {
    if (tint == color()) return;
    Node::setColor(tint);
    // Reaches just the moving things, as the still ones get their tint from light_ when a patch is
    // composed.
    for (const auto& [layer, group] : moving_) {
        if (layer == Landscape::BY_NIGHT) continue; // has a light of its own
        for (const engine::NodePtr& moving : group->children()) moving->setColor(tint);
    }
}

void Ground::setNight(int share) {
    if (std::exchange(night_, share) != share) showPartOfDay();
}

void Ground::showPartOfDay() const {
    if (moving_.empty()) return;
    // The two groups fade against each other: a night share of 100 gives 155 to the things of the
    // day and 100 to those of the night. At 0 they are hidden altogether.
    for (const auto& [layer, opacity] :
         {std::pair{Landscape::BY_DAY, 255 - night_}, std::pair{Landscape::BY_NIGHT, night_}}) {
        for (const engine::NodePtr& moving : moving_.at(layer)->children()) {
            moving->setOpacity(opacity);
            moving->setVisible(opacity > 0);
        }
    }
}

// Water, wings, sails and smoke around the farm. Each costs no more than its own area.
void Ground::setLandInMotion() {
    if (!moving_.empty()) return;
    const Landscape landscape = Landscape::shipped(tiles_);
    for (const auto layer : {Landscape::MOVING, Landscape::BY_DAY, Landscape::BY_NIGHT}) {
        const engine::NodePtr group = moving_[layer] = add(engine::make<Node>(Placing::ORIGIN));
        group->setVisible(landVisible_);
        for (const auto& [animation, at] : landscape.things(layer)) {
            const auto moving = group->add(PimObject::create(animation + ".pim"));
            moving->setPosition(at);
            if (layer != Landscape::BY_NIGHT) moving->setColor(color());
            // Spreads the starting frames so that equal things don't move in step: with 30 frames
            // the first of a group starts at 37 % 30 = 7, the second at 14. The lower bound of 1
            // prevents a remainder by zero.
            moving->playLoop(static_cast<int>(group->children().size()) * 37 % std::max(moving->frames(), 1));
        }
    }
    showPartOfDay();
}

void Ground::setLight(const Light& light, float progress) {
    // The patches painted in the old light become the background of the fade, and the emptied
    // patches_ makes draw compose new ones.
    if (std::exchange(light_, light) != light) inLastLight_ = std::exchange(patches_, {});
    lightProgress_ = progress;
    if (progress >= 1) inLastLight_.clear();
}

void Ground::showGrid(const common::Placement& occupied, common::Layer layer) {
    grid_ = {occupied, layer};
    invalidate();
}

void Ground::hideGrid() {
    // Without a grid nothing has changed, so the patches needn't be thrown away.
    if (!grid_) return;
    grid_.reset();
    invalidate();
}

void Ground::invalidate() {
    patches_.clear();
    // The old light's patches show the same ground, so they would bring back its former look
    // during a fade.
    inLastLight_.clear();
}

void Ground::invalidate(const Rect& box) {
    // compose paints a patch 1 point beyond its edges, so a change just outside can still show in
    // it.
    std::erase_if(patches_,
                  [&](const auto& entry) { return entry.first.box().meets(grown(box, 1, 1, 1, 1)); });
}

// --- Building the pieces

Ground::Piece Ground::piece(const std::string& key, Point at) const {
    const Still still = Still::of(key, looks_);
    return {still.picture, at + still.at};
}

Ground::Piece Ground::lawnTile(int x, int y) const {
    // A chequered lawn: 2, 3 has the odd sum 5 and gets tile_b, its neighbours get tile_a.
    return piece((x + y) % 2 ? "farm/tile_b" : "farm/tile_a", topCorner({x, y}));
}

const std::vector<Ground::Piece>& Ground::land(Landscape::Layer layer) {
    if (land_.empty()) {
        const Landscape landscape = Landscape::shipped(tiles_);
        for (const auto each : {Landscape::GRASS, Landscape::FLAT, Landscape::STANDING}) {
            for (const auto& [picture, at] : landscape.things(each))
                land_[each].push_back(piece(picture, at));
        }
        // A larger y is further back and is painted first. Things at the same height keep the
        // order of the landscape.
        std::ranges::stable_sort(land_[Landscape::STANDING], std::greater(),
                                 [](const Piece& piece) { return piece.at.y; });
    }
    return land_[layer];
}

std::vector<Ground::Piece> Ground::grass(const Rect& box) {
    std::vector<Piece> pieces;
    if (landVisible_) addWithin(pieces, land(Landscape::GRASS), box);
    eachTile(box, lawnSize(), [&](int x, int y) { pieces.push_back(lawnTile(x, y)); });
    return pieces;
}

std::vector<Ground::Piece> Ground::things(const Rect& box) {
    std::vector<Piece> pieces;
    // The order is that of painting: floor decorations cover the flat land, and standing things
    // cover both.
    if (landVisible_) addWithin(pieces, land(Landscape::FLAT), box);
    addWithin(pieces, floor_, box);
    if (landVisible_) addWithin(pieces, land(Landscape::STANDING), box);
    return pieces;
}

std::vector<Ground::Mark> Ground::marks(const Rect& box) const {
    std::vector<Mark> marks;
    if (!grid_) return marks;
    eachTile(box, tiles_, [&](int x, int y) {
        marks.push_back({corners(static_cast<float>(x), static_cast<float>(y), 1, 1),
                         !grid_->occupied.isFree({x, y}, grid_->layer)});
    });
    return marks;
}

void Ground::bake(const std::vector<FarmDeco*>& floor) {
    std::vector<Piece> pieces;
    for (FarmDeco* deco : floor) {
        // Set before the test for visibility, so that a hidden static decoration is also left to
        // the ground. One that isn't static goes on drawing itself.
        deco->drawnElsewhere = deco->isStatic();
        if (!deco->drawnElsewhere || !deco->visible() || deco->opacity() <= 0) continue;
        for (const Still& still : deco->stills()) {
            // In a mirrored decoration the offset changes sides too: a still at 10, 5 in one at
            // 100, 50 goes to 90, 55 and is flipped there.
            const float side = deco->mirrored() ? -1.0f : 1.0f;
            pieces.push_back({still.picture, deco->position() + Point{still.at.x * side, still.at.y},
                              side < 0, deco->opacity()});
        }
    }
    // A call without a change costs no patches.
    if (pieces == floor_) return;
    // Only the range between the common prefix and suffix is redrawn.
    const auto [oldFrom, newFrom] = std::mismatch(floor_.begin(), floor_.end(), pieces.begin(), pieces.end());
    // Searches from the back, but no further than where the common start ended. If A B C D becomes
    // A X C D, just the boxes of B and X remain.
    const auto [oldTo, newTo] = std::mismatch(floor_.rbegin(), std::make_reverse_iterator(oldFrom),
                                              pieces.rbegin(), std::make_reverse_iterator(newFrom));
    // The old boxes have to be painted over and the new ones filled, so both count. floor_ is
    // replaced last, as the iterators still point into it.
    for (auto i = oldFrom; i != oldTo.base(); ++i) invalidate(i->box());
    for (auto i = newFrom; i != newTo.base(); ++i) invalidate(i->box());
    floor_ = std::move(pieces);
}

// --- Drawing

engine::PicturePtr Ground::compose(const Patch& patch) {
    const Rect box = grown(patch.box(), 1, 1, 1, 1); // patches overlap, so that no gap shows at any zoom
    const auto size = static_cast<float>(lawnSize());
    // The pieces and the light are captured by value, so the painting doesn't depend on later
    // changes to this ground.
    const auto paint = [box, light = light_, lawn = corners(0, 0, size, size), grass = grass(box),
                        things = things(box), marks = marks(box)](engine::Canvas& canvas) {
        canvas.fill(box, MEADOW);
        for (const Piece& piece : grass) piece.draw(canvas);
        canvas.line(std::array{lawn[0], lawn[1], lawn[2], lawn[3], lawn[0]}, 2, LAWN_EDGE);
        // The wash of light covers the grass and the lawn alone. Things come after it and are
        // tinted one by one, and the marks keep their colours.
        if (light.grass.a > 0) canvas.fill(box, light.grass);
        for (const Piece& piece : things) piece.draw(canvas, light.tint);
        for (const Mark& mark : marks) mark.draw(canvas);
    };
    return engine::pictures().compose("", box, paint);
}

void Ground::drawPatch(engine::Canvas& canvas, const Patch& patch) {
    // Creates an empty entry for a patch not seen before, which the next line fills.
    engine::PicturePtr& picture = patches_[patch];
    if (!picture) picture = compose(patch);
    const auto last = inLastLight_.find(patch);
    // Without a patch in the old light there is nothing to fade from, so the new one is drawn in
    // full.
    if (last == inLastLight_.end()) return canvas.draw(*picture, {});
    canvas.draw(*last->second, {});
    // The old patch stays opaque underneath, so nothing shines through during the fade. A progress
    // of 0.4 gives the new one an opacity of 102.
    const engine::Canvas::Scope coming(canvas, {}, static_cast<int>(lightProgress_ * 255));
    canvas.draw(*picture, {});
}

// A view of the valley, as much of it as fills the screen.
void Ground::drawView(engine::Canvas& canvas, const Rect& seen) const {
    const engine::PicturePtr valley = engine::pictures().get("UI/friendVisitBg");
    const engine::Size whole = valley->size();
    // The smaller ratio keeps the part within the picture and in the shape of the screen. For a
    // picture of 1000 by 600 and a view of 500 by 400 it is 1.5, which takes a part of 750 by 600.
    const float scale = std::min(whole.width / seen.size.width, whole.height / seen.size.height);
    const engine::Size part = seen.size * scale;
    canvas.draw(*valley, {{(whole.width - part.width) / 2, whole.height - part.height}, part}, seen,
                light_.tint);
}

void Ground::draw(engine::Canvas& canvas) {
    const Rect seen = canvas.visibleBox();
    if (patches_.size() > PATCHES_KEPT)
        std::erase_if(patches_, [&](const auto& entry) { return !entry.first.box().meets(seen); });
    // Rounds down, as a plain cast would put a point at -1 into patch 0 instead of -1.
    const auto index = [](float at, float length) { return static_cast<int>(std::floor(at / length)); };
    // Behind a full-screen window the map is parked far out, where no patch is worth composing.
    const Patch middle{index(seen.center().x, PATCH.width), index(seen.center().y, PATCH.height)};
    // Asks for the middle patch first: if it is there, the pieces needn't be collected for this
    // test at each drawing.
    if (!patches_.contains(middle) && grass(seen).empty() && things(seen).empty()) {
        drawView(canvas, seen);
        return;
    }
    for (int row = index(seen.top(), PATCH.height); row >= index(seen.bottom(), PATCH.height); --row) {
        for (int column = index(seen.left(), PATCH.width); column <= index(seen.right(), PATCH.width);
             ++column) {
            drawPatch(canvas, {column, row});
        }
    }
    if (growth_) drawGrowth(canvas);
}

void Ground::pass(float seconds) {
    setLandInMotion();
    grow(seconds);
}

// --- New ground

void Ground::showGrowth(float delay) {
    // Nothing comes up unless the last setTiles made the farm larger.
    if (tilesBefore_ >= tiles_) return;
    // Starts below zero, so no tile shows until the delay has passed.
    growth_ = -delay;
    invalidate();
}

void Ground::grow(float seconds) {
    if (!growth_) return;
    *growth_ += seconds;
    if (*growth_ < GROWTH_SECONDS) return;
    growth_.reset();
    // Marks the new ground as shown, so showGrowth does nothing more until the size changes again.
    tilesBefore_ = tiles_;
    invalidate();
}

// Tile after tile comes up from below, from one end of the new ground to the other.
void Ground::drawGrowth(engine::Canvas& canvas) const {
    constexpr float RISE = 0.45f;
    for (int y = 0; y < tiles_; ++y) {
        for (int x = 0; x < tiles_; ++x) {
            // Leaves out the square that the farm had before.
            if (x < tilesBefore_ && y < tilesBefore_) continue;
            // Runs from one side corner to the other: with 10 tiles a side, tile 9, 0 gets 0.05
            // and tile 0, 9 gets 0.95.
            const float place = static_cast<float>(y - x + tiles_) / static_cast<float>(2 * tiles_);
            // The tile at 0.05 starts after 0.05 * 1.55 = 0.08 seconds, the one at 0.95 after
            // 1.47. As place stays below 1, the last one is up before GROWTH_SECONDS end.
            const float t = std::clamp((*growth_ - place * (GROWTH_SECONDS - RISE)) / RISE, 0.0f, 1.0f);
            if (t <= 0) continue;
            // How far the tile is below its place: 40 at the start, about -4 halfway, which is a
            // little too high, and about 0 at the end.
            const float bounce = (1 - t) * (1 - t) * 40 - std::sin(t * 3.14f) * 14;
            Piece tile = lawnTile(x, y);
            tile.at.y -= bounce;
            // Fully opaque after a third of its rise.
            tile.opacity = static_cast<int>(std::min(1.0f, t * 3) * 255);
            tile.draw(canvas, light_.tint);
        }
    }
}

}
