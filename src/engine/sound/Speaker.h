#pragma once
#include "engine/sound/Limiter.h"
#include "engine/sound/Tune.h"

#include <array>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <functional>
#include <list>
#include <map>
#include <memory>
#include <mutex>
#include <thread>

namespace engine {

// The audio device. Each sound is rendered on first use, by a worker thread for effects and one for music, so
// that a click doesn't wait for a song. Rendered sounds are kept in an LRU cache.
class Speaker {
public:
    enum Kind { EFFECT, MUSIC };
    using Load = std::function<std::shared_ptr<const Tune>(const std::string& name)>; // runs on the workers

    // Null, and logged, when there is no audio device.
    static std::unique_ptr<Speaker> open(Load load);
    ~Speaker();

    void play(int id, const std::string& name, bool loop, Kind kind);
    void prepare(const std::string& name, Kind kind); // as long as there is room in the cache
    void stop(int id);
    void stopEffects();
    bool isPlaying(int id); // or about to
    void setMusicVolume(float volume) { wantedVolume_ = volume; }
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
    struct Shelf {
        std::deque<Order> orders;
        std::list<std::shared_ptr<Sound>> ready; // most recently used first
        size_t bytes = 0;                        // of the ready sounds
        std::thread worker;
    };

    explicit Speaker(Load load);
    bool openDevice();
    void closeDevice();
    void enlargeBufferIfLate();
    void work(Kind kind);
    std::shared_ptr<Sound> make(const Order& order) const;
    std::shared_ptr<Sound> findReady(const Order& order);
    void keep(const std::shared_ptr<Sound>& sound, Kind kind);
    void start(const Order& order, const std::shared_ptr<Sound>& sound);
    void end(int channel);
    void applyMusicVolume();
    void finish(std::span<int16_t> samples);

    Load load_;
    std::mutex mutex_; // guards all up to `ending_`
    std::condition_variable wake_;
    std::array<Shelf, 2> shelves_; // by kind
    std::map<int, Kind> waiting_;  // ids requested but not started yet
    std::vector<Channel> channels_;
    int buffer_; // its length, in audio frames
    bool paused_ = false, ending_ = false;

    // Read by the audio thread, which must not wait for the mutex.
    std::atomic<float> wantedVolume_ = 1; // of the music
    std::atomic<uint32_t> jingleEnd_ = 0; // SDL's ticks
    std::atomic<int> late_ = 0;           // buffers that came too late for the device
    uint32_t finishedAt_ = 0;             // when the last buffer was mixed, in SDL's ticks
    float musicVolume_ = 1;               // the music's volume at present, as it changes gradually
    Limiter limiter_;
};

}
