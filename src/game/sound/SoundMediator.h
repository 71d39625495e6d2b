#pragma once
#include "game/lib/Module.h"

#include <string>
#include <string_view>
#include <vector>

namespace game {

// An occasion and how it sounds: one of several files picked at random, or all of them one after the other.
struct SoundEffectInfo {
    std::vector<std::string_view> files;
    std::vector<float> delays = {}; // start times in seconds; none: one file is picked
};

// Plays the short sounds of the game for whoever sends PLAY_EFFECT.
class SoundMediator : public Module {
public:
    explicit SoundMediator(Game& game);

    static constexpr Notice<SoundEffectInfo> PLAY_EFFECT{"SoundMediatorPlayEffect"};

    static const SoundEffectInfo MESSAGEBOX_OPEN, BUTTON_BASIC, BUTTON_BASIC2, POP_MENU;

private:
    void play(const SoundEffectInfo& sound);
};

}
