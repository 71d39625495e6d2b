#pragma once
#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Farm.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Rows.h"
#include "common/records/types/Shop.h"
#include "game/model/screen/ShopStateProxy.h"

#include <variant>

namespace game {

// What a card of the shop stands for: a new field, or a row of the static data.
using Product = std::variant<common::FieldType, const common::CropType*, const common::PetClassType*,
                             const common::DecoTypicalType*, const common::DecoType*,
                             const common::EtcItemType*, const common::ExtendCost*, const common::CandyInfo*,
                             const common::GoldInfo*, const common::GotchaType*>;

// What the shop's tabs offer, and what of it is still locked.
class ShopProducts : public Module {
public:
    using Module::Module;
    using Category = ShopStateProxy::Category;

    static constexpr int FIELD_CARDS = 2; // for new fields, before the cards of the crops

    std::vector<Product> getList(Category category) const;
    int getShopItemNum(Category category) const { return static_cast<int>(getList(category).size()); }
    std::optional<Product> getShopItemInfoByIndex(Category category, int position) const; // from 1
    // The opened decorations of a category, or those marked as new.
    std::vector<const common::DecoType*> getDecoList(common::ItemCategory category) const;

    bool checkShopSlotLocked(const Product& product) const;
    std::string lockText(const Product& product) const;

    int priceOf(common::FieldType field) const; // of the next field, in gold or candy
    // The price of a breed, or one gotcha ticket if the breed accepts that and the player has one.
    std::vector<common::PriceRow> priceOf(const common::PetType& type) const;
    bool paysWithTicket(bool useTicket) const;
    bool isBelowCashFieldLevel() const;

private:
    std::optional<common::LockBy> lockOf(const Product& product) const;
    bool isLocked(common::FieldType field) const;
};

std::string sizeText(int x, int y); // "3x2"

}
