/*
 * Chooses a raster for the scale a picture is drawn at, and renders one when those at hand won't
 * do. `at` adjusts the scale, `nearest` picks the closest living raster, `servesFor` decides
 * whether it is good enough, and `make` renders and registers a new one. `made_` holds only weak
 * pointers, so it keeps no raster alive and expired entries have to be expected.
 */
#include "engine/Drawing.h"

namespace engine {

namespace {

constexpr float LARGEST = 4096;     // pixels per side
constexpr float MAX_STRETCH = 1.2f; // beyond this a raster looks blurred even in motion

}

Drawing::~Drawing() {
    // Entries can outlive the picture while somebody else holds them.
    for (const auto& weak : made_) {
        if (const auto made = weak.lock()) made->orphaned = true;
    }
}

bool Drawing::exact(const Made& made, float scaleX, float scaleY) const {
    // The error over the whole width counts: at 200 pixels, scales 0.002 apart differ by 0.4
    // pixels and match.
    return std::abs(made.scaleX - scaleX) * size().width < 0.5f &&
           std::abs(made.scaleY - scaleY) * size().height < 0.5f;
}

const Drawing::Made& Drawing::at(float scaleX, float scaleY) const {
    // Noted before the scale is rounded or limited below.
    const RasterCache::Scale state = cache_.noteScale(scaleX, scaleY);
    if (cache_.composing && cache_.composing->figureScale) {
        const float figure = *cache_.composing->figureScale;
        // Within a figure, scales snap to steps of a third of an octave, mostly upwards. A ratio
        // of 1.04 stays at the figure's scale, one of 1.1 goes up to 1.26.
        const float steps = std::ceil(3 * std::log2(std::max(scaleX, scaleY) / figure) - 0.2f);
        scaleX = scaleY = figure * std::exp2(steps / 3);
    }
    scaleX = std::min(scaleX, LARGEST / size().width);
    scaleY = std::min(scaleY, LARGEST / size().height);
    Made* const made = nearest(scaleX, scaleY);
    if (made && servesFor(*made, scaleX, scaleY, state)) {
        cache_.markUsed(*made);
        return *made;
    }
    if (made || state != RasterCache::Scale::CHANGING || !mayPopIn()) return make(scaleX, scaleY);
    // A picture whose scale changes when it first shows is usually growing from nothing: it is rasterised
    // only once, at its likely final scale.
    const float largest = LARGEST / std::max(size().width * scaleX, size().height * scaleY);
    // Asked for 0.1 with a usual scale of 1, this gives 10, unless a side would pass `LARGEST`. It
    // never shrinks.
    const float larger = std::max(1.f, std::min(cache_.usualScale() / std::max(scaleX, scaleY), largest));
    return make(scaleX * larger, scaleY * larger);
}

bool Drawing::isMadeFor(float scale) const {
    const Made* made = nearest(scale, scale);
    return made && exact(*made, scale, scale);
}

Drawing::Made* Drawing::nearest(float scaleX, float scaleY) const {
    Made* best = nullptr;
    float distance = 0;
    for (const auto& weak : made_) {
        const auto made = weak.lock();
        if (!made) continue;
        const float away = std::abs(made->scaleX - scaleX) + std::abs(made->scaleY - scaleY);
        if (best && away >= distance) continue;
        best = made.get();
        distance = away;
    }
    return best;
}

bool Drawing::servesFor(const Made& made, float scaleX, float scaleY, RasterCache::Scale state) const {
    if (exact(made, scaleX, scaleY)) return true;
    // Tested before the time, so an overdue raster is made even in a frame that has none left.
    if (state == RasterCache::Scale::OVERDUE) return false;
    if (!cache_.hasTime()) return true;
    // Only enlarging is limited: a raster of scale 1 serves 0.3 and 1.2, but not 1.3.
    return state == RasterCache::Scale::CHANGING && scaleX <= made.scaleX * MAX_STRETCH &&
           scaleY <= made.scaleY * MAX_STRETCH;
}

const Drawing::Made& Drawing::make(float scaleX, float scaleY) const {
    const double start = monotonicSeconds();
    Raster raster = rasterise(scaleX, scaleY);
    raster.seal();
    const auto made = cache_.add({scaleX, scaleY, std::move(raster)}, monotonicSeconds() - start);
    // Expired pointers are dropped here, so the list doesn't grow with each new scale.
    std::erase_if(made_, [](const auto& weak) { return weak.expired(); });
    made_.push_back(made);
    return *made;
}

}
