#pragma once
#include <functional>
#include <map>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <string_view>

namespace engine {

class Speaker;
struct Tune;

// Plays many sound effects at once and one piece of music. The sound "sound/wolf.mp3" is synthesised from
// the file sound/wolf.tune.
class Audio {
public:
    using ReadFile = std::function<std::optional<std::string>(std::string_view name)>;

    // `now` returns the time in seconds. Without audio output (headless, or no device) music still lasts its
    // nominal length by that clock. `read` is called on worker threads.
    Audio(bool headless, std::function<double()> now, ReadFile read);
    ~Audio();

    // A new id above 0, also when there is no such sound.
    int playEffect(std::string_view name, bool loop = false);
    void stopEffect(int id);
    void stopAllEffects();

    // Replaces the current music.
    void playMusic(std::string_view name, bool loop = false);
    void stopMusic();
    bool isMusicPlaying() const;                              // also while all is paused
    std::string_view musicName() const { return musicName_; } // the music started last, until it is stopped
    float musicVolume() const { return musicVolume_; }
    void setMusicVolume(float volume); // 0 .. 1

    // Renders a sound ahead, so that it starts at once: as many as there is memory for, in the order of the
    // calls.
    void preloadEffect(std::string_view name);
    void preloadMusic(std::string_view name);

    // For when the app is in the background.
    void pauseAll();
    void resumeAll();

private:
    std::shared_ptr<const Tune> load(const std::string& name);
    double secondsOf(const std::string& name);

    std::function<double()> now_;
    ReadFile read_;
    std::mutex reports_;
    std::set<std::string> reported_; // missing or malformed sounds already logged
    int lastId_ = 0;
    int music_ = 0; // the id of the music; 0: none
    std::string musicName_;
    float musicVolume_ = 1;

    // Used when there is no audio device.
    std::map<std::string, double> lengths_;
    double musicEnd_ = 0;
    std::optional<double> pausedAt_;

    std::unique_ptr<Speaker> speaker_; // last: its worker uses the members above
};

}
