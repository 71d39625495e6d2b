/*
 * Responds to a touch on a shop card by opening the next step for its product. onSelectShopSlot
 * resets the purchase state, finds the product by index and lets std::visit choose the select
 * overload for its type. Fields and crops lead to an input mode on the farm, pet classes and
 * decoration categories to a list, and houses, items, expansions and pet boxes to the shop popup.
 * Candy and gold packs go to their own purchase requests. Most refusals for a lock are silent
 * here.
 */
#include "game/features/shop/ShopSlotHandler.h"

#include "common/records/types/Crop.h"
#include "common/records/types/Deco.h"
#include "common/records/types/Farm.h"
#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Shop.h"
#include "game/features/shop/ShopPetListPopupMediator.h"
#include "game/features/shop/ShopPopupWindowMediator.h"
#include "game/hud/MainUI.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/LockConditions.h"
#include "game/ui/BuyCommands.h"
#include "game/ui/MessageBox.h"
#include "game/ui/Prices.h"
#include "game/ui/ShopRequests.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/SoundMediator.h"

namespace game {

namespace {

constexpr int PET_BOXES[] = {10000, 10001, 10002}; // gotchas that are also pet types

}

void ShopSlotHandler::onSelectShopSlot(int index) const {
    send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
    auto& state = use<ShopStateProxy>();
    // Count and cost are reset before the product is selected, because the popup for an item takes
    // its first count from this state.
    state.setShopEtcItemBuyNum(1);
    state.setShopEtcItemCost(0);
    // Stored before the visit, since the overload for expansions reads it.
    state.setShopSelectedIndex(index);
    // Slots count from 0 and positions from 1, hence the addition. An index outside the list gives
    // no product, and nothing opens.
    if (const auto product = use<ShopProducts>().getShopItemInfoByIndex(state.getShopCategory(), index + 1))
        std::visit([this](auto offer) { select(offer); }, *product);
}

bool ShopSlotHandler::isLocked(const Product& product) const {
    return use<ShopProducts>().checkShopSlotLocked(product);
}

void ShopSlotHandler::select(common::FieldType field) const {
    const auto& products = use<ShopProducts>();
    const bool isCash = field == common::FIELD_TYPE_CASH;
    const Prices::Price price{{common::Attr::ITEM, isCash ? common::ItemType::CASH : common::ItemType::MONEY,
                               products.priceOf(field)}};
    // Below the level for cash fields the touch has no effect, not even a message about a
    // shortage.
    if (isCash && products.isBelowCashFieldLevel()) return;
    // Money is tested before the field limit, so a player who lacks both is told about the money.
    if (use<Prices>().findShortage(price)) return use<MessageBox>().tell(isCash ? "LACK_CASH" : "LACK_MONEY");
    if (!isLocked(field)) use<InputModeProxy>().update(InputModeProxy::MAKE_SLOT, field);
}

void ShopSlotHandler::select(const common::CropType* crop) const {
    if (isLocked(crop)) return;
    // A player without any field gets this message before the price is looked at.
    if (use<OwnerFieldListProxy>().getListN() == 0) return use<MessageBox>().tell("NOT_SLOT");
    if (use<Prices>().checkCanBuyItem(crop->buyPrice)) return;

    InputModeProxy::Planting planting{crop->id, {}};
    // If the current input mode carries an id, it is taken as the field to plant on. It must be
    // read before startPlanting, which replaces the mode and its parameter.
    if (const auto* fieldId = use<InputModeProxy>().param<Id>()) planting.fieldId = *fieldId;
    // Crops paid for in cash need a confirmation first; others start at once.
    if (!Prices::isInCash(crop->buyPrice)) return startPlanting(planting);
    // The planting is captured by copy because the answer comes after this method has returned.
    use<MessageBox>().ask(use<LocalizeManager>().getString("NOTICE_CANDY_PLANT"),
                          [this, planting] { startPlanting(planting); });
}

void ShopSlotHandler::startPlanting(const InputModeProxy::Planting& planting) const {
    // A null result means that no field is ready. Planting mode starts all the same, with a label
    // that says so.
    const bool hasPlace = use<CurrentFieldListProxy>().getFieldByState(common::FieldState::READY) != nullptr;
    use<InputModeProxy>().update(InputModeProxy::PLANTING_FROM_SHOP, planting);
    if (!hasPlace) use<MainUI>().setText("Temp_Label", use<LocalizeManager>().getString("NO_EMPTY_SLOT"));
    // With a known field the crop is requested for it right away; otherwise the player still has
    // to choose one.
    if (planting.fieldId) send(ShopRequests::PLANT_ON_FIELD, *planting.fieldId);
    const engine::NodePtr holder = use<MainUI>().getComponent("SlotPlantingThumb");
    // The thumbnail is an extra: planting mode is already active when the holder turns out to be
    // absent.
    if (!holder) return;
    const auto picture = attachThumbnail(game(), *holder, Thumbnail::CROP, planting.cropTypeId, 0.5f);
    picture->setPosition(picture->position() + engine::Point{0, 10});
}

void ShopSlotHandler::select(const common::PetClassType* family) const {
    if (!isLocked(family)) use<ShopPetListPopupMediator>().show(*family);
}

void ShopSlotHandler::select(const common::DecoTypicalType* category) const {
    if (!isLocked(category)) use<ShopPetListPopupMediator>().show(*category);
}

void ShopSlotHandler::select(const common::DecoType* house) const {
    // A decoId is optional, and without one there can be no permit. An unlock item for it opens
    // the popup although the house is locked.
    const bool hasPermit =
        house->decoId && use<LockConditions>().haveUnlockItem(LockConditions::UNLOCK_DECO, *house->decoId);
    if (isLocked(house) && !hasPermit) return;
    use<ShopPopupWindowMediator>().show(offer::BuyDeco{*house});
}

void ShopSlotHandler::select(const common::EtcItemType* item) const {
    if (isLocked(item)) return;
    // A recipe can be owned once, so a second one is refused before the popup opens.
    if (item->isCraft && use<ItemListProxy>().isHaveItem(item->id))
        return use<MessageBox>().tell("RECIPE_OWNED");
    use<ShopPopupWindowMediator>().show(offer::BuyItem{*item});
}

void ShopSlotHandler::select(const common::ExtendCost* step) const {
    // The first step in the list opens even while locked, so the player can read about it; the buy
    // button then refuses with the lock text. Later steps open just when unlocked.
    const bool isNextStep = use<ShopStateProxy>().getShopSelectedIndex() == 0;
    if (!isNextStep && isLocked(step)) return;
    use<ShopPopupWindowMediator>().show(offer::Expand{*step});
}

void ShopSlotHandler::select(const common::CandyInfo* pack) const {
    send(ShopRequests::ASK_BUY_CANDY, pack->id);
}

void ShopSlotHandler::select(const common::GoldInfo* pack) const { use<BuyGoldHandler>().show(*pack); }

void ShopSlotHandler::select(const common::GotchaType* gotcha) const {
    const auto* box = use<EnvironmentData>().petTypeList.find(gotcha->id);
    // The gotcha's id must be one of the listed boxes and also exist as a pet type. For example,
    // 10003 is not listed and opens nothing, while 10001 is offered like a pet if its type is
    // found.
    if (!box || std::ranges::none_of(PET_BOXES, [&](int id) { return gotcha->id == id; })) return;
    use<ShopPopupWindowMediator>().show(offer::AdoptPet{*box});
}

void BuyGoldHandler::show(const common::GoldInfo& pack) const {
    // The pack's id is copied into the callback, so the purchase does not depend on the pack
    // reference when the player answers.
    use<MessageBox>().ask(use<LocalizeManager>().getString("BUY_GOLD", pack.name, pack.cost),
                          [this, id = pack.id] { use<BuyGoldCmd>().run(id); });
}

}
