/*
 * Carries out a player's chores by tapping through the game's own screens. A chore looks up the
 * row or slot of its target in the same client lists that the screens are filled from, then opens
 * the menu and taps there. Most of that goes through a few helpers: indexOf for the position,
 * chooseInShop, tapInDiary, openItems, openRecipe and openQuestPage for the way. The work runs
 * inside deed under a readable label, and a target that can't be found ends in a Driver::Failure.
 * Sheep are handed over as records that may have aged, so chores look up their present state
 * before acting on it.
 */
#include "journey/Chores.h"

#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Rows.h"
#include "common/rules/Prices.h"
#include "game/features/quests/QuestWindowMediator.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmTypeInfo.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetTypeInfo.h"
#include "game/model/player/InventoryListProxy.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/ItemTypeInfo.h"
#include "game/model/player/LockConditions.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/model/screen/InputModeProxy.h"

namespace journey {

using namespace game;
using Tab = ShopStateProxy;

namespace {

const std::string PAY = "BuyPriceListUI/FW_ShopPopup_buyBtn", CARDS = "MainUI/FW_shopListBase",
                  DETAILS = "ShopDetailList/FW_shop_petList", DIARY = "MainUI/FW_diary_mySheepList",
                  FIELD_BAR = "FieldStateInfoPopupUI/", QUEST = "QuestWindow/FW_QuestWinodw_";

// Throws when the value is missing, so callers can use the result as a row without testing it. The
// key picks the member to compare, for lists that hold other copies of the record.
template <class List, class Value, class Key = std::identity>
int indexOf(const List& list, const Value& value, Key key = {}) {
    const auto found = std::ranges::find(list, value, key);
    if (found == list.end()) throw engine::Driver::Failure("it is not in the list");
    return static_cast<int>(std::distance(list.begin(), found));
}

// Gives the negative row number for lists that are counted from the top: 0 becomes -1 and 2
// becomes -3.
int fromTheTop(int index) { return -1 - index; }

}

// --- What the screens show

int Chores::level() { return use<OwnerInfoProxy>()->level; }
std::int64_t Chores::count(const Id& itemTypeId) {
    return use<ItemListProxy>().getAvailableItemNum(itemTypeId);
}
bool Chores::isOpen(const std::optional<common::LockBy>& lock) { return !use<LockConditions>().isLock(lock); }
bool Chores::hasDone(const Id& quest) { return use<OwnerQuestInfoProxy>().isCompleteQuest(quest); }

std::vector<FieldRecord> Chores::fields(FieldState state) {
    return use<CurrentFieldListProxy>().getFieldListByState(state);
}

std::vector<PetInstanceInfo> Chores::flock() {
    std::vector<PetInstanceInfo> own;
    // Copies each instance, so the caller may go on using the result while the farm changes. It
    // relies on find knowing each sheep of the owner's list.
    for (const PetRecord& pet : use<CurrentPetListProxy>().getOwnerPetList()) own.push_back(*find(pet));
    return own;
}

const PetInstanceInfo* Chores::find(const PetRecord& pet) {
    return use<CurrentPetListProxy>().find(makePetId(pet));
}

// --- Fields

void Chores::sow(const CropType& crop, std::size_t howMany) {
    // Counts the fields to leave before the shop opens, and howMany must not exceed the empty
    // ones. With 6 empty and 2 to sow, 4 are left and the fields at 4 and 5 are touched.
    const std::size_t toLeave = fields(FieldState::READY).size() - howMany;
    deed("sowing " + crop.name, [&] {
        chooseInShop(Tab::PLANT, &crop);
        // Read again after the shop, since the field list may have changed on the way; the loop
        // still leaves the planned number free.
        const auto empty = fields(FieldState::READY);
        for (std::size_t i = toLeave; i < empty.size(); ++i) touch(empty[i]);
    });
}

// The first field's bar begins the sweep; the others need only a touch.
void Chores::sweep(FieldState state, const std::string& button) {
    for (const FieldRecord& field : fields(state)) {
        // Asked anew before each touch. If the first field can't be touched, no bar is open to
        // tap, and the next field begins the sweep instead.
        const bool hasBegun = use<InputModeProxy>().isTidyingFields();
        if (touch(field) && !hasBegun) tap(FIELD_BAR + button);
    }
}

void Chores::harvest() {
    deed("harvesting", [&] { sweep(FieldState::BEARED, "fw_QVN_slot_right_btn"); });
}

void Chores::clearFields() {
    deed("clearing fields", [&] {
        // Eaten fields need a plain touch, so they come before sweep, which switches the screen to
        // its tidying mode.
        for (const FieldRecord& eaten : fields(FieldState::DONE)) touch(eaten);
        sweep(FieldState::WITHERED, "fw_QVN_slot_left_btn");
    });
}

void Chores::hurry(const FieldRecord& field) {
    deed("using magic", [&] {
        if (!touch(field)) return;
        // Opens the field's bar by the touch before; without that there would be no button to tap.
        tap(FIELD_BAR + "fw_QVN_slot_right_btn");
        // The question doesn't come up each time, so give it a moment and answer it if it is
        // there.
        wait(1);
        if (driver.sees("MessageBoxUI/FW_MessageBox_ok")) agree();
    });
}

// --- Sheep

void Chores::grantWishes(std::span<const PetRecord> pets) {
    deed("caring for the sheep", [&] {
        for (const PetRecord& pet : pets) {
            // The given record may be older than the last answer, so the wish is read from the
            // present instance. Hungry sheep are left out, as they need a choice of food.
            const PetInstanceInfo* now = find(pet);
            if (now && now->wish != PetWishType::NONE && now->wish != PetWishType::FEED) touch(pet);
        }
    });
}

void Chores::feed(const PetRecord& pet, const Id& food) {
    deed("feeding " + pet.name, [&] {
        // The order matters: a missing sheep must be ruled out before its wish is read, and the
        // touch, which acts on the screen, comes last.
        if (!find(pet) || find(pet)->wish != PetWishType::FEED || !touch(pet)) return;
        // The row is taken from the eatable items alone, so food that has run out throws here and
        // no wrong row is tapped.
        const auto menu = use<ItemListProxy>().eatableItem();
        tapRow("PetStateInfoPopupUI/itemList",
               fromTheTop(indexOf(menu, food, &common::ItemRecord::itemTypeId)));
        tap("PetStateInfoPopupUI/touchedLayerForBackground");
    });
}

void Chores::tapInDiary(const PetRecord& pet, const std::string& button) {
    openMenu("diary");
    tap("MainUI/fw_shopPetBtn");
    // Stocked sheep are not in this list, and looking for one throws. That is why stock returns
    // early for them.
    tapRow(DIARY, indexOf(use<OwnerPetListProxy>().getNotInventoryPetList(), pet.petId, &PetRecord::petId),
           button);
}

// The diary leads to the farm where the sheep has eaten, and opens its card.
void Chores::fetch(const PetRecord& pet) {
    deed("fetching " + pet.name, [&] {
        tapInDiary(pet, "seeSheepBtn");
        driver.until("PetStateInfoPopupUI");
        // The friend may have called for help against a wolf that is gone by now.
        if (driver.sees("KickWolfPopupUI")) tap("KickWolfPopupUI/UF_KW_Popup_close_btn");
        tap("PetStateInfoPopupUI/fw_QVN_pet_do_btn");
    });
    // The farm on screen is still the friend's, and fields and flock read whichever farm is shown,
    // so go back before the next chore.
    goHome();
}

void Chores::stock(const PetRecord& pet) {
    if (pet.inInventory) return;
    deed("stocking " + pet.name, [&] {
        tapInDiary(pet, "FW_diary_sheepSlot_enableBtn");
        agree();
    });
}

void Chores::sell(const PetRecord& pet) {
    // The sheep can be sold from the stock page alone, so it is put there first, as a deed of its
    // own.
    stock(pet);
    deed("selling " + pet.name, [&] {
        openMenu("diary");
        tap("MainUI/fw_QVNButton4");
        // This page shows the sorted stock list from the top, so the position is turned round,
        // unlike in trade.
        tapRow(DIARY,
               fromTheTop(indexOf(use<OwnerStockPetListProxy>().getSortList(), pet.petId, &PetRecord::petId)),
               "sellSheepBtn");
        tap(PAY);
        agree();
        tap("ShopPopupUI/sellPet_msg_btn1");
        agree();
    });
}

void Chores::trade(const PetRecord& pet) {
    stock(pet);
    deed("trading " + pet.name, [&] {
        openMenu("trade");
        tap("MainUI/tradePet_btn");
        tapRow("MainUI/myPet_List",
               indexOf(use<OwnerPetListProxy>().getTotalPetList(), pet.petId, &PetRecord::petId),
               "petTrade_btn");
        tap("ShopPopupUI/sellPet_msg_btn1");
        agree();
    });
}

// --- Shopping

void Chores::chooseInShop(ShopProducts::Category tab, const Product& product) {
    // A tab that is missing here makes at throw, so a new shop tab needs its button in this map.
    static const std::map<ShopProducts::Category, std::string> BUTTONS = {
        {Tab::PLANT, "fw_shopPlantBtn"}, {Tab::PET, "fw_shopPetBtn"},   {Tab::DECO, "fw_shopDecoBtn"},
        {Tab::HOUSE, "fw_shopHouseBtn"}, {Tab::ITEM, "fw_shopItemBtn"}, {Tab::EXTEND, "fw_shopExpandBtn"}};
    openMenu("shop");
    tap("MainUI/" + BUTTONS.at(tab));
    tapRow(CARDS, indexOf(use<ShopProducts>().getList(tab), product));
}

void Chores::payAndName() {
    tap(PAY);
    // No name is typed; the button accepts what the popup offers.
    tap("ShopPopupUI/FW_ShopPopup_setName_adopt_btn");
}

void Chores::adopt(const PetType& breed) {
    deed("adopting " + breed.name, [&] {
        chooseInShop(Tab::PET, data().petClassTypeList.find(breed.classId));
        // Compares addresses, so the breed must be the very entry of the type table; a copy of it
        // would not be found.
        tapRow(DETAILS, indexOf(use<PetTypeInfoProxy>().getPetListByClass(breed.classId), &breed));
        payAndName();
    });
}

void Chores::adoptFromShip(int card) {
    deed("adopting from the ship", [&] {
        openMenu("trade");
        tap("MainUI/tradeLimitPet_btn");
        tapRow("MainUI/tradeLimitPet_List", card);
        payAndName();
    });
}

void Chores::build(const DecoType& type) {
    deed("building " + type.name, [&] {
        // Houses have their own tab with a card each. Other decorations share a card per kind, and
        // the exact type is picked from the list behind it.
        if (type.type == common::ItemCategory::HOUSE) {
            chooseInShop(Tab::HOUSE, &type);
        } else {
            chooseInShop(Tab::DECO, use<DecoTypicalTypeListProxy>().getDecoTypicalTypeInfoByType(type.type));
            tapRow(DETAILS, indexOf(use<ShopProducts>().getDecoList(type.type), &type));
        }
        tap(PAY);
        dragToFreeGround(type);
        tap("DecoStateInfoPopupUI/okButton");
    });
}

void Chores::finishBuildings() {
    // Works on a copy, since a touch completes a building and changes the list being walked
    // through.
    for (const common::DecoRecord& deco : std::list(use<CurrentDecoListProxy>().getList()))
        if (deco.state == common::DecoState::BUILDING && use<CurrentDecoListProxy>().isReadyToComplete(deco))
            deed("finishing a building", [&] { touch(deco); });
}

void Chores::buy(const EtcItemType& item) {
    deed("buying " + item.name, [&] {
        chooseInShop(Tab::ITEM, &item);
        tap(PAY);
    });
}

void Chores::buyField() {
    deed("buying a field", [&] {
        // A field has no price list to accept; the button on its bar completes the purchase.
        chooseInShop(Tab::PLANT, common::FIELD_TYPE_GOLD);
        tap(FIELD_BAR + "okButton");
    });
}

void Chores::buyLand() {
    deed("buying land", [&] {
        // Land is sold step by step, and the first entry is the next step.
        chooseInShop(Tab::EXTEND, use<ShopProducts>().getList(Tab::EXTEND).front());
        tap(PAY);
    });
}

// Opens the other tab first, so that the items begin at their first page.
void Chores::openItems(int page) {
    openMenu("inven");
    tap("MainUI/inven_deco_btn");
    tap("MainUI/inven_item_btn");
    for (int turned = 0; turned < page; ++turned) tap("MainUI/fw_rightPage_btn");
}

void Chores::buyInventoryPage() {
    // The number of full pages is also the index of the first locked one: 20 slots at 10 a page
    // give 2, which is the third page.
    const int page =
        use<InventoryListProxy>().getInventorySlotNum(common::InvenType::ITEM) / common::SLOTS_PER_PAGE;
    deed("buying slots", [&] {
        openItems(page);
        tap("MainUI/unlock_btn");
        tap(PAY);
        confirm();
    });
}

void Chores::sellStack(const Id& itemTypeId) {
    constexpr int PER_PAGE = common::SLOTS_PER_PAGE;
    deed("selling item " + itemTypeId.text(), [&] {
        // Finds the first stack of the item. At 10 slots a page, position 13 lies on page 1 in
        // slot 4, because slot numbers start again on each page.
        const int slot = indexOf(use<InventoryListProxy>().getInventoryList(common::InvenType::ITEM),
                                 itemTypeId, &common::InventoryRecord::itemTypeId);
        openItems(slot / PER_PAGE);
        tap("MainUI/fw_inventorySelect_btn");
        tap("MainUI/slot" + std::to_string(slot % PER_PAGE + 1));
        tap("MainUI/invenSeleteSell_btn");
        tap(PAY);
        agree();
    });
}

// --- Making

void Chores::openRecipe(const EtcItemType& recipe) {
    constexpr int RECIPES_PER_PAGE = 10;
    openMenu("make");
    // The window starts with the spells, so a craft recipe needs its tab first.
    if (recipe.isCraft) tap("MainUI/combination_craft_btn");
    const ItemTypes all = recipe.isCraft ? use<CraftTypeInfoListProxy>().getInfoList()
                                         : use<CombinationTypeInfoListProxy>().getInfoList();
    const int index = indexOf(all, &recipe);
    for (int turned = 0; turned < index / RECIPES_PER_PAGE; ++turned) tap("MainUI/fw_rightPage_btn");
    // These numbers run on over the pages: recipe 23 is reached after two turns and has button 24.
    tapButton("invenSlotBtn", index + 1);
}

void Chores::startCraft(const EtcItemType& recipe) {
    deed("starting " + recipe.name, [&] {
        openRecipe(recipe);
        tap("CombinationPopup/FW_combination_btn");
        confirm();
    });
}

void Chores::takeCraft(const EtcItemType& recipe) {
    deed("finishing " + recipe.name, [&] {
        openRecipe(recipe);
        tap("CraftSlot/FW_craft_slot_complete_btn");
    });
}

void Chores::combine(const EtcItemType& spell, std::size_t page) {
    deed("casting " + spell.name, [&] {
        openRecipe(spell);
        for (std::size_t turned = 0; turned < page; ++turned) tap("CombinationPopup/FW_nextPageBtn");
        tap("CombinationPopup/combinationBtn");
        // Takes whichever sheep the list offers first, so the caller has to make sure that a
        // fitting one is there.
        tapRow("SelectCombinationSheepUI/sheeplist", 0);
        confirm();
    });
}

// --- Quests and orders

void Chores::openQuestPage(const std::string& menuEntry, const Id& quest) {
    constexpr int MOST_PAGES = 20;
    openMenu(menuEntry);
    driver.until(QUEST + "title_txt");
    // Pages backwards until the quest shows. The page is compared before the limit, so 20 turns
    // are allowed before it gives up, which keeps an absent quest from looping forever.
    for (int page = 0; use<QuestWindowMediator>().currentQuestTypeInfo().id != quest; ++page) {
        if (page == MOST_PAGES) throw engine::Driver::Failure("quest " + quest.text() + " has no page");
        tap(QUEST + "prev_btn");
    }
}

void Chores::deliver(const Id& order) {
    deed("delivering order " + order.text(), [&] {
        openQuestPage("demand", order);
        tap(QUEST + "OK_btn");
    });
}

void Chores::follow(const Id& quest, std::size_t goal) {
    deed("following quest " + quest.text(), [&] {
        openQuestPage("quest", quest);
        // Goals count from 0 and their buttons from 1, so goal 0 has go_btn_1.
        tap(QUEST + "go_btn_" + std::to_string(goal + 1));
        wait(1);
    });
}

void Chores::claimAchievement() {
    deed("claiming an achievement", [&] {
        openMenu("achieve");
        // Row -1 is the first from the top.
        tapRow("AchieveWindow/fw_AchieveList", -1, "FW_AchieveList_Complte_Button");
    });
}

}
