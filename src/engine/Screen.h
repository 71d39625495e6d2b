#pragma once
#include "engine/Painter.h"

#include <filesystem>

struct SDL_Renderer;
struct SDL_Window;

namespace engine {

class HardwarePainter;

// What the player looks at: a window, drawn by the graphics card where there is one and by the processor
// where there is none; or, headless, a picture in memory.
class Screen {
public:
    Screen(int width, int height, const std::string& title, bool headless);
    ~Screen();

    PixelBox pixels() const; // all there are now
    // From the window's own units, in which the mouse counts.
    Point toPixels(Point inWindow) const;
    bool hidden() const;                                    // minimised or put away
    bool keepsPace() const { return renderer_ != nullptr; } // `show` waits for the display by itself

    void draw(const std::function<void(Painter&)>& f);
    void show();
    bool save(const std::filesystem::path& png); // what was drawn last

private:
    void openWindow(int width, int height, const std::string& title);

    SDL_Window* window_ = nullptr;
    SDL_Renderer* renderer_ = nullptr;
    std::unique_ptr<HardwarePainter> card_;
    std::unique_ptr<Raster> memory_;
};

}
