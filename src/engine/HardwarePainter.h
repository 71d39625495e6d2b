#pragma once
#include "engine/Painter.h"

#include <SDL.h>

#include <unordered_map>

namespace engine {

// Draws with the GPU. Each raster that shows has a texture; what is drawn from one in a row goes into one
// draw call.
class HardwarePainter : public Painter {
public:
    explicit HardwarePainter(SDL_Renderer* renderer);

    void copy(const Raster&, const PixelBox& part, const Transform& place, const Paint&) override;
    void fill(const PixelBox&, Color) override;
    void fill(std::span<const Point> convex, Color) override;
    void clip(const PixelBox&) override;
    void flush(); // submits the batch
    void endFrame(size_t screenPixels);

private:
    struct Texture {
        std::unique_ptr<SDL_Texture, decltype(&SDL_DestroyTexture)> texture{nullptr, SDL_DestroyTexture};
        size_t pixels = 0;
        int lastFrame = 0;
    };
    SDL_Texture* textureOf(const Raster&);
    void gather(SDL_Texture* texture, bool additive);

    SDL_Renderer* renderer_;
    std::unordered_map<uint64_t, Texture> textures_; // by the serial of the raster
    int frame_ = 0;
    SDL_BlendMode over_, add_;
    std::vector<SDL_Vertex> corners_;
    std::vector<int> order_;
    SDL_Texture* texture_ = nullptr; // of the current batch
    bool additive_ = false;
    PixelBox clip_;
};

}
