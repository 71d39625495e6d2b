// Pets that eat on other farms: reporting, allowing, kicking and returning them. (They get there in
// pets/Meals.cpp.)
#include "common/rules/Traps.h"
#include "server/core/Feature.h"
#include "server/model/Deadlines.h"
#include "server/model/Farm.h"
#include "server/model/Outbox.h"
#include "server/model/Requests.h"
#include "server/model/StealLog.h"

namespace server {
namespace {

using namespace common;

// The pet that a command names, on whichever farm, as it is now. A refusal tells the game of it.
PetRecord requestedTraveller(Call& call, const Id& owner, const Id& farmId) {
    const Id petId = call.id("petId");
    call.ifRefused.emplace_back([=](Call& news) { addCurrentPet(news, owner, petId); });
    auto pet = call.storage.find<PetRecord>(owner, petId);
    if (!pet || pet->farmId != farmId) throw Refusal{NOT_FOUND_PET};
    settleMeal(call, *pet);
    return *pet;
}

// A pet on a farm that isn't its owner's.
PetRecord requestedVisitor(Call& call, const Id& owner, const Id& farmId) {
    const PetRecord pet = requestedTraveller(call, owner, farmId);
    if (!isAway(pet)) throw Refusal{PET_WENT_HOME};
    return pet;
}

// The field from which the thief eats. A meal that has just ended counts too.
FieldRecord fieldEatenBy(Call& call, const PetRecord& thief) {
    const auto field = call.storage.find<FieldRecord>(thief.currentUserId, thief.currentFieldId);
    const bool hasJustEaten = thief.state == PetState::IDLE && !isMissed(thief.passFeedComplete) && field &&
                              field->state == FieldState::DONE && !isMissed(field->passUpdatedAt);
    if (!field || (thief.state != PetState::EAT && !hasJustEaten)) throw Refusal{MEAL_IS_OVER};
    return *field;
}

void saveVisitor(Call& call, const PetRecord& pet) {
    call.save(pet);
    notifyFarm(call, pet.currentUserId, pet);
    notify(call, pet.userId, pet);
}

std::vector<RequestInfo> dropReports(Call& call, const PetRecord& thief) {
    return dropRequests(call, thief.currentUserId, RequestType::report(thief));
}

// The report lasts as long as the meal.
RequestInfo report(Call& call, const Id& reporter, PetRecord thief) {
    const FieldRecord field = fieldEatenBy(call, thief);
    if (thief.stealState != PetStealState::NONE) throw Refusal{ALREADY_HAVE_SAME_REQUEST};
    thief.stealState = PetStealState::REPORTED;
    saveVisitor(call, thief);
    const int rest = std::max(stateDuration(field, call.data).value_or(0) - field.passUpdatedAt, 0);
    return addRequest(call, {field.userId, reporter, RequestType::report(thief), FARM_ID, rest});
}

void reportStealPet(Call& call) {
    const PetRecord thief = requestedVisitor(call, call.id("petUserId"), call.id("petFarmId"));
    const Id host = call.id("recverId");
    if (thief.currentUserId != host) throw Refusal{NOT_FOUND_PET};
    if (call.player == host || call.player == thief.userId)
        throw Refusal{ARGUMENT, "neither host nor owner reports the thief"};
    call.answer.add("updatedRequests", report(call, call.player, thief));
}

void allowStealPet(Call& call) {
    PetRecord thief = requestedVisitor(call, call.id("petUserId"), call.id("petFarmId"));
    if (fieldEatenBy(call, thief).userId != call.player) throw Refusal{NOT_FOUND_PET};
    thief.stealState = PetStealState::ALLOWED;
    saveVisitor(call, thief);
    dropReports(call, thief);
}

// The owner of the farm may, unless they have allowed the meal; the thief's own game kicks it off a hot trap.
bool mayKick(Call& call, const PetRecord& thief, const FieldRecord& field) {
    if (call.player == field.userId) return thief.stealState != PetStealState::ALLOWED;
    return call.player == thief.userId && trapOf(field.useItemId, call.data) == Trap::HOT;
}

// The crop is saved, and the thief loses all its wool.
void kickPet(Call& call) {
    PetRecord thief = requestedVisitor(call, call.id("userId"), call.id("farmId"));
    FieldRecord field = fieldEatenBy(call, thief);
    if (!mayKick(call, thief, field)) throw Refusal{ARGUMENT, "the player may not kick this sheep"};
    const Id host = field.userId;

    thief.state = PetState::SCOLDED;
    thief.stealState = PetStealState::KICKED;
    thief.woolGrowingTime = thief.lastAddedWoolGrowingTime = 0;
    saveVisitor(call, thief);
    logOutcome(call, thief, &StealCropLogInfo::isKick);

    field.state = FieldState::BEARED;
    field.passUpdatedAt = 0;
    field.attachedUserId = field.attachedFarmId = field.attachedPetId = -1;
    call.save(field);
    notifyFarm(call, host, field);

    addRequest(call, {thief.userId, host, RequestType::kicked(thief), FARM_ID});
    for (const RequestInfo& reported : dropReports(call, thief))
        addRequest(call, {reported.senderId, host, RequestType::resultReport(thief), FARM_ID});
}

// The server knows whether the pet has stolen a meal, whatever the request says.
void returnPet(Call& call) {
    PetRecord pet = requestedTraveller(call, call.id("userId"), call.id("farmId"));
    if (!isAway(pet)) { // its owner and the host wanted the same, and one was quicker
        call.didNothing = true;
        return addCurrentPet(call, pet.userId, pet.petId);
    }
    const Id host = pet.currentUserId;
    if (call.player != host && call.player != pet.userId) throw Refusal{NOT_FOUND_PET};
    if (pet.state == PetState::EAT) throw Refusal{ARGUMENT, "the sheep is still eating"};
    if (pet.stealState != PetStealState::KICKED) logOutcome(call, pet, &StealCropLogInfo::isSteal);
    dropReports(call, pet);

    sendHome(pet);
    call.storage.save(pet.userId, pet);
    call.answer.add(pet.userId == call.player ? "removedCurrentPets" : "removedPets", pet);
    notifyFarm(call, host, pet);
    notifyFarm(call, pet.userId, pet);
}

void gainReportReward(Call& call) {
    const RequestInfo result{call.player, call.id("senderId"), call.text("requestType")};
    if (!result.requestType.starts_with("result_report") || !hasRequest(call, result))
        throw Refusal{CANNOT_FIND_REQUEST};
    dropRequest(call, result);
    call.items.add(call.data.settings.reportRewards);
}

// --- Plans

// A meal that has just begun on a ripe field of another farm. Owner and host are the player unless named.
struct Theft {
    std::optional<Id> owner, host, reporter;
    Id petId, fieldId;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::owner>("owner"), member<&R::host>("host"),       member<&R::reporter>("reporter"),
        member<&R::petId>("petId"), member<&R::fieldId>("fieldId"),
    };
};

struct TheftPlan {
    std::vector<Theft> thefts;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::thefts>("thefts")};
};

void prepare(Call& call, const TheftPlan& plan) {
    for (const Theft& theft : plan.thefts) {
        auto pet = call.storage.find<PetRecord>(theft.owner.value_or(call.player), theft.petId);
        auto field = call.storage.find<FieldRecord>(theft.host.value_or(call.player), theft.fieldId);
        if (!pet || !field || field->state != FieldState::BEARED || pet->userId == field->userId)
            throw std::invalid_argument("a theft needs a pet, and a ripe field of another player");
        beginMeal(call, *pet, *field);
        logTheft(call, *pet, *field);
        if (theft.reporter) report(call, *theft.reporter, *pet);
    }
}

constexpr Endpoint ENDPOINTS[] = {
    {"reportStealPet.php", reportStealPet, "senderId"},
    {"allowStealPet.php", allowStealPet},
    {"kickPet.php", kickPet, "actorUserId"},
    {"returnPet.php", returnPet, "actorUserId"},
    {"gainReportReward.php", gainReportReward, "recverId"},
};

}

extern const Feature STEALING{.endpoints = ENDPOINTS, .plan = planPart<TheftPlan, prepare>()};

}
