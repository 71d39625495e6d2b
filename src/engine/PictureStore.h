#pragma once
#include "engine/Drawing.h"

#include <unordered_map>
#include <unordered_set>

namespace engine {

class Files;

// The picture cache: SVG assets, and the pictures composed of them.
class PictureStore : public Pictures {
public:
    explicit PictureStore(const Files& files);

    PicturePtr get(std::string_view key) override;
    bool exists(std::string_view key) override;
    PicturePtr prepare(std::string_view key) override;
    PicturePtr fromFile(const std::string& path) override;
    PicturePtr compose(std::string key, const Rect& bounds, std::function<void(Canvas&)> draw,
                       bool figure = false) override;
    void releaseUnused() override;

    RasterCache& rasters() { return cache_; }

private:
    void readNineSlices();

    const Files& files_;
    RasterCache cache_;
    std::unordered_map<std::string, std::shared_ptr<const Drawing>> drawings_;
    std::unordered_map<std::string, Rect> nineSlices_; // by key
    std::unordered_set<std::string> logged_;           // missing or broken pictures that were logged
};

}
