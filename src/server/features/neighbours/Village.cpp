/*
 * Plays the neighbours' side of the game on the same stored records that players have. neighbourOf
 * decides who still counts as a neighbour, and actAs runs an endpoint in that neighbour's name.
 * Before a visit, layOutLand rebuilds a farm whose file has changed, renewFarm clears up and
 * restores its fields and pets, and plantThief then needs the ripe field that this leaves.
 * Whatever is away or being eaten is left out of each layout, so that a running meal isn't
 * overwritten.
 */
#include "server/features/neighbours/Village.h"

#include "server/core/Calendar.h"
#include "server/core/Feature.h"
#include "server/features/accounts/Account.h"
#include "server/features/wolves/Wolf.h"
#include "server/model/Farm.h"
#include "server/model/Outbox.h"
#include "server/model/Postbox.h"
#include "server/model/Requests.h"
#include "server/model/WeeklyScore.h"

namespace server {

using namespace common;

namespace {

constexpr std::string_view LAST_DAY = "last day of the neighbours"; // a counter: a time on that day
constexpr int SCORE_A_HELP = 10, LAST_SEEN_WITHIN = 8 * 3600;

// Which version of its file a neighbour's land was laid out by.
struct Land {
    std::int64_t version = 0;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::version>("version")};
};

}

template <> struct Shelf<Land> {
    static constexpr std::string_view KIND = "neighbourLand";
    // The key is the same for each Land, so an owner has just one.
    static Id key(const Land&) { return {}; }
};

namespace {

// A player could once move to a neighbour's farm, and may still be there.
bool isTakenOver(Call& call, const Id& userId) {
    const auto account = call.storage.find<AccountRecord>(userId);
    return account && !account->secretKey.empty();
}

template <class Record> void removeAll(Call& call, const Id& owner) {
    for (const Record& record : call.storage.all<Record>(owner)) call.storage.remove(owner, record);
}

void layOutPart(Call& call, const Neighbour& neighbour, std::vector<FieldRecord> fields,
                std::vector<PetRecord> pets) {
    layOut(call, {neighbour.user, neighbour.farm, std::move(fields), {}, std::move(pets), {}},
           neighbour.user.userId);
}

bool isAway(Call& call, const Id& owner, const Id& petId) {
    const auto pet = call.storage.find<PetRecord>(owner, petId);
    return pet && isAway(*pet);
}

bool isBeingEaten(Call& call, const Id& owner, const Id& fieldId) {
    const auto field = call.storage.find<FieldRecord>(owner, fieldId);
    return field && field->state == FieldState::INTERRUPTED;
}

// The other neighbours, beginning with the next one.
std::vector<const Neighbour*> othersFrom(Call& call, const Neighbour& neighbour) {
    const auto& all = call.world.content.neighbours;
    // The place comes from the address, so the neighbour must be an element of this very vector
    // and never a copy. With four neighbours and place 2, the steps 1 to 3 visit 3, 0 and 1.
    const auto place = static_cast<std::size_t>(&neighbour - all.data());
    std::vector<const Neighbour*> others;
    for (std::size_t step = 1; step < all.size(); ++step)
        if (const Neighbour* other = neighbourOf(call, all[(place + step) % all.size()].user.userId))
            others.push_back(other);
    return others;
}

// A neighbour looks after their farm: ends the meals that are over, sends other neighbours' sheep home after
// theirs, and throws away the letters and the requests that no longer matter.
void tidyUp(Call& call, const Id& host) {
    Call own(call.world, {}); // what ends here is not for the player's answer
    own.setPlayer(host);
    for (PetRecord& pet : petsOn(call, host))
        if (pet.state == PetState::EAT) settleMeal(own, pet);
    for (const MonsterInstanceInfo& wolf : wolvesOn(call, host))
        if (!wolf.isAtLarge()) call.storage.remove(host, wolf);

    std::vector<std::string> openReports;
    // The pets are read anew, because the meals settled above may have changed their state.
    for (const PetRecord& pet : petsOn(call, host)) {
        if (pet.userId == host) continue;
        // A meal that still runs keeps its report open. A guest whose owner is no longer played by
        // the village stays where it is, as nobody here may act for that owner.
        if (pet.state == PetState::EAT)
            openReports.push_back(RequestType::report(pet));
        else if (neighbourOf(call, pet.userId))
            actAs(call, host, "returnPet.php", naming(pet));
    }
    removeAll<PostBoxInfo>(call, host);
    // Calls about a wolf stay, and so do reports of the meals collected above; the others go.
    for (const RequestInfo& request : requestsOf(call, host))
        if (!request.has("monster") && !std::ranges::count(openReports, request.requestType))
            call.storage.remove(host, request);
}

}

// Gives null both for a stranger and for a neighbour whose account was taken over, so callers need
// only one test. The pointer leads into the loaded content, as othersFrom requires.
const Neighbour* neighbourOf(Call& call, const Id& userId) {
    for (const Neighbour& neighbour : call.world.content.neighbours)
        if (neighbour.user.userId == userId) return isTakenOver(call, userId) ? nullptr : &neighbour;
    return nullptr;
}

bool actAs(Call& call, const Id& actor, std::string_view endpoint, Call::Parameters parameters) {
    const Endpoint* found = findEndpoint(endpoint);
    // An unknown name is a mistake in the program, so it is thrown outside the try block and isn't
    // turned into false.
    if (!found) throw std::logic_error("no endpoint " + std::string(endpoint));
    parameters.emplace(found->player, actor.text());
    Call act(call.world, std::move(parameters));
    act.setPlayer(actor);
    try {
        call.storage.allOrNothing([&] { found->run(act); });
    } catch (const Refusal&) {
        // A refusal is an ordinary outcome: callers try a deed and go by the result. The actor is
        // then not noted as seen.
        return false;
    }
    noteSeen(call, actor, call.now());
    return true;
}

Call::Parameters naming(const PetRecord& pet) {
    return {{"userId", pet.userId.text()}, {"farmId", pet.farmId.text()}, {"petId", pet.petId.text()}};
}

void attack(Call& call, const Id& attacker, const MonsterInstanceInfo& wolf) {
    actAs(call, attacker, "attackMonster.php",
          {{"targetUserId", wolf.userId.text()}, {"monsterType", wolf.monsterType.text()}});
}

void moveNeighboursIn(Call& call) {
    for (const Neighbour& neighbour : call.world.content.neighbours) {
        UserRecord user = call.world.content.firstFarm.user;
        user.userId = neighbour.user.userId;
        // Must come before the saves below, or the keyless account would replace the one that the
        // player logs in with.
        if (isTakenOver(call, user.userId)) continue;
        user.name = neighbour.user.name;
        user.thumbnailURL = neighbour.user.thumbnailURL;
        user.level = neighbour.user.level;
        user.externalId = neighbour.user.externalId;
        user.state = neighbour.user.state;
        user.farmId = FARM_ID;
        user.tutorialDone = true;
        call.storage.save(user.userId, user);
        AccountRecord account; // without a key: nobody can log in to it
        account.state = AccountState::OK;
        call.storage.save(user.userId, account);
    }
}

void layOutLand(Call& call, const Neighbour& neighbour) {
    const Id owner = neighbour.user.userId;
    const auto land = call.storage.find<Land>(owner);
    if (land && land->version == neighbour.version) return;
    removeAll<FieldRecord>(call, owner);
    removeAll<DecoRecord>(call, owner);
    // Only pets at home are removed. One that is away keeps its record and is struck from the plan
    // below, so the layout doesn't put it back home in the middle of its trip.
    for (const PetRecord& pet : call.storage.all<PetRecord>(owner))
        if (pet.currentUserId == owner) call.storage.remove(owner, pet);
    FarmPlan plan = neighbour;
    std::erase_if(plan.pets, [&](const PetRecord& pet) { return isAway(call, owner, pet.petId); });
    layOut(call, plan, owner);
    // Saved last, as this mark makes later visits skip the whole rebuilding until the version
    // differs again.
    call.storage.save(owner, Land{neighbour.version});
}

void renewFarm(Call& call, const Neighbour& host) {
    const Id owner = host.user.userId;
    // Goes first, so that meals which are over are settled before the filters below ask what is
    // still in use.
    tidyUp(call, owner);
    auto fields = host.fields;
    auto pets = host.pets;
    std::erase_if(fields, [&](const FieldRecord& field) { return isBeingEaten(call, owner, field.fieldId); });
    std::erase_if(pets, [&](const PetRecord& pet) { return isAway(call, owner, pet.petId); });
    layOutPart(call, host, fields, pets);
}

void plantThief(Call& call, const Neighbour& host) {
    auto field = call.storage.find<FieldRecord>(host.user.userId, host.bait.value_or(-1));
    // A field that is already being eaten is INTERRUPTED, not BEARED, so it gets no second thief.
    if (!field || field->state != FieldState::BEARED) return;
    for (const Neighbour* owner : othersFrom(call, host)) {
        auto sheep = hungrySheepOf(call, *owner);
        if (!sheep) continue;
        // The meal begins in a Call of the sheep's owner, so its effects don't land in the
        // visiting player's answer.
        Call own(call.world, {});
        own.setPlayer(sheep->userId);
        return beginMeal(own, *sheep, *field);
    }
}

// Picks the last grown pet in the owner's file and returns nothing if there is none or it is still
// away afterwards.
std::optional<PetRecord> hungrySheepOf(Call& call, const Neighbour& owner) {
    const auto isGrown = [](const PetRecord& pet) { return pet.growPoint > 0; };
    const auto last = std::find_if(owner.pets.rbegin(), owner.pets.rend(), isGrown);
    if (last == owner.pets.rend()) return std::nullopt;
    const Id ownerId = owner.user.userId;
    if (const auto stored = call.storage.find<PetRecord>(ownerId, last->petId)) {
        // The sheep may only be waiting for its host to end the meal and send it home. On a
        // player's farm nothing is tidied, and the sheep counts as away.
        if (stored->currentUserId != ownerId && neighbourOf(call, stored->currentUserId))
            tidyUp(call, stored->currentUserId);
        if (isAway(call, ownerId, last->petId)) return std::nullopt;
    }
    PetRecord sheep = *last;
    // One second past the growing time makes it due for a meal: 600 gives 601.
    sheep.passFeedComplete = sheep.lastAddedWoolGrowingTime + 1;
    layOutPart(call, owner, {}, {sheep});
    // Read back from storage, so that the caller works with the record as it was laid out.
    return call.storage.find<PetRecord>(ownerId, sheep.petId);
}

MonsterInstanceInfo wolfOf(Call& call, const Neighbour& caller) {
    const Id owner = caller.user.userId;
    // A wolf that the player has already hit isn't offered again; it is replaced by a new one.
    for (const MonsterInstanceInfo& wolf : wolvesOn(call, owner))
        if (wolf.isAtLarge() && !wolf.wasHitBy(call.player)) return wolf;
    removeAll<MonsterInstanceInfo>(call, owner);
    const MonsterInstanceInfo wolf = newWolf(call, owner);
    // This wolf is never saved: the call for help names a wolf that the player won't find on the
    // farm.
    if (caller.wolf == Neighbour::Wolf::GONE) return wolf;
    call.storage.save(owner, wolf);
    // The next neighbour strikes first. The wolf returned is the copy from before that attack.
    if (const auto others = othersFrom(call, caller); !others.empty())
        attack(call, others[0]->user.userId, wolf);
    return wolf;
}

void passDay(Call& call) {
    // The counter belongs to the whole world, so the first step of a day does this for everyone.
    // Days without a step aren't made up for: after three of them, the scores rise once.
    if (dayText(call.storage.counter(LAST_DAY)) == dayText(call.now())) return;
    call.storage.setCounter(LAST_DAY, call.now());
    for (const Neighbour& neighbour : call.world.content.neighbours) {
        const Id userId = neighbour.user.userId;
        if (isTakenOver(call, userId)) continue;
        // Whole-number division: level 2 gives 3 and level 10 gives 3 + 3 = 6. The 1 added to the
        // draw below keeps a draw of 0 from scoring nothing.
        const int mostHelps = 3 + neighbour.user.level / 3;
        addFriendScore(call, userId, SCORE_A_HELP * (1 + call.random(static_cast<std::size_t>(mostHelps))));
        noteSeen(call, userId, call.now() - call.random(LAST_SEEN_WITHIN));
    }
}

}
