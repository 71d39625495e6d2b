#pragma once
#include "engine/Painter.h"

namespace engine {

// Records the draw commands of a frame and finds the blocks of the screen that differ from the frame before.
// Each block keeps a hash of the commands that show in it, so nodes don't have to report their changes.
class DisplayList : public Painter {
public:
    // Starts a frame on a black screen. The rasters given to `copy` must live until the last `replay`.
    void begin(int width, int height);
    void copy(const Raster&, const PixelBox& part, const Transform& place, const Paint&) override;
    void fill(const PixelBox&, Color) override;
    void fill(std::span<const Point> convex, Color) override;
    void clip(const PixelBox&) override;
    // Ends the frame. Returns what has to be repainted: strips that are one block high.
    std::vector<PixelBox> finish();

    void replay(Painter&, const PixelBox& strip) const;
    void replay(Painter&) const;          // the whole frame
    void invalidate() { shown_.clear(); } // the next frame differs everywhere

private:
    enum class Kind { COPY, BOX, POLYGON };
    struct Command {
        Kind kind;
        PixelBox reach; // the pixels it may touch
        Paint paint;
        const Raster* raster = nullptr;
        PixelBox part;
        Transform place;
        size_t firstCorner = 0, corners = 0;
        PixelBox clip;
    };
    struct Block {
        uint64_t hash = 0;
        size_t firstVisible = 0; // earlier commands are covered by this one
    };

    // `solid` is the area that the command covers opaquely.
    void add(Command, uint64_t hash, const PixelBox& solid = {});
    PixelBox touchedIn(int row, const Command&) const; // where in this row of blocks the command draws
    void run(const Command&, Painter&) const;

    PixelBox screen_, clip_;
    int columns_ = 0;
    std::vector<Command> commands_;
    std::vector<Point> corners_;
    std::vector<std::vector<size_t>> rows_; // the commands that reach into each row of blocks
    std::vector<Block> blocks_, shown_;     // of this frame and of the one before
};

}
