#pragma once
#include "common/Token.h"

#include <functional>

namespace engine {

// Calls f whenever the window gets the focus back after so many seconds, for as long as the token lives. A
// window that was hidden meanwhile comes back by `Engine::onForeground` instead.
common::Token whenBackInFocus(double seconds, std::function<void()> f);

}
