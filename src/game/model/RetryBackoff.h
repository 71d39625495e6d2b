#pragma once
#include <algorithm>
#include <cstdint>
#include <map>

namespace game {

// Exponential backoff per key, for polling the server: the first try is immediate, later ones wait longer and
// longer.
template <class Key> class RetryBackoff {
public:
    bool shouldTry(const Key& key, int64_t now) {
        Delay& delay = delays_[key];
        const bool clockWentBack = now < delay.end - delay.seconds;
        if (now < delay.end && !clockWentBack) return false;
        delay.seconds = std::min(delay.seconds * 2, MAX_DELAY);
        delay.end = now + delay.seconds;
        return true;
    }
    void reset(const Key& key) { delays_.erase(key); }

private:
    static constexpr int MAX_DELAY = 300;
    struct Delay {
        int64_t end = 0;
        int seconds = 1;
    };
    std::map<Key, Delay> delays_;
};

}
