#pragma once
#include <functional>
#include <memory>
#include <utility>

namespace common {

// An RAII handle: keeps something active while any copy lives, such as a piece of music or the busy
// indicator.
using Token = std::shared_ptr<void>;

// A token whose last copy calls `release` and then destroys it with all that it has captured, even if
// somebody still has a weak pointer to the token.
inline Token onRelease(std::function<void()> release) {
    static char held; // so that the token is non-null
    return {&held, [release = std::move(release)](void*) mutable { std::exchange(release, nullptr)(); }};
}

}
