/*
 * Plays sounds through a speaker or, without one, works out how long the music would last. Names
 * are mapped to tune files, which `load` reads and parses, for the speaker or to measure their
 * length. Effects and music draw ids from one counter, so `stopEffect` can tell the music's id
 * apart. Without a speaker the music's end is a point on the clock, which resuming moves by the
 * length of the pause.
 */
#include "engine/Audio.h"

#include "common/Log.h"
#include "engine/sound/Render.h"
#include "engine/sound/Speaker.h"

#include <limits>

namespace engine {
namespace {

// " ./sound/wolf.mp3" -> "sound/wolf.tune"
std::string fileOf(std::string_view name) {
    name.remove_prefix(std::min(name.find_first_not_of(" \t\r\n"), name.size()));
    if (name.starts_with("./")) name.remove_prefix(2);
    return std::string(name.substr(0, name.rfind('.'))) + ".tune";
}

}

Audio::Audio(bool headless, std::function<double()> now, ReadFile read)
    : now_(std::move(now))
    , read_(std::move(read)) {
    if (!headless) speaker_ = Speaker::open([this](const std::string& name) { return load(name); });
}

// Defined here because the header knows `Speaker` just by name, and `unique_ptr` needs the full
// type to delete it.
Audio::~Audio() = default;

std::shared_ptr<const Tune> Audio::load(const std::string& name) {
    std::string problem = "no sound " + name;
    try {
        if (auto text = read_(name)) return std::make_shared<const Tune>(parseTune(*text, name));
    } catch (const TuneError& error) {
        problem = error.what();
    }
    // Worker threads load too, so the lock guards `reported_`; reading and parsing stay outside it
    // and can run side by side.
    std::lock_guard lock(reports_);
    if (reported_.insert(name).second) common::log(problem);
    return nullptr;
}

double Audio::secondsOf(const std::string& name) {
    if (auto known = lengths_.find(name); known != lengths_.end()) return known->second;
    auto tune = load(name);
    return tune ? lengths_[name] = soundingSeconds(*tune) : 0;
}

int Audio::playEffect(std::string_view name, bool loop) {
    int id = ++lastId_;
    if (speaker_)
        speaker_->play(id, fileOf(name), loop, Speaker::EFFECT);
    else
        secondsOf(fileOf(name)); // logs a missing sound even when there is no audio
    return id;
}

void Audio::stopEffect(int id) {
    if (speaker_ && id != music_) speaker_->stop(id);
}

void Audio::stopAllEffects() {
    if (speaker_) speaker_->stopEffects();
}

void Audio::playMusic(std::string_view name, bool loop) {
    stopMusic();
    music_ = ++lastId_;
    musicName_ = name;
    if (speaker_) return speaker_->play(music_, fileOf(name), loop, Speaker::MUSIC);
    double seconds = secondsOf(fileOf(name));
    // A missing sound has 0 seconds and so doesn't count as playing, even when looped.
    if (loop && seconds > 0) seconds = std::numeric_limits<double>::infinity();
    // While paused, the end is counted from the start of the pause: paused at 10, 30 s of music
    // started at 12 would end at 40. Resuming at 15 adds 5, and it ends at 45, the full 30 s
    // later.
    musicEnd_ = pausedAt_.value_or(now_()) + seconds;
}

void Audio::stopMusic() {
    if (speaker_ && music_ != 0) speaker_->stop(music_);
    music_ = 0;
    musicName_.clear();
}

bool Audio::isMusicPlaying() const {
    if (music_ == 0) return false;
    return speaker_ ? speaker_->isPlaying(music_) : pausedAt_.value_or(now_()) < musicEnd_;
}

void Audio::setMusicVolume(float volume) {
    musicVolume_ = std::clamp(volume, 0.0F, 1.0F);
    if (speaker_) speaker_->setMusicVolume(musicVolume_);
}

void Audio::preloadEffect(std::string_view name) {
    if (speaker_) speaker_->prepare(fileOf(name), Speaker::EFFECT);
}

void Audio::preloadMusic(std::string_view name) {
    if (speaker_) speaker_->prepare(fileOf(name), Speaker::MUSIC);
}

void Audio::pauseAll() {
    if (speaker_) speaker_->pause(true);
    // A second pause keeps the first one's time, or `resumeAll` would add too little.
    if (!pausedAt_) pausedAt_ = now_();
}

void Audio::resumeAll() {
    if (speaker_) speaker_->pause(false);
    if (pausedAt_) musicEnd_ += now_() - *pausedAt_;
    pausedAt_.reset();
}

}
