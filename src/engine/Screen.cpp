#include "engine/Screen.h"

#include "common/Log.h"
#include "engine/Engine.h"
#include "engine/HardwarePainter.h"
#include "engine/SoftwarePainter.h"

#include <SDL_image.h>

namespace engine {

namespace {

constexpr int ICON_SIZE = 128;

// Whoever names a driver, as ./check does, gets it without a GPU too, emulated in software.
bool isDriverNamed() {
    const char* name = SDL_GetHint(SDL_HINT_RENDER_DRIVER);
    return name && std::string_view(name) != "software";
}

// Without a GPU device, asking for a renderer only loads 70 MB of software emulation.
bool hasGpuDevice() {
    return std::ranges::any_of(std::array{"/dev/dri", "/dev/nvidiactl", "/dev/dxg"}, [](const char* device) {
        std::error_code unreadable;
        return std::filesystem::exists(device, unreadable);
    });
}

// A GPU renderer; null for software emulation, which is slower than our own painter.
SDL_Renderer* createGpuRenderer(SDL_Window* window) {
    SDL_Renderer* renderer =
        SDL_CreateRenderer(window, -1, SDL_RENDERER_ACCELERATED | SDL_RENDERER_PRESENTVSYNC);
    if (!renderer) return nullptr;
    using GetString = const char* (*)(unsigned);
    constexpr unsigned GL_RENDERER = 0x1F01;
    const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
    const char* name = getString ? getString(GL_RENDERER) : nullptr;
    if (name && isDriverNamed()) return renderer;
    const std::string_view card = name ? name : "Software Rasterizer"; // no GL: SDL's software renderer
    for (const char* pretender : {"llvmpipe", "softpipe", "Software Rasterizer", "SwiftShader"}) {
        if (card.find(pretender) == card.npos) continue;
        SDL_DestroyRenderer(renderer);
        return nullptr;
    }
    return renderer;
}

// A surface on the raster's own pixels that ignores their alpha, as a window has none.
std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> opaqueSurfaceOf(Raster& raster) {
    return {SDL_CreateRGBSurfaceWithFormatFrom(raster.row(0), raster.width(), raster.height(), 32,
                                               raster.width() * 4, SDL_PIXELFORMAT_RGB888),
            SDL_FreeSurface};
}

// SDL falls back to these drivers when there is no display.
bool isDummyDriver(std::string_view driver) { return driver == "offscreen" || driver == "dummy"; }

}

Screen::Screen(int width, int height, const std::string& title, bool headless) {
    if (headless)
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
    else if (!std::getenv("XDG_RUNTIME_DIR"))
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "x11"); // the other drivers would only log errors
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");       // the IME candidate list
    // Without this hint, an input method's long text comes in pieces that replace each other.
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");
    // The click that brings the window to the front counts.
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw NoDisplay(SDL_GetError());
    if (headless) {
        memory_ = std::make_unique<Raster>(width, height);
        return;
    }
    if (isDummyDriver(SDL_GetCurrentVideoDriver())) {
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        throw NoDisplay("neither X11 nor Wayland answers");
    }
    if (hasGpuDevice() || isDriverNamed()) {
        openWindow(width, height, title, SDL_WINDOW_ALLOW_HIGHDPI);
        renderer_ = createGpuRenderer(window_);
        if (renderer_) {
            card_ = std::make_unique<HardwarePainter>(renderer_);
            return;
        }
        if (isDriverNamed()) common::log("SDL_RENDER_DRIVER names no driver that works here");
        SDL_DestroyWindow(window_); // a window created for the GPU stays bound to it
    }
    // X11 takes pixels as they are; Wayland has only textures, and they come without high resolution.
    if (std::string_view(SDL_GetCurrentVideoDriver()) == "x11")
        SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    openWindow(width, height, title, 0);
}

Screen::~Screen() {
    card_.reset();
    if (renderer_) SDL_DestroyRenderer(renderer_);
    if (window_) SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Screen::openWindow(int width, int height, const std::string& title, unsigned flags) {
    window_ = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
                               SDL_WINDOW_RESIZABLE | flags);
    if (!window_) throw NoDisplay(SDL_GetError());
}

PixelBox Screen::pixels() const {
    if (!window_) return {0, 0, memory_->width(), memory_->height()};
    PixelBox box;
    SDL_GetWindowSizeInPixels(window_, &box.width, &box.height);
    return box;
}

Point Screen::toPixels(Point inWindow) const {
    if (!window_) return inWindow;
    int width = 1, height = 1;
    SDL_GetWindowSize(window_, &width, &height);
    const PixelBox box = pixels();
    return {inWindow.x * box.width / width, inWindow.y * box.height / height};
}

Point Screen::toWindow(Point inPixels) const {
    const Point unit = toPixels({1, 1});
    return {inPixels.x / unit.x, inPixels.y / unit.y};
}

bool Screen::hidden() const {
    return window_ && (SDL_GetWindowFlags(window_) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) != 0;
}

void Screen::setIcon(std::string_view svg) {
    if (!window_) return;
    SDL_RWops* source = SDL_RWFromConstMem(svg.data(), int(svg.size()));
    if (!source) return;
    SDL_Surface* icon = IMG_LoadSizedSVG_RW(source, ICON_SIZE, ICON_SIZE);
    if (icon) SDL_SetWindowIcon(window_, icon);
    SDL_FreeSurface(icon);
    SDL_RWclose(source);
}

void Screen::draw(const std::function<void(Painter&)>& f) {
    const PixelBox box = pixels();
    commands_.begin(box.width, box.height);
    f(commands_);
    changed_ = commands_.finish();
    if (changed_.empty()) return;
    if (card_)
        paintOnCard();
    else
        paintInMemory(box);
}

// A back buffer doesn't keep its contents, so the GPU draws all or nothing.
void Screen::paintOnCard() {
    commands_.replay(*card_);
    const PixelBox box = pixels();
    card_->endFrame(size_t(box.width) * size_t(box.height));
}

void Screen::paintInMemory(const PixelBox& box) {
    if (!memory_ || memory_->width() != box.width || memory_->height() != box.height)
        memory_ = std::make_unique<Raster>(box.width, box.height);
    SoftwarePainter painter(*memory_);
    for (const PixelBox& strip : changed_) commands_.replay(painter, strip);
}

void Screen::show() {
    if (!window_ || changed_.empty()) return;
    if (renderer_) return SDL_RenderPresent(renderer_);
    SDL_Surface* surface = SDL_GetWindowSurface(window_);
    if (!surface || surface->w != memory_->width() || surface->h != memory_->height()) return invalidate();
    const auto painted = opaqueSurfaceOf(*memory_);
    std::vector<SDL_Rect> rects;
    for (const PixelBox& strip : changed_) {
        SDL_Rect rect{strip.x, strip.y, strip.width, strip.height};
        SDL_BlitSurface(painted.get(), &rect, surface, &rect);
        rects.push_back(rect);
    }
    SDL_UpdateWindowSurfaceRects(window_, rects.data(), int(rects.size()));
}

bool Screen::save(const std::filesystem::path& png) {
    invalidate(); // the window hasn't shown this frame
    const PixelBox box = pixels();
    if (card_) {
        paintOnCard();
        memory_ = std::make_unique<Raster>(box.width, box.height);
        SDL_RenderReadPixels(renderer_, nullptr, SDL_PIXELFORMAT_ARGB8888, memory_->row(0), box.width * 4);
    }
    const auto surface = opaqueSurfaceOf(*memory_);
    const bool saved = surface && IMG_SavePNG(surface.get(), png.c_str()) == 0;
    if (!saved) common::log("can't write the picture " + png.string() + ": " + SDL_GetError());
    return saved;
}

}
