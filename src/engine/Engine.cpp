#include "engine/Engine.h"

#include "common/Log.h"
#include "engine/ActionRunner.h"
#include "engine/Audio.h"
#include "engine/EditBox.h"
#include "engine/Files.h"
#include "engine/PaintedCanvas.h"
#include "engine/PictureStore.h"
#include "engine/Scheduler.h"
#include "engine/Screen.h"
#include "engine/Touch.h"
#include "engine/Typeface.h"

#include <SDL.h>

#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace engine {

namespace {

constexpr double LONGEST_STEP = 0.1;       // for what moves: after a pause it goes on, it doesn't jump
constexpr double PICTURES_A_FRAME = 0.004; // seconds for pictures that could still wait
constexpr float WHEEL_STEP = 1.1f;
constexpr float PINCH = 3; // fingers that part by a third of the window make everything 2.7 times as large

Engine* theEngine = nullptr;

// 16:9 counts as 570 points, though it is a little less.
Rect visibleAt(int width, int height) {
    float shown = Engine::DESIGN.height * float(width) / float(height);
    if (shown > 568) shown = 570;
    shown = std::clamp(shown, Engine::DESIGN.width, 570.f);
    return {{(Engine::DESIGN.width - shown) / 2, 0}, {shown, Engine::DESIGN.height}};
}

// Results of workers on their way to the frame loop, and how many workers a headless clock waits for.
struct Mailbox {
    std::mutex mutex;
    std::condition_variable changed;
    std::deque<std::function<void()>> letters;
    int busy = 0;

    void post(std::function<void()> f) {
        const std::lock_guard lock(mutex);
        letters.push_back(std::move(f));
        changed.notify_all();
    }
    void count(int change) {
        const std::lock_guard lock(mutex);
        busy += change;
        changed.notify_all();
    }
    void waitForWorkers() {
        std::unique_lock lock(mutex);
        changed.wait(lock, [this] { return busy == 0 || !letters.empty(); });
    }
    std::deque<std::function<void()>> take() {
        const std::lock_guard lock(mutex);
        return std::exchange(letters, {});
    }
};

}

struct Engine::Inside {
    EngineOptions options;
    Files files;
    Screen screen;
    Rect visible;
    PictureStore pictures;
    Typeface typeface;
    std::mt19937_64 random;
    std::shared_ptr<Mailbox> mail = std::make_shared<Mailbox>(); // workers may outlive the engine
    NodePtr root = make<Layer>();
    TouchDispatcher touches{*root};

    double time = 0;
    Audio audio{options.headless, [this] { return time; },
                [this](std::string_view name) { return files.readShipped(name); }};
    std::optional<int> quitStatus;
    bool hidden = false; // the window is
    Scheduler schedules;
    std::vector<std::weak_ptr<std::function<void(float)>>> eachFrame;
    std::vector<std::function<void()>> atFrameEnd;

    explicit Inside(const EngineOptions& o)
        : options(o)
        , files(o.assets, o.home)
        , screen(o.width, o.height, o.title, o.headless)
        , visible(visibleAt(o.width, o.height))
        , pictures(files)
        , typeface(pictures.time())
        , random(o.seed ? *o.seed : std::random_device{}()) {}

    float pixelsPerPoint() const {
        const PixelBox all = screen.pixels();
        const float across = float(all.width) / visible.size.width;
        const float up = float(all.height) / visible.size.height;
        return up < across * 1.01f ? up : across; // 16:9 is filled: it loses half a point at either side
    }
    // From points to pixels; what the window has beyond the visible part stays black.
    Transform toPixels() const {
        const PixelBox all = screen.pixels();
        const float k = pixelsPerPoint();
        const float left = std::round((float(all.width) - visible.size.width * k) / 2);
        const float top = std::round((float(all.height) - visible.size.height * k) / 2);
        return {k, 0, 0, -k, left - visible.left() * k, top + visible.top() * k};
    }
    Point toWorld(float x, float y) const { return toPixels().inverse() * screen.toPixels({x, y}); }
    // Gestures count in parts of the window.
    Point fingerToWorld(float x, float y) const {
        const PixelBox all = screen.pixels();
        return toPixels().inverse() * Point{x * float(all.width), y * float(all.height)};
    }

    void draw() {
        RasterTime& ready = pictures.time();
        ++ready.frame;
        ready.usual = pixelsPerPoint();
        ready.until = timeOfDay() + PICTURES_A_FRAME;
        ready.patient = options.headless;
        const Transform place = toPixels();
        const Rect shown = place.bounds(visible);
        const PixelBox area{int(std::lround(shown.left())), int(std::lround(shown.bottom())),
                            int(std::lround(shown.size.width)), int(std::lround(shown.size.height))};
        screen.draw([&](Painter& painter) {
            PaintedCanvas canvas(painter, place, area.cut(screen.pixels()));
            root->visit(canvas);
        });
    }
};

Engine::Engine(const EngineOptions& options) {
    theEngine = this;
    in_ = std::make_unique<Inside>(options);
    in_->root->setOnStage(true);
}

Engine::~Engine() {
    in_->root->removeAllChildren();
    in_.reset();
    theEngine = nullptr;
}

Engine& Engine::get() { return *theEngine; }

Rect Engine::visible() const { return in_->visible; }
float Engine::pixelsPerPoint() const { return in_->pixelsPerPoint(); }
std::optional<int> Engine::quitStatus() const { return in_->quitStatus; }
void Engine::quit(int status) { in_->quitStatus = status; }
double Engine::time() const { return in_->time; }
Node& Engine::root() { return *in_->root; }
TouchDispatcher& Engine::touches() { return in_->touches; }
Pictures& Engine::pictures() { return in_->pictures; }
Typeface& Engine::typeface() { return in_->typeface; }
Audio& Engine::audio() { return in_->audio; }
Files& Engine::files() { return in_->files; }
std::mt19937_64& Engine::random() { return in_->random; }

void Engine::run() {
    double last = timeOfDay();
    while (!in_->quitStatus) {
        if (in_->options.headless) {
            frame(FRAME);
            continue;
        }
        if (in_->hidden) { // the game rests until something happens to its window
            SDL_WaitEvent(nullptr);
            handleEvents();
            last = timeOfDay();
            continue;
        }
        const double now = timeOfDay();
        frame(now - last);
        last = now;
        const double left = now + FRAME - timeOfDay();
        if (!in_->screen.keepsPace() && left > 0)
            std::this_thread::sleep_for(std::chrono::duration<double>(left));
    }
}

void Engine::frame(double seconds) {
    handleEvents();
    if (in_->options.headless) in_->mail->waitForWorkers();
    for (const auto& letter : in_->mail->take()) guarded(letter);
    in_->time += seconds;
    in_->schedules.step(float(seconds));
    const auto step = float(std::min(seconds, LONGEST_STEP));
    ActionRunner::stepAll(step);
    for (size_t i = 0; i < in_->eachFrame.size(); ++i) { // some join meanwhile, and are drawn in this frame
        if (const auto f = in_->eachFrame[i].lock()) guarded([&] { (*f)(step); });
    }
    std::erase_if(in_->eachFrame, [](const auto& entry) { return entry.expired(); });
    // Nobody looks at a headless screen but the one who asks for a picture of it.
    if (!in_->options.headless) {
        in_->draw();
        in_->screen.show();
    }
    for (const auto& f : std::exchange(in_->atFrameEnd, {})) guarded(f);
}

void Engine::handleEvents() {
    for (SDL_Event event; SDL_PollEvent(&event);) {
        switch (event.type) {
        case SDL_QUIT: quit(); break;
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT)
                touches().down(in_->toWorld(float(event.button.x), float(event.button.y)), time());
            break;
        case SDL_MOUSEMOTION:
            touches().move(in_->toWorld(float(event.motion.x), float(event.motion.y)));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                touches().up(in_->toWorld(float(event.button.x), float(event.button.y)));
            break;
        case SDL_MOUSEWHEEL:
            touches().pinch(in_->toWorld(float(event.wheel.mouseX), float(event.wheel.mouseY)),
                            std::pow(WHEEL_STEP, event.wheel.preciseY));
            break;
        case SDL_WINDOWEVENT: setHidden(in_->screen.hidden()); break;
        case SDL_MULTIGESTURE:
            touches().cancel(); // the first finger was no tap and no drag
            touches().pinch(in_->fingerToWorld(event.mgesture.x, event.mgesture.y),
                            std::exp(PINCH * event.mgesture.dDist));
            break;
        default: EditBox::handle(event);
        }
    }
}

void Engine::setHidden(bool hidden) {
    if (in_->hidden == hidden) return;
    in_->hidden = hidden;
    if (hidden)
        audio().pauseAll();
    else
        audio().resumeAll();
    if (onForeground) onForeground(!hidden);
}

void Engine::post(std::function<void()> f) { in_->mail->post(std::move(f)); }

std::shared_ptr<void> Engine::busy() {
    in_->mail->count(1);
    return {in_.get(), [mail = in_->mail](void*) { mail->count(-1); }};
}

Engine::ScheduleId Engine::schedule(std::function<void(float)> f, float seconds) {
    return in_->schedules.add(std::move(f), seconds);
}

void Engine::stopSchedule(ScheduleId id) { in_->schedules.stop(id); }

void Engine::atFrameEnd(std::function<void()> f) { in_->atFrameEnd.push_back(std::move(f)); }

std::shared_ptr<void> Engine::eachFrame(std::function<void(float)> f) {
    auto token = std::make_shared<std::function<void(float)>>(std::move(f));
    in_->eachFrame.push_back(token);
    return token;
}

void Engine::guarded(const std::function<void()>& f) {
    try {
        f();
    } catch (const std::exception& e) {
        if (onError) return onError(e.what());
        common::log(std::string("error: ") + e.what());
    }
}

void Engine::draw() { in_->draw(); }

bool Engine::screenshot(const std::filesystem::path& png) {
    in_->draw();
    return in_->screen.save(png);
}

}
