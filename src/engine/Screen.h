#pragma once
#include "engine/Painter.h"

#include <filesystem>

struct SDL_Renderer;
struct SDL_Window;

namespace engine {

class HardwarePainter;

// The render target: a window, drawn by the GPU or else in software; or, headless, a bitmap in memory.
class Screen {
public:
    Screen(int width, int height, const std::string& title, bool headless);
    ~Screen();

    PixelBox pixels() const; // the current size
    // From window coordinates, as mouse events use them.
    Point toPixels(Point inWindow) const;
    bool hidden() const;                                   // minimised or hidden
    bool hasVsync() const { return renderer_ != nullptr; } // `show` blocks until the next refresh

    void draw(const std::function<void(Painter&)>& f);
    void show();
    bool save(const std::filesystem::path& png); // a screenshot of the last frame drawn

private:
    void openWindow(int width, int height, const std::string& title);

    SDL_Window* window_ = nullptr;
    SDL_Renderer* renderer_ = nullptr;
    std::unique_ptr<HardwarePainter> card_;
    std::unique_ptr<Raster> memory_;
};

}
