// Decorations and buildings: bought, built, moved, stored and sold; and the size of the farm they stand on.
#include "common/records/types/Deco.h"
#include "common/records/types/Farm.h"
#include "common/rules/Prices.h"
#include "server/core/Feature.h"
#include "server/features/inventory/TempInventory.h"
#include "server/model/Deadlines.h"
#include "server/model/Farm.h"
#include "server/model/PlayerProgress.h"
#include "server/model/Rewards.h"

namespace server {
namespace {

using namespace common;

struct DecoSettings {
    static constexpr const char* FILE = "decorations.json";

    int treasureGold = 0; // hidden in a decoration

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::treasureGold>("treasureGold"),
    };
};

using ItemCategory::HOUSE;

// The player's own decoration that a command names, with its type.
struct RequestedDeco {
    // A copy, in contrast to the type, which refers to the game data. Changes to it last only if
    // the caller saves them.
    DecoRecord deco;
    const DecoType& type;
};

const DecoType& typeOfDeco(Call& call, const Id& decoTypeId) {
    const DecoType* type = call.data.decoTypeList.find(decoTypeId);
    if (!type) throw Refusal{ARGUMENT, "no such type of decoration"};
    return *type;
}

RequestedDeco requestedDeco(Call& call) {
    const auto deco = call.storage.find<DecoRecord>(call.player, call.id("decoId"));
    if (!deco || deco->farmId != call.id("farmId")) throw Refusal{ARGUMENT, "no such decoration"};
    return {*deco, typeOfDeco(call, deco->decoTypeId)};
}

// Restarts the elapsed time, so that time spent in the old state doesn't count for the new one.
// The caller has to save the record.
void enter(Call& call, DecoRecord& deco, DecoState state) {
    deco.state = state;
    deco.passStateUpdatedAt = 0;
    deco.stateUpdatedAt = dateText(call.now());
}

// Takes the position from the request and tests it against the given ground. When a decoration is
// moved, the caller must have removed its old footprint from that ground.
void place(Call& call, DecoRecord& deco, const DecoType& type, const Placement& ground) {
    deco.x = call.number("x");
    deco.y = call.number("y");
    deco.direction = call.number("direction") != 0;
    if (!ground.isFree(footprintOf(deco, type), layerOf(type))) throw Refusal{CANNOT_BUY_THERE};
}

int houseLimit(Call& call) {
    // The steps are looked up by the current farm size; a size without a step falls back to the
    // default limit.
    const ExtendCost* step = call.data.extendCostList.find(PlayerProgress(call).farmSize());
    return step ? step->house : call.data.settings.defaultHouseLimit;
}

bool isHouse(Call& call, const DecoRecord& deco) {
    const DecoType* type = call.data.typeOf(deco);
    return type && type->type == HOUSE;
}

// Whether pets need the room of this building.
bool isLivedIn(Call& call, const DecoRecord& house, const DecoType& type) {
    const auto pets = call.storage.all<PetRecord>(call.player);
    // A building with pets inside is needed, however much room there is elsewhere.
    if (type.type == ItemCategory::SHEEPART &&
        std::ranges::count(pets, house.decoId, &PetRecord::sheepartId) > 0)
        return true;
    const int room = getHappyPoint(house, call.data);
    // Compares what the house gives with the room on the farm: a house for 5 is needed while
    // roomOn gives 3, and can go when it gives 5 or more.
    return room > 0 && room > roomOn(call, call.player);
}

bool mayBeStored(Call& call, const DecoRecord& deco, const DecoType& type) {
    // A building that is under construction, or ready but not opened yet, can't be put away.
    // sellDeco has no such condition.
    return deco.state == DecoState::COMPLETE && !isLivedIn(call, deco, type);
}

// Answers tell of a stored decoration as one without a place.
void takeOffMap(Call& call, DecoRecord deco) {
    call.storage.remove(call.player, deco);
    deco.x = deco.y = -1;
    deco.inInventory = true;
    call.answer.add("updatedDecos", deco);
}

// Builds a new decoration at the place that the request names.
void addDeco(Call& call, const DecoType& type, DecoState state) {
    const auto decos = call.storage.all<DecoRecord>(call.player);
    // Houses still under construction count towards the limit, as the state isn't looked at.
    const auto houses = std::ranges::count_if(decos, [&](const auto& deco) { return isHouse(call, deco); });
    if (type.type == HOUSE && houses >= houseLimit(call))
        throw Refusal{ARGUMENT, "the farm has all its houses"};

    DecoRecord deco;
    deco.userId = call.player;
    deco.farmId = FARM_ID;
    deco.decoTypeId = type.id;
    deco.createdAt = dateText(call.now());
    // Throws if the ground is taken, before an id is assigned and before anything is saved.
    place(call, deco, type, groundOf(call, call.player));
    deco.decoId = newDecoId(call);
    enter(call, deco, state);
    call.save(deco);
}

// The owner's tap opens a building that is ready. For a type without build time any visitor's game sends this
// too: it gets no error if the owner has sold the building meanwhile.
void getDeco(Call& call) {
    // The owner comes from the request and may be somebody other than the caller.
    auto deco = call.storage.find<DecoRecord>(call.id("userId"), call.id("decoId"));
    if (!deco) {
        DecoRecord sold;
        sold.userId = call.id("userId");
        sold.farmId = FARM_ID;
        sold.decoId = call.id("decoId");
        return call.answer.add("removedDecos", sold);
    }
    const int duration = typeOfDeco(call, deco->decoTypeId).buildingDuration;
    // With a duration of 600 and 450 passed, 150 remain and the building isn't ready. Time alone
    // doesn't complete it: the state changes here or in skipDecoBuild.
    const bool isReady = deco->state == DecoState::BUILDING && isDue(duration - deco->passStateUpdatedAt);
    if (isReady && (deco->userId == call.player || duration <= 0)) enter(call, *deco, DecoState::COMPLETE);
    call.save(*deco);
}

void buyDeco(Call& call) {
    const DecoType& type = typeOfDeco(call, call.id("decoTypeId"));
    // Owning the item that the type names in decoId opens a locked type. It doesn't help with a
    // type that isn't opened, and buying doesn't use it up.
    const bool hasPermit = type.decoId && call.items.num(*type.decoId) > 0;
    if (!type.opened || (isLock(type.lockBy, call) && !hasPermit))
        throw Refusal{ARGUMENT, "the decoration is locked or not for sale"};
    addDeco(call, type, type.buildingDuration > 0 ? DecoState::BUILDING : DecoState::COMPLETE);
    call.items.pay(type.buyPrice);
}

void takeDeco(Call& call) {
    const auto usable = call.items.usableSlots(InvenType::DECO);
    const auto slot = std::ranges::find(usable, call.number("slotIndex"), &InventoryRecord::slotIndex);
    if (slot == usable.end()) throw Refusal{NOT_ENOUGH_ITEM};
    call.items.takeFromSlot(*slot, 1);
    // What comes out of the inventory stands complete at once, even if its type has a build time.
    // The house limit and the test of the ground still apply, as they are part of addDeco.
    addDeco(call, typeOfDeco(call, slot->itemTypeId), DecoState::COMPLETE);
}

void takeDecoFromTempInven(Call& call) {
    const DecoType& type = typeOfDeco(call, call.id("itemTypeId"));
    // The temporary inventory is asked by type, not by slot as in takeDeco.
    takeSetAside(call, type.id, 1);
    addDeco(call, type, DecoState::COMPLETE);
}

void storeDeco(Call& call, const DecoRecord& deco, const DecoType& type) {
    if (!mayBeStored(call, deco, type)) throw Refusal{ARGUMENT, "the decoration can't be put away"};
    // A single decoration is refused when the inventory is full, while allInInventoryDeco sets the
    // surplus aside.
    if (!call.items.hasRoomFor(InvenType::DECO, type.id, 1)) throw Refusal{NO_INVENTORY_CAPACITY};
    call.items.addDeco(type.id, 1);
    takeOffMap(call, deco);
}

// What finds no slot goes to the temporary inventory.
void allInInventoryDeco(Call& call) {
    const bool storesTiles = call.id("decoType") == "tile";
    std::map<Id, int> surplus;
    for (const DecoRecord& deco : call.storage.all<DecoRecord>(call.player)) {
        const DecoType* type = call.data.typeOf(deco);
        // One request stores either the floor tiles or everything else. The test is made anew for
        // each decoration, because every house taken away leaves less room: if the first house of
        // 5 lowers roomOn from 6 to 1, a second house of 5 stays.
        if (!type || (layerOf(*type) == Layer::FLOOR) != storesTiles || !mayBeStored(call, deco, *type))
            continue;
        if (call.items.hasRoomFor(InvenType::DECO, type->id, 1))
            call.items.addDeco(type->id, 1);
        else
            ++surplus[type->id];
        takeOffMap(call, deco);
    }
    // Collected by type, so that each type is set aside once with its total.
    for (const auto& [decoTypeId, num] : surplus) setAside(call, decoTypeId, num);
}

void moveDeco(Call& call) {
    auto [deco, type] = requestedDeco(call);
    // The same command also puts a decoration away; the position in the request is then ignored.
    if (call.number("inInventory") != 0) return storeDeco(call, deco, type);
    Placement ground = groundOf(call, call.player);
    // Uses the old position, so it has to come before place overwrites it. Otherwise a large
    // building moved by one field would collide with itself.
    ground.remove(footprintOf(deco, type), layerOf(type));
    place(call, deco, type, ground);
    call.save(deco);
}

void sellDeco(Call& call) {
    const auto [deco, type] = requestedDeco(call);
    // A type with a sellCheck can be sold only once the lock in it is open.
    const bool isKept = type.sellCheck && isLock(type.sellCheck->lockBy, call);
    if (isKept || isLivedIn(call, deco, type)) throw Refusal{ARGUMENT, "the decoration can't be sold"};
    grant(call, type.sellPrice);
    call.remove(deco);
}

void skipDecoBuild(Call& call) {
    auto [deco, type] = requestedDeco(call);
    // A building that was completed in the meantime costs nothing. For the others the price
    // depends on the time that is left, not on the whole build time.
    if (deco.state == DecoState::BUILDING) {
        call.items.take(ItemType::CASH, getRequireMagicNum(type.buildingDuration - deco.passStateUpdatedAt));
        enter(call, deco, DecoState::COMPLETE);
    }
    call.save(deco);
}

// Sheep hide little treasures in what stands around.
void touchDeco(Call& call) {
    auto [deco, type] = requestedDeco(call);
    // The time has to exceed the term: with a term of 100, nothing is found at 100, but at 101
    // there is. A type without a term never hides anything.
    const bool isHidden = type.touchTerm && deco.passTouchedAt > *type.touchTerm;
    call.didNothing = !isHidden || isLock(call.data.settings.findTreasure, call);
    if (!call.didNothing) {
        call.items.add(ItemType::MONEY, call.settings<DecoSettings>().treasureGold);
        // Only a find starts the waiting time again; a tap that comes too early doesn't prolong
        // it.
        deco.passTouchedAt = 0;
    }
    call.save(deco);
}

// The farm grows step by step; the next one is for sale.
void extendFarm(Call& call) {
    auto farm = call.storage.find<FarmRecord>(call.player);
    if (!farm || farm->farmId != call.id("farmId")) throw Refusal{ARGUMENT, "no such farm"};
    const ExtendCost* next = nullptr;
    // The list needn't be sorted. At size 16, steps to 24, 20 and 28 give 20. A locked step isn't
    // skipped: if 20 is locked, 24 can't be bought either.
    for (const ExtendCost& step : call.data.extendCostList)
        if (step.sizeTo > farm->farmSize && (!next || step.sizeTo < next->sizeTo)) next = &step;
    if (!next || isLock(next->lockBy, call)) throw Refusal{EXPAND_LOCKED};
    call.items.pay(next->buyPrice);
    farm->farmSize = next->sizeTo;
    call.save(*farm);
}

void addToVisit(Call& call, const Id& owner) {
    auto decos = call.storage.all<DecoRecord>(owner);
    // Only what stands on the map is sent, to a visitor as well as to the owner at login.
    std::erase_if(decos, [](const DecoRecord& deco) { return deco.inInventory; });
    call.answer.set("updatedDecos", decos);
}

void addToLogin(Call& call) { addToVisit(call, call.player); }

constexpr Endpoint ENDPOINTS[] = {
    {"getDeco.php", getDeco, ""},
    {"buyDeco.php", buyDeco},
    {"moveDeco.php", moveDeco},
    {"sellDeco.php", sellDeco},
    {"skipDecoBuild.php", skipDecoBuild},
    {"touchDeco.php", touchDeco},
    {"extendFarm.php", extendFarm},
    {"takeDeco.php", takeDeco},
    {"takeDecoFromTempInven.php", takeDecoFromTempInven},
    {"allInInventoryDeco.php", allInInventoryDeco},
};

}

extern const Feature DECORATIONS{.endpoints = ENDPOINTS,
                                 .load = loadSettings<DecoSettings>,
                                 .addToLogin = addToLogin,
                                 .addToVisit = addToVisit};

}
