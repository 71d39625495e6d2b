/*
 * Collects coloured and textured triangles in `corners_` and `order_` and submits them to SDL in
 * batches. `gather` starts a new batch when the texture or the blending changes, and `clip` when
 * the clip box does, so the drawing order is kept. Textures are made from rasters on first use and
 * stamped with the frame, by which `endFrame` later frees them. It has to be called once per
 * frame, as it also submits the last batch.
 */
#include "engine/HardwarePainter.h"

namespace engine {

// Both blend modes take the source colour as it is, so alpha must already be multiplied in: a
// shade of 200 at alpha 128 becomes 100.
static SDL_Color premultiplied(Color c) {
    const auto dimmed = [&](int shade) { return uint8_t(shade * c.a / 255); };
    return {dimmed(c.r), dimmed(c.g), dimmed(c.b), c.a};
}

HardwarePainter::HardwarePainter(SDL_Renderer* renderer)
    : renderer_(renderer) {
    const auto blend = [](SDL_BlendFactor below) {
        return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, below, SDL_BLENDOPERATION_ADD,
                                          SDL_BLENDFACTOR_ONE, below, SDL_BLENDOPERATION_ADD);
    };
    over_ = blend(SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA);
    add_ = blend(SDL_BLENDFACTOR_ONE);
}

SDL_Texture* HardwarePainter::textureOf(const Raster& raster) {
    // Creates an empty entry for a new serial. If the texture can't be made, the entry stays
    // empty, counts 0 pixels and is tried again at the next use.
    Texture& known = textures_[raster.serial()];
    known.lastFrame = frame_;
    if (known.texture) return known.texture.get();
    SDL_Texture* texture = SDL_CreateTexture(renderer_, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC,
                                             raster.width(), raster.height());
    if (!texture) return nullptr; // too large for the card, or its memory is full
    known.texture.reset(texture);
    known.pixels = size_t(raster.width()) * size_t(raster.height());
    SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    std::vector<uint32_t> pixels(known.pixels);
    for (int y = 0; y < raster.height(); ++y)
        raster.unpack(y, 0, raster.width(), pixels.data() + size_t(y) * size_t(raster.width()));
    SDL_UpdateTexture(texture, nullptr, pixels.data(), raster.width() * 4);
    return texture;
}

// Frees textures that haven't shown lately: they take several times the memory of their rasters, from which
// they are quickly made again.
void HardwarePainter::endFrame(size_t screenPixels) {
    constexpr size_t MOST_SCREENS = 6;
    constexpr int KEPT_FRAMES = 20;
    // The batch may still refer to a texture that is freed below, so it goes out first. `texture_`
    // is reset because it would dangle.
    flush();
    texture_ = nullptr;
    size_t pixels = 0;
    for (const auto& [serial, texture] : textures_) pixels += texture.pixels;
    // In frame 50, a texture last used in frame 29 is freed and one from frame 30 stays. When all
    // together exceed six screens of pixels, only those used in this very frame stay.
    const int kept = pixels > MOST_SCREENS * screenPixels ? 0 : KEPT_FRAMES;
    std::erase_if(textures_, [&](const auto& entry) { return entry.second.lastFrame < frame_ - kept; });
    ++frame_;
}

void HardwarePainter::gather(SDL_Texture* texture, bool additive) {
    if (texture == texture_ && additive == additive_) return;
    flush();
    texture_ = texture;
    additive_ = additive;
}

void HardwarePainter::copy(const Raster& raster, const PixelBox& part, const Transform& place,
                           const Paint& paint) {
    SDL_Texture* texture = textureOf(raster);
    if (!texture) return;
    // Must come before `first` is taken, since a flush empties `corners_` and indices count from
    // its start.
    gather(texture, paint.additive);
    Transform t = place;
    if (t.upright() && std::abs(t.a) == 1 && std::abs(t.d) == 1) { // pixel-aligned, so it stays sharp
        t.tx = std::round(t.tx);
        t.ty = std::round(t.ty);
    }
    const SDL_Color color = premultiplied(paint.tint);
    const int first = int(corners_.size());
    for (const Point corner : {Point{0, 0}, Point{1, 0}, Point{1, 1}, Point{0, 1}}) {
        const Point inPart{corner.x * part.width, corner.y * part.height};
        const Point to = t * inPart;
        // Texture coordinates are fractions of the whole raster: a part at x 10 of width 20 in a
        // raster of width 40 runs from 0.25 to 0.75.
        corners_.push_back({{to.x, to.y},
                            color,
                            {(part.x + inPart.x) / raster.width(), (part.y + inPart.y) / raster.height()}});
    }
    // Two triangles that share the diagonal from corner 0 to corner 2.
    for (const int corner : {0, 1, 2, 0, 2, 3}) order_.push_back(first + corner);
}

void HardwarePainter::fill(const PixelBox& box, Color color) {
    const auto left = float(box.x), top = float(box.y), right = float(box.right()),
               bottom = float(box.bottom());
    gather(nullptr, false);
    const int first = int(corners_.size());
    for (const Point p : {Point{left, top}, {right, top}, {right, bottom}, {left, bottom}})
        corners_.push_back({{p.x, p.y}, premultiplied(color), {}});
    for (const int corner : {0, 1, 2, 0, 2, 3}) order_.push_back(first + corner);
}

void HardwarePainter::fill(std::span<const Point> convex, Color c) {
    gather(nullptr, false);
    const SDL_Color color = premultiplied(c);
    const int first = int(corners_.size()), count = int(convex.size());
    // Each corner twice, half a pixel inside and outside, where the colour has faded out.
    float area = 0;
    // Sums up twice the signed area. Its sign tells which way round the corners run, so `outwards`
    // works for both directions.
    for (int i = 0; i < count; ++i) {
        const Point a = convex[i], b = convex[(i + 1) % count];
        area += a.x * b.y - b.x * a.y;
    }
    const auto outwards = [&](Point a, Point b) {
        const Point side = b - a;
        // The minimum length avoids a division by zero when two neighbouring points coincide.
        return Point{side.y, -side.x} / std::copysign(std::max(side.length(), 0.001f), area);
    };
    for (int i = 0; i < count; ++i) {
        const Point p = convex[i];
        const Point before = outwards(convex[(i + count - 1) % count], p),
                    after = outwards(p, convex[(i + 1) % count]);
        const float turn = before.x * after.x + before.y * after.y;
        // Moves both edges that meet here by half a pixel. At a right angle `turn` is 0 and the
        // factor 0.5; on a straight line it is 1 and the factor 0.25, as the two normals add up to
        // 2. The lower limit of 0.2 keeps sharp corners from shooting far out.
        const Point out = (before + after) * (0.5f / std::max(1 + turn, 0.2f));
        corners_.push_back({{p.x - out.x, p.y - out.y}, color, {}});
        corners_.push_back({{p.x + out.x, p.y + out.y}, {}, {}});
    }
    for (int i = 0; i < count; ++i) {
        const int here = first + 2 * i, next = first + 2 * ((i + 1) % count);
        // Fills the inside as a fan around the first inner corner; inner corners have even
        // offsets, outer ones odd. A square gives 0, 2, 4 and 0, 4, 6.
        if (i > 1) order_.insert(order_.end(), {first, here - 2, here});
        // The fading band along the edge to the next corner; the modulo above closes the ring.
        order_.insert(order_.end(), {here, here + 1, next + 1, here, next + 1, next});
    }
}

void HardwarePainter::clip(const PixelBox& box) {
    if (box == clip_) return;
    // What is waiting was meant for the old clip box.
    flush();
    clip_ = box;
    const SDL_Rect rect{box.x, box.y, box.width, box.height};
    SDL_RenderSetClipRect(renderer_, &rect);
}

void HardwarePainter::flush() {
    if (order_.empty()) return;
    const SDL_BlendMode mode = additive_ ? add_ : over_;
    // SDL takes the blend mode from the texture if there is one, otherwise from the renderer, so
    // both are set.
    if (texture_) SDL_SetTextureBlendMode(texture_, mode);
    SDL_SetRenderDrawBlendMode(renderer_, mode);
    SDL_RenderGeometry(renderer_, texture_, corners_.data(), int(corners_.size()), order_.data(),
                       int(order_.size()));
    corners_.clear();
    order_.clear();
}

}
