/*
 * Compares prices with what the player holds and reacts when it isn't enough. A shortage is found
 * either here, before a command is sent, or in the server's refusal. Both ways lead to a message,
 * or for candy to offerCandy, which prefers the registered popup.
 */
#include "game/ui/Prices.h"

#include "common/records/types/Item.h"
#include "common/records/types/Rows.h"
#include "game/lib/refusedFor.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/ItemListProxy.h"
#include "game/ui/MessageBox.h"

namespace game {

using common::Attr;
using common::ItemType::CASH;

// The three type lists have different element types, hence the generic lambda. An id that its list
// doesn't know gives a blank name too.
std::string Prices::nameOf(const common::PriceRow& row) const {
    const auto nameIn = [&](const auto& types) {
        const auto* type = types.find(row.id);
        return type ? type->name : "";
    };
    const auto& data = use<EnvironmentData>();
    if (row.attr == Attr::ITEM) return nameIn(data.itemTypeList);
    if (row.attr == Attr::DECO) return nameIn(data.decoTypeList);
    return row.attr == Attr::PET ? nameIn(data.petTypeList) : "";
}

int64_t Prices::heldOf(const common::PriceRow& row) const {
    if (row.attr == Attr::ITEM) return use<ItemListProxy>().getItemNum(row.id);
    if (row.attr == Attr::DECO) return use<OwnerDecoListProxy>().getDecoCount(row.id);
    return row.attr == Attr::PET ? use<OwnerPetListProxy>().getPetCount(row.id) : -1;
}

std::optional<Prices::Shortage> Prices::findShortage(const Price& price, int count) const {
    for (const common::PriceRow& row : price) {
        if (row.attr != Attr::ITEM) continue;
        // Widened before multiplying, so that a large amount times count doesn't overflow an int.
        // With an amount of 50, a count of 3 and 120 held, 150 - 120 leaves 30 missing; zero or
        // less means there is enough.
        const int64_t missing = int64_t{row.amount} * count - heldOf(row);
        if (missing > 0) return Shortage{row.id, missing};
    }
    return {};
}

std::optional<Prices::Shortage> Prices::checkCanBuyItem(const Price& price, int count) const {
    const auto shortage = findShortage(price, count);
    if (!shortage) return {};
    // Only the first short row counts. If another item falls short before candy does, the player
    // gets the message and no offer.
    if (shortage->itemTypeId == CASH)
        offerCandy(shortage->missing);
    else
        use<MessageBox>().tell("LACK_ITEM");
    return shortage;
}

bool Prices::isInCash(const Price& price) {
    return std::ranges::any_of(price,
                               [](const auto& row) { return row.attr == Attr::ITEM && row.id == CASH; });
}

bool Prices::showShortage(const Answer& answer) const {
    if (refusedFor(answer, "money"))
        use<MessageBox>().tell("LACK_MONEY");
    else if (refusedFor(answer, "cash"))
        offerCandy();
    else
        return false;
    return true;
}

// The refusal doesn't say how much is missing, so the offer is made without an amount. The result
// stays false even then, which lets the usual message follow.
bool reactToLackOfCandy(Game& game, const Answer& answer) {
    if (refusedFor(answer, "magic") || refusedFor(answer, "enough")) game.use<Prices>().offerCandy();
    return false;
}

void Prices::offerCandy(std::optional<int64_t> missing) const {
    // Until a popup is registered the function is empty, and calling it would throw.
    if (!candyOffer_) return use<MessageBox>().tell("LACK_CASH");
    candyOffer_(missing);
}

}
