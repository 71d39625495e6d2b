/*
 * Turns touches on the shop popup into purchases, input modes or the naming of a pet. The
 * constructor binds the close and count buttons, while the price panel reaches the public methods
 * through callbacks that ShopPopupWindowMediator hands to it. A purchase plays the button sound,
 * looks for obstacles such as a lock, a full inventory or a price out of reach, and goes on if
 * there is none. The item count is shared through ShopStateProxy: the count buttons write it by
 * way of the popup, and the purchase reads it back.
 */
#include "game/features/shop/ShopPopupUIHandler.h"

#include "common/Saturate.h"
#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "game/features/shop/PetNaming.h"
#include "game/features/shop/ShopPetListPopupMediator.h"
#include "game/features/shop/ShopPopupWindowMediator.h"
#include "game/features/shop/ShopSlotHandler.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/farm/DecoCommands.h"
#include "game/model/farm/FarmTypeInfo.h"
#include "game/model/pets/HappyPointCalculator.h"
#include "game/model/player/InventoryListProxy.h"
#include "game/ui/BuyCommands.h"
#include "game/ui/BuyPriceListUIHandler.h"
#include "game/ui/MessageBox.h"
#include "game/ui/ShopRequests.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

namespace {

using Handler = ShopPopupUIHandler;

constexpr const char* UI = ShopPopupWindowMediator::LAYOUT;
// State names in one string are separated by spaces. A state added here gets the count buttons as
// well as the close touch of flEmptyButton6.
constexpr const char* ITEMS = "ShopItemBuy ShopMaterialBuy";
constexpr const char* WITH_CLOSE_BUTTON =
    "AdoptWindow MysteryBoxBuy AdoptWindowSetName renameWindow freeRenameWindow ShopHouseBuy ShopDecoBuy "
    "ShopWolfDecoBuy ShopItemBuy ShopMaterialBuy ShopExtendBuy ShopPlantInfo";

}

ShopPopupUIHandler::ShopPopupUIHandler(Game& game)
    : Module(game) {
    using enum UiEventKind;
    // A row gives the layout, the states in which it applies, the node, the event and the method
    // to run. Buttons 7 and 8 repeat the increase and decrease buttons, so a change to one row of
    // such a pair needs the same change in the other.
    static constexpr Binding<Handler> BINDINGS[] = {
        {UI, WITH_CLOSE_BUTTON, "FW_ShopPopup_clostBtn", TOUCH_END, &Handler::onCloseTouch},
        {UI, "ShopPlantInfo", "flEmptyButton1", TOUCH_END, &Handler::onCloseTouch},
        {UI, "ShopHouseBuy", "flEmptyButton2", TOUCH_END, &Handler::onCloseTouch},
        {UI, "ShopExtendBuy", "flEmptyButton3", TOUCH_END, &Handler::onCloseTouch},
        {UI, "ShopDecoBuy ShopWolfDecoBuy", "flEmptyButton4", TOUCH_END, &Handler::onCloseTouch},
        {UI,
         "AdoptWindow MysteryBoxBuy AdoptWindowSetName renameWindow freeRenameWindow sellPetConfirmWindow",
         "flEmptyButton5", TOUCH_END, &Handler::onCloseTouch},
        {UI, ITEMS, "flEmptyButton6", TOUCH_END, &Handler::onCloseTouch},
        {UI, "AdoptWindowSetName renameWindow", "FW_ShopPopup_setName_cancel_btn", TOUCH_END,
         &Handler::onCloseTouch},
        {UI, ShopPopupWindowMediator::FAREWELLS, "close_sellPet_Btn", TOUCH_END, &Handler::onCloseTouch},

        {UI, ITEMS, "FW_ShopPopup_num_increase_btn", TOUCH_END, &Handler::countUp},
        {UI, ITEMS, "flEmptyButton7", TOUCH_END, &Handler::countUp},
        {UI, ITEMS, "FW_ShopPopup_num_decrease_btn", TOUCH_END, &Handler::countDown},
        {UI, ITEMS, "flEmptyButton8", TOUCH_END, &Handler::countDown},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

ShopPopupWindowMediator& ShopPopupUIHandler::popup() const { return use<ShopPopupWindowMediator>(); }

void ShopPopupUIHandler::onCloseTouch() { popup().hide(); } // the price panel ends with it

void ShopPopupUIHandler::closePopupAndList() const {
    popup().hide();
    use<ShopPetListPopupMediator>().hide();
}

// --- Buying

void ShopPopupUIHandler::playButtonSound() const {
    send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
}

// A popup may also be opened to read about something locked.
bool ShopPopupUIHandler::refuseIfLocked(const Product& product) const {
    // True means that the product is locked and its lock text has been shown, so the caller must
    // stop. On false nothing has been shown.
    const auto& products = use<ShopProducts>();
    if (!products.checkShopSlotLocked(product)) return false;
    use<MessageBox>().showMessage(products.lockText(product));
    return true;
}

void ShopPopupUIHandler::onTouchShopPetAdoptBtn(const common::PetType& type) const {
    playButtonSound();
    // Despite its name, checkCanBuyItem returns true when the purchase has to stop. The price may
    // be one gotcha ticket instead of the breed's own rows.
    if (use<Prices>().checkCanBuyItem(use<ShopProducts>().priceOf(type))) return;
    // The house shop is offered once the price is no obstacle. The popup and the list stay behind
    // the question and close through the callback.
    if (use<HappyPointCalculator>().isOverPopulationWhenBuyPet())
        return offerHouseShop(game(), use<LocalizeManager>().getString("LACK_POPULATION"),
                              MessageBox::Kind::CLOSABLE_QUESTION, [this] { closePopupAndList(); });
    use<BuyPriceListUIHandler>().remove(); // the popup stays, for the name
    use<PetNaming>().initAdoptWindowSetName(type);
}

// The decoration is paid for when the player puts it down.
void ShopPopupUIHandler::onDecoBuyButtonClick(const common::DecoType& type) const {
    playButtonSound();
    if (use<Prices>().checkCanBuyItem(type.buyPrice)) return;
    // Both windows close before the input mode changes, because the next step is to choose a place
    // on the farm. The record therefore names the owner, farm and type, but no position yet.
    closePopupAndList();
    DecoRecord deco;
    deco.userId = use<OwnerFarmInfoProxy>()->userId;
    deco.farmId = use<OwnerFarmInfoProxy>()->farmId;
    deco.decoTypeId = type.id;
    use<InputModeProxy>().update(InputModeProxy::DECO_BUY_POSITION_SELECT, deco);
}

void ShopPopupUIHandler::onExtendBuyButtonClick(const common::ExtendCost& step) const {
    playButtonSound();
    // The lock comes first, so a locked step shows its lock text and not a shortage. This matters
    // because ShopSlotHandler opens the popup for the first step even if it is locked.
    if (refuseIfLocked(&step) || use<Prices>().checkCanBuyItem(step.buyPrice)) return;
    ExpandAreaCmd command(use<OwnerFarmInfoProxy>()->farmId);
    // The check above can pass and the command still be refused; the answer then goes to
    // showShortage.
    command.onRefusal = [](Game& game, const Answer& answer) {
        return game.use<Prices>().showShortage(answer);
    };
    // The popup and the input mode stay as they are until the answer arrives.
    runAsyncCmd(command, {.busy = true}, [this](const Answer&) {
        popup().hide();
        use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    });
}

void ShopPopupUIHandler::onItemBuyButtonClick(const common::EtcItemType& item) const {
    playButtonSound();
    const int count = use<ShopStateProxy>().getShopEtcItemBuyNum();
    // Room is tested before money, and either failure falls through to hideForShortage. A purchase
    // that starts returns from here and closes the popup in its callback, so it is not marked as a
    // shortage.
    if (!use<InventoryListProxy>().checkInventorySlot(common::InvenType::ITEM, item.id, count))
        send(ShopRequests::INVENTORY_SHORTAGE);
    else if (!use<Prices>().checkCanBuyItem(item.buyPrice, count))
        return use<BuyItemCmd>().run(item.id, count, [this] { popup().hide(); });
    popup().hideForShortage();
}

void ShopPopupUIHandler::selectCrop(const common::CropType& crop) const {
    if (refuseIfLocked(&crop)) return;
    popup().hide();
    // The position counts from 1 and the slot index from 0, after the two field cards. The first
    // crop gives 2 + 1 - 1 = 2, which onSelectShopSlot turns into position 3 of the PLANT list.
    // The shop's category must be PLANT for this to find the crop.
    if (const auto position = positionOf(&crop, use<CropTypeListProxy>().getPlantInfoList()))
        use<ShopSlotHandler>().onSelectShopSlot(ShopProducts::FIELD_CARDS + *position - 1);
}

void ShopPopupUIHandler::countUp() {
    // The saturated sum keeps the count from overflowing at the top of its range.
    popup().setItemCount(common::saturatedSum(use<ShopStateProxy>().getShopEtcItemBuyNum(), 1));
}

void ShopPopupUIHandler::countDown() {
    // The count stops at 1: from 1 the subtraction gives 0, which is raised to 1 again.
    popup().setItemCount(std::max(use<ShopStateProxy>().getShopEtcItemBuyNum() - 1, 1));
}

}
