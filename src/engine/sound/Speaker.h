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

// The sound device, and a worker beside it that renders each tune when it is first asked for. Finished sounds
// are kept for the next time, the most recent ones as far as memory is allowed.
class Speaker {
public:
    enum Kind { EFFECT, MUSIC };
    using Load = std::function<std::shared_ptr<const Tune>(const std::string& name)>; // runs on the worker

    // Nothing, and a line in the log, when this machine has no sound.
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
        int id = 0; // 0: only to have it ready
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
    std::map<int, Kind> waiting_;             // ids that were asked for and have not begun
    std::list<std::shared_ptr<Sound>> ready_; // the last used first
    std::vector<Channel> channels_;
    std::array<int, 2> volumes_; // by kind
    bool paused_ = false, ending_ = false;
    std::thread worker_;
};

}
