#include "engine/Drawing.h"

#include <SDL.h>

namespace engine {

namespace {

constexpr size_t KEPT_SCALES = 6;
constexpr float LARGEST = 4096; // pixels to a side

}

double timeOfDay() { return double(SDL_GetPerformanceCounter()) / double(SDL_GetPerformanceFrequency()); }

bool RasterTime::left() const { return patient || timeOfDay() < until; }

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
        const bool rests = time_.patient || wishedBefore(scaleX, scaleY);
        if (rests && time_.left()) nearest = nullptr;
    } else if (!nearest && !time_.patient) {
        // It may be on its way in, growing from nothing: made at its likely end, it is made once.
        const float larger = std::max(1.f, time_.usual / std::max(scaleX, scaleY));
        scaleX *= larger;
        scaleY *= larger;
    }
    if (!nearest) return make(scaleX, scaleY, mirrored);
    nearest->lastUsed = time_.frame;
    return *nearest;
}

bool Drawing::wishedBefore(float scaleX, float scaleY) const {
    std::erase_if(wishes_, [&](const Wish& wish) { return wish.frame < time_.frame - 1; });
    for (Wish& wish : wishes_) {
        if (std::abs(wish.scaleX - scaleX) * size().width > 0.5f ||
            std::abs(wish.scaleY - scaleY) * size().height > 0.5f)
            continue;
        const bool before = wish.frame < time_.frame;
        // Kept as it was until time is found for it.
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
