/*
 * Keeps handlers in a map whose key joins layout, state, component and kind, and calls those that
 * match an event. add stores one shared function under a key for each state; send looks up the
 * layout's current state.
 */
#include "game/ui/layout/UiEvents.h"

#include "game/ui/layout/Layout.h"

namespace game {

namespace {

std::string keyOf(std::string_view layout, std::string_view state, std::string_view component,
                  UiEventKind kind) {
    std::string key;
    // The 3 are two slashes and the letter for the kind, such as F for STATE_ENTER.
    key.reserve(layout.size() + state.size() + component.size() + 3);
    key.append(layout).append("/").append(state).append("/").append(component);
    return key += static_cast<char>('A' + static_cast<int>(kind));
}

}

void UiEvents::add(std::string_view layout, std::string_view states, std::string_view component,
                   UiEventKind kind, Function f) {
    const auto shared = std::make_shared<Function>(std::move(f));
    const size_t binding = bound_.empty() ? 0 : bound_.back().binding + 1;
    while (!states.empty()) {
        // Without a further blank, end is the whole length, and the clipped remove_prefix below
        // empties states and ends the loop.
        const size_t end = std::min(states.find(' '), states.size());
        const std::string_view state = states.substr(0, end);
        functions_[keyOf(layout, state, component, kind)].push_back(shared);
        bound_.push_back({std::string(layout), std::string(state), std::string(component), kind, binding});
        states.remove_prefix(std::min(end + 1, states.size()));
    }
}

void UiEvents::send(UiEventKind kind, const UiEvent& event) {
    const auto found =
        functions_.find(keyOf(event.layout.name(), event.layout.currentState(), event.componentId, kind));
    if (found == functions_.end()) return;
    const auto layout = event.layout.handle();
    // Looping over a copy keeps the iteration valid if a handler adds bindings.
    for (const auto& f : std::vector(found->second)) {
        if (!*layout) return; // an earlier handler has closed the window
        (*f)(event);
    }
}

}
