/*
 * Turns the shop's links into a place in the shop: a tab with its input mode, a cell to scroll to
 * and, for pets and decorations, a list popup with a cell of its own. setOpener registers one
 * handler per tab path in ScreenLinks. When a link arrives, its handler builds a fresh ShopTarget,
 * aim fills it from the pieces after the tab, and the shop's callback receives the result. A
 * missing number leaves its scroll index unset. Lists count places from 1 while scrolling counts
 * cells from 0, and cellOf converts between them.
 */
#include "game/ui/ShopLinks.h"

#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Farm.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "game/model/farm/FarmTypeInfo.h"
#include "game/model/pets/PetTypeInfo.h"
#include "game/model/player/ItemTypeInfo.h"

namespace game {

using enum InputModeProxy::Mode;
using Category = common::ItemCategory;

namespace {

constexpr struct {
    const char *path, *tab;
    InputModeProxy::Mode mode;
} TABS[] = {
    {"shop/pet", "pet", SHOP_PET_WINDOW},    {"shop/crop", "plant", SHOP_PLANT_WINDOW},
    {"shop/gold", "gold", SHOP_GOLD_WINDOW}, {"shop/cash", "candy", SHOP_CANDY_WINDOW},
    {"shop/deco", "deco", SHOP_DECO_WINDOW}, {"shop/house", "house", SHOP_HOUSE_WINDOW},
    {"shop/item", "item", SHOP_ITEM_WINDOW}, {"shop/expand", "extend", SHOP_EXTEND_WINDOW},
};

constexpr struct {
    Category category;
    const char* popupState;
} DECO_LISTS[] = {
    {Category::TILE, "ShopDecoTileList"},      {Category::FENCE, "ShopDecoFenceList"},
    {Category::DECORATION, "ShopDecoEtcList"}, {Category::NEW, "ShopDecoNewList"},
    {Category::PLAYTHING, "ShopDecoPlayList"}, {Category::EXTERIOR, "ShopDecoExteriorList"},
    {Category::TREE, "ShopDecoTreeList"},      {Category::FLOWER, "ShopDecoFlowerList"},
};

constexpr std::size_t FIRST = 2, SECOND = 3; // the pieces of a link after "shop" and its tab
constexpr int FIELD_CELLS = 2;               // before the crops
constexpr int PLAIN_SHEEP = 1;               // a class

// Place 1 is cell 0. A place of 0 or -1 also gives cell 0, never a negative index.
int cellOf(int position) { return std::max(position - 1, 0); }

}

// Each handler holds its own copy of the callback and a reference into TABS, which lives as long
// as the program. It also holds this module, which must therefore outlive the entries in
// ScreenLinks.
void ShopLinks::setOpener(const std::function<void(const ShopTarget&)>& open) {
    for (const auto& tab : TABS)
        use<ScreenLinks>().add(tab.path, [this, &tab, open](const ScreenLink& link) {
            ShopTarget target{tab.tab, tab.mode};
            aim(target, link);
            open(target);
        });
}

void ShopLinks::aim(ShopTarget& target, const ScreenLink& link) const {
    if (target.mode == SHOP_PET_WINDOW) return aimAtPet(target, link);
    if (target.mode == SHOP_DECO_WINDOW) return aimAtDeco(target, link);
    if (const auto number = link.number(FIRST)) target.scrollIndex = scrollIndexOf(target.mode, *number);
}

void ShopLinks::aimAtPet(ShopTarget& target, const ScreenLink& link) const {
    if (link.word(FIRST).empty()) return;
    target.scrollIndex =
        cellOf(getShopItemIndexByInfo(use<PetClassInfoProxy>().getPetClassInfoByClass(link.word(FIRST))));
    const auto typeId = link.number(SECOND);
    if (!typeId) return;
    const auto& types = use<PetTypeInfoProxy>();
    const common::PetType* breed = types.getPetClassInfo(*typeId);
    target.popupState = "ShopPetList";
    // A type id without a breed still opens the popup, then with the breeds of the plain sheep.
    target.popupPetClassId = breed ? breed->classId : PLAIN_SHEEP;
    target.popupScrollIndex =
        cellOf(positionOf(breed, types.getPetListByClass(target.popupPetClassId)).value_or(1));
}

void ShopLinks::aimAtDeco(ShopTarget& target, const ScreenLink& link) const {
    target.decoCategory = common::valueOf<Category>(link.word(FIRST));
    // A category that has no list here, such as HOUSE, leaves popupState null: the popup stays
    // closed and the type id is ignored.
    for (const auto& list : DECO_LISTS)
        if (list.category == target.decoCategory) target.popupState = list.popupState;
    const auto typeId = link.number(SECOND);
    if (typeId && target.popupState)
        target.popupScrollIndex = cellOf(use<DecoTypeInfoProxy>().getIndexById(target.decoCategory, *typeId));
}

int ShopLinks::scrollIndexOf(InputModeProxy::Mode mode, int number) const {
    const auto& data = use<EnvironmentData>();
    switch (mode) {
    // The crop's index is already a cell with the field cells counted in, so it skips cellOf: the
    // first crop is 0 + 2, cell 2.
    case SHOP_PLANT_WINDOW: return getShopItemIndexByInfo(data.cropTypeList.find(number));
    case SHOP_HOUSE_WINDOW: return cellOf(getShopItemIndexByInfo(data.decoTypeList.find(number)));
    // One cell earlier than the other tabs: place 4 gives cellOf(3), which is 2, and places 1 and
    // 2 both give 0.
    case SHOP_ITEM_WINDOW: return cellOf(getShopItemIndexByInfo(data.itemTypeList.find(number)) - 1);
    case SHOP_EXTEND_WINDOW: return cellOf(getShopItemIndexByInfo(data.extendCostList.find(number)));
    default: return number; // packs are named by their place
    }
}

int ShopLinks::getShopItemIndexByInfo(const common::PetClassType* petClass) const {
    return positionOf(petClass, use<PetClassInfoProxy>().getAllTypicalList()).value_or(1);
}

int ShopLinks::getShopItemIndexByInfo(const common::CropType* crop) const {
    const auto position = positionOf(crop, use<CropTypeListProxy>().getPlantInfoList());
    return position ? cellOf(*position) + FIELD_CELLS : 1;
}

int ShopLinks::getShopItemIndexByInfo(const common::DecoType* house) const {
    // The null test comes first because the id is read from the row. scrollIndexOf turns the -1
    // into cell 0.
    return house ? use<DecoTypeInfoProxy>().getIndexById(Category::HOUSE, house->id) : -1;
}

int ShopLinks::getShopItemIndexByInfo(const common::EtcItemType* item) const {
    // An item that isn't opened gets place 1 without a search.
    if (!item || !item->opened) return 1;
    return positionOf(item, use<ItemTypeListProxy>().getAllEtcItemInfoList()).value_or(1);
}

int ShopLinks::getShopItemIndexByInfo(const common::ExtendCost* step) const {
    return positionOf(step, use<ExpandCostListProxy>().getAvailableExpandCostList()).value_or(1);
}

}
