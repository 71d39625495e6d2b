/*
 * Keeps the farm's pets under their keys and passes the game's orders on to them. A new pet goes
 * into the map of pets and the standing layer, and its overhead node into the wishes layer;
 * removal has to undo all three. The orders look the pet up first and do nothing when the key is
 * unknown, while the getters then answer with null or an empty optional. Settings for the whole
 * farm stay in the shared `impl_`, where pets added later or other code can read them.
 */
#include "engine/Engine.h"
#include "lanholm/farm/FarmImpl.h"

namespace Lanholm {

void FarmFacade::addPet(const PetKey& key, const common::Id& petTypeId) {
    // A pet that already has this key goes first. Otherwise the new entry would replace it in the
    // map while its nodes stayed in the layers.
    removePet(key);
    const auto pet = engine::make<FarmPet>(key, petTypeId);
    // Somewhere free and in sight, so that the player finds a new sheep, and not among the others.
    const Pasture pasture = impl_->pasture();
    std::uniform_real_distribution<float> place(0, static_cast<float>(pasture.size));
    auto& chance = engine::Engine::get().random();
    // Below zero, so that even a spot without room beats it and the pet gets a position on a full
    // pasture.
    float most = -1;
    // With rooms of 0, 3 and 2, all short of ELBOW_ROOM, the second spot stays the best and the
    // search goes on.
    for (int attempt = 0; attempt < 20 && most < Pasture::ELBOW_ROOM; ++attempt) {
        const float x = place(chance), y = place(chance);
        const engine::Point at = mapPoint(x, y);
        const float room = pasture.free(at) && !pasture.hides(at) ? pasture.room(at, *pet) : 0;
        if (room <= most) continue;
        most = room;
        pet->setPosition(at);
    }
    // `setWishBalloonVisible` reaches only the pets that exist when it is called, so a newcomer
    // has to take over the setting here.
    pet->setBalloonsVisible(impl_->balloonsVisible);
    impl_->pets[key] = impl_->standing->add(pet);
    impl_->wishes->add(pet->overhead);
}

void FarmFacade::removePet(const PetKey& key) {
    const auto pet = impl_->pets.find(key);
    if (pet == impl_->pets.end()) return;
    // A pointer of its own keeps the pet alive, since the map's pointer goes with the entry and
    // the steps below still need the pet.
    const auto kept = pet->second;
    impl_->pets.erase(pet);
    kept->leaveRide();
    kept->overhead->removeFromParent();
    impl_->forget(*kept);
}

void FarmFacade::removeAllPet() {
    while (!impl_->pets.empty()) removePet(PetKey(impl_->pets.begin()->first));
}

FarmObjectPtr FarmFacade::getPet(const PetKey& key) const {
    const auto pet = impl_->pets.find(key);
    return pet == impl_->pets.end() ? nullptr : pet->second;
}

std::optional<engine::Point> FarmFacade::getPetPosition(const PetKey& key) const {
    // An unknown key gives null, which becomes an empty optional, so the caller can tell it from a
    // pet at the origin.
    const FarmPet* pet = impl_->pet(key);
    return pet ? std::optional(pet->position()) : std::nullopt;
}

void FarmFacade::setPetPosition(const PetKey& key, engine::Point at) {
    if (FarmPet* pet = impl_->pet(key)) pet->setPosition(at);
}

void FarmFacade::setPetGrowState(const PetKey& key, PetGrowState state) {
    if (FarmPet* pet = impl_->pet(key)) pet->setGrowState(state);
}

void FarmFacade::setBoxGrowState(const PetKey& key, PetGrowState state, const common::Id& petTypeId) {
    if (FarmPet* pet = impl_->pet(key)) pet->setBoxGrowState(state, petTypeId);
}

std::optional<PetGrowState> FarmFacade::getPetGrowState(const PetKey& key) const {
    const FarmPet* pet = impl_->pet(key);
    return pet ? std::optional(pet->growState()) : std::nullopt;
}

void FarmFacade::setPetAction(const PetKey& key, PetAction action) {
    if (FarmPet* pet = impl_->pet(key)) pet->setAction(action);
}

std::optional<PetAction> FarmFacade::getPetAction(const PetKey& key) const {
    const FarmPet* pet = impl_->pet(key);
    return pet ? std::optional(pet->action()) : std::nullopt;
}

void FarmFacade::setPetFace(const PetKey& key, PetFace face) {
    if (FarmPet* pet = impl_->pet(key)) pet->setFace(face);
}

void FarmFacade::setPetEffectAnimationType(const PetKey& key, PetEffect effect) {
    if (FarmPet* pet = impl_->pet(key)) pet->setEffect(effect);
}

void FarmFacade::setPetStateEffectAnimation(const PetKey& key, PetStateEffect effect, bool on) {
    if (FarmPet* pet = impl_->pet(key)) pet->setStateEffect(effect, on);
}

// Reaches the pets of this moment; `addPet` doesn't apply the setting to later ones.
void FarmFacade::setPetVisible(bool on) {
    for (const auto& [key, pet] : impl_->pets) pet->setVisible(on);
}

void FarmFacade::setPetVisible(const PetKey& key, bool on) {
    if (FarmPet* pet = impl_->pet(key)) pet->setVisible(on);
}

void FarmFacade::petMoveToTarget(const PetKey& key, const engine::NodePtr& target) {
    FarmPet* pet = impl_->pet(key);
    if (pet && target) pet->walkTo(target);
}

void FarmFacade::leavePetFromRidableDeco(const PetKey& key) {
    if (FarmPet* pet = impl_->pet(key)) pet->leaveRide();
}

void FarmFacade::setAllPetNormalAIUpdateEnable(bool on) { impl_->petsStroll = on; }

// --- Wishes

void FarmFacade::setPetEffectIconType(const PetKey& key, PetIcon icon) {
    if (FarmPet* pet = impl_->pet(key)) pet->setIcon(icon);
}

void FarmFacade::setPetWishFruit(const PetKey& key, const common::Id& itemTypeId) {
    if (FarmPet* pet = impl_->pet(key)) pet->setWishFruit(itemTypeId);
}

void FarmFacade::setPetEffectIconVisible(const PetKey& key, bool on) {
    if (FarmPet* pet = impl_->pet(key)) pet->setIconVisible(on);
}

void FarmFacade::setWishBalloonVisible(bool on) {
    impl_->balloonsVisible = on;
    for (const auto& [key, pet] : impl_->pets) pet->setBalloonsVisible(on);
}

// When the handler returns true, `touchEnded` takes the tap as dealt with and doesn't report the
// pet to the game.
void FarmFacade::setWishBalloonCallback(std::function<bool(const PetKey&)> f) {
    impl_->onBalloon = std::move(f);
}

}
