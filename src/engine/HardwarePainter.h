#pragma once
#include "engine/Painter.h"

#include <SDL.h>

namespace engine {

// Draws with the GPU. Each raster has a texture for as long as it lives; what is drawn from one in a row goes
// into one draw call.
class HardwarePainter : public Painter {
public:
    explicit HardwarePainter(SDL_Renderer* renderer);

    void copy(const Raster&, const PixelBox& part, const Transform& place, const Paint&) override;
    void fill(const PixelBox&, Color) override;
    void fill(std::span<const Point> convex, Color) override;
    void clip(const PixelBox&) override;
    void flush(); // submits the batch

private:
    SDL_Texture* textureOf(const Raster&);
    void gather(SDL_Texture* texture, bool additive);

    SDL_Renderer* renderer_;
    SDL_BlendMode over_, add_;
    std::vector<SDL_Vertex> corners_;
    std::vector<int> order_;
    SDL_Texture* texture_ = nullptr; // of the current batch
    bool additive_ = false;
    PixelBox clip_;
};

}
