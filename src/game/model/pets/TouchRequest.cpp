/*
 * Picks one pet at a time to ask for a touch, driven by the global timer. One tick counter,
 * restarted by wait(), measures both the pause before a request and the life of the request.
 * isAsking() checks the pet's condition afresh, so a pet that no longer qualifies stops asking
 * even before the next tick clears it.
 */
#include "game/model/pets/TouchRequest.h"

#include "common/records/types/Pet.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/GameTimer.h"
#include "game/lib/chance.h"
#include "game/model/EnvironmentData.h"
#include "game/model/pets/PetCommands.h"
#include "game/model/pets/PetLists.h"

namespace game {

namespace {

constexpr int PATIENCE = 30;

}

TouchRequest::TouchRequest(Game& game)
    : Module(game) {
    wait();
    observe(GameTimer::GLOBAL_TIMER, [this] { tick(); });
}

void TouchRequest::wait() {
    touchDelay_ = 0;
    nextCheckDelay_ = chance::between(15, 59);
}

bool TouchRequest::wantsTouch(const PetRecord& pet) const {
    const common::PetType* type = use<EnvironmentData>().typeOf(pet);
    return type && !isBaby(pet, *type) && pet.state != common::PetState::ILL &&
           pet.passTouch > type->touchInterval;
}

bool TouchRequest::isAsking(const PetRecord& pet) const {
    return target_ == makePetId(pet) && wantsTouch(pet);
}

void TouchRequest::tick() {
    if (use<OwnerPetListProxy>().getNotInvenAndMyFarmPetList().empty()) return;
    const PetRecord* target = target_ ? use<OwnerPetListProxy>().find(*target_) : nullptr;
    if (target_ && (!target || !isAsking(*target))) { // touched, ill or gone
        target_.reset();
        wait();
    }
    ++touchDelay_;
    // A request must outlast both limits: with a delay of 20 it ends at tick 31, with 50 at tick
    // 51. Without a target, a delay of 20 allows a try on each tick from 21 on, until one succeeds
    // or tick 31 restarts the wait.
    if (touchDelay_ <= nextCheckDelay_ || (target_ && touchDelay_ <= PATIENCE)) return;
    const auto last = std::exchange(target_, std::nullopt);
    if (touchDelay_ > PATIENCE) wait();
    pick(last);
}

void TouchRequest::pick(const std::optional<Lanholm::PetKey>& butNot) {
    for (const PetRecord& pet : use<OwnerPetListProxy>().getNotInvenAndMyFarmPetList()) {
        if (!wantsTouch(pet) || butNot == makePetId(pet)) continue;
        // The toss favours pets early in the list. If all are passed over, target_ stays empty.
        if (use<CommandLauncher>().isLocked(lockKey(pet)) || chance::roll(0.5f)) continue;
        target_ = makePetId(pet);
        return wait();
    }
}

}
