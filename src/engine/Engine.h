#pragma once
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
    bool headless = false; // no window, no sound; the clock waits for nobody
    std::filesystem::path assets, home;
    std::optional<uint64_t> seed;
    std::string title = "Lanholm";
};

// There is nowhere to open a window.
struct NoDisplay : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The 2D engine: one window, one frame loop, and what all nodes share. There is one in a process, as there is
// one SDL, and nodes reach it through the functions below.
class Engine {
public:
    using ScheduleId = int;

    explicit Engine(const EngineOptions& options);
    ~Engine();
    static Engine& get();

    // --- Screen. The design area stands in the middle of the visible part; world coordinates are its points.
    static constexpr Size DESIGN{480, 320};
    Rect visible() const;         // fixed for the life of the program
    float pixelsPerPoint() const; // follows the window

    // --- What a frame is made of, in this order: touches and keys, results of workers, schedules, actions,
    // whoever animates by itself (`eachFrame`), drawing, and at its very end what `atFrameEnd` was given.
    static constexpr double FRAME = 1.0 / 60; // seconds, as long as the display keeps pace
    void run();                               // until the window is closed or `quit` is called
    void frame(double seconds);               // one frame that takes so long; headless runs and tests call it
    void quit(int status = 0);
    std::optional<int> quitStatus() const;
    double time() const; // seconds of frames since the start

    // The scene: everything that is drawn hangs under the root.
    Node& root();
    TouchDispatcher& touches();
    std::function<void(bool foreground)> onForeground;

    // Runs f on the frame loop's thread in a later frame. The only function here that other threads may call.
    void post(std::function<void()> f);
    // Work under way that a headless clock waits for, such as a request; ends with the returned token.
    std::shared_ptr<void> busy();

    // f(seconds since its last call), every `seconds`, 0 = every frame; at most once a frame.
    ScheduleId schedule(std::function<void(float)> f, float seconds);
    void stopSchedule(ScheduleId id);
    void atFrameEnd(std::function<void()> f);
    // f(seconds) in every frame between the actions and the drawing, for as long as the returned token lives.
    std::shared_ptr<void> eachFrame(std::function<void(float)> f);

    // Calls f; an exception ends f only, and goes to whoever listens here.
    void guarded(const std::function<void()>& f);
    std::function<void(const std::string& what)> onError;

    Pictures& pictures();
    Typeface& typeface();
    Audio& audio();
    Files& files();
    std::mt19937_64& random();

    // Draws the scene. Every frame does, but headless ones: there it happens for those who look.
    void draw();
    bool screenshot(const std::filesystem::path& png);

private:
    void handleEvents();
    void setHidden(bool hidden);

    struct Inside;
    std::unique_ptr<Inside> in_;
};

inline Pictures& pictures() { return Engine::get().pictures(); }

}
