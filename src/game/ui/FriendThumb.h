#pragma once
#include "common/records/Guest.h"
#include "engine/Node.h"

namespace game {

class Game;

// The balloon with a user's picture and name that hangs over a pet or a field. An object has at most one.
namespace FriendThumb {

enum Over { PET, FIELD };

engine::NodePtr attach(Game& game, engine::Node& object, Over over, const common::GuestInfo& user,
                       std::function<void()> onTap = {});
// The object may be null.
engine::Node* find(const engine::NodePtr& object);
void remove(const engine::NodePtr& object);

}

}
