#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>

namespace engine {

class Speaker;
struct Tune;

// What the player hears: any number of short effects, and one piece of music. "sound/wolf.mp3" is the name of
// a sound that stands written in the file sound/wolf.tune.
class Audio {
public:
    using ReadFile = std::function<std::optional<std::string>(std::string_view name)>;

    // `now` tells the time in seconds. Where nothing can be heard, because nobody listens (headless) or the
    // machine has no sound, music still lasts as long as it is written, by that clock.
    // `read` is called from a worker.
    Audio(bool headless, std::function<double()> now, ReadFile read);
    ~Audio();

    // A new id above 0, also when there is no such sound.
    int playEffect(std::string_view name, bool loop = false);
    void stopEffect(int id);
    void stopAllEffects();
    float effectsVolume() const { return effectsVolume_; }
    void setEffectsVolume(float volume); // 0 .. 1, as for music

    // Takes the place of the music before it.
    void playMusic(std::string_view name, bool loop = false);
    void stopMusic();
    bool isMusicPlaying() const;                              // also while all is paused
    std::string_view musicName() const { return musicName_; } // of what was started last, until it is stopped
    float musicVolume() const { return musicVolume_; }
    void setMusicVolume(float volume);

    // Makes an effect or a piece of music ready, so that it starts at once.
    void preload(std::string_view name);

    // For the time in the background.
    void pauseAll();
    void resumeAll();

private:
    std::shared_ptr<const Tune> load(const std::string& name);
    double secondsOf(const std::string& name);

    std::function<double()> now_;
    ReadFile read_;
    std::set<std::string> reported_; // sounds whose absence or mistake is in the log
    int lastId_ = 0;
    int music_ = 0; // its id; 0: none
    std::string musicName_;
    float effectsVolume_ = 1, musicVolume_ = 1;

    // Without a speaker.
    std::map<std::string, double> lengths_;
    double musicEnd_ = 0;
    std::optional<double> pausedAt_;

    std::unique_ptr<Speaker> speaker_; // its worker uses what stands above
};

}
