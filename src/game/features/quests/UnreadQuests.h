#pragma once
#include "common/Hold.h"
#include "common/Id.h"
#include "game/lib/Module.h"

#include <algorithm>
#include <map>

namespace game {

// The quests whose letter, or the scene before it, waits or plays: their thanks come after it.
class UnreadQuests : public Module {
public:
    using Module::Module;

    [[nodiscard]] Token add(const common::Id& questTypeId) { return unread_[questTypeId].take(); }
    bool contains(const common::Id& questTypeId) const {
        const auto found = unread_.find(questTypeId);
        return found != unread_.end() && found->second.isTaken();
    }
    bool any() const {
        return std::ranges::any_of(unread_, [](const auto& letter) { return letter.second.isTaken(); });
    }

private:
    std::map<common::Id, common::Hold> unread_;
};

}
