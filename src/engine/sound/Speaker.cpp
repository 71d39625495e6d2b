#include "engine/sound/Speaker.h"

#include "common/Log.h"
#include "engine/memory.h"
#include "engine/sound/Render.h"

#include <SDL_loadso.h>
#include <SDL_mixer.h>
#include <SDL_timer.h>

#include <cmath>

namespace engine {
namespace {

constexpr int CHANNELS = 32;
constexpr int MUSIC_CHANNELS = 4; // the old music fades out on one while the new one begins
// Milliseconds. The mixer fades in steps, one a buffer: a sound cut off in a few of them would click.
constexpr int FADE = 200, MUSIC_FADE = 600;
constexpr int FULL_VOLUME = MIX_MAX_VOLUME / Limiter::HEADROOM;
constexpr std::array<size_t, 2> MEMORY{16U << 20, 20U << 20}; // bytes of cached effects, and of a long song

// A tap waits until the next buffer is filled, for 8 ms at most. A machine that is too busy to fill such
// small ones in time would crackle, and gets larger ones.
constexpr int SMALLEST_BUFFER = 256, LARGEST_BUFFER = 1024; // audio frames
constexpr int TOO_OFTEN_LATE = 10;

// A harvest sends dozens of the same effect within a second.
constexpr Uint32 APART = 60;    // milliseconds between two starts
constexpr Uint32 SERIES = 4000; // milliseconds; after a longer pause the takes begin anew
constexpr int MOST_ALIKE = 8;   // at the same time
constexpr float SOFTER = 0.85F; // volume factor for each one that plays already

constexpr float MUSIC_BEHIND_JINGLE = 0.35F;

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
    struct Take {
        std::vector<int16_t> samples;
        Mix_Chunk chunk{};
    };

    explicit Sound(std::string n)
        : name(std::move(n)) {}

    void add(std::vector<int16_t> samples) {
        Take& take = takes.emplace_back(std::move(samples));
        const Uint32 size = Uint32(take.samples.size() * sizeof(int16_t));
        take.chunk = {0, reinterpret_cast<Uint8*>(take.samples.data()), size, MIX_MAX_VOLUME};
        bytes += size;
    }

    // Goes through the takes, up and down again.
    Take& next(Uint32 now) {
        turn = now - startedAt < SERIES ? turn + 1 : 0;
        startedAt = now;
        const size_t last = takes.size() - 1, place = last == 0 ? 0 : turn % (2 * last);
        return takes[place <= last ? place : 2 * last - place];
    }

    std::string name;
    std::deque<Take> takes; // the same sound at other pitches
    size_t bytes = 0;
    bool jingle = false;
    size_t turn = 0;
    Uint32 startedAt = 0;
};

std::unique_ptr<Speaker> Speaker::open(Load load) {
    silenceAlsaErrors();
    std::unique_ptr<Speaker> speaker(new Speaker(std::move(load)));
    return speaker->openDevice() ? std::move(speaker) : nullptr;
}

Speaker::Speaker(Load load)
    : load_(std::move(load))
    , channels_(CHANNELS)
    , buffer_(SMALLEST_BUFFER) {
    for (Kind kind : {EFFECT, MUSIC}) shelves_[kind].worker = std::thread([this, kind] { work(kind); });
}

Speaker::~Speaker() {
    {
        std::lock_guard lock(mutex_);
        ending_ = true;
    }
    wake_.notify_all();
    for (Shelf& shelf : shelves_) shelf.worker.join();
    closeDevice();
}

bool Speaker::openDevice() {
    if (Mix_OpenAudioDevice(SOUND_RATE, AUDIO_S16SYS, 2, buffer_, nullptr, 0) != 0) {
        common::log(std::string("This machine has no sound: ") + Mix_GetError());
        return false;
    }
    Mix_AllocateChannels(CHANNELS);
    Mix_GroupChannels(0, MUSIC_CHANNELS - 1, MUSIC);
    Mix_GroupChannels(MUSIC_CHANNELS, CHANNELS - 1, EFFECT);
    musicVolume_ = wantedVolume_;
    applyMusicVolume(); // a piece may begin in the very first buffer
    const auto callback = [](void* speaker, Uint8* samples, int bytes) {
        static_cast<Speaker*>(speaker)->finish(
            {reinterpret_cast<int16_t*>(samples), size_t(bytes) / sizeof(int16_t)});
    };
    Mix_SetPostMix(callback, this);
    return true;
}

void Speaker::closeDevice() {
    Mix_SetPostMix(nullptr, nullptr); // the mixer would keep the callback for the next device
    Mix_CloseAudio();
}

// Before a piece of music, and only in silence, as all sounds would end with the old device.
void Speaker::enlargeBufferIfLate() {
    if (late_ < TOO_OFTEN_LATE) late_ = 0;
    if (late_ == 0 || buffer_ == LARGEST_BUFFER || Mix_Playing(-1) != 0) return;
    closeDevice();
    buffer_ *= 2;
    late_ = 0;
    openDevice();
}

void Speaker::play(int id, const std::string& name, bool loop, Kind kind) {
    std::lock_guard lock(mutex_);
    Order order{name, id, loop, kind};
    waiting_[id] = kind;
    if (auto sound = findReady(order)) return start(order, sound);
    shelves_[kind].orders.push_front(std::move(order)); // ahead of preloads
    wake_.notify_all();
}

void Speaker::prepare(const std::string& name, Kind kind) {
    std::lock_guard lock(mutex_);
    shelves_[kind].orders.push_back({.name = name, .kind = kind});
    wake_.notify_all();
}

void Speaker::work(Kind kind) {
    std::unique_lock lock(mutex_);
    auto& orders = shelves_[kind].orders;
    while (true) {
        wake_.wait(lock, [&] { return ending_ || !orders.empty(); });
        if (ending_) return;
        const Order order = std::move(orders.front());
        orders.pop_front();
        auto sound = findReady(order);
        if (!sound && (order.id == 0 || waiting_.contains(order.id))) {
            lock.unlock();
            sound = make(order);
            lock.lock();
            if (sound) keep(sound, kind);
        }
        start(order, sound);
        if (kind == EFFECT) continue;
        lock.unlock();
        returnMemoryToSystem();
        lock.lock();
    }
}

std::shared_ptr<Speaker::Sound> Speaker::make(const Order& order) const {
    const auto tune = load_(order.name);
    if (!tune) return nullptr;
    const size_t bytes = size_t(soundingSeconds(*tune) * SOUND_RATE) * 4 * (1 + tune->again.size());
    if (order.id == 0 && shelves_[order.kind].bytes + bytes > MEMORY[order.kind]) return nullptr;
    auto sound = std::make_shared<Sound>(order.name);
    sound->jingle = tune->jingle;
    sound->add(render(*tune, SOUND_RATE));
    for (float semitones : tune->again) sound->add(render(transpose(*tune, semitones), SOUND_RATE));
    return sound;
}

std::shared_ptr<Speaker::Sound> Speaker::findReady(const Order& order) {
    auto& ready = shelves_[order.kind].ready;
    auto found = std::ranges::find(ready, order.name,
                                   [](const auto& sound) -> const std::string& { return sound->name; });
    if (found == ready.end()) return nullptr;
    ready.splice(ready.begin(), ready, found);
    return ready.front();
}

void Speaker::keep(const std::shared_ptr<Sound>& sound, Kind kind) {
    Shelf& shelf = shelves_[kind];
    shelf.ready.push_front(sound);
    shelf.bytes += sound->bytes;
    while (shelf.bytes > MEMORY[kind] && shelf.ready.size() > 1) {
        shelf.bytes -= shelf.ready.back()->bytes;
        shelf.ready.pop_back(); // a channel that still plays it holds it too
    }
}

void Speaker::start(const Order& order, const std::shared_ptr<Sound>& sound) {
    if (waiting_.erase(order.id) == 0 || !sound) return;
    if (order.kind == MUSIC) enlargeBufferIfLate();
    for (int i = 0; i < CHANNELS; ++i)
        if (!Mix_Playing(i)) channels_[i] = {}; // frees a song that has ended: 16 MB
    const Uint32 now = SDL_GetTicks();
    float gain = 1;
    if (order.kind == EFFECT && !order.loop) {
        int alike = 0;
        for (int i = MUSIC_CHANNELS; i < CHANNELS; ++i) alike += channels_[i].sound == sound;
        if (alike >= MOST_ALIKE || (alike > 0 && now - sound->startedAt < APART)) return;
        gain = std::pow(SOFTER, float(alike));
    }
    int channel = Mix_GroupAvailable(order.kind);
    if (channel < 0) channel = Mix_GroupOldest(order.kind);
    Sound::Take& take = sound->next(now);
    if (Mix_PlayChannel(channel, &take.chunk, order.loop ? -1 : 0) < 0) return;
    channels_[channel] = {order.id, sound};
    // The channel's last sound may have ended half faded, and left the volume there.
    if (order.kind == EFFECT) Mix_Volume(channel, int(std::lround(FULL_VOLUME * gain)));
    if (sound->jingle) jingleEnd_ = now + Uint32(take.samples.size() / 2 * 1000 / SOUND_RATE);
    if (paused_) Mix_Pause(channel);
}

void Speaker::applyMusicVolume() {
    for (int i = 0; i < MUSIC_CHANNELS; ++i) Mix_Volume(i, int(std::lround(FULL_VOLUME * musicVolume_)));
}

// Fades a channel out; a silent one, which the mixer refuses to fade, is halted.
void Speaker::end(int channel) {
    if (channels_[channel].sound && channels_[channel].sound->jingle) jingleEnd_ = SDL_GetTicks();
    channels_[channel].id = 0;
    const int fade = channel < MUSIC_CHANNELS ? MUSIC_FADE : FADE;
    if (Mix_FadeOutChannel(channel, fade) == 0 && Mix_FadingChannel(channel) == MIX_NO_FADING)
        Mix_HaltChannel(channel);
}

void Speaker::stop(int id) {
    std::lock_guard lock(mutex_);
    waiting_.erase(id);
    for (int i = 0; i < CHANNELS; ++i)
        if (channels_[i].id == id) end(i);
}

void Speaker::stopEffects() {
    std::lock_guard lock(mutex_);
    std::erase_if(waiting_, [](const auto& waiting) { return waiting.second == EFFECT; });
    for (int i = MUSIC_CHANNELS; i < CHANNELS; ++i) end(i);
}

bool Speaker::isPlaying(int id) {
    std::lock_guard lock(mutex_);
    if (waiting_.contains(id)) return true;
    for (int i = 0; i < CHANNELS; ++i)
        if (channels_[i].id == id) return Mix_Playing(i) != 0;
    return false;
}

// On the audio thread, with each buffer: the mixer has no volume that changes gradually.
void Speaker::finish(std::span<int16_t> samples) {
    const Uint32 now = SDL_GetTicks(), lasts = Uint32(samples.size() / 2 * 1000 / SOUND_RATE);
    if (now - finishedAt_ > 3 * lasts) ++late_;
    finishedAt_ = now;
    const bool isJingle = !SDL_TICKS_PASSED(now, jingleEnd_);
    const float wanted = wantedVolume_ * (isJingle ? MUSIC_BEHIND_JINGLE : 1);
    musicVolume_ += std::min(float(lasts) / 160, 1.0F) * (wanted - musicVolume_);
    applyMusicVolume();
    limiter_.apply(samples);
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
