/*
 * Clears a player's records of kinds that are no longer in the content tables. Decorations go
 * first: their tenants move to the stock, then the decoration becomes a house if sheep lack room,
 * or else is removed and paid for. After that sheep get a valid breed and wish, and stored goods
 * are dropped, with gold for decorations. Every decision rests on isRetired, so an empty table
 * changes nothing.
 */
#include "server/model/Retired.h"

#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Pet.h"
#include "server/model/Farm.h"

namespace server {
namespace {

using namespace common;

void payOut(Call& call, int decorations) {
    call.items.add(ItemType::MONEY, decorations * call.settings<FarmSettings>().retiredDecoGold);
}

// The smallest house for so many sheep, or else the largest.
const DecoType* houseFor(const StaticData& data, int sheep) {
    const auto misfit = [&](const DecoType& house) {
        // Pairs compare the shortage first, then the distance. For 5 sheep, houses for 3, 6 and 10
        // give (true, 2), (false, 1) and (false, 5), so 6 wins. If all are too small, the largest
        // comes closest.
        return std::pair(house.population < sheep, std::abs(house.population - sheep));
    };
    const DecoType* best = nullptr;
    for (const DecoType& type : data.decoTypeList)
        if (type.type == ItemCategory::HOUSE && type.population > 0 &&
            (!best || misfit(type) < misfit(*best)))
            best = &type;
    return best;
}

bool replaceByHouse(Call& call, DecoRecord deco) {
    // Negative room is the number of sheep without a place: -4 means 4 homeless. With room to
    // spare no house is looked for.
    const int homeless = -roomOn(call, call.player);
    const DecoType* house = homeless > 0 ? houseFor(call.data, homeless) : nullptr;
    if (!house) return false;
    const Placement ground = groundOf(call, call.player);
    const Tile place = ground.getEmptyArea(footprintOf(deco, *house), Layer::STANDING);
    deco.x = place.x;
    deco.y = place.y;
    // The search may find no place that is free, so its result is tested before anything is saved.
    // On false the caller removes the decoration and pays for it.
    if (!ground.isFree(footprintOf(deco, *house), Layer::STANDING)) return false;
    deco.decoTypeId = house->id;
    deco.state = DecoState::COMPLETE;
    // The decoId is unchanged, so the house takes over the old decoration's record.
    call.storage.save(call.player, deco);
    return true;
}

void moveTenantsToStock(Call& call, const DecoRecord& building) {
    for (PetRecord& pet : call.storage.all<PetRecord>(call.player)) {
        // 0 means that the sheep lives in no building, so it must not match one.
        if (pet.sheepartId == 0 || pet.sheepartId != building.decoId) continue;
        pet.sheepartId = 0;
        pet.inInventory = true;
        call.storage.save(call.player, pet);
    }
}

void replaceDecos(Call& call) {
    for (const DecoRecord& deco : call.storage.all<DecoRecord>(call.player)) {
        if (!isRetired(call.data.decoTypeList, deco.decoTypeId)) continue;
        // Must happen whether or not a house follows, as the sheep would otherwise still refer to
        // the old building.
        moveTenantsToStock(call, deco);
        if (replaceByHouse(call, deco)) continue;
        call.storage.remove(call.player, deco);
        payOut(call, 1);
    }
}

void replacePets(Call& call) {
    for (PetRecord& pet : call.storage.all<PetRecord>(call.player)) {
        const bool breedLeft = isRetired(call.data.petTypeList, pet.petTypeId);
        const bool wishLeft = isRetired(call.data.cropTypeList, pet.wishItem);
        if (breedLeft) {
            // The first row exists, because an empty breed table retires nothing.
            const PetType& breed = call.data.petTypeList[0];
            pet.petTypeId = breed.id;
            // Keeps the quality within the new breed's limit: 80 with a limit of 50 becomes 50.
            pet.quality = std::min(pet.quality, breed.maxQuality);
            pet.wasBox = false;
        }
        if (wishLeft) pet.wishItem = newWish(call, call.player);
        if (breedLeft || wishLeft) call.storage.save(call.player, pet);
    }
}

void clearInventory(Call& call) {
    for (const ItemRecord& item : call.storage.all<ItemRecord>(call.player))
        if (isRetired(call.data.itemTypeList, item.itemTypeId)) call.storage.remove(call.player, item);
    for (const InventoryRecord& slot : call.storage.all<InventoryRecord>(call.player)) {
        const bool isDeco = slot.invenType == InvenType::DECO;
        // The slot's type decides which table its id belongs to, as decorations and items are
        // looked up separately.
        if (isDeco ? !isRetired(call.data.decoTypeList, slot.itemTypeId)
                   : !isRetired(call.data.itemTypeList, slot.itemTypeId))
            continue;
        call.storage.remove(call.player, slot);
        // Pays for each piece in the slot, so a stack of 3 brings three times the gold. Items
        // bring none.
        if (isDeco) payOut(call, slot.num);
    }
    for (const TempInventoryRecord& entry : call.storage.all<TempInventoryRecord>(call.player)) {
        if (!isRetired(call.data.decoTypeList, entry.itemTypeId)) continue;
        call.storage.remove(call.player, entry);
        payOut(call, entry.num);
    }
}

}

void replaceRetiredKinds(Call& call) {
    replaceDecos(call);
    replacePets(call);
    clearInventory(call);
}

}
