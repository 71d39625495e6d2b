#pragma once
#include "engine/Pictures.h"
#include "engine/Raster.h"

namespace engine {

double timeOfDay(); // in seconds, since some moment

// When pictures are made ready: new rasters cost time, so a frame makes only a few beyond the urgent ones.
struct RasterTime {
    int frame = 0;
    double until = 0;    // the time of day up to which this frame may make some more
    bool patient = true; // each picture is drawn exactly as it should be, however long that takes
    float usual = 1;     // pixels a point of what is neither zoomed nor shrunk
    // Pixels a point of the moving figure that is being put together, or 0. Its parts stretch a little from
    // frame to frame: one raster serves them all.
    float figure = 0;

    bool left() const;
};

// A picture together with its rasters, one for each scale it is drawn at. What a picture shows is known to
// its kinds: a file, letters, a composition.
class Drawing : public Picture {
public:
    struct Made {
        float scaleX, scaleY; // pixels a point
        bool mirrored;
        int lastUsed;
        Raster raster;
    };

    explicit Drawing(const RasterTime& time)
        : time_(time) {}

    // The raster for a scale, or the nearest one as long as the scale keeps changing.
    const Made& at(float scaleX, float scaleY, bool mirrored) const;
    // Whether a raster stands for a scale without being scaled itself.
    bool exact(const Made&, float scaleX, float scaleY) const;
    void releaseUnused() const;

protected:
    // The whole picture, its upper-left corner on that of the raster; a part of a pixel counts as one.
    virtual Raster rasterise(float scaleX, float scaleY) const = 0;

private:
    struct Wish {
        float scaleX, scaleY;
        int frame;
    };
    bool wishedBefore(float scaleX, float scaleY) const;
    const Made& make(float scaleX, float scaleY, bool mirrored) const;

    const RasterTime& time_;
    mutable std::vector<std::unique_ptr<Made>> made_;
    mutable std::vector<Wish> wishes_;
};

}
