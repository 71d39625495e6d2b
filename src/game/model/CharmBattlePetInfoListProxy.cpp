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
    info_ = info;
    if (info.petList) team_ = common::splitIds(*info.petList);
}

}
