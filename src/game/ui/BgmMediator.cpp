#include "game/ui/BgmMediator.h"

#include "engine/Audio.h"
#include "engine/Engine.h"
#include "game/model/OptionProxy.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/pim/PimObject.h"

namespace game {

namespace {

engine::Audio& audio() { return engine::Engine::get().audio(); }

const char* themeOf(Lanholm::DayPart part) {
    switch (part) {
    case Lanholm::BACK_GROUND_MORNING: return "sound/bgm/theme_morning.mp3";
    case Lanholm::BACK_GROUND_DAY: return "sound/bgm/theme_day2.mp3";
    case Lanholm::BACK_GROUND_SUNSET: return "sound/bgm/theme_sunset2.mp3";
    case Lanholm::BACK_GROUND_NIGHT: return "sound/bgm/theme_night2.mp3";
    case Lanholm::BACK_GROUND_DAWN: return "sound/bgm/theme_dawn.mp3";
    }
    return "";
}

}

BgmMediator::BgmMediator(Game& game)
    : Module(game) {
    observe(OptionProxy::UPDATE, [this] { applyTop(); });
    game.schedule(
        [this](float) {
            if (current_ != SILENCE && !audio().isMusicPlaying()) start();
        },
        1);

    const auto onRide = [this](const auto& notice, const char* file, bool syncsAnimation) {
        observe(notice, [this, file, syncsAnimation](const auto& deco) { ride(deco, file, syncsAnimation); });
    };
    onRide(NativeNotices::DECO_ORGOL_PLAY, "sound/ride/orgol.mp3", false);
    onRide(NativeNotices::DECO_PIANO_PLAY_NORMAL, "sound/ride/userpiano_normal.mp3", true);
    onRide(NativeNotices::DECO_PIANO_PLAY_GOOD, "sound/ride/userpiano_good.mp3", true);
    onRide(NativeNotices::DECO_PIANO_PLAY_BAD, "sound/ride/userpiano_bad.mp3", true);
    onRide(NativeNotices::DECO_GUITAR_PLAY, "sound/ride/user_guitar.mp3", true);
}

BgmMediator::~BgmMediator() { audio().stopMusic(); }

Token BgmMediator::push(std::string file) {
    const auto entry = stack_.insert(stack_.end(), std::move(file));
    applyTop();
    return onRelease(game().whileRunning([this, entry] {
        stack_.erase(entry);
        applyTop();
    }));
}

void BgmMediator::playFarmMusic() {
    stack_.emplace_front(FARM);
    applyTop();
}

void BgmMediator::applyTop() {
    const bool enabled = use<OptionProxy>()->bgmEnable && !stack_.empty();
    const std::string top = enabled ? stack_.back() : SILENCE;
    if (std::exchange(current_, top) == top) return;
    if (current_ == SILENCE)
        audio().stopMusic();
    else
        start();
}

void BgmMediator::start() const {
    audio().playMusic(current_ == FARM ? themeOf(farm().getBackgroundType()) : current_);
}

// Only one ride's music plays at a time; it ends with the decoration's node.
void BgmMediator::ride(const NativeNotices::Value& deco, const char* file, bool syncsAnimation) {
    const auto* known = std::get_if<std::weak_ptr<engine::Node>>(&deco);
    const auto node = known ? known->lock() : nullptr;
    if (!node || ride_) return;
    if (const auto pim = std::dynamic_pointer_cast<Lanholm::PimObject>(node); pim && syncsAnimation)
        pim->setUpdateInterval(1 / 24.0f);
    ride_ = push(file);
    node->onCleanup = game().whileRunning([this] { ride_.reset(); });
}

}
