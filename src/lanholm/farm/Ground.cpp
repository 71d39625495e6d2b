#include "lanholm/farm/Ground.h"

#include "engine/Canvas.h"
#include "engine/Engine.h"
#include "lanholm/farm/FarmDeco.h"

namespace Lanholm {

using engine::Point;
using engine::Rect;

namespace {

constexpr engine::Size PATCH{400, 200};
constexpr size_t PATCHES_KEPT = 120;
constexpr float GROWTH_SECONDS = 2;
constexpr engine::Color FAR_MEADOW{132, 197, 82}; // the background colour

Rect grown(const Rect& r, float left, float right, float down, float up) {
    return {{r.left() - left, r.bottom() - down}, {r.size.width + left + right, r.size.height + down + up}};
}

// Calls f(x, y) for the tiles of `span` farm tiles a side that reach into a box, from the back to the front.
template <class F> void eachTile(const Rect& box, int span, F f) {
    const float halfWidth = TILE.width / 2 * static_cast<float>(span);
    const float halfHeight = TILE.height / 2 * static_cast<float>(span);
    const int left = static_cast<int>(std::floor(box.left() / halfWidth)) - 1;
    const int right = static_cast<int>(std::ceil(box.right() / halfWidth)) + 1;
    const int top = static_cast<int>(std::floor(-box.top() / halfHeight)) - 2;
    const int bottom = static_cast<int>(std::ceil(-box.bottom() / halfHeight));
    for (int down = top; down <= bottom; ++down) {
        for (int across = left; across <= right; ++across) {
            if ((down + across) % 2 == 0) f((down - across) / 2 * span, (down + across) / 2 * span);
        }
    }
}

// A deterministic pseudo-random number for a position.
uint32_t hashAt(int x, int y, uint32_t salt) {
    uint32_t h = static_cast<uint32_t>(x) * 0x9e3779b1u ^ static_cast<uint32_t>(y) * 0x85ebca77u ^ salt;
    h = (h ^ h >> 15) * 0x2c1b3c6du;
    h = (h ^ h >> 12) * 0x297a2d39u;
    return (h ^ h >> 15) % 100;
}

}

void Ground::Piece::draw(engine::Canvas& canvas) const {
    const engine::Canvas::Scope place(canvas, {mirrored ? -1.0f : 1.0f, 0, 0, 1, at.x, at.y}, opacity);
    canvas.draw(*picture, {});
}

Rect Ground::Piece::box() const {
    return {{mirrored ? at.x - picture->size().width : at.x, at.y}, picture->size()};
}

void Ground::Mark::draw(engine::Canvas& canvas) const {
    if (taken) canvas.fill(tile, {138, 90, 53, 60});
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
    tilesBefore_ = std::exchange(tiles_, count);
    growth_.reset();
    invalidate();
}

void Ground::setLandVisible(bool on) {
    if (std::exchange(landVisible_, on) != on) invalidate();
}

void Ground::showGrid(const common::Placement& taken, common::Layer layer) {
    grid_ = {taken, layer};
    invalidate();
}

void Ground::hideGrid() {
    if (!grid_) return;
    grid_.reset();
    invalidate();
}

void Ground::invalidate() { patches_.clear(); }

void Ground::invalidate(const Rect& box) {
    std::erase_if(patches_,
                  [&](const auto& entry) { return entry.first.box().meets(grown(box, 1, 1, 1, 1)); });
}

// --- Building the pieces

Ground::Piece Ground::piece(const std::string& key, float x, float y) const {
    const Still still = Still::of(key, looks_);
    return {still.picture, mapPoint(x, y) + still.at};
}

void Ground::addMeadow(std::vector<Piece>& pieces, const Rect& box) const {
    const int size = growth_ ? tilesBefore_ : tiles_;
    eachTile(box, 1, [&](int x, int y) {
        if (x < 0 || y < 0 || x >= size || y >= size) return;
        pieces.push_back(
            piece((x + y) % 2 ? "farm/tile_b" : "farm/tile_a", static_cast<float>(x), static_cast<float>(y)));
    });
}

// Endless grass, with groves that keep away from the farm and never cover it.
void Ground::addLand(std::vector<Piece>& pieces, const Rect& box) const {
    eachTile(box, 2, [&](int x, int y) {
        if (x >= 0 && y >= 0 && x + 2 <= tiles_ && y + 2 <= tiles_) return;
        pieces.push_back(piece((x + y) / 2 % 2 ? "farm/outer_b" : "farm/outer_a", static_cast<float>(x),
                               static_cast<float>(y)));
    });
}

void Ground::addGroves(std::vector<Piece>& pieces, const Rect& box) const {
    static constexpr const char* TREES[] = {"oak", "pine", "pine", "maple", "oak", "pine", "apple_tree"};
    eachTile(grown(box, 60, 60, 110, 0), 2, [&](int x, int y) {
        const int behind = -std::min(x, y), before = std::max(x, y) + 2 - tiles_;
        if (behind < 4 && before < 8) return;
        const bool grove = hashAt(x >> 3, y >> 3, 1) < 45;
        if (hashAt(x, y, 2) >= (grove ? 55u : 5u)) return;
        const std::string tree = TREES[hashAt(x, y, 3) % std::size(TREES)];
        pieces.push_back(piece("farm/deco/" + tree,
                               static_cast<float>(x) + static_cast<float>(hashAt(x, y, 4)) / 100,
                               static_cast<float>(y) + static_cast<float>(hashAt(x, y, 5)) / 100));
    });
}

std::vector<Ground::Mark> Ground::marks(const Rect& box) const {
    std::vector<Mark> marks;
    if (!grid_) return marks;
    eachTile(box, 1, [&](int x, int y) {
        if (x < 0 || y < 0 || x >= tiles_ || y >= tiles_) return;
        marks.push_back({corners(static_cast<float>(x), static_cast<float>(y), 1, 1),
                         !grid_->taken.isFree({x, y}, grid_->layer)});
    });
    return marks;
}

void Ground::bake(const std::vector<FarmDeco*>& floor) {
    std::vector<Piece> pieces;
    for (FarmDeco* deco : floor) {
        deco->inGround = deco->isStatic();
        if (!deco->inGround || !deco->visible() || deco->opacity() <= 0) continue;
        for (const Still& still : deco->stills()) {
            const float side = deco->mirrored() ? -1.0f : 1.0f;
            pieces.push_back({still.picture, deco->position() + Point{still.at.x * side, still.at.y},
                              side < 0, deco->opacity()});
        }
    }
    if (pieces == floor_) return;
    // Only the range between the common prefix and suffix is redrawn.
    const auto [oldFrom, newFrom] = std::mismatch(floor_.begin(), floor_.end(), pieces.begin(), pieces.end());
    const auto [oldTo, newTo] = std::mismatch(floor_.rbegin(), std::make_reverse_iterator(oldFrom),
                                              pieces.rbegin(), std::make_reverse_iterator(newFrom));
    for (auto i = oldFrom; i != oldTo.base(); ++i) invalidate(i->box());
    for (auto i = newFrom; i != newTo.base(); ++i) invalidate(i->box());
    floor_ = std::move(pieces);
}

// --- Drawing

engine::PicturePtr Ground::compose(const Patch& patch) {
    const Rect box = grown(patch.box(), 1, 1, 1, 1); // they overlap, so that no gap shows at any zoom
    std::vector<Piece> pieces;
    if (landVisible_) addLand(pieces, box);
    addMeadow(pieces, box);
    for (const Piece& piece : floor_) {
        if (piece.box().meets(box)) pieces.push_back(piece);
    }
    if (landVisible_) addGroves(pieces, box);
    return engine::pictures().compose("", box, [box, pieces, marks = marks(box)](engine::Canvas& canvas) {
        canvas.fill(box, FAR_MEADOW);
        for (const Piece& piece : pieces) piece.draw(canvas);
        for (const Mark& mark : marks) mark.draw(canvas);
    });
}

void Ground::draw(engine::Canvas& canvas) {
    const Rect seen = canvas.visibleBox();
    if (patches_.size() > PATCHES_KEPT)
        std::erase_if(patches_, [&](const auto& entry) { return !entry.first.box().meets(seen); });
    const auto index = [](float at, float length) { return static_cast<int>(std::floor(at / length)); };
    for (int row = index(seen.top(), PATCH.height); row >= index(seen.bottom(), PATCH.height); --row) {
        for (int column = index(seen.left(), PATCH.width); column <= index(seen.right(), PATCH.width);
             ++column) {
            engine::PicturePtr& picture = patches_[{column, row}];
            if (!picture) picture = compose({column, row});
            canvas.draw(*picture, {});
        }
    }
    if (growth_) drawGrowth(canvas);
}

// --- New ground

void Ground::showGrowth(float delay) {
    if (tilesBefore_ >= tiles_) return;
    growth_ = -delay;
    invalidate();
}

void Ground::grow(float seconds) {
    if (!growth_) return;
    *growth_ += seconds;
    if (*growth_ < GROWTH_SECONDS) return;
    growth_.reset();
    tilesBefore_ = tiles_;
    invalidate();
}

// Tile after tile comes up from below, from one end of the new ground to the other.
void Ground::drawGrowth(engine::Canvas& canvas) const {
    constexpr float RISE = 0.45f;
    for (int y = 0; y < tiles_; ++y) {
        for (int x = 0; x < tiles_; ++x) {
            if (x < tilesBefore_ && y < tilesBefore_) continue;
            const float place = static_cast<float>(y - x + tiles_) / static_cast<float>(2 * tiles_);
            const float t = std::clamp((*growth_ - place * (GROWTH_SECONDS - RISE)) / RISE, 0.0f, 1.0f);
            if (t <= 0) continue;
            const float bounce = (1 - t) * (1 - t) * 40 - std::sin(t * 3.14f) * 14;
            Piece tile = piece((x + y) % 2 ? "farm/tile_b" : "farm/tile_a", static_cast<float>(x),
                               static_cast<float>(y));
            tile.at.y -= bounce;
            tile.opacity = static_cast<int>(std::min(1.0f, t * 3) * 255);
            tile.draw(canvas);
        }
    }
}

}
