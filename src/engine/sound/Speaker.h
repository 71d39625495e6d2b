#pragma once
#include "engine/sound/Tune.h"

#include <array>
#include <condition_variable>
#include <deque>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

namespace engine {

// The audio device, and a worker thread that renders each tune on first use. Rendered sounds are kept in an
// LRU cache.
class Speaker {
public:
    enum Kind { EFFECT, MUSIC };
    using Load = std::function<std::shared_ptr<const Tune>(const std::string& name)>; // runs on the worker

    // Null, and logged, when there is no audio device.
    static std::unique_ptr<Speaker> open(Load load);
    ~Speaker();

    void play(int id, const std::string& name, bool loop, Kind kind);
    void prepare(const std::string& name);
    void stop(int id);
    void stopEffects();
    bool isPlaying(int id); // or about to
    void setVolume(Kind kind, float volume);
    void pause(bool paused);

private:
    struct Sound;
    struct Order {
        std::string name;
        int id = 0; // 0: preload only
        bool loop = false;
        Kind kind = EFFECT;
    };
    struct Channel {
        int id = 0;
        std::shared_ptr<Sound> sound;
    };

    explicit Speaker(Load load);
    void work();
    std::shared_ptr<Sound> findReady(const std::string& name);
    void keep(const std::shared_ptr<Sound>& sound);
    void start(const Order& order, const std::shared_ptr<Sound>& sound);

    Load load_;
    std::mutex mutex_; // guards all below
    std::condition_variable wake_;
    std::deque<Order> orders_;
    std::map<int, Kind> waiting_;             // ids requested but not started yet
    std::list<std::shared_ptr<Sound>> ready_; // most recently used first
    std::vector<Channel> channels_;
    std::array<int, 2> volumes_; // by kind
    bool paused_ = false, ending_ = false;
    std::thread worker_;
};

}
