// The trade center: it buys the finest sheep for bills, and its ship brings limited breeds.
#include "server/features/trade/Trade.h"

#include "common/Saturate.h"
#include "common/records/Trade.h"
#include "common/records/types/Pet.h"
#include "server/core/Feature.h"
#include "server/features/pets/Pet.h"
#include "server/model/Deadlines.h"
#include "server/model/Farm.h"

#include <algorithm>

namespace server {

// The empty key gives a player one offer, which a new draw overwrites.
template <> struct Shelf<common::TradeOffer> {
    static constexpr std::string_view KIND = "tradeOffer";
    static Id key(const common::TradeOffer&) { return {}; }
};

namespace {

using namespace common;

struct TradeSettings {
    static constexpr const char* FILE = "trade.json";

    int offerSize = 0;                    // breeds
    int offerDuration = 0, extraTime = 0; // seconds that a ship stays, and that candy adds

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::offerSize>("offerSize"),
        member<&R::offerDuration>("offerDuration"),
        member<&R::extraTime>("extraTime"),
    };
};

// An entry's petId holds the id of a breed, not of a single pet.
bool contains(const std::vector<TradeOfferEntry>& entries, const Id& petTypeId) {
    return std::ranges::count(entries, petTypeId, &TradeOfferEntry::petId) > 0;
}

// Breeds that the last ship didn't have come first, so that a new offer is never the old one.
std::vector<TradeOfferEntry> drawEntries(Call& call, const std::vector<TradeOfferEntry>& last) {
    auto types =
        call.data.petTypeList.where([](const PetType& type) { return type.tradeLevel && !type.opened; });
    // The shuffle must come first: the stable partition then keeps the random order within the new
    // breeds and within the old ones. With four breeds and an offer of three, the breed that was
    // left out is certain to come, and two of the old three fill the rest.
    std::ranges::shuffle(types, call.world.random);
    std::ranges::stable_partition(types, [&](const PetType* type) { return !contains(last, type->id); });
    // Without the minimum, a short list would grow by null pointers, which the sort below would
    // follow.
    types.resize(std::min<std::size_t>(types.size(), call.settings<TradeSettings>().offerSize));
    std::ranges::sort(types, {}, &PetType::cost);

    std::vector<TradeOfferEntry> entries;
    for (const PetType* type : types) entries.push_back({type->id});
    return entries;
}

// Returns the stored offer until its time is due, then draws and saves the next. The time is set
// as a number of seconds, not as a date.
TradeOffer currentOffer(Call& call) {
    TradeOffer offer = call.storage.find<TradeOffer>(call.player).value_or(TradeOffer());
    if (!isDue(offer.nextRefreshTime)) return offer;
    offer = {drawEntries(call, offer.sellPetIdList), call.settings<TradeSettings>().offerDuration};
    call.storage.save(call.player, offer);
    return offer;
}

void answerOffer(Call& call) { call.answer.set("updatedTradingPetList", currentOffer(call)); }

void getTradeLimitPet(Call& call) {
    // Payment comes first, so a player who lacks the candy is refused before a new draw.
    call.items.take(ItemType::CASH, call.data.settings.tradeResetCost());
    TradeOffer offer = currentOffer(call);
    // Just the breeds change; the ship keeps the time it had left.
    offer.sellPetIdList = drawEntries(call, offer.sellPetIdList);
    call.storage.save(call.player, offer);
    call.answer.set("updatedTradingPetList", offer.sellPetIdList);
}

// A ship that has left while the player made up their mind is called back: they paid for that one.
void addTradePetTime(Call& call) {
    call.items.take(ItemType::CASH, call.data.settings.tradeAddDayCost());
    const auto stored = call.storage.find<TradeOffer>(call.player);
    // A stored offer is used even if it is due, since currentOffer would replace its breeds with
    // new ones. That call serves a player who has no offer yet.
    TradeOffer offer = stored ? *stored : currentOffer(call);
    // The extra time is added to what is left: 600 seconds and an extra 86400 make 87000. Adding
    // as double avoids an integer overflow before saturate brings the sum into range.
    offer.nextRefreshTime =
        saturate(double(offer.nextRefreshTime) + call.settings<TradeSettings>().extraTime);
    call.storage.save(call.player, offer);
    call.answer.set("nextRefreshTime", offer.nextRefreshTime);
}

void tradeSellPet(Call& call) {
    const PetRecord pet = giveAwayStockedPet(call);
    const PetType& type = *call.data.typeOf(pet);
    // With a maxQuality of 5, a pet of quality 4 is refused. The price below depends on the breed
    // alone.
    if (pet.quality < type.maxQuality) throw Refusal{CANNOT_SELL_PET};
    call.items.add(ItemType::BILL, type.billPrice);
}

struct TradePlan {
    std::optional<TradeOffer> tradeOffer; // {"sellPetIdList": [{"petId": 91}], "nextRefreshTime": 60}
    template <class R> static constexpr Member MEMBERS[] = {member<&R::tradeOffer>("tradeOffer")};
};

// Stores the planned offer as it stands, without a draw or a check of its breeds.
void prepare(Call& call, const TradePlan& plan) {
    if (plan.tradeOffer) call.storage.save(call.player, *plan.tradeOffer);
}

constexpr Endpoint ENDPOINTS[] = {
    {"tradeSellPet.php", tradeSellPet},
    {"getTradeLimitPet.php", getTradeLimitPet},
    {"refreshTradePetList.php", answerOffer},
    {"addTradePetTime.php", addTradePetTime},
};

}

// A ship sells until the game has asked for the next one.
bool isOnTradeOffer(Call& call, const Id& petTypeId) {
    // Reads the stored offer instead of calling currentOffer, so that asking about a breed can't
    // replace the offer that the player is looking at.
    const auto offer = call.storage.find<TradeOffer>(call.player);
    return offer && contains(offer->sellPetIdList, petTypeId);
}

extern const Feature TRADE{.endpoints = ENDPOINTS,
                           .load = loadSettings<TradeSettings>,
                           .addToLogin = answerOffer,
                           .plan = planPart<TradePlan, prepare>()};

}
