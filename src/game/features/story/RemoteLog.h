#pragma once
#include "game/lib/Module.h"

namespace game {

// Usage statistics, in the form of JSON documents in named collections. The server takes only those of story
// scenes. All arguments but the collection are JSON objects as text.
class RemoteLog : public Module {
public:
    using Module::Module;

    // Changes the documents that match the criteria.
    void update(const std::string& collection, const std::string& criteria, const std::string& newObject,
                const std::string& options = "{}", Done done = {}) const;

    // Appends to the player's list of story scenes how this one was watched.
    enum class SceneStatus { SEEN, SKIP, DOWNLOAD_CANCELED };
    void logEventScene(const std::string& eventSceneName, SceneStatus status) const;
};

}
