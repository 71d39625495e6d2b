// Buying items, pets, gold and places in the pet stock.
#include "common/records/types/Shop.h"

#include "common/Saturate.h"
#include "common/letters.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Rows.h"
#include "server/core/Feature.h"
#include "server/features/accounts/Account.h"
#include "server/features/trade/Trade.h"
#include "server/model/Farm.h"
#include "server/model/PlayerProgress.h"

namespace server {
namespace {

using namespace common;

constexpr int STOCK_SLOT_CANDIES = 15; // as the diary's question says

void buyItem(Call& call) {
    const EtcItemType* item = call.data.itemTypeList.find(call.id("itemTypeId"));
    const int amount = call.number("amount");
    if (!item || !item->opened || item->buyPrice.empty() || amount < 1 || isLock(item->lockBy, call))
        throw Refusal{ARGUMENT, "the item is locked or not for sale"};
    // A recipe can be bought once and singly; a player who holds it is refused before anything is
    // charged.
    if (item->isCraft && (amount > 1 || call.items.num(item->id) > 0))
        throw Refusal{ARGUMENT, "one such recipe is enough for ever"};
    for (const PriceRow& row : item->buyPrice) {
        // Multiplied in 64 bits, as the product may not fit an int: 3000 times 1000000 is
        // 3000000000. The saturated number then differs from the total, and the purchase is
        // refused instead of being sold for less.
        const std::int64_t total = std::int64_t{row.amount} * amount;
        const int taken = saturate(static_cast<double>(total));
        call.items.take(row.id, taken);
        if (taken != total) throw Refusal{ARGUMENT, "the price can't be counted"};
    }
    // The price has been taken by now; the refusal gives it back, as it undoes the whole request.
    if (!call.items.hasRoomFor(InvenType::ITEM, item->id, amount)) throw Refusal{NO_INVENTORY_CAPACITY};
    call.items.add(item->id, amount);
}

// The pet and its family must both be open and unlocked. A pet whose family isn't in the data is
// not on sale.
bool isOnSale(Call& call, const PetType& type) {
    const PetClassType* family = call.data.petClassTypeList.find(type.classId);
    return type.opened && !type.buyPrice.empty() && !isLock(type.lockBy, call) && family && family->opened &&
           !isLock(family->lockBy, call);
}

// The gotcha tab sells its boxes whatever the pet tab has unlocked.
bool isGotchaOnSale(const Call& call, const PetType& type) {
    const GotchaType* gotcha = call.data.gotchaTypeList.find(type.id);
    return gotcha && gotcha->opened && !type.buyPrice.empty();
}

void buyPet(Call& call) {
    const PetType* type = call.data.petTypeList.find(call.id("petTypeId"));
    // Any one of the three ways is enough, so a pet that is locked in the shop can still be bought
    // through a gotcha or a trade offer.
    const bool isForSale =
        type && (isOnSale(call, *type) || isGotchaOnSale(call, *type) || isOnTradeOffer(call, type->id));
    if (!isForSale) throw Refusal{CANNOT_BUY_PET_TYPE};
    if (roomOn(call, call.player) < 1) throw Refusal{OVER_POPULATION};
    const std::string name = call.text("name");
    const bool isAvailable = isAvailableName(call, name, LONGEST_NAME);
    call.answer.set("isAvailableName", isAvailable);
    // A name that isn't allowed is no refusal: the game gets isAvailableName as false and can ask
    // again. This has to be settled before the payment below, so that such a try costs nothing.
    call.didNothing = !isAvailable;
    if (!isAvailable) return;

    // One ticket stands for the whole price. Without a ticket the normal price is due, even for a
    // type that accepts tickets.
    if (type->useTicket && call.items.num(ItemType::GOTCHATICKET) > 0)
        call.items.take(ItemType::GOTCHATICKET, 1);
    else
        call.items.pay(type->buyPrice);

    PetRecord pet = newPet(call, *type);
    pet.name = name;
    // A mystery box is kept as a pet that remembers its box type. Only a pet bought openly enters
    // the collection here; the box's own type doesn't.
    pet.wasBox = call.data.mysteryBoxTypeList.find(type->id) != nullptr;
    if (pet.wasBox)
        pet.boxId = type->id;
    else
        collect(call, type->id);
    call.save(pet);
}

// The request only names the pack. Its cost and its gold both come from the server's data.
void buyGold(Call& call) {
    const GoldInfo* pack = call.data.goldInfoList.find(call.id("goldInfoId"));
    if (!pack || !pack->opened) throw Refusal{CANNOT_FIND_GOLD_TYPE_INFO};
    call.items.take(ItemType::CASH, pack->cost);
    call.items.add(ItemType::MONEY, pack->goldNum);
}

void buyStockSlot(Call& call) {
    call.items.take(ItemType::CASH, STOCK_SLOT_CANDIES);
    // This is a copy, so the new place counts only once the record has been saved.
    UserRecord user = call.user(call.player);
    ++user.petInvenNum;
    call.save(user);
}

constexpr Endpoint ENDPOINTS[] = {
    {"buyItem.php", buyItem},
    {"buyPet.php", buyPet},
    {"buyGold.php", buyGold},
    {"buyStockSlot.php", buyStockSlot},
};

}

extern const Feature SHOP{.endpoints = ENDPOINTS};

}
