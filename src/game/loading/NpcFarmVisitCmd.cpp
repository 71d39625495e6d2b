/*
 * Builds a story character's farm from data on the device and puts it on screen in the way of a
 * visit to another player. run switches to the loading mode and sends BEGIN, then a frame later
 * fills the proxies for the host and the farm, and last reports the visit to the server. COMPLETE
 * and the default input mode follow once the answer is in and unused data has been released.
 */
#include "game/loading/NpcFarmVisitCmd.h"

#include "common/records/types/Farm.h"
#include "game/loading/FarmLoad.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/farm/MonsterLists.h"
#include "game/model/farm/NpcFarmListProxy.h"
#include "game/model/friends/FriendApProxy.h"
#include "game/model/friends/FriendCityInfoListProxy.h"
#include "game/model/friends/RequestLists.h"
#include "game/model/pets/PetLists.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/SoundMediator.h"

namespace game {

using common::NpcFarm;
using common::NpcFarmState;

namespace {

common::FarmRecord farmRecordOf(const Id& userId, const NpcFarmState& state) {
    return {state.id, userId, state.farmSize, state.farmType};
}

}

void NpcFarmVisitCmd::run(int index) {
    // Checked before index_ is set, so runAgain keeps to the last index that named a farm. index_
    // starts at 0, which names none.
    if (!farmAt(index)) return;
    index_ = index;
    use<InputModeProxy>().update(InputModeProxy::FRIEND_VISIT_LOADING);
    send(BEGIN);
    SoundMediator::allStopEffect();
    // A frame later, so that the loading screen shows first.
    game().after(0, [this, index] {
        const NpcFarm& npc = *farmAt(index);
        const NpcFarmState state = use<NpcFarmListProxy>().stateToVisit(npc);
        showHost(npc, state.state);
        showFarm(npc.id, state);
        NpcFarmVisit(npc.id);
    });
}

const NpcFarm* NpcFarmVisitCmd::farmAt(int index) const {
    const auto opened = use<NpcFarmListProxy>().getInfoList();
    // With three opened farms, -1 to -3 are valid, while 0 or -4 gives null. Below, -3 becomes
    // position 2.
    if (index >= 0 || index < -std::ssize(opened)) return nullptr;
    return opened[static_cast<size_t>(-index - 1)];
}

void NpcFarmVisitCmd::showHost(const NpcFarm& npc, const std::string& greeting) const {
    common::UserRecord host;
    host.userId = npc.id;
    host.name = npc.name;
    host.thumbnailURL = "npc/" + npc.thumb;
    host.state = greeting;
    host.tutorialDone = true;
    host.level = npc.level;
    use<CurrentUserInfoProxy>().update(host, true);

    FriendCityInfoListProxy::Farms farms;
    // The list gets all of the character's states, while showFarm puts just the chosen one on
    // screen.
    for (const NpcFarmState& state : npc.farmStateList) farms.push_back(farmRecordOf(npc.id, state));
    use<FriendCityInfoListProxy>().update(std::move(farms));
}

void NpcFarmVisitCmd::showFarm(const Id& userId, const NpcFarmState& state) const {
    use<CurrentFarmInfoProxy>().update(farmRecordOf(userId, state), true);
    use<CurrentFieldListProxy>().update(state.fields);
    use<CurrentDecoListProxy>().update(state.decos);
    use<CurrentPetListProxy>().update(state.pets);
    use<CurrentUserRequestListProxy>().update(decrypted(state.requests, game()));
    use<CurrentFarmMonsterProxy>().update(state.monsters);
    use<FriendApProxy>().update({.userId = -1, .targetFarmId = -1});
}

// The farm is on screen already, so a refusal changes nothing.
void NpcFarmVisitCmd::NpcFarmVisit(const Id& npcId) const {
    BaseLanholmApiCmd command("npcFarmVisit.php", {{"npcId", npcId}, {"userId", PLAYER}});
    command.sendsLoginKey = command.appliesAnswer = command.appliesReloadInfo = command.reportsErrors = false;
    runCmd(command, [this](const Answer& answer) {
        // Only an answer with updatedActions is dispatched, but the release and COMPLETE below
        // follow any answer, or the game would stay in the loading mode.
        if (answer["updatedActions"]) use<DispatchResponseCmd>().run(answer);
        ReleaseUnusedDataCmd([this] {
            send(COMPLETE);
            use<InputModeProxy>().redraw(InputModeProxy::DEFAULT);
        });
    });
}

}
