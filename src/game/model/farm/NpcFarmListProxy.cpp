#include "game/model/farm/NpcFarmListProxy.h"

#include "common/records/types/Farm.h"
#include "game/lib/GameJSON.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/farm/MonsterLists.h"
#include "game/model/friends/RequestLists.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/LockConditions.h"
#include "lanholm/App.h"
#include "lanholm/Ciphers.h"

#include <algorithm>

namespace game {

using common::member;
using common::NpcFarm;
using common::NpcFarmState;

namespace {

constexpr int LARGEST_FARM = 100; // tiles a side; more is damage

// An NPC farm as the player left it. Its owner is written along, but a visit reads only their greeting
// (`state`); their name, picture and level come from the game data.
struct Snapshot {
    Id userId;
    std::string name, thumbnailURL, thumb, state;
    int level = 1;
    bool tutorialDone = true;
    Id id;
    int farmType = 0, farmSize = 0;
    std::optional<std::vector<FieldRecord>> fields = {};
    std::optional<std::vector<DecoRecord>> decos = {};
    std::optional<std::vector<PetRecord>> pets = {};
    std::optional<std::vector<RequestInfo>> requests = {};
    std::optional<std::vector<MonsterInstanceInfo>> monsters = {};

    bool isWhole() const {
        return farmSize > 0 && farmSize <= LARGEST_FARM && fields && decos && pets && requests && monsters;
    }

    template <class R>
    static constexpr common::Member MEMBERS[] = {
        member<&R::userId>("userId"),
        member<&R::name>("name"),
        member<&R::thumbnailURL>("thumbnailURL"),
        member<&R::thumb>("thumb"),
        member<&R::state>("state"),
        member<&R::level>("level"),
        member<&R::tutorialDone>("tutorialDone"),
        member<&R::id>("id"),
        member<&R::farmType>("farmType"),
        member<&R::farmSize>("farmSize"),
        member<&R::fields>("fields"),
        member<&R::decos>("decos"),
        member<&R::pets>("pets"),
        member<&R::requests>("requests"),
        member<&R::monsters>("monsters"),
    };
};

// Made of numbers only, so that no id can name another folder.
std::string snapshotName(const Id& userId, const Id& stateId) {
    std::string state = std::to_string(stateId.number());
    std::erase(state, '-');
    return "npcFarm" + std::to_string(userId.number()) + '_' + state + ".dat";
}

template <class Record, class List> std::vector<Record> recordsOf(const List& list) {
    return {list.getList().begin(), list.getList().end()};
}

}

std::vector<const NpcFarm*> NpcFarmListProxy::getInfoList() const {
    auto opened = use<EnvironmentData>().npcFarmList.where(&NpcFarm::opened);
    std::ranges::stable_sort(opened, {}, [](const NpcFarm* npc) { return npc->npcId.number(); });
    return opened;
}

NpcFarmState NpcFarmListProxy::stateToVisit(const NpcFarm& npc) const {
    NpcFarmState shown;
    for (const NpcFarmState& state : npc.farmStateList) {
        shown = state;
        if (!use<LockConditions>().isLock(state.lockBy)) break;
    }
    const auto saved = use<GameJSON>().loadTable<Snapshot>(snapshotName(npc.id, shown.id));
    if (!saved || !saved->isWhole()) return shown;
    shown.state = saved->state;
    shown.farmType = saved->farmType;
    shown.farmSize = saved->farmSize;
    shown.fields = *saved->fields;
    shown.decos = *saved->decos;
    shown.pets = *saved->pets;
    shown.requests = *saved->requests;
    shown.monsters = *saved->monsters;
    for (MonsterInstanceInfo& wolf : shown.monsters)
        if (wolf.hp <= 0) wolf.hp = MonsterInstanceInfo::FULL_HP; // it was driven away, and has come again
    return shown;
}

void NpcFarmListProxy::saveCurrentNpcFarm() const {
    const auto& host = use<CurrentUserInfoProxy>();
    if (!host.isNpc()) return;
    const auto& shown = use<CurrentFarmInfoProxy>();
    Snapshot snapshot{
        .userId = host->userId,
        .name = host->name,
        .thumbnailURL = host->thumbnailURL,
        .thumb = host->thumbnailURL,
        .state = host->state,
        .level = host->level,
        .id = shown->farmId,
        .farmType = shown->farmType,
        .farmSize = shown->farmSize,
        .fields = recordsOf<FieldRecord>(use<CurrentFieldListProxy>()),
        .decos = recordsOf<DecoRecord>(use<CurrentDecoListProxy>()),
        .pets = recordsOf<PetRecord>(use<CurrentPetListProxy>()),
        .requests = recordsOf<RequestInfo>(use<CurrentUserRequestListProxy>()),
        .monsters = recordsOf<MonsterInstanceInfo>(use<CurrentFarmMonsterProxy>()),
    };
    // A visit decrypts the senders' pictures, like those of the game data.
    for (RequestInfo& request : *snapshot.requests)
        request.senderThumbnail = game().app().aesCrypt().encrypt(request.senderThumbnail);
    use<GameJSON>().saveTable(snapshotName(snapshot.userId, snapshot.id), snapshot);
}

}
