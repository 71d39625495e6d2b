#pragma once
#include "common/records/types/Deco.h"
#include "game/lib/Module.h"

namespace game {

// Where the player is in the shop. Nothing resets it: the shop opens again on the tab that was open last.
class ShopStateProxy : public Module {
public:
    using Module::Module;

    // The coupon tab has no category and leaves the last one standing.
    enum Category { PET, PLANT, DECO, HOUSE, ITEM, EXTEND, CANDY, GOLD, GOTCHA };

    Category getShopCategory() const { return category_; }
    void setShopCategory(Category category) { category_ = category; }
    common::ItemCategory getShopDecoCategory() const { return decoCategory_; }
    void setShopDecoCategory(common::ItemCategory category) { decoCategory_ = category; }
    // The card that was tapped last, counted from 0.
    int getShopSelectedIndex() const { return selectedIndex_; }
    void setShopSelectedIndex(int index) { selectedIndex_ = index; }

    // The count in the item popup. The cost is always 0.
    int getShopEtcItemBuyNum() const { return etcItemBuyNum_; }
    void setShopEtcItemBuyNum(int num) { etcItemBuyNum_ = num; }
    int64_t getShopEtcItemCost() const { return etcItemCost_; }
    void setShopEtcItemCost(int64_t cost) { etcItemCost_ = cost; }

    // The pet type that the adopt popup sells.
    const std::optional<common::Id>& getShopSelectedPetTypeInfo() const { return selectedPetType_; }
    void setShopSelectedPetTypeInfo(const common::Id& petTypeId) { selectedPetType_ = petTypeId; }

private:
    Category category_ = PET;
    common::ItemCategory decoCategory_ = common::ItemCategory::NEW;
    int selectedIndex_ = 0, etcItemBuyNum_ = 1;
    int64_t etcItemCost_ = 0;
    std::optional<common::Id> selectedPetType_;
};

}
