#pragma once
#include <algorithm>
#include <cstdint>
#include <map>

namespace game {

// Asks for what should be ready by now: at once, and while it is not, again after pauses that grow.
template <class Key> class Patience {
public:
    bool isTimeToAsk(const Key& key, int64_t now) {
        Pause& pause = pauses_[key];
        if (now < pause.end) return false;
        pause.seconds = std::min(pause.seconds * 2, LONGEST);
        pause.end = now + pause.seconds;
        return true;
    }
    void isReady(const Key& key) { pauses_.erase(key); }

private:
    static constexpr int LONGEST = 300;
    struct Pause {
        int64_t end = 0;
        int seconds = 1;
    };
    std::map<Key, Pause> pauses_;
};

}
