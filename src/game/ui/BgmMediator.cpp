/*
 * Chooses the background music from a stack of file names and keeps it going. Pushing, releasing a
 * token or toggling an option ends in applyTop(), which compares the wanted file with current_ and
 * touches the player only on a change. The global timer calls replay(), which starts music that
 * has run out again. Battles and rides are entries of the same stack, held by the tokens battle_
 * and ride_.
 */
#include "game/ui/BgmMediator.h"

#include "engine/Audio.h"
#include "engine/Engine.h"
#include "game/lib/GameTimer.h"
#include "game/model/screen/OptionProxy.h"
#include "game/ui/SoundMediator.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/pim/PimObject.h"

namespace game {

namespace {

engine::Audio& audio() { return engine::Engine::get().audio(); }

const std::map<Lanholm::DayPart, std::string_view> THEMES = {
    {Lanholm::BACK_GROUND_MORNING, "sound/bgm/theme_morning.mp3"},
    {Lanholm::BACK_GROUND_DAY, "sound/bgm/theme_day2.mp3"},
    {Lanholm::BACK_GROUND_SUNSET, "sound/bgm/theme_sunset2.mp3"},
    {Lanholm::BACK_GROUND_NIGHT, "sound/bgm/theme_night2.mp3"},
    {Lanholm::BACK_GROUND_DAWN, "sound/bgm/theme_dawn.mp3"},
};

bool isTheme(std::string_view file) {
    return std::ranges::any_of(THEMES, [file](const auto& theme) { return theme.second == file; });
}

}

BgmMediator::BgmMediator(Game& game)
    : Module(game) {
    // With a current type of 3 the order is 4, 0, 1, 2, 3, so the theme of the present part is
    // loaded last. at() throws if one of these values has no theme.
    for (int i = 1; i <= 5; ++i) // the next part of the day comes first
        audio().preloadMusic(THEMES.at(static_cast<Lanholm::DayPart>((farm().getBackgroundType() + i) % 5)));
    observe(FIRST_DAY_PART, [this] { playFarmMusic(); });
    observe(OptionProxy::UPDATE, [this] { applyTop(); });
    observe(GameTimer::GLOBAL_TIMER, [this] { replay(); });
    observe(NativeNotices::APPLICATION_ENTER_FOREGROUND, [this] {
        // Stopped directly, because current_ is already SILENCE when music is switched off and
        // applyTop() would return early.
        if (!use<OptionProxy>()->bgmEnable) audio().stopMusic();
    });
    observe(BATTLE_START, [this] {
        // A repeated start finds its own music on top and pushes nothing.
        if (top() != BATTLE_BGM) battle_ = push(BATTLE_BGM);
    });
    observe(BATTLE_FINISH, [this] {
        if (top() == BATTLE_BGM) battle_.reset();
    });
    observe(NativeNotices::DECO_BGM_OFF, [this](const auto& deco) { endRide(deco); });

    const auto onRide = [this](const auto& notice, const char* file, bool syncsAnimation) {
        observe(notice, [this, file, syncsAnimation](const auto& deco) { ride(deco, file, syncsAnimation); });
    };
    onRide(NativeNotices::DECO_ORGOL_PLAY, "sound/ride/orgol.mp3", false);
    onRide(NativeNotices::DECO_PIANO_PLAY_NORMAL, "sound/ride/userpiano_normal.mp3", true);
    onRide(NativeNotices::DECO_PIANO_PLAY_GOOD, "sound/ride/userpiano_good.mp3", true);
    onRide(NativeNotices::DECO_PIANO_PLAY_BAD, "sound/ride/userpiano_bad.mp3", true);
    onRide(NativeNotices::DECO_GUITAR_PLAY, "sound/ride/user_guitar.mp3", true);
}

BgmMediator::~BgmMediator() {
    audio().stopMusic();
    // A window may have lowered the volume; the full one is put back.
    setVolume(getVolume());
}

void BgmMediator::setVolume(float volume) { audio().setMusicVolume(volume); }

Token BgmMediator::push(std::string file) { return insert(stack_.end(), std::move(file)); }

Token BgmMediator::insert(std::list<std::string>::iterator above, std::string file) {
    // Inserts before the given position, so end() means the top. List iterators stay valid while
    // other entries come and go, so tokens can be released in any order and each erases just its
    // own entry.
    const auto entry = stack_.insert(above, std::move(file));
    applyTop();
    return onRelease(game().whileRunning([this, entry] {
        stack_.erase(entry);
        applyTop();
    }));
}

void BgmMediator::playJingle(std::string_view file) const {
    if (use<OptionProxy>()->bgmEnable) audio().playMusic(file);
}

void BgmMediator::playFarmMusic() {
    stack_.emplace_front(THEMES.at(farm().getBackgroundType()));
    applyTop();
}

std::string_view BgmMediator::top() const {
    return stack_.empty() ? std::string_view(SILENCE) : stack_.back();
}

void BgmMediator::applyTop() {
    const std::string_view wanted = use<OptionProxy>()->bgmEnable ? top() : SILENCE;
    // Keeps a track from starting over when a change lower in the stack leaves the top as it was.
    if (current_ == wanted) return;
    current_ = wanted;
    if (current_ == SILENCE)
        audio().stopMusic();
    else
        audio().playMusic(current_);
}

// Music that has ended starts over; the farm's moves on with the time of day.
void BgmMediator::replay() {
    if (current_ == SILENCE || audio().isMusicPlaying()) return;
    // Only a farm theme is exchanged for the present one; pushed music and rides repeat their own
    // file.
    if (isTheme(current_)) current_ = THEMES.at(farm().getBackgroundType());
    audio().playMusic(current_);
}

// Plays the music of a decoration that a sheep rides, only one at a time; it ends with the ride or with the
// decoration's node. The farm goes on behind a scene, whose music or silence stays on top.
void BgmMediator::ride(const NativeNotices::Value& deco, const char* file, bool syncsAnimation) {
    const auto node = NativeNotices::nodeOf(deco);
    if (!node || ride_) return;
    if (const auto pim = std::dynamic_pointer_cast<Lanholm::PimObject>(node); pim && syncsAnimation)
        pim->setUpdateInterval(1 / 24.0f);
    activeRide_ = node;
    // Behind a scene the ride goes just above the bottom entry: theme, SILENCE becomes theme,
    // ride, SILENCE, and the top stays silent. The check for an empty stack comes first because
    // std::next needs an entry to step over.
    const bool isBehind = !stack_.empty() && !use<SoundMediator>().hearsFarm();
    ride_ = insert(isBehind ? std::next(stack_.begin()) : stack_.end(), file);
    node->onCleanup = game().whileRunning([this] { ride_.reset(); });
}

void BgmMediator::endRide(const NativeNotices::Value& deco) {
    const auto node = NativeNotices::nodeOf(deco);
    // The null check matters: a missing node would equal an expired activeRide_ and then be
    // dereferenced.
    if (!node || node != activeRide_.lock()) return;
    node->onCleanup = nullptr; // it must not end the next ride
    ride_.reset();
}

}
