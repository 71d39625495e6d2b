#pragma once
#include "engine/Pictures.h"
#include "engine/RasterCache.h"

namespace engine {

// A picture with its cached rasters, one per scale it is drawn at. Subclasses supply the content: a file,
// text, a composition.
class Drawing : public Picture {
public:
    using Made = RasterCache::Entry;

    explicit Drawing(RasterCache& cache)
        : cache_(cache) {}
    ~Drawing() override;

    // The raster for a scale, or the nearest one while the scale changes or the frame has no time left.
    const Made& at(float scaleX, float scaleY) const;
    virtual void prepare(float /*scale*/) const {}
    // Whether the picture is kept when nobody uses it any more, as it will soon be shown again. A figure is
    // kept only while there is room for its rasters.
    virtual bool returnsSoon() const { return false; }
    // Whether a raster matches a scale without resampling.
    bool exact(const Made&, float scaleX, float scaleY) const;

protected:
    // Renders the whole picture at the raster's upper-left corner; the size is rounded up to whole pixels.
    virtual Raster rasterise(float scaleX, float scaleY) const = 0;
    // Whether a picture that first shows at a changing scale is taken to grow from nothing: it is then
    // rasterised at its likely final scale.
    virtual bool mayPopIn() const { return true; }
    bool isMadeFor(float scale) const;
    bool isMade() const { return nearest(1, 1) != nullptr; }

    RasterCache& cache_;

private:
    Made* nearest(float scaleX, float scaleY) const;
    bool servesFor(const Made&, float scaleX, float scaleY, RasterCache::Scale) const;
    const Made& make(float scaleX, float scaleY) const;

    mutable std::vector<std::weak_ptr<Made>> made_;
};

}
