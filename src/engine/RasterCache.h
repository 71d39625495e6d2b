#pragma once
#include "engine/Raster.h"

#include <optional>
#include <unordered_map>

namespace engine {

double monotonicSeconds(); // since an arbitrary epoch

// Owns the rasters of all pictures, and rations the memory they take and the time a frame spends making them.
class RasterCache {
public:
    struct Entry {
        float scaleX, scaleY; // pixels per point
        Raster raster;
        int lastUsed = 0;      // a frame number
        bool orphaned = false; // its picture is gone
    };
    struct Frame {
        double time = 0;               // Engine::time, in seconds
        float usualScale = 1;          // pixels per point at scale 1
        std::optional<double> seconds; // for rasters that can wait; none: every picture gets its exact raster
        size_t bytes = SIZE_MAX;       // above this, the rasters that were unused longest go
    };
    enum class Scale {
        CHANGING,
        RESTING, // something was drawn at this scale in the previous frame too
        OVERDUE, // it has rested so long that its rasters can't wait any more
    };

    // Rasters are freed only here and in `releaseUnused`, so they outlive the frame that draws them.
    void beginFrame(const Frame&);
    void releaseUnused();
    size_t bytes() const { return bytes_; }

    std::shared_ptr<Entry> add(Entry, double secondsSpent);
    void markUsed(Entry& entry) const { entry.lastUsed = number_; }
    // Rest is tracked by scale, not by picture: an animation shows another picture in every frame.
    Scale noteScale(float scaleX, float scaleY);
    bool hasTime() const { return !frame_.seconds || spent_ < *frame_.seconds; }
    float usualScale() const { return frame_.usualScale; }

    // Set while a composed picture is rendered. The result is cached, so its parts need their exact rasters
    // at once. The parts of an animated figure stretch slightly from frame to frame: one raster near
    // `figureScale` serves them all.
    struct Composition {
        std::optional<float> figureScale;
    };
    std::optional<Composition> composing;

private:
    struct Rest {
        double since;
        int firstFrame, lastFrame;
    };
    void trim();
    template <class Predicate> void removeIf(Predicate);

    Frame frame_;
    int number_ = 0;
    double spent_ = 0;
    size_t bytes_ = 0;
    bool grown_ = false; // since the last trim
    std::vector<std::shared_ptr<Entry>> entries_;
    std::unordered_map<uint64_t, Rest> scales_;
};

}
