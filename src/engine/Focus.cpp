/*
 * Measures how long the window was without focus through an SDL event watch, and posts the
 * callback to the engine when that took at least `seconds`.
 */
#include "engine/Focus.h"

#include "engine/Engine.h"

#include <SDL.h>

#include <optional>

namespace engine {

namespace {

struct FocusWatch {
    double seconds;
    std::function<void()> f;
    std::optional<double> lostAt = {};

    void handle(Uint8 event) {
        const double now = Engine::get().time();
        if (event == SDL_WINDOWEVENT_FOCUS_LOST) lostAt = now;
        if (event == SDL_WINDOWEVENT_HIDDEN || event == SDL_WINDOWEVENT_MINIMIZED) lostAt.reset();
        if (event != SDL_WINDOWEVENT_FOCUS_GAINED) return;
        // Clears the mark, so one loss counts for one gain at most.
        const auto lost = std::exchange(lostAt, std::nullopt);
        if (lost && now - *lost >= seconds) Engine::get().post(f);
    }
};

int onEvent(void* watch, SDL_Event* event) {
    if (event->type == SDL_WINDOWEVENT) static_cast<FocusWatch*>(watch)->handle(event->window.event);
    return 0;
}

}

common::Token whenBackInFocus(double seconds, std::function<void()> f) {
    const auto watch = std::make_shared<FocusWatch>(FocusWatch{seconds, std::move(f)});
    SDL_AddEventWatch(onEvent, watch.get());
    // SDL holds a bare pointer, so the token's closure owns the watch until it is unregistered.
    return common::onRelease([watch] { SDL_DelEventWatch(onEvent, watch.get()); });
}

}
