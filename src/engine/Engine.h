#pragma once
#include "common/Token.h"
#include "engine/Geometry.h"
#include "engine/Node.h"

#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <random>
#include <stdexcept>
#include <string>

namespace engine {

class Audio;
class Files;
class Pictures;
class TouchDispatcher;
class Typeface;

// The window of 960 x 640 pixels shows the design area of 480 x 320 points; wider ones show more to both
// sides.
struct EngineOptions {
    int width = 960, height = 640;
    bool headless = false; // no window, no sound; frames don't wait for real time
    std::filesystem::path assets, home;
    std::optional<uint64_t> seed;
    std::string title = "Lanholm";
};

// No display is available.
struct NoDisplay : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The 2D engine: one window, one frame loop, and the services that all nodes share. A singleton, like SDL
// itself; nodes reach it through the functions below.
class Engine {
public:
    using ScheduleId = int;

    explicit Engine(const EngineOptions& options);
    ~Engine();
    static Engine& get();

    // --- Screen. The design area stands in the middle of the visible part; world coordinates are its points.
    static constexpr Size DESIGN{480, 320};
    Rect visible() const; // the part of the world that shows, in the window's shape at the last `fitToWindow`
    // Takes on the window's present shape. True when that changes `visible`, by which screens are laid out:
    // those that stay must be laid out anew.
    bool fitToWindow();
    float pixelsPerPoint() const;      // follows the window
    Point toWindow(Point world) const; // in SDL's units, from the upper left corner

    // --- The frame loop. In order: touches and keys, worker results, schedules, actions, `eachFrame`
    // callbacks, drawing, and last the `atFrameEnd` callbacks.
    static constexpr double FRAME = 1.0 / 60; // seconds, at the full frame rate
    void run();                               // until the window is closed or `quit` is called
    void frame(double seconds);               // steps one frame; for headless runs and tests
    void quit(int status = 0);
    std::optional<int> quitStatus() const;
    double time() const; // the sum of all frame times; a stall, in which nobody sees anything, hardly counts

    // The root of the scene graph.
    Node& root();
    TouchDispatcher& touches();
    std::function<void(bool foreground)> onForeground;

    // Runs f on the main thread, with the next worker results. The only thread-safe function here.
    void post(std::function<void()> f);
    // Headless frames, and those of a script, wait while one of these tokens lives, so that their clock
    // stands still. `busy` is for an open request: frames still pass when something is posted for them.
    // `working` is for a job on another thread: no frame passes.
    common::Token busy();
    common::Token working();
    void waitForWorkers(); // as each headless frame does

    // f(seconds since its last call), every `seconds`, 0 = every frame; at most once a frame.
    ScheduleId schedule(std::function<void(float)> f, float seconds);
    void stopSchedule(ScheduleId id);
    void atFrameEnd(std::function<void()> f);
    // f(seconds) in every frame between the actions and the drawing, for as long as the returned token lives.
    common::Token eachFrame(std::function<void(float)> f);

    // Calls f; an exception aborts only f and goes to `onError`.
    void guarded(const std::function<void()>& f);
    std::function<void(const std::string& what)> onError;

    Pictures& pictures();
    Typeface& typeface();
    Audio& audio();
    Files& files();
    std::mt19937_64& random();

    // Draws the scene. Every frame does so, except headless ones, which draw on demand.
    void draw();
    bool screenshot(const std::filesystem::path& png);

private:
    void handleEvents();
    void setHidden(bool hidden);

    struct Impl;
    std::unique_ptr<Impl> impl_;
};

inline Pictures& pictures() { return Engine::get().pictures(); }

}
