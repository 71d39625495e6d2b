#pragma once
#include <functional>
#include <memory>

namespace common {

// Keeps something going for as long as a copy of it lives: a piece of music, the busy indicator.
using Token = std::shared_ptr<void>;

// A token whose last copy calls `release`.
inline Token onRelease(std::function<void()> release) {
    static char held; // a token that holds something is not null
    return {&held, [release = std::move(release)](void*) { release(); }};
}

}
