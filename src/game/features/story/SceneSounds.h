#pragma once
#include "engine/Node.h"
#include "game/features/story/EventSceneScript.h"
#include "game/lib/Module.h"

namespace game {

// The music and the sounds that a story scene has started.
class SceneSounds : public Module {
public:
    using Module::Module;

    void playSound(const SceneArguments& arguments); // sound [, key [, "true" to loop]]
    void stopSound(int key);

    void pushMusic(const std::string& path); // or "silence"
    void popMusic();
    void fadeOutMusic(float seconds, engine::Node& stage); // the fade ends with the stage

    // Stops the sounds that have a key, and gives the music back as it was.
    void clear();

private:
    std::map<int, int> soundEffectID_; // by key
    std::vector<Token> pushes_;
};

}
