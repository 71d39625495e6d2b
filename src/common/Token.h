#pragma once
#include <functional>
#include <memory>

namespace common {

// An RAII handle: keeps something active while any copy lives, such as a piece of music or the busy
// indicator.
using Token = std::shared_ptr<void>;

// A token whose last copy calls `release`.
inline Token onRelease(std::function<void()> release) {
    static char held; // so that the token is non-null
    return {&held, [release = std::move(release)](void*) { release(); }};
}

}
