/*
 * Turns a one-second schedule into notices that carry the whole seconds since the last tick. A
 * tick that is held back leaves lastTick_ alone, so the next one that gets through covers the gap.
 */
#include "game/lib/GameTimer.h"

#include "common/Clock.h"
#include "game/lib/CommandLauncher.h"
#include "lanholm/App.h"

namespace game {

int64_t GameTimer::now() const { return game().app().clock().seconds(); }

void GameTimer::begin() {
    // 0 means not begun yet. A later call only moves lastTick_, as a second schedule would tick
    // twice.
    if (std::exchange(lastTick_, now()) == 0) game().schedule([this](float) { tick(); }, 1);
}

Token GameTimer::hold() {
    // Holders share one token, so the pause ends when the last of them lets go.
    auto token = held_.lock();
    if (!token) held_ = token = std::make_shared<char>();
    return token;
}

void GameTimer::tick() {
    if (!held_.expired() || use<CommandLauncher>().workingCount() > 0) return;
    const int64_t time = now();
    // A clock that was set back takes no growth away: the server's has gone on.
    const int64_t last = std::exchange(lastTick_, time);
    const int passed = std::max(0, static_cast<int>(time - last));
    send(PROXY_TIMER, passed);
    send(GLOBAL_TIMER, passed);
    const auto dayOf = [](int64_t seconds) { return common::dateText(seconds).substr(0, 10); };
    if (dayOf(time) > dayOf(last)) send(NEW_DAY);
}

}
