/*
 * Records the draw commands of a frame and folds a hash of each into the 32-pixel blocks it
 * touches, so that two frames can be compared block by block. A frame runs through `begin`, the
 * `clip`, `copy` and `fill` calls, `finish`, and then `replay` for each strip or for the whole
 * frame. Commands are referred to by their index in `commands_`, both in the lists of `rows_` and
 * in `Block::firstVisible`, so nothing may be removed or reordered between `add` and `replay`.
 */
#include "engine/DisplayList.h"

#include <algorithm>
#include <bit>

namespace engine {

namespace {

constexpr int BLOCK = 32; // pixels per side
constexpr Color BLACK{0, 0, 0};

// Rounds up: 32 pixels need one block, 33 need two, and 0 need none.
int blocksFor(int pixels) { return (pixels + BLOCK - 1) / BLOCK; }

// Depends on the order of the values, so two overlapping commands that swap places give another
// hash. The shift brings high bits down, as a multiplication only carries changes upwards.
uint64_t mixed(uint64_t hash, uint64_t value) {
    hash = (hash ^ value) * 0x9e3779b97f4a7c15;
    return hash ^ hash >> 29;
}

// For structs of four-byte words without padding.
template <class T> uint64_t hashed(uint64_t hash, const T& value) {
    for (const uint32_t word : std::bit_cast<std::array<uint32_t, sizeof(T) / 4>>(value))
        hash = mixed(hash, word);
    return hash;
}

}

void DisplayList::begin(int width, int height) {
    // The old blocks can't be compared with a grid of another size.
    if (width != screen_.width || height != screen_.height) invalidate();
    screen_ = clip_ = {0, 0, width, height};
    columns_ = blocksFor(width);
    rows_.resize(size_t(blocksFor(height)));
    for (auto& row : rows_) row.clear();
    blocks_.resize(rows_.size() * size_t(columns_));
    commands_.clear();
    corners_.clear();
    // Goes through `add` and so needs the new clip, grid and empty lists. It becomes command 0 and
    // replaces what `resize` left in the blocks from the last frame.
    fill(screen_, BLACK); // resets every block
}

// Replaces the clip before it; the two are not intersected.
void DisplayList::clip(const PixelBox& box) { clip_ = box.cut(screen_); }

void DisplayList::copy(const Raster& raster, const PixelBox& part, const Transform& place,
                       const Paint& paint) {
    Command command{.kind = Kind::COPY, .paint = paint, .raster = &raster, .part = part, .place = place};
    PixelBox solid;
    if (const std::optional<PixelBox> to = alignedBox(part, place)) {
        command.reach = *to;
        // Both boxes are in the raster's own pixels here; they are moved to the screen below.
        const PixelBox core = raster.solidCore().cut(part);
        if (std::abs(place.a) == 1 && place.d == 1) {
            // Movement by less than a pixel is no change.
            const bool mirrored = place.a < 0;
            // A mirrored picture runs leftwards from its right edge: one that lands on x 10 to 30
            // is placed at 30.
            command.place = {place.a, 0, 0, 1, float(mirrored ? to->right() : to->x), float(to->y)};
            // Mirroring swaps the margins. With a part 20 wide and a core from 4 to 14, the core
            // starts 4 pixels from the left, or 6 when mirrored.
            const int left = mirrored ? part.right() - core.right() : core.x - part.x;
            solid = {to->x + left, to->y + core.y - part.y, core.width, core.height};
        } else if (core == part) {
            // A scaled core would have blurred edges to reckon with, so only a part that is solid
            // throughout counts as covering.
            solid = *to;
        }
    } else {
        command.reach = warpedBox(part, place);
    }
    const uint64_t hash = hashed(hashed(mixed(raster.serial(), paint.additive), part), command.place);
    add(command, hash, solid);
}

void DisplayList::fill(const PixelBox& box, Color color) {
    // The hash can start from 0, since `add` mixes in the box and the colour, which are all there
    // is to a box.
    add({.kind = Kind::BOX, .reach = box, .paint = {color}}, 0, box);
}

void DisplayList::fill(std::span<const Point> convex, Color color) {
    if (convex.size() < 3) return;
    // The corners go into the hash because different polygons can have the same bounding box.
    uint64_t hash = 1;
    for (const Point corner : convex) hash = hashed(hash, corner);
    add({.kind = Kind::POLYGON,
         .reach = boxAround(convex),
         .paint = {color},
         .firstCorner = corners_.size(),
         .corners = convex.size()},
        hash);
    // Comes after `add`, whose command took the old size as its first corner. An index is kept
    // instead of a pointer because the vector moves when it grows.
    corners_.insert(corners_.end(), convex.begin(), convex.end());
}

void DisplayList::add(Command command, uint64_t hash, const PixelBox& solid) {
    // Cut before hashing, so a box that changes only outside the clip leaves the hash as it was.
    const PixelBox reach = command.reach = command.reach.cut(clip_);
    if (reach.empty() || command.paint.tint.a == 0) return;
    command.clip = clip_;
    hash = hashed(hashed(hash, reach), command.paint.tint);
    // A translucent command hides nothing: its empty box covers no block.
    const PixelBox covered = command.paint.opaque() ? solid.cut(reach) : PixelBox{};
    const size_t index = commands_.size();
    commands_.push_back(command);

    // Only blocks that are covered completely count, so the start rounds up and the end down:
    // pixels 20 to 100 cover blocks 1 and 2. At the screen's right edge the last block may be cut
    // off, and reaching the edge is enough.
    const int firstCovered = blocksFor(covered.x);
    const int endCovered = covered.right() == screen_.width ? columns_ : covered.right() / BLOCK;
    for (int row = reach.y / BLOCK; row < blocksFor(reach.bottom()); ++row) {
        const PixelBox touched = touchedIn(row, command);
        if (touched.empty()) continue;
        // Indices are appended in rising order, which keeps the painting order for `replay`.
        rows_[size_t(row)].push_back(index);
        const bool coversRow =
            covered.y <= row * BLOCK && covered.bottom() >= std::min((row + 1) * BLOCK, screen_.height);
        for (int column = touched.x / BLOCK; column < blocksFor(touched.right()); ++column) {
            Block& block = blocks_[size_t(row * columns_ + column)];
            // Starts the hash afresh, so changes underneath an opaque command cause no repaint.
            if (coversRow && column >= firstCovered && column < endCovered) block = {0, index};
            block.hash = mixed(block.hash, hash);
        }
    }
}

// Less than the command's reach where its picture is transparent.
PixelBox DisplayList::touchedIn(int row, const Command& command) const {
    const PixelBox box = command.reach.cut({0, row * BLOCK, screen_.width, BLOCK});
    const Transform& place = command.place;
    // Only here does one raster pixel match one screen pixel, which the sums below rely on.
    if (command.kind != Kind::COPY || !place.upright() || std::abs(place.a) != 1 || place.d != 1) return box;
    // The screen row of the raster's row 0: with `ty` 40 and a part that starts at row 8 it is 32.
    const int down = int(place.ty) - command.part.y;
    const PixelBox seen = command.raster->seenIn(box.y - down, box.bottom() - down).cut(command.part);
    const int from = seen.x - command.part.x;
    // Mirrored, the offset counts from the right: `tx` 30, an offset of 4 and a width of 10 give
    // 16 to 26.
    const int x = int(place.tx) + (place.a > 0 ? from : -from - seen.width);
    return box.cut({x, box.y, seen.width, box.height});
}

std::vector<PixelBox> DisplayList::finish() {
    std::vector<PixelBox> strips;
    for (int row = 0; row < int(rows_.size()); ++row) {
        const auto changed = [&](int column) {
            const auto i = size_t(row * columns_ + column);
            // Only the hashes are compared. `firstVisible` is an index and shifts when a command
            // is added earlier in the frame, though the block looks the same.
            return shown_.empty() || shown_[i].hash != blocks_[i].hash;
        };
        // Joins neighbouring changed blocks: changes in columns 0, 1 and 3 give one strip from 0
        // to 64 and one from 96 to 128.
        for (int column = 0; column < columns_; ++column) {
            const int first = column;
            while (column < columns_ && changed(column)) ++column;
            if (column == first) continue;
            strips.push_back(
                PixelBox{first * BLOCK, row * BLOCK, (column - first) * BLOCK, BLOCK}.cut(screen_));
        }
    }
    // A copy, because `replay` still reads `blocks_`.
    shown_ = blocks_;
    return strips;
}

// The strip must lie within one row of blocks, as those from `finish` do.
void DisplayList::replay(Painter& painter, const PixelBox& strip) const {
    const int row = strip.y / BLOCK;
    for (const size_t index : rows_[size_t(row)]) {
        const Command& command = commands_[index];
        const PixelBox area = command.reach.cut(strip);
        int from = area.x / BLOCK, end = blocksFor(area.right());
        // Covered blocks are trimmed only at both ends. One in the middle is painted in vain, but
        // the covering command comes later in the same row and paints over it.
        const auto isCovered = [&](int column) {
            return blocks_[size_t(row * columns_ + column)].firstVisible > index;
        };
        while (from < end && isCovered(from)) ++from;
        while (from < end && isCovered(end - 1)) --end;
        if (area.empty() || from == end) continue;
        painter.clip(area.cut({from * BLOCK, strip.y, (end - from) * BLOCK, BLOCK}));
        run(command, painter);
    }
}

void DisplayList::replay(Painter& painter) const {
    for (const Command& command : commands_) {
        painter.clip(command.clip); // not its reach: a GPU batches commands that have the same clip
        run(command, painter);
    }
}

// The caller sets the painter's clip first, as `run` draws the command without regard to the
// strip.
void DisplayList::run(const Command& command, Painter& painter) const {
    switch (command.kind) {
    case Kind::COPY: return painter.copy(*command.raster, command.part, command.place, command.paint);
    case Kind::BOX: return painter.fill(command.reach, command.paint.tint);
    case Kind::POLYGON:
        return painter.fill(std::span(corners_).subspan(command.firstCorner, command.corners),
                            command.paint.tint);
    }
}

}
