#include "engine/Drawing.h"

#include <SDL.h>

namespace engine {

namespace {

constexpr size_t KEPT_SCALES = 6;
constexpr float LARGEST = 4096; // pixels per side

}

double monotonicSeconds() {
    return double(SDL_GetPerformanceCounter()) / double(SDL_GetPerformanceFrequency());
}

bool RasterTime::left() const { return unlimited || monotonicSeconds() < until; }

bool Drawing::exact(const Made& made, float scaleX, float scaleY) const {
    return std::abs(made.scaleX - scaleX) * size().width < 0.5f &&
           std::abs(made.scaleY - scaleY) * size().height < 0.5f;
}

const Drawing::Made& Drawing::at(float scaleX, float scaleY, bool mirrored) const {
    if (time_.figure > 0) {
        const float steps = std::ceil(3 * std::log2(std::max(scaleX, scaleY) / time_.figure) - 0.2f);
        scaleX = scaleY = time_.figure * std::exp2(steps / 3);
    }
    scaleX = std::min(scaleX, LARGEST / size().width);
    scaleY = std::min(scaleY, LARGEST / size().height);
    Made* nearest = nullptr;
    float distance = 0;
    for (const auto& made : made_) {
        if (made->mirrored != mirrored) continue;
        const float away = std::abs(made->scaleX - scaleX) + std::abs(made->scaleY - scaleY);
        if (!nearest || away < distance) {
            nearest = made.get();
            distance = away;
        }
    }
    if (nearest && !exact(*nearest, scaleX, scaleY)) {
        const bool rests = time_.unlimited || requestedBefore(scaleX, scaleY);
        if (rests && time_.left()) nearest = nullptr;
    } else if (!nearest && !time_.unlimited) {
        // It may be scaling up from zero: rasterising at its likely final scale does it only once.
        const float larger = std::max(1.f, time_.usual / std::max(scaleX, scaleY));
        scaleX *= larger;
        scaleY *= larger;
    }
    if (!nearest) return make(scaleX, scaleY, mirrored);
    nearest->lastUsed = time_.frame;
    return *nearest;
}

bool Drawing::requestedBefore(float scaleX, float scaleY) const {
    std::erase_if(wishes_, [&](const Wish& wish) { return wish.frame < time_.frame - 1; });
    for (Wish& wish : wishes_) {
        if (std::abs(wish.scaleX - scaleX) * size().width > 0.5f ||
            std::abs(wish.scaleY - scaleY) * size().height > 0.5f)
            continue;
        const bool before = wish.frame < time_.frame;
        // Keep the old raster until there is budget for a new one.
        if (!before) return false;
        wish.frame = time_.frame;
        return true;
    }
    wishes_.push_back({scaleX, scaleY, time_.frame});
    return false;
}

const Drawing::Made& Drawing::make(float scaleX, float scaleY, bool mirrored) const {
    if (made_.size() >= KEPT_SCALES) {
        const auto oldest = std::min_element(made_.begin(), made_.end(), [](const auto& a, const auto& b) {
            return a->lastUsed < b->lastUsed;
        });
        if ((*oldest)->lastUsed < time_.frame) made_.erase(oldest);
    }
    Raster raster = rasterise(scaleX, scaleY);
    if (mirrored) raster.mirror();
    raster.seal();
    made_.push_back(std::make_unique<Made>(Made{scaleX, scaleY, mirrored, time_.frame, std::move(raster)}));
    return *made_.back();
}

void Drawing::releaseUnused() const {
    std::erase_if(made_, [&](const auto& made) { return made->lastUsed < time_.frame - 1; });
}

}
