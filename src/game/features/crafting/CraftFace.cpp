/*
 * Fills the recipe popup when it shows a product made from materials, and handles its buttons.
 * OPENED builds the whole view, REFRESH only updates materials and slot states, and RESET drops
 * the slot layouts. Taps are checked against the player's lists before a command goes out, and
 * after the answer the popup is opened anew, which rebuilds the slots. The buttons of a slot carry
 * its number as their tag, counted from 1, and the handlers find the craft by it.
 */
#include "game/features/crafting/CraftFace.h"

#include "common/Refusals.h"
#include "common/records/types/Item.h"
#include "common/records/types/Rows.h"
#include "common/rules/Prices.h"
#include "engine/Engine.h"
#include "engine/Touch.h"
#include "game/features/crafting/CombinationPopupMediator.h"
#include "game/features/crafting/CraftCommands.h"
#include "game/features/crafting/CraftLists.h"
#include "game/features/inventory/InventoryPopupMediator.h"
#include "game/features/shop/ShopPopupWindowMediator.h"
#include "game/lib/Answer.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/TimeTexts.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/ItemTypeInfo.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SpecialPoint.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using common::TypeCount;

namespace {

constexpr const char* POPUP = CombinationPopupMediator::LAYOUT;
constexpr const char* STATE = CombinationPopupMediator::Popup_Craft;
constexpr std::size_t MATERIAL_ROWS = 4;
constexpr float SLOT_STEP = 42;
constexpr engine::Color RED{224, 48, 48}, BROWN{128, 78, 37};
// Read at slot number minus 1 without a check, so MOST_CRAFT_SLOTS mustn't exceed the entries
// here. The first slot has no text for a sale.
constexpr const char* SLOT_NAMES[] = {nullptr, "SECOND_FARM_EXTEND", "THIRD_FARM_EXTEND",
                                      "FOURTH_FARM_EXTEND", "FIFTH_FARM_EXTEND"};

// Three pieces give "X3", a single one gives no text.
std::string countOf(const TypeCount& product) {
    return product.num > 1 ? "X" + std::to_string(product.num) : "";
}

}

CraftFace::CraftFace(Game& game)
    : Module(game) {
    using enum UiEventKind;
    static constexpr Binding<CraftFace> BINDINGS[] = {
        {POPUP, STATE, "FW_combination_material_btn_1", TOUCH_END, &CraftFace::onTouchMaterialInfoBtn},
        {POPUP, STATE, "FW_combination_material_info_btn_1", TOUCH_END, &CraftFace::onTouchMaterialInfoBtn},
        {POPUP, STATE, "FW_combination_material_btn_2", TOUCH_END, &CraftFace::onTouchMaterialInfoBtn},
        {POPUP, STATE, "FW_combination_material_info_btn_2", TOUCH_END, &CraftFace::onTouchMaterialInfoBtn},
        {POPUP, STATE, "FW_combination_material_btn_3", TOUCH_END, &CraftFace::onTouchMaterialInfoBtn},
        {POPUP, STATE, "FW_combination_material_info_btn_3", TOUCH_END, &CraftFace::onTouchMaterialInfoBtn},
        {POPUP, STATE, "FW_combination_material_btn_4", TOUCH_END, &CraftFace::onTouchMaterialInfoBtn},
        {POPUP, STATE, "FW_combination_material_info_btn_4", TOUCH_END, &CraftFace::onTouchMaterialInfoBtn},
        {POPUP, STATE, "FW_combination_btn", TOUCH_END, &CraftFace::onTouchCraftBtn},
        {"CraftSlot", "CraftSlot", "FW_craft_slot_complete_btn", TOUCH_END,
         &CraftFace::onTouchEndCompleteCraft},
        {"CraftSlot", "CraftSlot", "FW_craft_slot_pass_btn", TOUCH_END, &CraftFace::onTouchEndPassCraft},
        {"CraftSlot", "CraftSlot", "FW_craft_slot_diableBtn", TOUCH_END, &CraftFace::onTouchEndAddSlot},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(CombinationPopupMediator::OPENED, [this] {
        // The popup also shows combinations of sheep, which have a state of their own and aren't
        // drawn here.
        if (popup().shows(STATE)) initCraftPopup();
    });
    // The slots hang in the popup's layout and are built at each opening. If they were kept, the
    // next opening would add a second set behind them, and updateCraftUI() would number those from
    // 6 on if there are five.
    observe(CombinationPopupMediator::RESET, [this] { slots_.clear(); });
    observe(CombinationPopupMediator::REFRESH, [this] {
        if (!popup().shows(STATE)) return;
        showMaterials();
        updateCraftUI();
    });
}

CombinationPopupMediator& CraftFace::popup() const { return use<CombinationPopupMediator>(); }
const common::EtcItemType& CraftFace::recipe() const { return popup().shown().recipe; }

// --- Drawing

void CraftFace::initCraftPopup() {
    Layout& layout = popup().layout();
    layout.setText("FW_craft_duration_txt", use<TimeTexts>().getTimeFormatBySec(recipe().craftDuration));
    attachThumbnail(game(), layout.at("FW_combination_main_thumb"), Thumbnail::ITEM, recipe().id, 0.8f);
    layout.setText("FW_combination_num_txt", countOf(recipe().changeTo.value_or(TypeCount{})));
    showMaterials();
    // The slots must exist before updateCraftUI(), which goes through slots_ and takes the place
    // in it for the slot number. Hence the ascending order.
    for (int slot = 1; slot <= common::MOST_CRAFT_SLOTS; ++slot) addSlot(slot);
    updateCraftUI();
    if (recipe().npcType) attachNpcThumb(*recipe().npcType);
}

// Positive if something is missing, zero or negative otherwise: 5 needed and 2 owned give 3, while
// 5 needed and 8 owned give -3.
int64_t CraftFace::missingOf(const TypeCount& material) const {
    return material.num - use<ItemListProxy>().getAvailableItemNum(material.id);
}

// The craft button shows only if the player has all materials and a free slot.
void CraftFace::showMaterials() const {
    Layout& layout = popup().layout();
    // Starts with the free slot; each row below can only turn it to false.
    bool canStart = use<CraftingSlotListProxy>().getAvailableCraftingSlotIndex(recipe().id).has_value();
    for (std::size_t row = 0; row < MATERIAL_ROWS; ++row) {
        const auto id = [row](const char* part) {
            return "FW_combination_material_" + std::string(part) + "_" + std::to_string(row + 1);
        };
        // The layout has a fixed number of rows. Those beyond the recipe's materials are hidden,
        // and the loop skips their texts.
        layout.setVisible(id("btn"), row < recipe().materials.size());
        if (row >= recipe().materials.size()) continue;
        const TypeCount& material = recipe().materials[row];
        const auto* type = use<ItemTypeListProxy>().getEtcItemInfo(material.id);
        const bool isShort = missingOf(material) > 0;
        canStart = canStart && !isShort;
        attachThumbnail(game(), layout.at(id("thumb")), Thumbnail::ITEM, material.id);
        layout.setText(id("name"), type ? type->name : "");
        layout.setText(id("require_num"), std::to_string(material.num));
        // Needed minus missing gives back the number owned: 5 - 3 = 2, and 5 - (-3) = 8.
        layout.setText(id("owned_num"), std::to_string(material.num - missingOf(material)));
        layout.at(id("owned_num")).setColor(isShort ? RED : BROWN);
        layout.setVisible(id("info_btn"), isShort);
    }
    layout.setVisible("FW_combination_btn", canStart);
}

void CraftFace::addSlot(int slotIndex) {
    // The vector owns the layout through a pointer, so the reference stays good when slots_ grows.
    Layout& slot = *slots_.emplace_back(std::make_unique<Layout>(game(), "CraftSlot"));
    slot.setState("CraftSlot");
    popup().layout().setParent(slot.root(), "fw_QVN_craft_slotList_base");
    // Slots stand side by side from 0: the third is at 2 * 42 = 84.
    slot.root()->setPosition({SLOT_STEP * static_cast<float>(slotIndex - 1), 0});
    for (const char* button :
         {"FW_craft_slot_pass_btn", "FW_craft_slot_complete_btn", "FW_craft_slot_diableBtn"})
        slot.at(button).setTag(slotIndex);

    // The product's picture is drawn here and not in updateCraftUI(), so a craft started later
    // shows it only after the popup has been opened again, which run() takes care of.
    if (recipe().changeTo && use<CraftingSlotListProxy>().getCraftInfoBySlotIndex(recipe().id, slotIndex)) {
        attachThumbnail(game(), slot.at("FW_craft_slot_thumb_base"), Thumbnail::ITEM, recipe().changeTo->id);
        slot.setText("FW_craft_slot_num1", countOf(*recipe().changeTo));
    }
    const int owned = use<CraftSlotNumProxy>().getSlotNum(recipe().id);
    // With 2 slots owned, the third has the buy button without a lock, and the fourth and later
    // ones have both: slots are sold in order.
    slot.setVisible("FW_craft_slot_diableBtn", slotIndex > owned);
    slot.setVisible("FW_craft_slot_lock_icon", slotIndex > owned + 1);
    if (const char* name = SLOT_NAMES[slotIndex - 1]) {
        slot.setText("FW_craft_slot_dialbe_num_txt", use<LocalizeManager>().getString(name));
        slot.setText("FW_craft_slot_diable_candy_num",
                     "X " + std::to_string(common::priceOfCraftSlot(slotIndex)));
    }
}

void CraftFace::updateCraftUI() const {
    for (int slotIndex = 0; const auto& slot : slots_) {
        const auto* craft = use<CraftingSlotListProxy>().getCraftInfoBySlotIndex(recipe().id, ++slotIndex);
        // Zero stands for a finished craft as well as for an empty slot, so the conditions for the
        // complete button below also ask for the craft itself.
        const int left = craft ? std::max(craft->remainingCompleteAt, 0) : 0;
        slot->setVisible("FW_craft_slot_bg_wait_txt", !craft);
        slot->setVisible("FW_craft_slot_pass_btn", left > 0);
        slot->setVisible("FW_craft_slot_complete_btn", craft && left == 0);
        slot->setVisible("fw_QVN_craft_complete_slot", craft && left == 0);
        slot->setText("fw_QVN_craft_duration_txt", use<TimeTexts>().getTimeFormatBySec(left));
        slot->setText("FW_craft_slot_pass_txt", std::to_string(common::getRequireMagicNum(left)));
    }
}

// The character stands in the lower left corner of the screen and looks at the popup.
void CraftFace::attachNpcThumb(const std::string& name) const {
    // Without a picture for this name the popup simply has no character.
    const engine::NodePtr figure = getNPCthumbnail(name);
    if (!figure) return;
    engine::Node& holder = popup().layout().at("FW_combination_npcLayer");
    engine::Size size = figure->size();
    // An animation is measured by its boundary, and its anchor is set by a call of its own; a
    // plain node uses its size.
    if (const auto animation = std::dynamic_pointer_cast<Lanholm::PimObject>(figure)) {
        size = animation->getBoundary().size;
        animation->setAnchorPoint(0, 0);
        animation->playLoop();
    } else {
        figure->setAnchor({0, 0});
    }
    const float scale = holder.size().height / size.height;
    // The negative x scale mirrors the figure, which then extends to the left of its position.
    figure->setScale(-scale, scale);
    // The x given is therefore the right edge. In a holder 400 wide, a figure 150 wide after
    // scaling goes to (400 + 150) / 2 = 275 and covers 125 to 275, which is the middle.
    holder.add(figure)->setPosition({(holder.size().width + size.width * scale) / 2, 0});
    holder.setPosition(SpecialPoint::getPoint(SpecialPoint::PT_LEFT_BOTTOM, *popup().layout().root()));
}

// --- Actions

void CraftFace::onTouchMaterialInfoBtn(const UiEvent& event) {
    // The row is the last character of the button's id: "_3" gives index 2. This works for one
    // digit only, so there can be no more than 9 rows.
    const TypeCount& material =
        recipe().materials.at(static_cast<std::size_t>(event.componentId.back() - '1'));
    const auto* type = use<ItemTypeListProxy>().getEtcItemInfo(material.id);
    // The row's main button can be tapped even when nothing is missing, and then there is nothing
    // to buy.
    if (!type || missingOf(material) <= 0) return;
    // Keeps a copy of what is shown, since the popup closes below. The result of the purchase is
    // ignored: the recipe comes back either way.
    const auto comeBack = [this, shown = popup().shown()](bool) { popup().show(shown); };
    use<ShopPopupWindowMediator>().show(
        offer::BuyMaterial{*type, static_cast<int>(missingOf(material)), comeBack});
    popup().close();
}

void CraftFace::onTouchCraftBtn() {
    const auto& texts = use<LocalizeManager>();
    // The free slot is looked up only after YES, because the slots can change while the question
    // is open. The recipe's id is copied for the same reason: the popup may show something else by
    // then.
    const auto start = [this, &texts, craftId = recipe().id](MessageBox::Choice answer) {
        if (answer != MessageBox::Choice::YES) return;
        run(StartCraftCmd(craftId, use<CraftingSlotListProxy>().getAvailableCraftingSlotIndex(craftId)),
            [this, &texts] { // a notice: there is nothing to cancel any more
                notify(texts.getString("COMBINATION_MSG4") + "\n" +
                           texts.getString("PRODUCT_COMPlETE_INVENROTY_TXT", ""),
                       texts.getString("CAUTION_TXT"));
            });
    };
    use<MessageBox>().show({.text = texts.getString("COMBINATION_MSG5"),
                            .kind = MessageBox::Kind::PRODUCT,
                            .onAnswer = start,
                            .title = texts.getString("CAUTION_TXT")});
}

void CraftFace::onTouchEndCompleteCraft(const UiEvent& event) {
    // The tag is the slot number that addSlot() gave the button. The craft can be missing or still
    // running if the view lags behind the list, so both are checked before the request.
    const auto* craft =
        use<CraftingSlotListProxy>().getCraftInfoBySlotIndex(recipe().id, event.component->tag());
    if (!craft) return use<MessageBox>().tell("CANNOT_COMBINATION_MSG3");
    if (craft->remainingCompleteAt > 0) return use<MessageBox>().tell("PRODUCT_TIME_TXT");
    run(FinishCraftCmd(craft->craftId, craft->slotIndex), [this] { tellOfProduct(); });
}

void CraftFace::onTouchEndPassCraft(const UiEvent& event) {
    const auto& texts = use<LocalizeManager>();
    const auto* craft =
        use<CraftingSlotListProxy>().getCraftInfoBySlotIndex(recipe().id, event.component->tag());
    if (!craft) return use<MessageBox>().tell("CANNOT_COMBINATION_MSG3");
    if (craft->remainingCompleteAt <= 0) return use<MessageBox>().tell("COMBINATION_MSG1");
    // Both this price and the one on the slot come from the remaining seconds by the same rule.
    const int price = common::getRequireMagicNum(craft->remainingCompleteAt);
    confirm(texts.getString("COMBINATION_MSG2"), "COMPLETE_TXT",
            texts.getString("PRODUCT_COMPlETE_INVENROTY_TXT",
                            texts.getString("ADD_COMBINATION_SLOT_CANDY_TXT", price)),
            [this, skip = SkipCraftCmd(craft->craftId, craft->slotIndex)] {
                // The command was built before the question and is held by value. The craft
                // pointer isn't kept, as the list can change until the player answers.
                run(skip, [this] { tellOfProduct(); });
            });
}

void CraftFace::onTouchEndAddSlot(const UiEvent& event) {
    const auto& texts = use<LocalizeManager>();
    // Only the slot right after the owned ones can be bought. With 2 owned, next is 3: a tap on 4
    // names slot 3 as the one to buy first, and a tap on 2 gets the other message.
    const int slot = event.component->tag(), next = use<CraftSlotNumProxy>().getSlotNum(recipe().id) + 1;
    if (slot > next) return use<MessageBox>().tell("CANNOT_ADD_COMBINATION_SLOT_TXT", next);
    if (slot < next) return use<MessageBox>().tell("COMBINATION_MSG6");
    confirm(texts.getString("ADD_COMBINATION_SLOT_TXT", slot), "EXTEND_TXT",
            texts.getString("ADD_COMBINATION_SLOT_CANDY_TXT", common::priceOfCraftSlot(slot)),
            [this, slot, shown = popup().shown()] {
                // Unlike in run(), the popup closes before the request, and the copy in shown
                // brings it back whether or not the server agreed. The new opening reads the
                // number of slots afresh.
                popup().close();
                runAsyncCmd(AddCraftSlotCmd(shown.recipe.id, slot), {.busy = true},
                            [this, shown](const Answer&) { popup().show(shown); });
            });
}

// Sends a command and follows up on its answer; starting, finishing and skipping go through here.
// onSuccess runs only if the server agreed. Of the refusals, only a full inventory gets an offer
// here.
void CraftFace::run(const BaseLanholmApiCmd& command, std::function<void()> onSuccess) const {
    runAsyncCmd(command, {.busy = true}, [this, onSuccess = std::move(onSuccess)](const Answer& answer) {
        // Comes before either outcome, because a refusal can bring changes too, and the rebuilt
        // slots show them. If the player has closed the popup meanwhile, it stays closed.
        popup().reopen();
        if (answer.ok()) return onSuccess();
        if (answer.error() == common::NOT_ENOUGH_INVENTORY_SLOT) offerInventorySlots();
    });
}

void CraftFace::tellOfProduct() const { notify(use<LocalizeManager>().getString("PRODUCT_COMPlETE_TXT")); }

void CraftFace::offerInventorySlots() const {
    const auto& texts = use<LocalizeManager>();
    confirm(texts.getString("CANNOT_COMBINATION_MSG1"), "BUY_TXT", texts.getString("CANNOT_COMBINATION_MSG2"),
            [this] {
                // The inventory is queued first and the recipe behind it, so the recipe comes back
                // once the inventory is done with.
                use<InventoryPopupMediator>().show(
                    {.state = InventoryOpening::POPUP_STATE_SHORTAGE, .invenType = common::InvenType::ITEM});
                popup().reopen();
            });
}

// The notice's button lies over the slot that is for sale, which a second tap there isn't meant to buy.
void CraftFace::notify(std::string text, std::string title) const {
    const auto onClosed = [this](MessageBox::Choice) {
        constexpr const char* BUY = "FW_craft_slot_diableBtn";
        // Searched when the notice closes, not when it opens, as the popup may have been rebuilt
        // in between. The first slot with a visible buy button is the next one for sale; if all
        // are owned there is none, and nothing needs to be guarded.
        const auto next = std::ranges::find_if(slots_, [](const auto& slot) { return slot->isVisible(BUY); });
        if (next != slots_.end()) engine::Engine::get().touches().openedByTap((*next)->getComponent(BUY));
    };
    use<MessageBox>().show({.text = std::move(text), .onAnswer = onClosed, .title = std::move(title)});
}

// Only the caption is passed as a text key; text and warning must come already translated.
void CraftFace::confirm(std::string text, const char* captionKey, std::string warning,
                        std::function<void()> onYes) const {
    use<MessageBox>().confirm(std::move(text), use<LocalizeManager>().getString(captionKey),
                              std::move(warning), std::move(onYes));
}

}
