#include "engine/RasterCache.h"

#include <chrono>

namespace engine {

namespace {

constexpr double MAX_WAIT = 0.2;    // seconds at rest until a picture is sharp, however slow the frames are
constexpr float SCALE_STEPS = 4096; // finer differences are rounding noise

}

double monotonicSeconds() {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
}

template <class Predicate> void RasterCache::removeIf(Predicate goes) {
    std::erase_if(entries_, [&](const std::shared_ptr<Entry>& entry) {
        if (!goes(*entry)) return false;
        bytes_ -= entry->raster.bytes();
        return true;
    });
}

void RasterCache::beginFrame(const Frame& frame) {
    frame_ = frame;
    spent_ = 0;
    std::erase_if(scales_, [this](const auto& scale) { return scale.second.lastFrame < number_; });
    if (std::exchange(grown_, false) || bytes_ > frame_.bytes) trim();
    ++number_;
}

// What the last frame showed always stays. An eighth is freed in advance, so that sorting is rare.
void RasterCache::trim() {
    removeIf([](const Entry& entry) { return entry.orphaned; });
    if (bytes_ <= frame_.bytes) return;
    std::ranges::sort(entries_, {}, [](const auto& entry) { return entry->lastUsed; });
    removeIf(
        [this](const Entry& entry) { return bytes_ > frame_.bytes / 8 * 7 && entry.lastUsed < number_; });
}

// Frees only rasters whose picture is gone. Those of a farm that a window covers show again when it closes.
void RasterCache::releaseUnused() {
    removeIf([](const Entry& entry) { return entry.orphaned; });
}

std::shared_ptr<RasterCache::Entry> RasterCache::add(Entry entry, double secondsSpent) {
    if (!composing) spent_ += secondsSpent; // a composition's time includes that of its parts
    bytes_ += entry.raster.bytes();
    grown_ = true;
    markUsed(entry);
    return entries_.emplace_back(std::make_shared<Entry>(std::move(entry)));
}

RasterCache::Scale RasterCache::noteScale(float scaleX, float scaleY) {
    if (composing || !frame_.seconds) return Scale::OVERDUE;
    const uint64_t key = uint64_t(scaleX * SCALE_STEPS + 0.5f) << 32 | uint64_t(scaleY * SCALE_STEPS + 0.5f);
    Rest& rest = scales_.try_emplace(key, Rest{frame_.time, number_, number_}).first->second;
    rest.lastFrame = number_;
    if (rest.firstFrame == number_) return Scale::CHANGING;
    return frame_.time - rest.since < MAX_WAIT ? Scale::RESTING : Scale::OVERDUE;
}

}
