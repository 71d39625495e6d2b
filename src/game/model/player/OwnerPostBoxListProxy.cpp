/*
 * Holds the letters of the last full list, less those reported as removed. `update` filters a new
 * list by the ids that `removeList` has collected, so a list and a removal may arrive in either
 * order.
 */
#include "game/model/player/OwnerPostBoxListProxy.h"

#include "game/lib/DispatchResponseCmd.h"

namespace game {

OwnerPostBoxListProxy::OwnerPostBoxListProxy(Game& game)
    : Module(game) {
    auto& dispatch = use<DispatchResponseCmd>();
    for (const auto about : {DispatchResponseCmd::LOGIN, DispatchResponseCmd::CHANGES})
        dispatch.on(about, "updatedPostboxes", [this](const Answer& all) { update(all.as<Letters>()); });
    dispatch.on(DispatchResponseCmd::CHANGES, "removedPostboxes",
                [this](const Answer& gone) { removeList(gone.as<Letters>()); });
}

void OwnerPostBoxListProxy::update(Letters all) {
    letters_ = std::move(all);
    // With 7 removed earlier, a list of 6, 7 and 8 leaves 6 and 8.
    std::erase_if(letters_, [this](const auto& letter) { return removed_.contains(letter.postboxId); });
    send(UPDATE);
}

void OwnerPostBoxListProxy::removeList(const Letters& gone) {
    for (const common::PostBoxInfo& letter : gone) {
        // Noted even if the letter isn't held at the moment, because a list that has it may still
        // come.
        removed_.insert(letter.postboxId);
        std::erase_if(letters_, [&](const auto& held) { return held.postboxId == letter.postboxId; });
    }
}

void applyPostboxes(Game& game, const Answer& answer) {
    if (const Answer all = answer["updatedPostboxes"])
        game.use<OwnerPostBoxListProxy>().update(all.as<OwnerPostBoxListProxy::Letters>());
}

}
