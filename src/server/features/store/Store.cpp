// Candy purchases: the store's receipts are verified and credited.
#include "common/Receipts.h"
#include "common/records/types/Shop.h"
#include "common/rules/Prices.h"
#include "server/core/Feature.h"

namespace server {
namespace {

using namespace common;

// A player has this record from their first purchase on.
struct Purchases {
    std::int64_t paidCandies = 0; // bought and not yet spent; candies that were given are spent first
    template <class R> static constexpr Member MEMBERS[] = {member<&R::paidCandies>("paidCandies")};
};

struct ChargeBonus {
    Id bonusTypeId = -1; // none: this server runs no campaigns
    template <class R> static constexpr Member MEMBERS[] = {member<&R::bonusTypeId>("bonusTypeId")};
};

}

// The key is empty, so a player has a single record and each save replaces the one before.
template <> struct Shelf<Purchases> {
    static constexpr std::string_view KIND = "purchases";
    static Id key(const Purchases&) { return {}; }
};

// The orders that were credited, found by their id whoever got them.
template <> struct Shelf<StoreOrder> {
    static constexpr std::string_view KIND = "storeOrder";
    static Id key(const StoreOrder& order) { return order.orderId; }
    // The mark lets verify find an order without knowing which player it was credited to.
    static std::string mark(const StoreOrder& order) { return order.orderId; }
};

namespace {

// Credits one order that verify has found to be signed and new. The order is saved along with the
// candies, and that record is what makes the same receipt count as a repeat next time.
void credit(Call& call, const StoreOrder& order) {
    const bool isCandy = order.productId.starts_with(CANDY_PRODUCT);
    // The pack's id is what follows the prefix in the product id. Other products leave the pointer
    // null and are refused like an unknown or closed pack.
    const CandyInfo* pack =
        isCandy ? call.data.candyInfoList.find(order.productId.substr(CANDY_PRODUCT.size())) : nullptr;
    if (!pack || !pack->opened) throw Refusal{CANNOT_FIND_CANDY_INFO};

    // Read before the save below, because a missing record is what tells candiesOf that this is
    // the first purchase.
    const auto before = call.storage.find<Purchases>(call.player);
    const int candies = candiesOf(*pack, !before);
    call.items.add(ItemType::CASH, candies);
    call.storage.save(call.player, Purchases{before.value_or(Purchases{}).paidCandies + candies});
    call.storage.save(call.player, order);
}

// A receipt that comes again is answered "ok" too, so that the game can close its order.
void verify(Call& call, const Receipt& receipt) {
    // The signature is checked before the text is parsed, so nothing from an unsigned receipt is
    // used.
    if (!receipt.isSignedBy(call.world.keys, Receipt::STORE)) throw Refusal{INVALID_RECEIPT};
    const auto order = fromText<StoreOrder>(receipt.data);
    // Orders are told apart by their id alone, so one without an id could not be recognised when
    // it comes again.
    if (order.orderId.empty()) throw Refusal{INVALID_RECEIPT};

    call.didNothing = !call.storage.marked<StoreOrder>(order.orderId).empty();
    if (call.didNothing)
        call.answer.add("updatedItems", ItemRecord{ItemType::CASH, call.items.num(ItemType::CASH)});
    else
        credit(call, order);
    call.answer.set("orderId", order.orderId);
    // Looked up after credit, so the answer to a first purchase already says true.
    call.answer.set("isAlreadyChargedUser", call.storage.find<Purchases>(call.player).has_value());
}

void verifyAndroid(Call& call) { verify(call, {call.text("signed_data"), call.text("signature")}); }
void verifyIos(Call& call) { verify(call, Receipt::split(call.text("receipt"))); }

void getUserCashCandy(Call& call) {
    const std::int64_t paid = call.storage.find<Purchases>(call.player).value_or(Purchases{}).paidCandies;
    call.answer.set("value", paid);
    call.answer.set("cashCandyNum", paid);
}

// Lowers the paid count to the candies still held. With 50 paid of 80 held, spending 20 leaves 60
// and the count stays 50; spending 40 leaves 40 and the count becomes 40. Candies that are given
// never raise it.
void countSpentCandies(Call& call, std::string_view) {
    const auto purchases = call.storage.find<Purchases>(call.player);
    if (!purchases || purchases->paidCandies == 0) return;
    const std::int64_t held = call.items.num(ItemType::CASH);
    if (held < purchases->paidCandies) call.storage.save(call.player, Purchases{held});
}

void addPurchases(Call& call) {
    call.answer.set("updatedChargeBonus", ChargeBonus());
    call.answer.set("isAlreadyChargedUser", call.storage.find<Purchases>(call.player).has_value());
}

constexpr Endpoint ENDPOINTS[] = {
    {"purchaseVerification_android_google.php", verifyAndroid},
    {"purchaseVerification_ios.php", verifyIos},
    {"getUserCashCandy.php", getUserCashCandy},
};

}

extern const Feature STORE{
    .endpoints = ENDPOINTS, .addToLogin = addPurchases, .afterRequest = countSpentCandies};

}
