/*
 * Keeps the charm-battle record from the login answer and splits its pet list into a team, whose
 * order gives the slot numbers.
 */
#include "game/model/CharmBattlePetInfoListProxy.h"

#include "common/splitIds.h"
#include "game/lib/DispatchResponseCmd.h"

namespace game {

CharmBattlePetInfoListProxy::CharmBattlePetInfoListProxy(Game& game)
    : Module(game) {
    use<DispatchResponseCmd>().on(
        DispatchResponseCmd::LOGIN, "updatedCharmBattlePets",
        [this](const Answer& info) { update(info.as<common::OwnerCharmBattleInfo>()); });
}

void CharmBattlePetInfoListProxy::update(const common::OwnerCharmBattleInfo& info) {
    // Replaced as a whole, so the battle points change even when no team comes along.
    info_ = info;
    if (info.petList) team_ = common::splitIds(*info.petList);
}

std::optional<int> CharmBattlePetInfoListProxy::getBattleSlotNum(const common::Id& petId) const {
    const auto slot = std::ranges::find(team_, petId);
    if (slot == team_.end()) return {};
    // The second pet of the team has index 1 and so slot 2.
    return static_cast<int>(slot - team_.begin()) + 1;
}

}
