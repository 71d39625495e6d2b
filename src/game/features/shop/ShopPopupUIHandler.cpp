#include "game/features/shop/ShopPopupUIHandler.h"

#include "common/Saturate.h"
#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "game/features/shop/ShopPetListPopupMediator.h"
#include "game/features/shop/ShopPopupWindowMediator.h"
#include "game/features/shop/ShopSlotHandler.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/farm/DecoCommands.h"
#include "game/model/farm/FarmTypeInfo.h"
#include "game/model/pets/HappyPointCalculator.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetStockCommands.h"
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
constexpr const char *ITEMS = "ShopItemBuy ShopMaterialBuy",
                     *FAREWELLS = "sellPetConfirmWindow sellTradePetWindow";
constexpr const char* WITH_CLOSE_BUTTON =
    "AdoptWindow MysteryBoxBuy AdoptWindowSetName renameWindow freeRenameWindow ShopHouseBuy ShopDecoBuy "
    "ShopWolfDecoBuy ShopItemBuy ShopMaterialBuy ShopExtendBuy ShopPlantInfo";
constexpr const char* CONFIRM_NAME = "FW_ShopPopup_setName_adopt_btn";

}

ShopPopupUIHandler::ShopPopupUIHandler(Game& game)
    : Module(game) {
    using enum UiEventKind;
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
        {UI, FAREWELLS, "close_sellPet_Btn", TOUCH_END, &Handler::onCloseTouch},

        {UI, "AdoptWindowSetName", CONFIRM_NAME, TOUCH_END, &Handler::onTouchShopPetBuyConfirmBtn},
        {UI, "renameWindow", CONFIRM_NAME, TOUCH_END, &Handler::onTouchShopPetRenameConfirmBtn},
        {UI, "freeRenameWindow", CONFIRM_NAME, TOUCH_END, &Handler::onTouchShopPetFreeRenameConfirmBtn},
        {UI, FAREWELLS, "sellPet_msg_btn1", TOUCH_END, &Handler::onTouchShopPetSellConfirmBtn},
        {UI, FAREWELLS, "sellPet_msg_btn2", TOUCH_END, &Handler::onTouchShopPetSellConfirmBtn},
        {UI, FAREWELLS, "sellPet_msg_btn3", TOUCH_END, &Handler::onTouchShopPetSellConfirmBtn},

        {UI, ITEMS, "FW_ShopPopup_num_increase_btn", TOUCH_END, &Handler::countUp},
        {UI, ITEMS, "flEmptyButton7", TOUCH_END, &Handler::countUp},
        {UI, ITEMS, "FW_ShopPopup_num_decrease_btn", TOUCH_END, &Handler::countDown},
        {UI, ITEMS, "flEmptyButton8", TOUCH_END, &Handler::countDown},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

ShopPopupWindowMediator& Handler::popup() const { return use<ShopPopupWindowMediator>(); }

std::string Handler::text(const char* key) const { return use<LocalizeManager>().getString(key); }

void Handler::onCloseTouch() { popup().hide(); } // the price panel ends with it

void Handler::closePopupAndList() const {
    popup().hide();
    use<ShopPetListPopupMediator>().hide();
}

// --- Buying

void Handler::BuyProcess() {
    using enum ShopOffer::State;
    const ShopOffer::State state = popup().offer().state;
    if (state == POPUP_STATE_ShopPlantInfo) return selectCrop(popup().offer().cropTypeInfo);
    send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
    if (state == POPUP_STATE_ShopItemBuy || state == POPUP_STATE_ShopMaterialBuy)
        return onItemBuyButtonClick();
    const bool isPet = state == POPUP_STATE_AdoptWindow || state == POPUP_STATE_TradePetWindow;
    const bool accepted = isPet                                ? onTouchShopPetAdoptBtn()
                          : state == POPUP_STATE_ShopExtendBuy ? onExtendBuyButtonClick()
                                                               : onDecoBuyButtonClick();
    if (!accepted) popup().NeedMoreCash = true;
}

bool Handler::onTouchShopPetAdoptBtn() {
    const common::PetType& type = *popup().offer().petTypeInfo;
    if (use<Prices>().checkCanBuyItem(use<ShopProducts>().priceOf(type))) return false;
    if (use<HappyPointCalculator>().isOverPopulationWhenBuyPet()) {
        offerHouseShop(game(), text("LACK_POPULATION"), MessageBox::Kind::CLOSABLE_QUESTION,
                       [this] { closePopupAndList(); });
        return true;
    }
    auto& panel = use<BuyPriceListUIHandler>();
    panel.customCloseCallback = nullptr; // the popup stays, for the name
    panel.BuyPriceClose();
    popup().initAdoptWindowSetName(type);
    return true;
}

// It is paid for when it is put down.
bool Handler::onDecoBuyButtonClick() {
    const common::DecoType& type = *popup().offer().decoTypeInfo;
    if (use<Prices>().checkCanBuyItem(type.buyPrice)) return false;
    closePopupAndList();
    DecoRecord deco;
    deco.userId = use<OwnerFarmInfoProxy>()->userId;
    deco.farmId = use<OwnerFarmInfoProxy>()->farmId;
    deco.decoTypeId = type.id;
    use<InputModeProxy>().update(InputModeProxy::DECO_BUY_POSITION_SELECT, deco);
    return true;
}

bool Handler::onExtendBuyButtonClick() {
    if (use<Prices>().checkCanBuyItem(popup().offer().extendTypeInfo->buyPrice)) return false;
    ExpandAreaCmd command(use<OwnerFarmInfoProxy>()->farmId);
    command.onRefusal = [](Game& game, const Answer& answer) {
        return game.use<Prices>().showShortage(answer);
    };
    runAsyncCmd(command, {.busy = true}, [this](const Answer&) {
        popup().hide();
        use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    });
    return true;
}

void Handler::onItemBuyButtonClick() {
    const common::EtcItemType& item = *popup().offer().itemTypeInfo;
    const int count = use<ShopStateProxy>().getShopEtcItemBuyNum();
    if (!use<InventoryListProxy>().checkInventorySlot("item", item.id, count))
        send(ShopRequests::INVENTORY_SHORTAGE);
    else if (!use<Prices>().checkCanBuyItem(item.buyPrice, count))
        return use<BuyItemCmd>().run(item.id, count, [this] { popup().hide(); });
    popup().NeedMoreCash = true; // before the opener's `close` asks
    popup().hide();
}

void Handler::selectCrop(const common::CropType* crop) {
    popup().hide();
    if (const auto position = positionOf(crop, use<CropTypeListProxy>().getPlantInfoList()))
        use<ShopSlotHandler>().onSelectShopSlot(ShopProducts::FIELD_CARDS + *position - 1);
}

void Handler::countUp() {
    popup().setItemCount(common::saturatedSum(use<ShopStateProxy>().getShopEtcItemBuyNum(), 1));
}

void Handler::countDown() {
    popup().setItemCount(std::max(use<ShopStateProxy>().getShopEtcItemBuyNum() - 1, 1));
}

// --- Names and farewells

std::optional<std::string> Handler::askedName() const {
    std::string name = popup().typedName();
    if (!name.empty()) return name;
    use<MessageBox>().tell("PETNAME_LENGTH_ERROR");
    return {};
}

void Handler::onTouchShopPetBuyConfirmBtn() {
    const auto name = askedName();
    if (!name) return;
    use<BuyPetCmd>().run(use<ShopStateProxy>().getShopSelectedPetTypeInfo().value(), *name);
    closePopupAndList();
}

void Handler::onTouchShopPetRenameConfirmBtn() {
    const auto name = askedName();
    if (!name) return;
    const auto rename = popup().offer().onRename;
    popup().hide();
    if (rename) rename(*name);
}

void Handler::onTouchShopPetFreeRenameConfirmBtn() {
    const auto name = askedName();
    if (!name) return;
    const PetRecord pet = popup().offer().petInstanceInfo;
    popup().hide();
    runAsyncCmd(FreeRenamePetCmd(pet, *name), {.busy = true}, [this, pet](const Answer& answer) {
        if (answer.get<bool>("isAvailableName"))
            showRenamedPet(pet);
        else if (answer["isAvailableName"])
            use<MessageBox>().tell("ASK_MOM_PETNAME_CHANGE_TXT");
    });
}

// Its label on the farm has followed the list already.
void Handler::showRenamedPet(const PetRecord& pet) const {
    const bool isKnown = pet.inInventory ? use<OwnerStockPetListProxy>().find(makePetId(pet)) != nullptr
                                         : use<OwnerPetListProxy>().find(makePetId(pet)) != nullptr;
    if (!isKnown) return;
    auto& mode = use<InputModeProxy>();
    if (mode.is({InputModeProxy::SHEPHERD_DIARY_SHEEP})) { // leaving the page and returning redraws it
        mode.update(InputModeProxy::SHEPHERD_DIARY_EVENTSCENE);
        mode.update(InputModeProxy::SHEPHERD_DIARY_SHEEP);
    } else if (pet.inInventory) {
        use<MessageBox>().ask(text("RECV_SHEEP_CHECK1"),
                              [&mode] { mode.update(InputModeProxy::SHEPHERD_DIARY_STOCK); });
    } else {
        use<MessageBox>().tell("RECV_SHEEP_CHECK2");
    }
}

void Handler::onTouchShopPetSellConfirmBtn() {
    const ShopOffer& offer = popup().offer();
    use<MessageBox>().ask(use<LocalizeManager>().getString("UF_ASK_SELL_TXT", offer.petInstanceInfo.name),
                          [this, giveAway = offer.callback] {
                              if (giveAway) giveAway();
                              popup().hide();
                          });
}

}
