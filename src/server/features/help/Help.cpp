// Helping with the crops and pets of friends.
#include "server/core/Feature.h"
#include "server/model/FriendPoints.h"

namespace server {
namespace {

void addToVisit(Call& call, const Id& owner) {
    call.answer.set("updatedfriendAp", friendPoints(call, call.player, owner));
}

}

extern const Feature HELP{.load = loadSettings<FriendPointSettings>, .addToVisit = addToVisit};

}
