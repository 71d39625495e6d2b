#pragma once
#include "common/Id.h"
#include "game/lib/Module.h"

namespace game {

// What other features may ask about the player's friends. The friend list answers; until it has registered
// itself there are none.
struct FriendDirectory : Module {
    using Module::Module;

    std::function<std::optional<std::string>(const common::Id& userId)> nameOf = [](const common::Id&) {
        return std::nullopt;
    };
};

}
