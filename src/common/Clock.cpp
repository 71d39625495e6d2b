/*
 * Keeps two time lines: now() moves forward or back with advance(), while uptime() never goes
 * back; a frozen clock reads no system clock, so both move by advance() alone.
 */
#include "common/Clock.h"

#include <chrono>
#include <cmath>
#include <ctime>

namespace common {

double Clock::now() const {
    if (!follows_) return offset_;
    const std::chrono::duration<double> sinceEpoch = std::chrono::system_clock::now().time_since_epoch();
    return sinceEpoch.count() + offset_;
}

// Rounds down before 1970 too: -0.5 becomes -1.
std::int64_t Clock::seconds() const { return static_cast<std::int64_t>(std::floor(now())); }

double Clock::uptime() const {
    const std::chrono::duration<double> steady = std::chrono::steady_clock::now().time_since_epoch();
    return advanced_ + (follows_ ? steady.count() : 0);
}

void Clock::advance(double seconds) {
    // In this order, so that another thread that reads uptime() and then now() sees no step back.
    offset_ += seconds;
    // A step back moves now() but not uptime().
    if (seconds > 0) advanced_ += seconds;
}

std::string dateText(std::int64_t seconds) {
    const std::time_t time = seconds;
    std::tm parts{};
    localtime_r(&time, &parts);
    char text[32];
    return {text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &parts)};
}

}
