#include "engine/HardwarePainter.h"

namespace engine {

namespace {

constexpr int PAGE = 2048;
constexpr int GAP = 1; // padding around each raster against texture bleeding

}

// A texture atlas page, packed row by row. It is reset when nothing on it is used any more.
struct HardwarePainter::Page {
    SDL_Texture* texture;
    int width, height;
    int x = GAP, y = GAP, rowHeight = 0;
    int used = 0;

    Page(SDL_Renderer* renderer, int w, int h)
        : texture(SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC, w, h))
        , width(w)
        , height(h) {
        SDL_SetTextureScaleMode(texture, SDL_ScaleModeLinear);
    }
    ~Page() { SDL_DestroyTexture(texture); }

    std::optional<SDL_Point> place(int w, int h) {
        if (used == 0) x = y = GAP, rowHeight = 0;
        if (x + w + GAP > width) {
            x = GAP;
            y += rowHeight + GAP;
            rowHeight = 0;
        }
        if (x + w + GAP > width || y + h + GAP > height) return std::nullopt;
        const SDL_Point found{x, y};
        x += w + GAP;
        rowHeight = std::max(rowHeight, h);
        ++used;
        return found;
    }
};

struct HardwarePainter::Upload {
    std::shared_ptr<Page> page;
    SDL_Point at;

    Upload(std::shared_ptr<Page> p, SDL_Point place)
        : page(std::move(p))
        , at(place) {}
    Upload(const Upload&) = delete;
    ~Upload() { --page->used; }
};

HardwarePainter::HardwarePainter(SDL_Renderer* renderer)
    : renderer_(renderer) {
    const auto blend = [](SDL_BlendFactor below) {
        return SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, below, SDL_BLENDOPERATION_ADD,
                                          SDL_BLENDFACTOR_ONE, below, SDL_BLENDOPERATION_ADD);
    };
    over_ = blend(SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA);
    add_ = blend(SDL_BLENDFACTOR_ONE);
}

HardwarePainter::~HardwarePainter() = default;

HardwarePainter::Upload& HardwarePainter::upload(const Raster& raster) {
    if (raster.uploaded) return *static_cast<Upload*>(raster.uploaded.get());
    const int width = raster.width(), height = raster.height();
    std::shared_ptr<Page> page;
    std::optional<SDL_Point> at;
    for (auto candidate = pages_.begin(); candidate != pages_.end() && !at; ++candidate) {
        page = *candidate;
        at = page->place(width, height);
    }
    if (!at) {
        page = std::make_shared<Page>(renderer_, std::max(PAGE, width + 2 * GAP),
                                      std::max(PAGE, height + 2 * GAP));
        at = page->place(width, height);
        pages_.push_back(page);
    }
    // Uploaded with its padding, which may hold stale pixels.
    Raster framed(width + 2 * GAP, height + 2 * GAP);
    for (int y = 0; y < height; ++y) std::copy_n(raster.row(y), width, framed.row(y + GAP) + GAP);
    const SDL_Rect to{at->x - GAP, at->y - GAP, framed.width(), framed.height()};
    SDL_UpdateTexture(page->texture, &to, framed.row(0), framed.width() * 4);
    auto made = std::make_shared<Upload>(page, *at);
    raster.uploaded = made;
    return *made;
}

void HardwarePainter::gather(SDL_Texture* texture, bool additive) {
    if (texture == texture_ && additive == additive_) return;
    flush();
    texture_ = texture;
    additive_ = additive;
}

void HardwarePainter::copy(const Raster& raster, const PixelBox& part, const Transform& place,
                           const Paint& paint) {
    const Upload& source = upload(raster);
    const Page& page = *source.page;
    gather(page.texture, paint.additive);
    Transform t = place;
    if (t.upright() && std::abs(t.a) == 1 && std::abs(t.d) == 1) { // pixel-aligned, so it stays sharp
        t.tx = std::round(t.tx);
        t.ty = std::round(t.ty);
    }
    const auto dimmed = [&](int shade) { return uint8_t(shade * paint.tint.a / 255); };
    const SDL_Color color{dimmed(paint.tint.r), dimmed(paint.tint.g), dimmed(paint.tint.b), paint.tint.a};
    const int first = int(corners_.size());
    for (const Point corner : {Point{0, 0}, Point{1, 0}, Point{1, 1}, Point{0, 1}}) {
        const Point inPart{corner.x * part.width, corner.y * part.height};
        const Point to = t * inPart;
        corners_.push_back({{to.x, to.y},
                            color,
                            {(source.at.x + part.x + inPart.x) / page.width,
                             (source.at.y + part.y + inPart.y) / page.height}});
    }
    for (const int corner : {0, 1, 2, 0, 2, 3}) order_.push_back(first + corner);
}

void HardwarePainter::fill(const PixelBox& box, Color color) {
    const auto left = float(box.x), top = float(box.y), right = float(box.right()),
               bottom = float(box.bottom());
    const Point corners[] = {{left, top}, {right, top}, {right, bottom}, {left, bottom}};
    fill(corners, color);
}

void HardwarePainter::fill(std::span<const Point> convex, Color c) {
    gather(nullptr, false);
    const auto dimmed = [&](int shade) { return uint8_t(shade * c.a / 255); };
    const int first = int(corners_.size());
    for (const Point p : convex)
        corners_.push_back({{p.x, p.y}, {dimmed(c.r), dimmed(c.g), dimmed(c.b), c.a}, {}});
    for (int i = 2; i < int(convex.size()); ++i)
        order_.insert(order_.end(), {first, first + i - 1, first + i});
}

void HardwarePainter::clip(const PixelBox& box) {
    if (box == clip_) return;
    flush();
    clip_ = box;
    const SDL_Rect rect{box.x, box.y, box.width, box.height};
    SDL_RenderSetClipRect(renderer_, &rect);
}

void HardwarePainter::flush() {
    if (order_.empty()) return;
    const SDL_BlendMode mode = additive_ ? add_ : over_;
    if (texture_) SDL_SetTextureBlendMode(texture_, mode);
    SDL_SetRenderDrawBlendMode(renderer_, mode);
    SDL_RenderGeometry(renderer_, texture_, corners_.data(), int(corners_.size()), order_.data(),
                       int(order_.size()));
    corners_.clear();
    order_.clear();
}

}
