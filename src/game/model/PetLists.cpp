/*
 * Keeps three lists of pets in step with the server's answers: those on the farm on screen, the
 * player's own, and those in stock. One answer can feed several lists, each taking the records
 * that its filter accepts. Between answers the timer drives the first two: time advances first,
 * then wishes, overdue meals and grades are derived from the new times. The player's list also
 * works out the local pushes for wool and hunger.
 */
#include "game/model/PetLists.h"

#include "common/rules/Farms.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EffectStateProxy.h"
#include "game/model/EnvironmentData.h"
#include "game/model/FarmOnScreen.h"
#include "game/model/FieldLists.h"
#include "game/model/InputModeProxy.h"
#include "game/model/PetCommands.h"
#include "game/model/PetRules.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

using common::PetState;
using common::PetType;
using Lanholm::PetKey;

CurrentPetListProxy::CurrentPetListProxy(Game& game)
    : ListProxy(game) {
    // An update can also carry pets that stand elsewhere. The same test decides both who enters
    // this list and, negated, who leaves it.
    const auto isHere = [this](const PetRecord& pet) {
        return pet.currentUserId == use<CurrentFarmInfoProxy>()->userId;
    };
    updateFrom(DispatchResponseCmd::LOGIN, "cityPets");
    updateFrom(DispatchResponseCmd::VISIT, "updatedPets");
    updateListFrom("updatedPets", isHere);
    removeListFrom("updatedPets", std::not_fn(isHere)); // it went to another farm
    removeListFrom("removedPets");
    removeListFrom("removedCurrentPets");
    observe(GameTimer::PROXY_TIMER, [this] { tick(); });
}

bool CurrentPetListProxy::timePasses() const { return !use<CurrentUserInfoProxy>().isNpc(); }

void CurrentPetListProxy::tick() {
    advanceTime();
    // Time has already advanced above, so an effect only puts off wishes and fetches, not the
    // clocks.
    if (use<EffectStateProxy>().isRunning()) return;
    std::vector<PetKey> changed;
    std::vector<PetRecord> fed;
    for (PetInstanceInfo& pet : records()) {
        const PetKey key = makePetId(pet);
        // While its key is locked, a pet gets neither a new wish nor a fetch, and its backoff
        // stays as it is.
        if (use<CommandLauncher>().isLocked(lockKey(pet))) continue;
        if (pet.state == PetState::IDLE && refreshWish(pet)) changed.push_back(key);
        // Forgetting the pauses here lets the next meal be asked about at once when it ends. While
        // the same meal stays over, the pauses between tries are 2, 4, 8 seconds and so on, up to
        // 300.
        if (!isMealOver(pet))
            backoff_.reset(key);
        else if (backoff_.shouldTry(key, use<GameTimer>().now()))
            fed.push_back(pet);
    }
    // Notices and commands wait until the loop is done, so nothing that they set off can change
    // the list during the walk.
    notify(changed);
    for (const PetRecord& pet : fed) runAsyncCmd(UpdatePetCmd(pet), {.seconds = EffectTime::ETC});
}

// A pet in the air keeps its wish until it has landed.
bool CurrentPetListProxy::refreshWish(PetInstanceInfo& pet) const {
    const auto action = farm().getPetAction(makePetId(pet));
    if (action == Lanholm::PET_ACTION_STATE_JUMPING_TO_FRUIT ||
        action == Lanholm::PET_ACTION_STATE_LEVEL_UP_JUMP)
        return false;
    const PetWishType wish = use<PetRules>().getWishCommand(pet);
    // The exchange stores the new wish and returns the old one, so this is true only when the wish
    // has changed.
    return std::exchange(pet.wish, wish) != wish;
}

bool CurrentPetListProxy::isMealOver(const PetRecord& pet) const {
    if (pet.state != PetState::EAT) return false;
    const FieldRecord* field = use<CurrentFieldListProxy>().find(pet.currentFieldId);
    // A meal can only be judged by its field; without that field in the list, or in another state,
    // nothing is fetched.
    if (!field || field->state != common::FieldState::INTERRUPTED) return false;
    const auto duration = stateDuration(*field, use<EnvironmentData>());
    // With a duration of 60, a meal at 60 seconds is not over yet, but at 61 it is.
    return duration && pet.passFeedStart > *duration;
}

OwnerPetListProxy::OwnerPetListProxy(Game& game)
    : ListProxy(game) {
    const auto isMine = [this](const PetRecord& pet) { return use<PetRules>().isMyPet(pet); };
    updateFrom(DispatchResponseCmd::LOGIN, "ownerPets");
    updateListFrom("updatedPets", isMine);
    // Leaving the farm on screen doesn't end ownership. The same key removes the pet from
    // CurrentPetListProxy, but here it only brings the new record.
    updateListFrom("removedCurrentPets", isMine);
    removeListFrom("removedPets", isMine);
    observe(GameTimer::PROXY_TIMER, [this] { tick(); });
}

int OwnerPetListProxy::getPetCount(const Id& petTypeId) const {
    return static_cast<int>(std::count_if(getList().begin(), getList().end(),
                                          [&](const PetRecord& pet) { return pet.petTypeId == petTypeId; }));
}

int OwnerPetListProxy::getBabyPetCount() const {
    return static_cast<int>(std::count_if(getList().begin(), getList().end(),
                                          [&](const PetRecord& pet) { return use<PetRules>().isBaby(pet); }));
}

int OwnerPetListProxy::getAdultPetCount() const { return static_cast<int>(getListN()) - getBabyPetCount(); }

void OwnerPetListProxy::tick() {
    advanceTime();
    for (OwnerPetInfo& pet : records()) {
        const int grade = use<PetRules>().getPetGrade(pet);
        // The first grade counts as seen, so nothing is celebrated for it. Later a rise from 1 to
        // 2 is, while a drop is just stored. The grade is stored on other farms too, so a rise
        // missed there isn't made up for at home.
        const int seen = std::exchange(pet.grade, grade).value_or(grade);
        if (grade > seen && use<CurrentFarmInfoProxy>().isMyFarm()) celebrate(pet, grade);
    }
}

// A new star; full quality only counts with the rarer breeds.
void OwnerPetListProxy::celebrate(const PetRecord& pet, int grade) const {
    // Grade 3 with rareness 3 is full; grade 2 with rareness 2 is only a step up.
    const bool isFull = grade >= 3 && grade == use<EnvironmentData>().typeOf(pet)->rareness;
    use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    use<EffectStateProxy>().reserveEffect(
        {isFull ? EffectStateProxy::PET_QUAILTY_FULL_UP : EffectStateProxy::PET_QUAILTY_UP, makePetId(pet),
         grade});
}

OwnerPetListProxy::Pushes OwnerPetListProxy::getPushList() {
    // The times below are counted from the pets' passed seconds, which must be current first.
    advanceTime();
    const auto& rules = use<PetRules>();
    const auto& texts = use<LocalizeManager>();
    Pushes pushes;
    for (const PetRecord& pet : getList()) {
        const PetType* type = use<EnvironmentData>().typeOf(pet);
        if (!type || pet.state == PetState::ILL) continue;
        // This comes before the hunger check because a hungry pet may still have wool to announce.
        // A pet that isn't hungry can get both kinds of push.
        if (const auto seconds = getWoolTime(pet, *type))
            pushes.harvest.push_back(
                {*seconds, texts.getString("PUSH_TIME_TO_HARVEST", pet.name), "harvest"});
        if (rules.isHungry(pet)) continue;
        if (rules.isBaby(pet))
            pushes.babyHungry.push_back({type->babyFeedInterval - pet.passFeedComplete,
                                         texts.getString("PUSH_BADY_HUNGRY", pet.name, pet.name), "hungry"});
        else
            pushes.hungry.push_back({pet.lastAddedWoolGrowingTime - pet.passFeedComplete,
                                     texts.getString("PUSH_SHEEP_HUNGRY", pet.name, pet.name), "hungry"});
    }
    return pushes;
}

// Seconds until it can be shorn; nothing when it has to eat first.
std::optional<int> OwnerPetListProxy::getWoolTime(const PetRecord& pet, const PetType& type) const {
    if (isBaby(pet, type)) return std::nullopt;
    const auto& data = use<EnvironmentData>();
    const common::CropType* meal =
        pet.state == PetState::EAT ? data.cropTypeList.find(pet.lastFeedCrop) : nullptr;
    const int needed = woolOf(pet, type, data).growingTime;
    // The meal being eaten counts in advance. If 100 is needed and 60 is there, a meal that adds
    // 50 is enough, but one that adds 30 gives 90, and no time can be told.
    if (pet.woolGrowingTime + (meal ? meal->woolTimeAdd : 0) < needed) return std::nullopt;
    const int eating = meal ? meal->eatDuration - pet.passFeedStart : 0;
    // Eating and growing follow each other. With 20 seconds of the meal left and 60 of 100 grown,
    // the result is 20 + 40 = 60. Each part is held at zero by itself, so a meal that has run over
    // doesn't shorten the growing.
    return std::max(eating, 0) + std::max(needed - grownWool(pet), 0);
}

OwnerStockPetListProxy::OwnerStockPetListProxy(Game& game)
    : ListProxy(game) {
    updateFrom(DispatchResponseCmd::LOGIN, "ownerStockPets");
    updateListFrom("updatedStockPets");
    removeListFrom("removedStockPets");
}

}
