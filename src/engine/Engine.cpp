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
#include "engine/memory.h"

#include <SDL.h>

#include <chrono>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

namespace engine {

namespace {

constexpr double MAX_STEP = 0.1;        // caps the time step, so that nothing jumps after a stall
constexpr double RASTER_BUDGET = 0.004; // seconds per frame for rasters that aren't urgent
constexpr size_t CACHED_SCREENS = 8;    // the memory for rasters grows with the window: 20 MB at 960 x 640
constexpr float PINCH = 3;              // a pinch over a third of the window zooms 2.7 times
constexpr double IDLE_AFTER = 0.5;      // seconds without input in which no pixel has changed
constexpr int IDLE_WAIT = 66;           // milliseconds between idle frames, on top of the usual 17

Engine* theEngine = nullptr;

// 16:9 counts as 570 points, though it is a little less.
Rect visibleAt(int width, int height) {
    float shown = Engine::DESIGN.height * float(width) / float(height);
    if (shown > 568) shown = 570;
    shown = std::clamp(shown, Engine::DESIGN.width, 570.f);
    return {{(Engine::DESIGN.width - shown) / 2, 0}, {shown, Engine::DESIGN.height}};
}

// The queue of worker results for the frame loop, and the count of jobs that a headless clock waits for.
struct Mailbox {
    std::mutex mutex;
    std::condition_variable changed;
    std::deque<std::function<void()>> letters;
    int busy = 0, working = 0;

    void post(std::function<void()> f) {
        const std::lock_guard lock(mutex);
        letters.push_back(std::move(f));
        changed.notify_all();
    }
    void count(int& tokens, int change) {
        const std::lock_guard lock(mutex);
        tokens += change;
        changed.notify_all();
    }
    void waitForWorkers() {
        std::unique_lock lock(mutex);
        changed.wait(lock, [this] { return working == 0 && (busy == 0 || !letters.empty()); });
    }
    std::deque<std::function<void()>> take() {
        const std::lock_guard lock(mutex);
        return std::exchange(letters, {});
    }
};

}

struct Engine::Impl {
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
    bool hidden = false; // the window is hidden
    Scheduler schedules;
    std::vector<std::weak_ptr<std::function<void(float)>>> eachFrame;
    std::vector<std::function<void()>> atFrameEnd;

    explicit Impl(const EngineOptions& o)
        : options(o)
        , files(o.assets, o.home)
        , screen(o.width, o.height, o.title, o.headless)
        , visible(visibleAt(o.width, o.height))
        , pictures(files)
        , typeface(pictures.rasters())
        , random(o.seed ? *o.seed : std::random_device{}()) {}

    float pixelsPerPoint() const {
        const PixelBox all = screen.pixels();
        const float across = float(all.width) / visible.size.width;
        const float up = float(all.height) / visible.size.height;
        return up < across * 1.01f ? up : across; // 16:9 is filled: it loses half a point at either side
    }
    // From points to pixels. The rest of the window is the margin.
    Transform toPixels() const {
        const PixelBox all = screen.pixels();
        const float k = pixelsPerPoint();
        const float left = std::round((float(all.width) - visible.size.width * k) / 2);
        const float top = std::round((float(all.height) - visible.size.height * k) / 2);
        return {k, 0, 0, -k, left - visible.left() * k, top + visible.top() * k};
    }
    Point toWorld(float x, float y) const { return toPixels().inverse() * screen.toPixels({x, y}); }
    // The margin hides what goes on behind it. Rounding may put the window's outermost pixels up to a point
    // off.
    bool isOnStage(Point world) const {
        return Rect{visible.origin - Point{1, 1}, {visible.size.width + 2, visible.size.height + 2}}.contains(
            world);
    }
    // Gesture coordinates are fractions of the window.
    Point fingerToWorld(float x, float y) const {
        const PixelBox all = screen.pixels();
        return toPixels().inverse() * Point{x * float(all.width), y * float(all.height)};
    }

    // A window wider or higher than any phone shows the stage in its middle, and "art/margin.svg", tiled,
    // around it. Without that picture the margin is black.
    void drawMargin(Painter& painter, const Transform& place, const PixelBox& window) {
        const PicturePtr tile = pictures.exists("margin") ? pictures.get("margin") : nullptr;
        if (!tile || tile->size().empty()) return;
        PaintedCanvas painted(painter, place, window);
        Canvas& canvas = painted;
        const Rect all = canvas.visibleBox();
        // Tiles fill whole pixels, so that no dark lines show between them.
        const auto wholePixels = [k = place.a](float points) {
            return std::max(1.f, std::floor(points * k + 0.01f)) / k;
        };
        const float width = wholePixels(tile->size().width), height = wholePixels(tile->size().height);
        const float left = visible.left() - width * std::ceil((visible.left() - all.left()) / width);
        const float bottom =
            visible.bottom() - height * std::ceil((visible.bottom() - all.bottom()) / height);
        for (float x = left; x < all.right(); x += width) {
            for (float y = bottom; y < all.top(); y += height) {
                const bool covered = x >= visible.left() && x + width <= visible.right() &&
                                     y >= visible.bottom() && y + height <= visible.top();
                if (!covered) canvas.draw(*tile, {{}, tile->size()}, {{x, y}, {width, height}});
            }
        }
    }

    void draw() {
        const PixelBox all = screen.pixels();
        const size_t screenBytes = size_t(all.width) * size_t(all.height) * sizeof(uint32_t);
        pictures.rasters().beginFrame({
            .time = time,
            .usualScale = pixelsPerPoint(),
            .seconds = options.headless ? std::nullopt : std::optional(RASTER_BUDGET),
            .bytes = CACHED_SCREENS * screenBytes,
        });
        const Transform place = toPixels();
        const Rect shown = place.bounds(visible);
        const PixelBox area{int(std::lround(shown.left())), int(std::lround(shown.bottom())),
                            int(std::lround(shown.size.width)), int(std::lround(shown.size.height))};
        screen.draw([&](Painter& painter) {
            if (area.width + 2 < all.width || area.height + 2 < all.height) drawMargin(painter, place, all);
            PaintedCanvas canvas(painter, place, area.cut(all));
            root->visit(canvas);
        });
    }
};

Engine::Engine(const EngineOptions& options) {
    keepLargeBuffers();
    theEngine = this;
    impl_ = std::make_unique<Impl>(options);
    impl_->root->setOnStage(true);
    if (!options.headless) impl_->screen.setIcon(files().readShipped("art/icon.svg").value_or(""));
}

Engine::~Engine() {
    impl_->root->removeAllChildren();
    impl_.reset();
    theEngine = nullptr;
}

Engine& Engine::get() { return *theEngine; }

Rect Engine::visible() const { return impl_->visible; }
bool Engine::fitToWindow() {
    const PixelBox all = impl_->screen.pixels();
    const Rect now = all.empty() ? visible() : visibleAt(all.width, all.height);
    return std::exchange(impl_->visible, now) != now;
}
float Engine::pixelsPerPoint() const { return impl_->pixelsPerPoint(); }
Point Engine::toWindow(Point world) const { return impl_->screen.toWindow(impl_->toPixels() * world); }
std::optional<int> Engine::quitStatus() const { return impl_->quitStatus; }
void Engine::quit(int status) { impl_->quitStatus = status; }
double Engine::time() const { return impl_->time; }
Node& Engine::root() { return *impl_->root; }
TouchDispatcher& Engine::touches() { return impl_->touches; }
Pictures& Engine::pictures() { return impl_->pictures; }
Typeface& Engine::typeface() { return impl_->typeface; }
Audio& Engine::audio() { return impl_->audio; }
Files& Engine::files() { return impl_->files; }
std::mt19937_64& Engine::random() { return impl_->random; }

void Engine::run() {
    // A tap must be heard at once, not up to 17 ms later with the next frame.
    const auto handleEventsUntil = [this](double end) {
        bool hadInput = false;
        for (int left; (left = int(1000 * (end - monotonicSeconds()))) > 0;) { // milliseconds
            if (SDL_WaitEventTimeout(nullptr, left) == 0) continue;
            handleEvents();
            hadInput = true;
        }
        return hadInput;
    };
    double last = monotonicSeconds(), lastChange = last;
    while (!impl_->quitStatus) {
        if (impl_->options.headless) {
            frame(FRAME);
            continue;
        }
        if (impl_->hidden) { // the game pauses until the next window event
            SDL_WaitEvent(nullptr);
            handleEvents();
            last = monotonicSeconds();
            continue;
        }
        const double now = monotonicSeconds();
        frame(now - last);
        last = now;
        const double left = now + FRAME - monotonicSeconds();
        // A screen of up to 75 Hz sets the pace itself; a faster one would only cost power.
        const bool isEarly = left > (impl_->screen.waitedForVsync() ? FRAME / 4 : 0);
        const bool hadInput = isEarly && handleEventsUntil(now + FRAME);
        // A still screen is only checked for changes, which needs fewer frames. Input ends the wait at once.
        const bool isIdle = now - lastChange > IDLE_AFTER;
        if (hadInput || impl_->screen.changed() || (isIdle && SDL_WaitEventTimeout(nullptr, IDLE_WAIT)))
            lastChange = now;
    }
}

void Engine::waitForWorkers() { impl_->mail->waitForWorkers(); }

void Engine::frame(double seconds) {
    handleEvents();
    if (impl_->options.headless) waitForWorkers();
    for (const auto& letter : impl_->mail->take()) guarded(letter);
    const auto step = float(std::min(seconds, MAX_STEP));
    impl_->time += step;
    impl_->schedules.step(float(seconds));
    ActionRunner::stepAll(step);
    for (size_t i = 0; i < impl_->eachFrame.size(); ++i) { // callbacks added meanwhile run in this frame too
        if (const auto f = impl_->eachFrame[i].lock()) guarded([&] { (*f)(step); });
    }
    std::erase_if(impl_->eachFrame, [](const auto& entry) { return entry.expired(); });
    // Headless, the scene is drawn only on demand.
    if (!impl_->options.headless) {
        impl_->draw();
        impl_->screen.show();
    }
    for (const auto& f : std::exchange(impl_->atFrameEnd, {})) guarded(f);
}

void Engine::handleEvents() {
    for (SDL_Event event; SDL_PollEvent(&event);) {
        switch (event.type) {
        case SDL_QUIT: quit(); break;
        case SDL_MOUSEBUTTONDOWN: {
            const Point at = impl_->toWorld(float(event.button.x), float(event.button.y));
            if (event.button.button == SDL_BUTTON_LEFT && impl_->isOnStage(at)) touches().down(at);
            break;
        }
        case SDL_MOUSEMOTION:
            touches().move(impl_->toWorld(float(event.motion.x), float(event.motion.y)));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                touches().up(impl_->toWorld(float(event.button.x), float(event.button.y)));
            break;
        case SDL_MOUSEWHEEL: {
            const Point at = impl_->toWorld(float(event.wheel.mouseX), float(event.wheel.mouseY));
            if (impl_->isOnStage(at)) touches().wheel(at, {event.wheel.preciseX, event.wheel.preciseY});
            break;
        }
        case SDL_WINDOWEVENT:
            impl_->screen.invalidate();
            setHidden(impl_->screen.hidden());
            EditBox::handle(event);
            break;
        case SDL_MULTIGESTURE: {
            touches().cancel(); // the first finger was no tap and no drag
            const Point at = impl_->fingerToWorld(event.mgesture.x, event.mgesture.y);
            if (impl_->isOnStage(at)) touches().pinch(at, std::exp(PINCH * event.mgesture.dDist));
            break;
        }
        default: EditBox::handle(event);
        }
    }
}

void Engine::setHidden(bool hidden) {
    if (impl_->hidden == hidden) return;
    impl_->hidden = hidden;
    if (hidden)
        audio().pauseAll();
    else
        audio().resumeAll();
    if (onForeground) onForeground(!hidden);
}

void Engine::post(std::function<void()> f) { impl_->mail->post(std::move(f)); }

common::Token Engine::busy() {
    impl_->mail->count(impl_->mail->busy, 1);
    return common::onRelease([mail = impl_->mail] { mail->count(mail->busy, -1); });
}

common::Token Engine::working() {
    impl_->mail->count(impl_->mail->working, 1);
    return common::onRelease([mail = impl_->mail] { mail->count(mail->working, -1); });
}

Engine::ScheduleId Engine::schedule(std::function<void(float)> f, float seconds) {
    return impl_->schedules.add(std::move(f), seconds);
}

void Engine::stopSchedule(ScheduleId id) { impl_->schedules.stop(id); }

void Engine::atFrameEnd(std::function<void()> f) { impl_->atFrameEnd.push_back(std::move(f)); }

common::Token Engine::eachFrame(std::function<void(float)> f) {
    auto token = std::make_shared<std::function<void(float)>>(std::move(f));
    impl_->eachFrame.push_back(token);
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

void Engine::draw() { impl_->draw(); }

bool Engine::screenshot(const std::filesystem::path& png) {
    impl_->draw();
    return impl_->screen.save(png);
}

}
