#pragma once
#include "engine/DisplayList.h"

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
    // From window coordinates, as mouse events use them, and back.
    Point toPixels(Point inWindow) const;
    Point toWindow(Point inPixels) const;
    bool hidden() const;                               // minimised or hidden
    bool changed() const { return !changed_.empty(); } // by the last frame
    // Whether the last frame went to the GPU, where `show` blocks until the next refresh.
    bool waitedForVsync() const { return renderer_ && changed(); }
    void setIcon(std::string_view svg);

    // Records the frame that f draws, and repaints what differs from the frame before.
    void draw(const std::function<void(Painter&)>& f);
    void show();
    void invalidate() { commands_.invalidate(); } // the window has lost its contents
    bool save(const std::filesystem::path& png);  // a screenshot of the frame just drawn

private:
    void openWindow(int width, int height, const std::string& title, unsigned flags);
    void paintOnCard();
    void paintInMemory(const PixelBox& box);

    SDL_Window* window_ = nullptr;
    SDL_Renderer* renderer_ = nullptr;
    std::unique_ptr<HardwarePainter> card_;
    std::unique_ptr<Raster> memory_;
    DisplayList commands_;
    std::vector<PixelBox> changed_; // by the last frame
};

}
