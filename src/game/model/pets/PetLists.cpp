/*
 * Keeps three live lists of pets: those on the farm on screen, the player's own on any farm, and
 * the player's in the stock. Each constructor ties its list to named parts of the server's
 * answers. From then on a timer tick lets time pass in the first two lists, refreshes wishes
 * through PetRules and sends notices once its loop is done. The screen's list asks the server
 * about a meal that should be over, while the owner's list ends meals away from home by itself.
 * Queries for several pets return copies, built with the helpers at the top.
 */
#include "game/model/pets/PetLists.h"

#include "common/records/types/Crop.h"
#include "common/records/types/Pet.h"
#include "common/rules/Farms.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FarmViewProxy.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/friends/RequestLists.h"
#include "game/model/pets/PetCommands.h"
#include "game/model/pets/PetOrder.h"
#include "game/model/pets/PetRules.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/screen/EffectStateProxy.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

using common::isAway;
using common::PetState;
using common::PetType;
using Lanholm::PetKey;

namespace {

using PetTest = std::function<bool(const PetRecord&)>;

// Copying into PetRecords cuts list entries such as PetInstanceInfo down to the plain record, so
// the wish and the grade don't come along.
template <class List> PetRecords those(const List& pets, const PetTest& wanted) {
    PetRecords found;
    std::ranges::copy_if(pets, std::back_inserter(found), wanted);
    return found;
}

// The pointer leads into the list that was passed, so that list must outlive it: pass the proxy's
// own list, not a copy made for the call. Null means that no pet matched.
template <class List> auto firstOf(const List& pets, const PetTest& wanted) {
    const auto found = std::ranges::find_if(pets, wanted);
    return found == pets.end() ? nullptr : &*found;
}

int sizeOf(const PetRecords& pets) { return static_cast<int>(pets.size()); }
bool any(const PetRecord&) { return true; }

PetRecords joined(PetRecords first, const PetRecords& second) {
    first.insert(first.end(), second.begin(), second.end());
    return first;
}

// Without the diary's sort buttons, lists keep their order of arrival.
PetRecords sorted(Game& game, PetRecords pets, PetSortMode mode, bool reversed = false) {
    if (game.use<EnvironmentData>().settings.diarySortButtonVisible != "true") return pets;
    const auto isBefore = [&order = game.use<PetOrder>(), mode](const PetRecord& a, const PetRecord& b) {
        if (mode == PetSortMode::NAME) return order.petNameSortfunc(a, b);
        return mode == PetSortMode::BIRTH ? order.petBirthSortfunc(a, b) : order.petClassSortfunc(a, b);
    };
    // The other direction swaps the two pets in each comparison instead of turning the finished
    // list round, so pets that rank equal keep their order of arrival both ways.
    std::ranges::stable_sort(
        pets, [&](const auto& a, const auto& b) { return reversed ? isBefore(b, a) : isBefore(a, b); });
    return pets;
}

// True when the wish has changed. A pet in the air keeps its wish until it has landed.
bool refreshWish(Game& game, const Lanholm::FarmFacade& farm, PetInstanceInfo& pet) {
    const auto action = farm.getPetAction(makePetId(pet));
    if (action == Lanholm::PET_ACTION_STATE_JUMPING_TO_FRUIT ||
        action == Lanholm::PET_ACTION_STATE_LEVEL_UP_JUMP)
        return false;
    const PetWishType wish = game.use<PetRules>().getWishCommand(pet);
    return std::exchange(pet.wish, wish) != wish;
}

}

// --- On screen

CurrentPetListProxy::CurrentPetListProxy(Game& game)
    : ListProxy(game) {
    // What counts is whose ground the pet stands on, not whose pet it is, so guests pass and the
    // host's travelling pets don't.
    const auto isHere = [this](const PetRecord& pet) {
        return pet.currentUserId == use<CurrentFarmInfoProxy>()->userId;
    };
    updateFrom(DispatchResponseCmd::LOGIN, "cityPets");
    updateFrom(DispatchResponseCmd::VISIT, "updatedPets");
    // This line and the next split updatedPets between them by opposite tests: a pet that stands
    // here is merged, any other is dropped from the list.
    updateListFrom("updatedPets", isHere);
    removeListFrom("updatedPets", std::not_fn(isHere)); // it went to another farm
    removeListFrom("removedPets");
    removeListFrom("removedCurrentPets", std::not_fn(isHere));
    updateListFrom("removedCurrentPets", isHere); // it came home
    observe(CurrentUserRequestListProxy::UPDATE, [this] { followRequests(); });
    observe(CurrentUserRequestListProxy::UPDATE_LIST, [this] { followRequests(); });
    observe(CurrentUserRequestListProxy::REMOVE_LIST, [this] { followRequests(); });
    observe(GameTimer::PROXY_TIMER, [this] { tick(); });
}

const PetInstanceInfo* CurrentPetListProxy::getPet(const Id& petId, const Id& userId) const {
    return firstOf(getList(),
                   [&](const PetRecord& pet) { return pet.petId == petId && pet.userId == userId; });
}

PetRecords CurrentPetListProxy::getOwnerPetList() const {
    return those(getList(), [this](const PetRecord& pet) { return use<PetRules>().isMyPet(pet); });
}

PetRecords CurrentPetListProxy::getFriendPetList() const {
    return getExceptedList(&PetRecord::userId, use<OwnerInfoProxy>()->userId);
}

int CurrentPetListProxy::getNumberOfPetOfTargetUser(const Id& userId) const {
    return static_cast<int>(std::ranges::count(getList(), userId, &PetRecord::userId));
}

// Lambs and sheep at a meal are passed over. Sheep that wish for crops 4, 4 and 7 give {4: 2, 7:
// 1}; a crop that nobody wishes for has no entry.
std::map<Id, int> CurrentPetListProxy::getHungryPetList() const {
    const auto& rules = use<PetRules>();
    std::map<Id, int> wishes;
    for (const PetRecord& pet : getOwnerPetList())
        if (!rules.isBaby(pet) && rules.isHungry(pet) && pet.state != PetState::EAT) ++wishes[pet.wishItem];
    return wishes;
}

int CurrentPetListProxy::getPetListIndex(const PetRecord& pet) const {
    const auto found = std::ranges::find(getList(), makePetId(pet), makePetId);
    return found == getList().end() ? -1 : static_cast<int>(std::distance(getList().begin(), found)) + 1;
}

void CurrentPetListProxy::merged(PetInstanceInfo& pet) { refreshWish(game(), farm(), pet); }

bool CurrentPetListProxy::timePasses() const { return !use<CurrentUserInfoProxy>().isNpc(); }

void CurrentPetListProxy::tick() {
    // During a game not even time moves on here, whereas an effect, tested below, holds back only
    // the wishes and the meals.
    if (use<FarmViewProxy>().isGamePlaying()) return;
    advanceTime();
    if (use<EffectStateProxy>().isRunning()) return;
    // Both lists fill during the loop and are used after it, so that neither a listener nor a
    // command can change the records while they are being walked.
    std::vector<PetKey> changed;
    std::vector<PetRecord> fed;
    for (PetInstanceInfo& pet : records()) {
        const PetKey key = makePetId(pet);
        if (use<CommandLauncher>().isLocked(lockKey(pet))) continue;
        if (pet.state == PetState::IDLE && refreshWish(game(), farm(), pet)) changed.push_back(key);
        // A pet is fetched as often as backoff_ permits for as long as its meal counts as over.
        // Any other pet has its tries reset, so its next meal starts afresh.
        if (!isMealOver(pet))
            backoff_.reset(key);
        else if (backoff_.shouldTry(key, use<GameTimer>().now()))
            fed.push_back(pet);
    }
    notify(changed);
    for (const PetRecord& pet : fed)
        runAsyncCmd(UpdatePetCmd(pet), CommandProgress{.seconds = EffectTime::ETC});
}

// The wishes of lambs depend on the requests, which an answer applies after its pets.
void CurrentPetListProxy::followRequests() {
    std::vector<PetKey> changed;
    for (PetInstanceInfo& pet : records())
        if (use<PetRules>().isBaby(pet) && refreshWish(game(), farm(), pet))
            changed.push_back(makePetId(pet));
    notify(changed);
}

// The field may know first that the meal is over: the server has ended it for another player's game, or a cut
// scene was playing here.
bool CurrentPetListProxy::isMealOver(const PetRecord& pet) const {
    if (pet.state != PetState::EAT) return false;
    const FieldRecord* field = use<CurrentFieldListProxy>().find(pet.currentFieldId);
    if (!field || !isEatenBy(*field, pet)) return true;
    const auto duration = stateDuration(*field, use<EnvironmentData>());
    // A field without a duration keeps the meal going. With a duration of 60, a pet at 60 still
    // eats and one at 61 is done.
    return duration && pet.passFeedStart > *duration;
}

// --- The player's

OwnerPetListProxy::OwnerPetListProxy(Game& game)
    : ListProxy(game) {
    const auto isMine = [this](const PetRecord& pet) { return use<PetRules>().isMyPet(pet); };
    updateFrom(DispatchResponseCmd::LOGIN, "ownerPets");
    updateListFrom("updatedPets", isMine);
    // The part that can take a pet off the screen's list is an update here: the pet has moved but
    // is still the player's.
    updateListFrom("removedCurrentPets", isMine);
    removeListFrom("removedPets", isMine);
    on(
        DispatchResponseCmd::CHANGES, "updateCharmbattlePet",
        [this](const PetRecords& trained) { updateCharmbattlePet(trained); }, isMine);
    observe(GameTimer::PROXY_TIMER, [this] { tick(); });
}

// A training answer can put stocked pets into this list. The test for them sits here, so the
// queries built on select needn't repeat it.
PetRecords OwnerPetListProxy::select(const PetTest& wanted) const {
    return those(getList(), [&](const PetRecord& pet) { return !pet.inInventory && wanted(pet); });
}

const OwnerPetInfo* OwnerPetListProxy::getPet(const Id& petId) const {
    return firstOf(getList(), [&](const PetRecord& pet) { return pet.petId == petId; });
}

const OwnerPetInfo* OwnerPetListProxy::getPetByTypeId(const Id& petTypeId) const {
    return firstOf(getList(),
                   [&](const PetRecord& pet) { return !pet.inInventory && pet.petTypeId == petTypeId; });
}

int OwnerPetListProxy::getTotalPetCount() const { return sizeOf(select(any)); }

int OwnerPetListProxy::getPetCount(const Id& petTypeId) const {
    return sizeOf(select([&](const PetRecord& pet) { return pet.petTypeId == petTypeId; }));
}

int OwnerPetListProxy::isHavePetCountByClass(const Id& classId) const {
    return sizeOf(select([&](const PetRecord& pet) {
        const PetType* type = use<EnvironmentData>().typeOf(pet);
        return type && type->classId == classId;
    }));
}

int OwnerPetListProxy::getFullQualityPetCountByClass(const Id& classId, int rareness) const {
    return sizeOf(select([&](const PetRecord& pet) {
        const PetType* type = use<EnvironmentData>().typeOf(pet);
        return type && type->classId == classId && type->rareness == rareness &&
               use<PetRules>().isFullQuality(pet);
    }));
}

int OwnerPetListProxy::getFullQualityPetCountByTypeId(const Id& petTypeId) const {
    return sizeOf(getFullQualityPetsByTypeId(petTypeId));
}

int OwnerPetListProxy::getBabyPetCount() const { return sizeOf(getBabyPetList()); }
int OwnerPetListProxy::getAdultPetCount() const { return sizeOf(getAdultPetList()); }

int OwnerPetListProxy::getNumberOfPetInFriendUser(const Id& userId) const {
    return static_cast<int>(std::ranges::count(getList(), userId, &PetRecord::currentUserId));
}

PetRecords OwnerPetListProxy::getFullQualityPetsByTypeId(const Id& petTypeId) const {
    return select([&](const PetRecord& pet) {
        return pet.petTypeId == petTypeId && use<PetRules>().isFullQuality(pet);
    });
}

PetRecords OwnerPetListProxy::getAdultPetList() const {
    return select([this](const PetRecord& pet) { return !use<PetRules>().isBaby(pet); });
}

PetRecords OwnerPetListProxy::getBabyPetList() const {
    return select([this](const PetRecord& pet) { return use<PetRules>().isBaby(pet); });
}

// No stocked pet comes twice, since select leaves out those that training has put into this list.
// The any test filters nothing; it just turns the stock's list into PetRecords.
PetRecords OwnerPetListProxy::getTotalPetList() const {
    return joined(sorted(game(), select(any), PetSortMode::CLASS),
                  sorted(game(), those(use<OwnerStockPetListProxy>().getList(), any), PetSortMode::CLASS));
}

PetRecords OwnerPetListProxy::getNotInventoryPetList() const {
    return sorted(game(), select(any), petSortMode);
}

PetRecords OwnerPetListProxy::getNotInvenAndMyFarmPetList() const { return select(std::not_fn(isAway)); }

PetRecords OwnerPetListProxy::getNotInvenAndNotStickerAndMyFarmPetList() const {
    return those(getAdultPetList(), [](const PetRecord& pet) { return !isAway(pet) && !pet.applySticker; });
}

PetRecords OwnerPetListProxy::getCharmBattleSelectPetList() const {
    const auto isAdult = [this](const PetRecord& pet) { return !use<PetRules>().isBaby(pet); };
    return joined(select(isAdult), those(use<OwnerStockPetListProxy>().getList(), isAdult));
}

PetRecords OwnerPetListProxy::getDiaryPetList() const {
    return joined(use<CurrentPetListProxy>().getOwnerPetList(), select(isAway));
}

PetRecords OwnerPetListProxy::getHungryPetList() const {
    return select([this](const PetRecord& pet) { return use<PetRules>().checkReadyToSteal(pet); });
}

void OwnerPetListProxy::merged(OwnerPetInfo& pet) { refreshWish(game(), farm(), pet); }

void OwnerPetListProxy::tick() {
    advanceTime();
    std::vector<PetKey> changed;
    std::vector<std::pair<PetKey, int>> grown;
    for (OwnerPetInfo& pet : records()) {
        // The new grade goes in and the old one comes out. At a pet's first tick there is no old
        // one, so the new one stands in and nothing has grown. Later, 2 becoming 3 is growth and 3
        // becoming 2 isn't.
        const int grade = use<PetRules>().getStars(pet),
                  before = std::exchange(pet.grade, grade).value_or(grade);
        if (grade > before) grown.emplace_back(makePetId(pet), grade);
        // Stars are compared before this line, so that a new one isn't missed during an effect.
        // Wishes and meals wait until it has ended.
        if (use<EffectStateProxy>().isRunning()) continue;
        if (pet.state == PetState::IDLE && refreshWish(game(), farm(), pet))
            changed.push_back(makePetId(pet));
        // This comes after the wish: a meal that ends here makes the pet idle, and a later tick
        // finds its next wish.
        if (pet.state == PetState::EAT) endMealAwayFromHome(pet);
    }
    notify(changed);
    for (const auto& [pet, grade] : grown) send(NEW_STAR, pet, grade);
}

// With the end of the meal, the time until the sheep is hungry again begins.
void OwnerPetListProxy::endMealAwayFromHome(PetRecord& pet) const {
    if (!isAway(pet)) return;
    const common::CropType* crop = use<EnvironmentData>().cropTypeList.find(pet.lastFeedCrop);
    // The longer of the crop's and the pet's own eating time counts: with 60 and 90, a pet at 90
    // still eats and one at 91 is done. An unknown crop leaves the pet eating.
    if (!crop || pet.passFeedStart <= std::max(crop->eatDuration, pet.eatDuration)) return;
    pet.state = PetState::IDLE;
    common::completeMeal(pet, crop->woolTimeAdd);
}

OwnerPetListProxy::Pushes OwnerPetListProxy::getPushList() {
    advanceTime();
    const auto& rules = use<PetRules>();
    const auto& texts = use<LocalizeManager>();
    Pushes pushes;
    for (const PetRecord& pet : getList()) {
        const PetType* type = use<EnvironmentData>().typeOf(pet);
        if (!type || pet.state == PetState::ILL || pet.inInventory) continue;
        if (const auto seconds = getWoolTime(pet, *type))
            pushes.harvest.push_back(
                {*seconds, texts.getString("PUSH_TIME_TO_HARVEST", pet.name), "harvest"});
        if (rules.isHungry(pet)) continue;
        // Lambs go by their type's interval, sheep by the wool time that the last meal added. An
        // interval of 3600 with 1000 passed leaves 2600 seconds.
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
    // Wool time earned so far and what the present meal will add must together reach the need: 400
    // and a meal worth 300 cover 600, but 400 alone doesn't.
    if (pet.woolGrowingTime + (meal ? meal->woolTimeAdd : 0) < needed) return std::nullopt;
    const int eating = meal ? std::max(meal->eatDuration, pet.eatDuration) - pet.passFeedStart : 0;
    // Wool waits for the rest of the meal, so both rests add up. A meal of 90 with 30 passed and a
    // need of 600 with 350 grown give 60 + 250 = 310. Each rest stops at 0, so an overdue meal
    // doesn't shorten the other.
    return std::max(eating, 0) + std::max(needed - grownWool(pet), 0);
}

// --- In the stock

OwnerStockPetListProxy::OwnerStockPetListProxy(Game& game)
    : ListProxy(game) {
    updateFrom(DispatchResponseCmd::LOGIN, "ownerStockPets");
    updateListFrom("updatedStockPets");
    removeListFrom("removedStockPets");
    on(DispatchResponseCmd::CHANGES, "updateCharmbattlePet",
       [this](const PetRecords& trained) { updateCharmbattlePet(trained); });
}

// The answer's part can hold trained pets from the farms as well; just the stocked ones may enter
// this list.
void OwnerStockPetListProxy::updateCharmbattlePet(const PetRecords& trained) {
    updateList(those(trained, [](const PetRecord& pet) { return pet.inInventory; }), false);
}

const PetRecord* OwnerStockPetListProxy::getPet(const Id& petId) const {
    return firstOf(getList(), [&](const PetRecord& pet) { return pet.petId == petId; });
}

// The mode is the one kept by the owner's list. When sorted by class, the rarest pets come first
// here and last there.
PetRecords OwnerStockPetListProxy::getSortList() const {
    return sorted(game(), those(getList(), any), use<OwnerPetListProxy>().petSortMode, true);
}

}
