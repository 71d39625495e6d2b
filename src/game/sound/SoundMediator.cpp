/*
 * Turns each PLAY_EFFECT notice into one file played by the engine.
 */
#include "game/sound/SoundMediator.h"

#include "engine/Audio.h"
#include "engine/Engine.h"

namespace game {

const SoundEffectInfo SoundMediator::MESSAGEBOX_OPEN{{"sound/messagebox_open.mp3"}};
const SoundEffectInfo SoundMediator::BUTTON_BASIC{{"sound/button_basic.mp3"}};
const SoundEffectInfo SoundMediator::BUTTON_BASIC2{{"sound/button_basic2.mp3"}};
const SoundEffectInfo SoundMediator::POP_MENU{{"sound/pop_menu.mp3"}};

SoundMediator::SoundMediator(Game& game)
    : Module(game) {
    observe(PLAY_EFFECT, [this](const SoundEffectInfo& sound) { play(sound); });
}

void SoundMediator::play(const SoundEffectInfo& sound) {
    engine::Engine& engine = engine::Engine::get();
    // The distribution includes both ends: with three files the pick is 0, 1 or 2. An effect needs
    // at least one file, since 0 - 1 wraps around in size_t.
    const size_t pick = std::uniform_int_distribution<size_t>(0, sound.files.size() - 1)(engine.random());
    engine.audio().playEffect(std::string(sound.files[pick]));
}

}
