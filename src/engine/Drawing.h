#pragma once
#include "engine/Pictures.h"
#include "engine/Raster.h"

namespace engine {

double monotonicSeconds(); // since an arbitrary epoch

// The rasterisation budget: new rasters are expensive, so a frame makes only a few beyond the urgent ones.
struct RasterTime {
    int frame = 0;
    double until = 0;      // this frame's deadline, in monotonicSeconds()
    bool unlimited = true; // ignore the deadline: every picture gets its exact raster
    float usual = 1;       // pixels per point at scale 1
    // Pixels per point of the animated figure being composed, or 0. Its parts stretch slightly from frame to
    // frame: one raster serves them all.
    float figure = 0;

    bool left() const;
};

// A picture with its cache of rasters, one per scale it is drawn at. Subclasses supply the content: a file,
// text, a composition.
class Drawing : public Picture {
public:
    struct Made {
        float scaleX, scaleY; // pixels per point
        bool mirrored;
        int lastUsed;
        Raster raster;
    };

    explicit Drawing(const RasterTime& time)
        : time_(time) {}

    // The raster for a scale, or the nearest one as long as the scale keeps changing.
    const Made& at(float scaleX, float scaleY, bool mirrored) const;
    // Whether a raster matches a scale without resampling.
    bool exact(const Made&, float scaleX, float scaleY) const;
    void releaseUnused() const;

protected:
    // Renders the whole picture at the raster's upper-left corner; the size is rounded up to whole pixels.
    virtual Raster rasterise(float scaleX, float scaleY) const = 0;

private:
    struct Wish {
        float scaleX, scaleY;
        int frame;
    };
    bool requestedBefore(float scaleX, float scaleY) const;
    const Made& make(float scaleX, float scaleY, bool mirrored) const;

    const RasterTime& time_;
    mutable std::vector<std::unique_ptr<Made>> made_;
    mutable std::vector<Wish> wishes_;
};

}
