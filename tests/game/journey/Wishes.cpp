/*
 * Decides what a player does of their own accord. `followWishes` looks at the ship first and turns
 * to the collection only if `wants_.gold` isn't set after that. Both ways choose among the breeds
 * that `isMissing` finds, and leave the buying, trading and magic to other methods of `Player`.
 */
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Rows.h"
#include "game/features/trade/TradingPetInfoListProxy.h"
#include "game/model/pets/PetCollectionListProxy.h"
#include "game/model/pets/PetLists.h"
#include "journey/Player.h"

namespace journey {

using namespace game;

void Player::followWishes() {
    lookAtShip();
    if (!wants_.gold) completeCollection();
}

std::ptrdiff_t Player::breedsMissing() {
    return std::ranges::count_if(data().petTypeList,
                                 [this](const PetType& breed) { return isMissing(breed); });
}

bool Player::isMissing(const PetType& breed) {
    return breed.diary && !use<PetCollectionListProxy>().getPetCollectionInfo(breed.id);
}

// A breed that isn't opened must come by magic: its spell has to be open and the breed it starts
// from within reach too. If C is made from B and B from the opened A, both spells and A's own lock
// must be open. The `src` links must come to an end, or the recursion won't.
bool Player::isWithinReach(const PetType& breed) {
    if (breed.opened) return isOpen(breed.lockBy);
    const auto magic = magicFor(breed);
    return magic && isOpen(magic->spell->lockBy) &&
           isWithinReach(*data().petTypeList.find(magic->spell->codi[magic->page].src));
}

// Obtains the cheapest missing breed; those that only magic brings come last. If none is within reach, the
// next ones need more land.
void Player::completeCollection() {
    // Only the first row of a price counts. Breeds without a price get the largest int and so come
    // last.
    const auto price = [](const PetType* breed) {
        return breed->buyPrice.empty() ? std::numeric_limits<int>::max() : breed->buyPrice.front().amount;
    };
    const auto missing = data().petTypeList.where(
        [this](const PetType& breed) { return isMissing(breed) && isWithinReach(breed); });
    if (missing.empty())
        growFarm();
    else
        obtainBreed(**std::ranges::min_element(missing, {}, price));
}

// --- The trade center

bool Player::hasSheepFromShip() {
    return std::ranges::any_of(use<OwnerPetListProxy>().getTotalPetList(),
                               [this](const PetRecord& pet) { return breedOf(pet).tradeLevel.has_value(); });
}

// For the first sheep on board that the collection lacks.
void Player::lookAtShip() {
    if (!isOpen(data().settings.tradeCenter)) return;
    const auto& offer = use<TradingPetInfoListProxy>().getSellPetInfo();
    for (int card = 0; card < std::ssize(offer); ++card) {
        const PetType& breed = *data().petTypeList.find(offer[card].petId);
        if (!isMissing(breed)) continue;
        // The first missing breed settles the matter either way; later cards aren't looked at,
        // even if they cost less.
        if (!affords(breed.buyPrice)) return tradeSheep();
        if (makeRoomForSheep()) adoptFromShip(card);
        return;
    }
}

}
