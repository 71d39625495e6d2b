// Wolves: one comes at a login, friends drive it away, and the farm's owner has the raid settled.
#include "common/records/MonsterClearInfo.h"
#include "common/records/types/Farm.h"
#include "common/records/types/Rows.h"
#include "server/content/Check.h"
#include "server/core/Calendar.h"
#include "server/core/Feature.h"
#include "server/features/wolves/Wolf.h"
#include "server/model/Deadlines.h"
#include "server/model/Farm.h"
#include "server/model/Friendship.h"
#include "server/model/Outbox.h"
#include "server/model/Requests.h"
#include "server/model/Rewards.h"

#include <nlohmann/json.hpp>

namespace server {

using common::MonsterInstanceInfo;

namespace {

using namespace common;

struct WolfSettings {
    static constexpr const char* FILE = "wolves.json";

    int minLevel = 0;
    int duration = 0, pause = 0; // seconds of a raid, and until the next
    int lostWoolPercent = 0, mostVictims = 0;
    std::vector<PriceRow> attackReward, successReward;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::minLevel>("minLevel"),
        member<&R::duration>("duration"),
        member<&R::pause>("pause"),
        member<&R::lostWoolPercent>("lostWoolPercent"),
        member<&R::mostVictims>("mostVictims"),
        member<&R::attackReward>("attackReward"),
        member<&R::successReward>("successReward"),
    };
};

// The moment from which the next wolf may come, on the clock of call.now().
struct NextWolf {
    std::int64_t at = 0;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::at>("at")};
};

// The last day on which the player was paid for an NPC's wolf.
struct NpcWolfReward {
    Id npcId;
    std::string day;
    template <class R>
    static constexpr Member MEMBERS[] = {member<&R::npcId>("npcId"), member<&R::day>("day")};
};

}

template <> struct Shelf<NextWolf> {
    static constexpr std::string_view KIND = "nextWolf";
    static Id key(const NextWolf&) { return {}; }
};

// One record for each NPC, overwritten on a later day, so the records don't pile up with time.
template <> struct Shelf<NpcWolfReward> {
    static constexpr std::string_view KIND = "npcWolfReward";
    static Id key(const NpcWolfReward& reward) { return reward.npcId; }
};

namespace {

void beginPause(Call& call) {
    call.storage.save(call.player, NextWolf{call.now() + call.settings<WolfSettings>().pause});
}

// A wolf that is new is shown to the game as new once. It goes into the answer with its flag, and
// is saved and announced to the farm without it.
void addToLogin(Call& call) {
    auto wolves = wolvesOn(call, call.player);
    if (wolves.empty() && isWolfDue(call))
        wolves.emplace_back(newWolf(call, call.player)).isNewMonster = true;
    // This must come before the loop, which clears the flags that the game needs to see.
    call.answer.set("updatedMonsters", wolves);
    for (MonsterInstanceInfo& wolf : wolves) {
        // Reads the flag and clears it in one step. Wolves without it are stored already and need
        // no save; one from sendWolf was stored with it and is saved again here.
        if (!std::exchange(wolf.isNewMonster, std::nullopt)) continue;
        call.storage.save(call.player, wolf);
        notifyFarm(call, call.player, wolf);
    }
}

void addToVisit(Call& call, const Id& owner) { call.answer.set("updatedMonsters", wolvesOn(call, owner)); }

// The wolf that a command names. A refusal tells the game how it is now.
MonsterInstanceInfo requestedWolf(Call& call, const Id& owner) {
    MonsterInstanceInfo named;
    named.userId = owner;
    named.farmId = FARM_ID;
    named.monsterType = call.id("monsterType");
    // Registered before the search, so that a wolf that isn't found is reported too. The lambda
    // copies what it needs because it runs after this function has ended.
    call.ifRefused.emplace_back([=](Call& news) { addCurrent(news, named); });
    for (const MonsterInstanceInfo& wolf : wolvesOn(call, owner))
        if (wolf.monsterType == named.monsterType) return wolf;
    throw Refusal{NOT_FOUND_MONSTER};
}

void attackMonster(Call& call) {
    MonsterInstanceInfo wolf = requestedWolf(call, call.id("targetUserId"));
    if (wolf.hp <= 0 || isMissed(wolf.passFinishedAt)) throw Refusal{NOT_FOUND_MONSTER};
    // One hit for each player, and none for the owner, so a wolf takes as many different helpers
    // as it has hp.
    if (wolf.userId == call.player || wolf.wasHitBy(call.player)) throw Refusal{CANNOT_ATTACK_MONSTER};
    // The helpers' ids are joined by commas: after player 12, a hit by player 15 makes "12,15".
    // The first id gets no comma.
    wolf.helpFriends = (wolf.attackers().empty() ? "" : wolf.helpFriends + ",") + call.player.text();
    // From 2 hp a hit leaves 1 and the raid goes on; from 1 it leaves 0 and the wolf is done. It
    // stays stored until the owner calls removeMonster.
    wolf.state = --wolf.hp > 0 ? MonsterState::DOING : MonsterState::DONE;
    call.save(wolf);
    notifyFarm(call, wolf.userId, wolf);
    // The owner's calls for help are of no more use to this player, who can't hit the same wolf
    // twice.
    for (const RequestInfo& request : requestsOf(call, call.player))
        if (request.senderId == wolf.userId && request.has("monster")) dropRequest(call, request);
    // Paid for every accepted hit, not just for the one that beats the wolf.
    grant(call, call.settings<WolfSettings>().attackReward);
}

void attackMonsterInNpcFarm(Call& call) {
    const NpcWolfReward today{call.id("targetUserId"), dayText(call.now())};
    if (call.data.npcFarmList.where([&](const NpcFarm& npc) { return npc.opened && npc.id == today.npcId; })
            .empty())
        throw Refusal{NOT_FOUND_MONSTER};
    const auto last = call.storage.find<NpcWolfReward>(call.player, today.npcId);
    // A second hit on the same day is answered with no items instead of a refusal. Another NPC has
    // its own record and still pays.
    if (last && last->day == today.day) return call.answer.setEmpty("updatedItems");
    call.storage.save(call.player, today);
    grant(call, call.settings<WolfSettings>().attackReward);
}

// The wolf goes for the woolliest of the sheep at home.
std::vector<MonsterPenalty> tearWool(Call& call) {
    const auto& settings = call.settings<WolfSettings>();
    // Brings the farm up to date first, so that the wool is compared and cut as it is now.
    settleFarm(call, call.player);
    auto pets = petsAtHome(call, call.player);
    // Sheep without wool would otherwise take up places among the victims and lose nothing.
    std::erase_if(pets, [](const PetRecord& pet) { return pet.woolGrowingTime <= 0; });
    std::ranges::stable_sort(pets, std::greater(), &PetRecord::woolGrowingTime);
    // The minimum keeps resize from adding blank pets when fewer sheep than mostVictims have wool.
    pets.resize(std::min<std::size_t>(pets.size(), settings.mostVictims));

    std::vector<MonsterPenalty> penalties;
    for (PetRecord& pet : pets) {
        // Both counters shrink by the same share, rounded down: at 30 percent, 1001 becomes 700.
        // The product is made in 64 bits because an int could overflow before the division.
        for (int* wool : {&pet.woolGrowingTime, &pet.lastAddedWoolGrowingTime})
            *wool = static_cast<int>(std::int64_t{*wool} * (100 - settings.lostWoolPercent) / 100);
        call.save(pet);
        // The penalty is a negative fraction, -0.3 for 30 percent, and the pet goes with it as it
        // is after the loss.
        penalties.push_back({pet, -settings.lostWoolPercent / 100.0});
    }
    return penalties;
}

// Settles a raid that was won or has run out of time. A beaten wolf brings the reward at once; one
// that still has hp can't be removed before its time is up, and then costs wool.
void removeMonster(Call& call) {
    const MonsterInstanceInfo wolf = requestedWolf(call, call.player);
    if (wolf.hp > 0 && !isDue(wolf.secondsLeft())) throw Refusal{MONSTER_IS_NOT_FINISHED};
    // Once the wolf is gone, a repeated request ends in requestedWolf's refusal and can't be
    // rewarded or punished again.
    call.remove(wolf);
    notifyFarm(call, call.player, wolf);
    // The pause counts from the settlement, not from the wolf's arrival, so a late settlement
    // delays the next wolf.
    beginPause(call);

    MonsterClearInfo result;
    result.success = wolf.hp <= 0;
    call.didNothing = !result.success;
    if (result.success) {
        grant(call, call.settings<WolfSettings>().successReward);
        // Read after the grant, since the list is made from the items that this request has
        // changed.
        result.rewardItemList = call.items.changedItems();
    } else {
        result.penaltyList = tearWool(call);
    }
    call.answer.set("monsterClearInfo", result);
}

struct WolfPlan {
    std::optional<JsonText> wolf; // any members of a wolf that has just come: {"hp": 2, "isNewMonster": true}
    template <class R> static constexpr Member MEMBERS[] = {member<&R::wolf>("wolf")};
};

void prepare(Call& call, const WolfPlan& plan) {
    if (!plan.wolf) return;
    // A wolf of the wrong form throws here, before anything is stored.
    checkForm(nlohmann::json::parse(plan.wolf->text), schemaOf<MonsterInstanceInfo>(), "wolf",
              [](const std::string& what) { throw std::invalid_argument("plan: " + what); });
    MonsterInstanceInfo wolf = newWolf(call, call.player);
    // A fixed type in place of newWolf's random one makes the plan repeatable. It is set before
    // the plan's text is read, so that the plan can still name another.
    wolf.monsterType = 1;
    readText(&wolf, schemaOf<MonsterInstanceInfo>(), plan.wolf->text);
    call.storage.save(call.player, wolf);
}

// The player's game finds the wolf at its next login, as it does any other.
bool sendWolf(Call& call, std::istream&) {
    if (!wolvesOn(call, call.player).empty()) return false;
    MonsterInstanceInfo wolf = newWolf(call, call.player);
    wolf.isNewMonster = true;
    call.storage.save(call.player, wolf);
    return true;
}

constexpr Command COMMANDS[] = {{"wolf", sendWolf}};

constexpr Endpoint ENDPOINTS[] = {
    {"attackMonster.php", attackMonster, "actorId"},
    {"AttackMonsterInNpcFarm.php", attackMonsterInNpcFarm, "actorId"},
    {"removeMonster.php", removeMonster},
};

}

bool isWolfDue(Call& call) {
    // A player who doesn't qualify returns before the pause is touched, so the first pause starts
    // at the first check that they pass. The test for an empty type list also protects newWolf,
    // which picks from that list.
    if (call.user(call.player).level < call.settings<WolfSettings>().minLevel ||
        call.data.monsterTypeList.size() == 0 ||
        std::ssize(friendsOf(call, call.player)) < MonsterInstanceInfo::FULL_HP)
        return false;
    const auto next = call.storage.find<NextWolf>(call.player);
    // The first check merely starts the pause and still answers false, because next keeps the
    // empty result of the search.
    if (!next) beginPause(call);
    return next && next->at <= call.now();
}

MonsterInstanceInfo newWolf(Call& call, const Id& owner) {
    const auto& types = call.data.monsterTypeList;
    const int duration = call.settings<WolfSettings>().duration;
    MonsterInstanceInfo wolf;
    wolf.userId = owner;
    wolf.farmId = FARM_ID;
    wolf.monsterType = types[call.random(types.size())].id;
    wolf.createdAt = wolf.startedAt = common::dateText(call.now());
    wolf.finishedAt = common::dateText(call.now() + duration);
    // Counts the seconds since the end of the raid, so it starts below zero: a raid of 3600
    // seconds begins at -3600.
    wolf.passFinishedAt = -duration;
    return wolf;
}

std::vector<MonsterInstanceInfo> wolvesOn(Call& call, const Id& owner) {
    auto wolves = call.storage.all<MonsterInstanceInfo>(owner);
    // The state is changed in the returned list and not saved here, so callers must take wolves
    // from this function and not straight from storage.
    for (MonsterInstanceInfo& wolf : wolves)
        if (wolf.secondsLeft() == 0) wolf.state = common::MonsterState::DONE;
    return wolves;
}

extern const Feature WOLVES{.endpoints = ENDPOINTS,
                            .load = loadSettings<WolfSettings>,
                            .addToLogin = addToLogin,
                            .addToVisit = addToVisit,
                            .plan = planPart<WolfPlan, prepare>(),
                            .commands = COMMANDS};

}
