/*
 * Builds the list of cards for a shop category and answers whether a card is locked, why, and what
 * a field or breed costs. Lists are put together from the type proxies at each call, and a card is
 * addressed by its position in them. Rows of static data bring their own lock condition, which
 * LockConditions evaluates. Field cards have no such row: their lock comes from the number of
 * fields owned and the player's level, and the condition for its text is made up in lockOf.
 */
#include "game/features/shop/ShopProducts.h"

#include "common/records/types/Deco.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Rows.h"
#include "common/rules/Levels.h"
#include "common/rules/Prices.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/farm/FarmTypeInfo.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/pets/PetTypeInfo.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/ItemTypeInfo.h"
#include "game/model/player/LockConditions.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/PackInfo.h"

namespace game {

using common::FIELD_TYPE_CASH;
using common::FIELD_TYPE_GOLD;
using common::LockBy;

namespace {

// Puts the types behind the products given in first and keeps the order of both. The elements are
// pointers into the static data, so the products do not own what they stand for.
template <class Type>
std::vector<Product> listOf(const TypeList<Type>& types, std::vector<Product> first = {}) {
    first.insert(first.end(), types.begin(), types.end());
    return first;
}

}

std::string sizeText(int x, int y) { return std::to_string(x) + "x" + std::to_string(y); }

std::vector<Product> ShopProducts::getList(Category category) const {
    using enum ShopStateProxy::Category;
    switch (category) {
    case PLANT:
        // The two field cards come first and must match FIELD_CARDS, since selectCrop adds that
        // number to find a crop's slot.
        return listOf(use<CropTypeListProxy>().getPlantInfoList(), {FIELD_TYPE_CASH, FIELD_TYPE_GOLD});
    case PET: return listOf(use<PetClassInfoProxy>().getAllTypicalList());
    case DECO: return listOf(use<DecoTypicalTypeListProxy>().getTypicalList());
    case HOUSE: return listOf(getDecoList(common::ItemCategory::HOUSE));
    case EXTEND: return listOf(use<ExpandCostListProxy>().getAvailableExpandCostList());
    case CANDY: return listOf(use<CandyInfoListProxy>().getCandyInfoList());
    case GOLD: return listOf(use<GoldInfoListProxy>().getGoldInfoList());
    case GOTCHA: return listOf(use<GotchaTypeListProxy>().getOpenedItemList());
    // Items leave the switch because their list still has to be filtered.
    case ITEM: break;
    }
    ItemTypes items = use<ItemTypeListProxy>().getAllEtcItemInfoList();
    // Items that are not opened are left out altogether, whereas a pet class that is not opened
    // stays in its list and counts as locked.
    std::erase_if(items, [](const auto* item) { return !item->opened; });
    return listOf(items);
}

std::optional<Product> ShopProducts::getShopItemInfoByIndex(Category category, int position) const {
    const std::vector<Product> products = getList(category);
    // Positions start at 1, so 0 and anything past the end give no product. In the PLANT list,
    // position 3 reads products[2], the first crop after the two field cards.
    if (position < 1 || position > std::ssize(products)) return {};
    return products[static_cast<std::size_t>(position) - 1];
}

std::vector<const common::DecoType*> ShopProducts::getDecoList(common::ItemCategory category) const {
    const auto& types = use<DecoTypeInfoProxy>();
    return category == common::ItemCategory::NEW ? types.getNewDecoTypeList()
                                                 : types.getDecoTypeList(category);
}

// --- Locks

bool ShopProducts::checkShopSlotLocked(const Product& product) const {
    // Fields are judged by their number and return here, so the condition built by lockOf serves
    // just for their text.
    if (const auto* field = std::get_if<common::FieldType>(&product)) return isLocked(*field);
    // A class is also locked while it has no breeds to list, even if its own condition is met.
    if (const auto* family = std::get_if<const common::PetClassType*>(&product))
        if (!(*family)->opened || use<PetTypeInfoProxy>().getPetListByClass((*family)->id).empty())
            return true;
    return use<LockConditions>().isLock(lockOf(product));
}

std::string ShopProducts::lockText(const Product& product) const {
    const auto* family = std::get_if<const common::PetClassType*>(&product);
    // The class test comes first, because a class that is not opened need not have a lock
    // condition that could explain it.
    if (family && !(*family)->opened) return "Coming Soon!";
    return use<LockConditions>().lockText(lockOf(product));
}

std::optional<LockBy> ShopProducts::lockOf(const Product& product) const {
    const auto* field = std::get_if<common::FieldType>(&product);
    if (!field)
        return std::visit(
            [](auto type) -> std::optional<LockBy> {
                // The lambda is compiled for every alternative, including the field type, so the
                // test for lockBy must happen at compile time. Products without that member have
                // no lock condition.
                if constexpr (requires { type->lockBy; }) return type->lockBy;
                return {};
            },
            product);

    const auto& settings = use<EnvironmentData>().settings;
    // A next unlock level that is not above the player's level means that no further gold field
    // can be unlocked. At level 7, a result of 10 gives the text for level 10, while a result of 7
    // or less gives the text for the maximum.
    const int level = use<OwnerInfoProxy>()->level,
              nextGoldField = common::getNextSlotLimitUnlockLevel(level, settings);
    // At most one reason is filled in. The cashField member carries a finished text, and does so
    // for gold fields too.
    LockBy lock;
    if (*field == FIELD_TYPE_GOLD && level >= nextGoldField)
        lock.cashField = use<LocalizeManager>().getString("GOLD_FIELD_MAX");
    else if (*field == FIELD_TYPE_GOLD)
        lock.minLevel = nextGoldField;
    else if (isBelowCashFieldLevel())
        lock.minLevel = settings.cashFieldLockBy;
    else
        lock.cashField = use<LocalizeManager>().getString("CASH_FIELD_MAX");
    // The condition is returned whether or not the field is locked now, so isLocked has to decide
    // that.
    return lock;
}

bool ShopProducts::isLocked(common::FieldType field) const {
    const int owned = field == FIELD_TYPE_CASH ? use<OwnerFieldListProxy>().getCashFieldCount()
                                               : use<CurrentFieldListProxy>().getGoldSlotNum();
    // Reaching the limit already locks the card: with a limit of 4, a player with 3 fields can add
    // one and a player with 4 cannot.
    return owned >= common::fieldLimit(field, use<OwnerInfoProxy>()->level, use<EnvironmentData>().settings);
}

bool ShopProducts::isBelowCashFieldLevel() const {
    // The required level itself is enough; the result is true just for levels under it.
    return use<OwnerInfoProxy>()->level < use<EnvironmentData>().settings.cashFieldLockBy;
}

// --- Prices

int ShopProducts::priceOf(common::FieldType field) const {
    // The number of cash fields is passed for either type of field.
    return common::fieldPrice(field, use<OwnerFieldListProxy>().getCashFieldCount(),
                              use<EnvironmentData>().settings);
}

std::vector<common::PriceRow> ShopProducts::priceOf(const common::PetType& type) const {
    if (!paysWithTicket(type.useTicket)) return type.buyPrice;
    // The ticket replaces the whole price, so a breed paid for this way costs nothing else.
    return {common::PriceRow{common::Attr::ITEM, common::ItemType::GOTCHATICKET, 1}};
}

bool ShopProducts::paysWithTicket(bool useTicket) const {
    // Both are needed: the breed must accept tickets and the player must hold at least one.
    // Without a ticket the normal price applies.
    return useTicket && use<ItemListProxy>().getGotchaTicket() > 0;
}

}
