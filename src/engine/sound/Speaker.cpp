#include "engine/sound/Speaker.h"

#include "common/Log.h"
#include "engine/sound/Render.h"

#include <SDL_loadso.h>
#include <SDL_mixer.h>
#include <SDL_timer.h>

#include <cmath>

namespace engine {
namespace {

constexpr int CHANNELS = 32;
constexpr int MUSIC_CHANNELS = 2;           // the old music fades out on one while the new one begins
constexpr int FADE = 30, MUSIC_FADE = 600;  // milliseconds; a sound cut off at once would click
constexpr Uint32 APART = 60;                // milliseconds between two starts of the same effect
constexpr size_t MEMORY = size_t(40) << 20; // bytes of cached sounds: some minutes

void ignore(const char*, int, const char*, int, const char*, ...) {}

// Without a sound card ALSA would print ten lines of errors.
void silenceAlsaErrors() {
    void* alsa = SDL_LoadObject("libasound.so.2");
    if (!alsa) return;
    using SetHandler = int (*)(decltype(&ignore));
    if (const auto set = reinterpret_cast<SetHandler>(SDL_LoadFunction(alsa, "snd_lib_error_set_handler")))
        set(ignore);
}

}

struct Speaker::Sound {
    std::string name;
    std::vector<int16_t> samples;
    Mix_Chunk chunk{};
    Uint32 startedAt = 0;

    size_t bytes() const { return samples.size() * sizeof(int16_t); }
};

std::unique_ptr<Speaker> Speaker::open(Load load) {
    silenceAlsaErrors();
    if (Mix_OpenAudioDevice(SOUND_RATE, AUDIO_S16SYS, 2, 1024, nullptr, 0) != 0) {
        common::log(std::string("This machine has no sound: ") + Mix_GetError());
        return nullptr;
    }
    Mix_AllocateChannels(CHANNELS);
    Mix_ReserveChannels(MUSIC_CHANNELS);
    return std::unique_ptr<Speaker>(new Speaker(std::move(load)));
}

Speaker::Speaker(Load load)
    : load_(std::move(load))
    , channels_(CHANNELS)
    , volumes_{MIX_MAX_VOLUME, MIX_MAX_VOLUME}
    , worker_([this] { work(); }) {}

Speaker::~Speaker() {
    {
        std::lock_guard lock(mutex_);
        ending_ = true;
    }
    wake_.notify_one();
    worker_.join();
    Mix_HaltChannel(-1);
    Mix_CloseAudio();
}

void Speaker::play(int id, const std::string& name, bool loop, Kind kind) {
    std::lock_guard lock(mutex_);
    Order order{name, id, loop, kind};
    waiting_[id] = kind;
    if (auto sound = findReady(name)) return start(order, sound);
    orders_.push_front(std::move(order)); // ahead of preloads
    wake_.notify_one();
}

void Speaker::prepare(const std::string& name) {
    std::lock_guard lock(mutex_);
    orders_.push_back({name});
    wake_.notify_one();
}

void Speaker::work() {
    std::unique_lock lock(mutex_);
    while (true) {
        wake_.wait(lock, [this] { return ending_ || !orders_.empty(); });
        if (ending_) return;
        Order order = std::move(orders_.front());
        orders_.pop_front();
        auto sound = findReady(order.name);
        if (!sound && (order.id == 0 || waiting_.contains(order.id))) {
            lock.unlock();
            if (auto tune = load_(order.name)) {
                sound = std::make_shared<Sound>(Sound{order.name, render(*tune, SOUND_RATE)});
                sound->chunk = {0, reinterpret_cast<Uint8*>(sound->samples.data()), Uint32(sound->bytes()),
                                MIX_MAX_VOLUME};
            }
            lock.lock();
            if (sound) keep(sound);
        }
        start(order, sound);
    }
}

std::shared_ptr<Speaker::Sound> Speaker::findReady(const std::string& name) {
    auto found =
        std::ranges::find(ready_, name, [](const auto& sound) -> const std::string& { return sound->name; });
    if (found == ready_.end()) return nullptr;
    ready_.splice(ready_.begin(), ready_, found);
    return ready_.front();
}

void Speaker::keep(const std::shared_ptr<Sound>& sound) {
    ready_.push_front(sound);
    size_t bytes = 0;
    for (const auto& each : ready_) bytes += each->bytes();
    while (bytes > MEMORY && ready_.size() > 1) {
        bytes -= ready_.back()->bytes();
        ready_.pop_back(); // a channel that still plays it holds it too
    }
}

void Speaker::start(const Order& order, const std::shared_ptr<Sound>& sound) {
    if (waiting_.erase(order.id) == 0 || !sound) return;
    // A harvest sends dozens of the same sound within a second.
    int wanted = -1, alike = 0;
    if (order.kind == MUSIC) {
        wanted = Mix_Playing(0) ? 1 : 0;
    } else {
        for (int i = MUSIC_CHANNELS; i < CHANNELS; ++i)
            alike += channels_[i].sound == sound && Mix_Playing(i);
        const Uint32 now = SDL_GetTicks();
        if (alike > 0 && now - sound->startedAt < APART) return;
        sound->startedAt = now;
    }
    int channel = Mix_PlayChannel(wanted, &sound->chunk, order.loop ? -1 : 0);
    if (channel < 0) return; // all channels are busy: drop the sound
    channels_[channel] = {order.id, sound};
    // The last sound here may have ended half faded; of the same effects each is softer than the one before.
    Mix_Volume(channel, int(float(volumes_[order.kind]) * std::pow(0.7F, float(alike))));
    if (paused_) Mix_Pause(channel);
}

void Speaker::stop(int id) {
    std::lock_guard lock(mutex_);
    waiting_.erase(id);
    for (int i = 0; i < CHANNELS; ++i) {
        if (channels_[i].id != id) continue;
        channels_[i].id = 0;
        Mix_FadeOutChannel(i, i < MUSIC_CHANNELS ? MUSIC_FADE : FADE);
    }
}

void Speaker::stopEffects() {
    std::lock_guard lock(mutex_);
    std::erase_if(waiting_, [](const auto& waiting) { return waiting.second == EFFECT; });
    for (int i = MUSIC_CHANNELS; i < CHANNELS; ++i) Mix_FadeOutChannel(i, FADE);
}

bool Speaker::isPlaying(int id) {
    std::lock_guard lock(mutex_);
    if (waiting_.contains(id)) return true;
    for (int i = 0; i < CHANNELS; ++i)
        if (channels_[i].id == id) return Mix_Playing(i) != 0;
    return false;
}

void Speaker::setVolume(Kind kind, float volume) {
    std::lock_guard lock(mutex_);
    volumes_[kind] = int(volume * MIX_MAX_VOLUME);
    for (int i = 0; i < CHANNELS; ++i)
        if ((i < MUSIC_CHANNELS) == (kind == MUSIC)) Mix_Volume(i, volumes_[kind]);
}

void Speaker::pause(bool paused) {
    std::lock_guard lock(mutex_);
    paused_ = paused;
    if (paused)
        Mix_Pause(-1);
    else
        Mix_Resume(-1);
}

}
