/*
 * Starts the sounds and the music of a scene and keeps what is needed to take them back: handles
 * of sounds by key, and one token for each piece of music pushed. The player's options are read at
 * the moment something starts. Pushed music is given up newest first by single commands, or
 * altogether at the end by clear.
 */
#include "game/features/story/SceneSounds.h"

#include "engine/Action.h"
#include "engine/Audio.h"
#include "engine/Engine.h"
#include "game/model/screen/OptionProxy.h"
#include "game/ui/BgmMediator.h"

namespace game {

namespace {

constexpr int MUSIC_FADE = 1; // tag of the action

engine::Audio& audio() { return engine::Engine::get().audio(); }

}

// Straight through the engine: SoundMediator would cut a long sound short.
void SceneSounds::playSound(const SceneArguments& arguments) {
    if (!use<OptionProxy>()->effectSoundEnable) return;
    const int handle = audio().playEffect(arguments.path(0), arguments.word(2) == "true");
    // Without a numeric key the handle isn't kept, so neither stopSound nor clear can reach the
    // sound.
    if (arguments.number(1)) soundEffectID_[arguments.whole(1)] = handle;
}

void SceneSounds::stopSound(int key) {
    // extract also forgets the key, so stopping it a second time does nothing.
    if (const auto known = soundEffectID_.extract(key)) audio().stopEffect(known.mapped());
}

void SceneSounds::pushMusic(const std::string& path) {
    if (!use<OptionProxy>()->bgmEnable) return popMusic();
    pushes_.push_back(use<BgmMediator>().push(path == "silence" ? BgmMediator::SILENCE : path));
}

void SceneSounds::popMusic() {
    if (!pushes_.empty()) pushes_.pop_back();
}

void SceneSounds::fadeOutMusic(float seconds, engine::Node& stage) {
    if (!use<OptionProxy>()->bgmEnable || seconds <= 0) return popMusic();
    // Scales the volume found at the start: from 0.8, half the way gives 0.4.
    const auto lower = [from = audio().musicVolume()](float part) {
        BgmMediator::setVolume(from * (1 - part));
    };
    const auto end = [this] {
        // The music goes before the volume comes back, or its end would be heard loud again.
        popMusic();
        BgmMediator::setVolume(BgmMediator::getVolume());
    };
    // Stopping an earlier fade also drops its popMusic, so two overlapping fades give up one piece
    // of music, not two.
    stage.stopTagged(MUSIC_FADE);
    stage.run(action::sequence({action::follow(lower, seconds), action::callback(end)}), MUSIC_FADE);
}

void SceneSounds::clear() {
    for (const auto& [key, handle] : std::exchange(soundEffectID_, {})) audio().stopEffect(handle);
    for (Token& push : pushes_) push.reset(); // the oldest first, so that none of them is heard again
    pushes_.clear();
    // A fade that was cut short has left the volume lowered.
    BgmMediator::setVolume(BgmMediator::getVolume());
}

}
