#pragma once
#include "engine/Painter.h"

#include <SDL.h>

namespace engine {

// Draws with the GPU. Rasters are packed into texture atlases, so that consecutive pictures are batched into
// one draw call.
class HardwarePainter : public Painter {
public:
    explicit HardwarePainter(SDL_Renderer* renderer);
    ~HardwarePainter() override;

    void copy(const Raster&, const PixelBox& part, const Transform& place, const Paint&) override;
    void fill(const PixelBox&, Color) override;
    void fill(std::span<const Point> convex, Color) override;
    void clip(const PixelBox&) override;
    void flush(); // submits the batch

private:
    struct Page;
    struct Upload;
    Upload& upload(const Raster&);
    void gather(SDL_Texture* texture, bool additive);

    SDL_Renderer* renderer_;
    SDL_BlendMode over_, add_;
    std::vector<std::shared_ptr<Page>> pages_;
    std::vector<SDL_Vertex> corners_;
    std::vector<int> order_;
    SDL_Texture* texture_ = nullptr; // of the current batch
    bool additive_ = false;
    PixelBox clip_;
};

}
