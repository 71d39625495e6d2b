/*
 * Carries a decoration ghost from the player's hand to the farm. Two places share its state: the
 * input mode's parameter holds the ghost record, and the map node under the key GHOST holds the
 * tile it was dragged to. Confirming joins the two, sends a command, and on the answer either
 * offers the same kind again or ends the placing. Answers can come late, so the callbacks first
 * check that the ghost they were started for is still the one in hand.
 */
#include "game/features/decorations/DecoPlacement.h"

#include "common/records/types/Deco.h"
#include "common/rules/Farms.h"
#include "engine/Engine.h"
#include "engine/Touch.h"
#include "game/farm/GridIndicationMediator.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/features/inventory/InventoryPopupMediator.h"
#include "game/features/inventory/TempInvenListProxy.h"
#include "game/hud/checkPlace.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmTypeInfo.h"
#include "game/model/player/InventoryListProxy.h"
#include "game/ui/FocusIcon.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/Prices.h"
#include "game/ui/SoundMediator.h"

namespace game {

using common::DecoType;
using Lanholm::GHOST;
using Mode = InputModeProxy;

// The tile comes from the map and the direction from the caller, since the record in the input
// mode follows neither dragging nor turning. A result also means that the type is known, so the
// callers dereference typeOf() without a test.
std::optional<DecoRecord> DecoPlacement::ghostAtItsPlace(int direction) const {
    const auto* ghost = use<Mode>().param<DecoRecord>();
    const auto tile = farm().getDecoPosition(GHOST);
    if (!ghost || !tile || !use<EnvironmentData>().typeOf(*ghost) || !checkPlace(game())) return {};
    DecoRecord placed = *ghost;
    placed.x = tile->x;
    placed.y = tile->y;
    placed.direction = direction;
    return placed;
}

// The limit belongs to the farm's size, or to the settings if there is no step for that size. With
// a limit of 3, a third house passes (2 < 3) and a fourth is refused (3 < 3 fails). Answering the
// message ends the placing.
bool DecoPlacement::refuseIfTooManyHouses(const DecoType& type) const {
    const auto* step =
        use<ExpandCostListProxy>().getExpandCostInfoBySize(use<OwnerFarmInfoProxy>()->farmSize);
    const int limit = step ? step->house : use<EnvironmentData>().settings.defaultHouseLimit;
    const int houses = use<CurrentDecoListProxy>().getHouseNumInFarm();
    if (type.type != common::ItemCategory::HOUSE || houses < limit) return false;
    use<MessageBox>().show({.text = use<LocalizeManager>().getString("HOUSE_BUILD_COUNT_TXT", houses, limit),
                            .onAnswer = [this](MessageBox::Choice) { end(); }});
    return true;
}

void DecoPlacement::onDecoBuyConfirm(int direction, const Token& purchase) const {
    const auto ghost = ghostAtItsPlace(direction);
    if (!ghost) return;
    const DecoType& type = *use<EnvironmentData>().typeOf(*ghost);
    send(SoundMediator::PLAY_EFFECT, SoundMediator::SET_OBJECT);
    // The price is checked first, so the message about houses doesn't come up for a purchase that
    // the price has already stopped.
    if (use<Prices>().checkCanBuyItem(type.buyPrice) || refuseIfTooManyHouses(type)) return;
    // Each ghost uses the same key, so only the node tells this one from a later one. The weak
    // pointer doesn't keep it alive after it has left the map.
    const std::weak_ptr<engine::Node> node = farm().getDeco(GHOST);
    // The callback holds the purchase token without using it: when the callback is destroyed, its
    // share of the token goes too. Ghost and price are copied because the input mode may hold
    // something else by then.
    runAsyncCmd(BuyDecoCmd(*ghost), {.lock = lockKey(*ghost)},
                [this, ghost = *ghost, price = type.buyPrice, node, purchase](const Answer& answer) {
                    // After a refusal the ghost stays on the map, and the player can confirm
                    // again.
                    if (!answer.ok() || !isInHand(node)) return;
                    // The price is compared once more with what the player has now. If it can't be
                    // paid again, the placing ends instead of offering another.
                    use<Prices>().findShortage(price) ? end() : offerNext(ghost);
                });
}

void DecoPlacement::placeFromInventory(int direction) const {
    const auto ghost = ghostAtItsPlace(direction);
    if (!ghost || refuseIfTooManyHouses(*use<EnvironmentData>().typeOf(*ghost))) return;
    send(SoundMediator::PLAY_EFFECT, SoundMediator::SET_OBJECT);
    // The ghost must stay on the tile that is sent. takeUpAgain() reverses this and the removed
    // icon if the command is refused.
    farm().setPickUpObjectDragable(false);
    use<FocusIcon>().removeFocusIcon();

    // Source and slot are read before the command starts, as the inventory's state may have
    // changed when the answer comes.
    const bool isTemporary = isFromTempInven();
    const int slot = use<InventoryStateProxy>().slotBeingPlaced;
    const std::weak_ptr<engine::Node> node = farm().getDeco(GHOST);
    const auto done = [this, next = *ghost, isTemporary, slot, node](const Answer& answer) mutable {
        if (!isInHand(node)) return;
        if (!answer.ok()) return takeUpAgain();
        // The temporary inventory is searched by type, the normal one by the slot that the
        // decoration came from.
        const bool isLeft =
            isTemporary ? use<TempInvenListProxy>().getTempInven(next.decoTypeId) != nullptr
                        : use<InventoryListProxy>().getInventory(common::InvenType::DECO, slot) != nullptr;
        // The next one starts unturned, unlike after a purchase, where the ghost keeps its
        // direction.
        next.direction = 0;
        isLeft ? offerNext(next) : end();
    };
    const CommandProgress progress{.lock = lockKey(*ghost), .node = node, .seconds = EffectTime::MOVE_DECO};
    if (isTemporary)
        runAsyncCmd(TakeDecoFromTempInvenCmd(*ghost), progress, done);
    else
        runAsyncCmd(TakeDecoCmd(*ghost, slot), progress, done);
}

void DecoPlacement::takeUpAgain() const {
    const auto ghost = farm().getDeco(GHOST);
    if (!ghost) return;
    farm().setPickUpObjectDragable(true);
    use<FocusIcon>().addFocusIcon(*ghost);
}

// An expired pointer gives false, and so does an empty map, because a live node never equals null.
bool DecoPlacement::isInHand(const std::weak_ptr<engine::Node>& ghost) const {
    const auto node = ghost.lock();
    return node && node == farm().getDeco(GHOST);
}

// Puts the ghost's middle on the tile, or as near to it as there is room.
void DecoPlacement::bringTo(const Lanholm::TilePosition& tile, int direction) const {
    const auto* ghost = use<Mode>().param<DecoRecord>();
    const DecoType* type = ghost ? use<EnvironmentData>().typeOf(*ghost) : nullptr;
    // While its command is under way the ghost must not move, or it would leave the tile that was
    // sent.
    if (!type || use<CommandLauncher>().isLocked(lockKey(*ghost))) return;
    const bool isOnMap = farm().getDeco(GHOST) != nullptr;
    // Getting back another tile means that the tapped one is taken. Clearing the selection removes
    // the ghost from the map but leaves the input mode and its record, from which the next tap
    // starts.
    if (isOnMap && freeGround({tile.x, tile.y}, *type) != tile)
        return use<SelectedObjectProxy>().setSelectedObject({});
    DecoRecord next = *ghost;
    next.direction = direction;
    // The direction is set before the footprint is taken, so a turned decoration is centred by its
    // turned size. A footprint of 3 by 2 tapped at (10, 10) starts at (9, 9); tapped at (0, 0) it
    // would start at -1 and is held at 0.
    const common::Footprint size = common::footprintOf(next, *type);
    next.x = std::max(tile.x - size.sizeX / 2, 0);
    next.y = std::max(tile.y - size.sizeY / 2, 0);
    if (!isOnMap) return offerNext(next);
    farm().setDecoPosition(GHOST, freeGround(common::footprintOf(next, *type), *type));
}

Lanholm::TilePosition DecoPlacement::freeGround(const common::Footprint& near, const DecoType& type) const {
    const auto kind = common::layerOf(type) == common::Layer::FLOOR ? Lanholm::FARM_PLACE_TYPE_TILE
                                                                    : Lanholm::FARM_PLACE_TYPE_GENERAL;
    return farm().getEmptyArea({near.x, near.y}, near.sizeX, near.sizeY, kind);
}

void DecoPlacement::onSellInvenDeco() const {
    const auto* ghost = use<Mode>().param<DecoRecord>();
    if (!ghost || use<CommandLauncher>().isLocked(lockKey(*ghost))) return; // it is just being put down
    InventoryOpening opening{.state = InventoryOpening::POPUP_STATE_INFORMATION,
                             .invenType = common::InvenType::DECO};
    if (isFromTempInven())
        opening.decoTypeId = ghost->decoTypeId;
    else
        opening.slotIndex = use<InventoryStateProxy>().slotBeingPlaced;
    // The popup opens at the item that was in hand, by type or by slot. No command is sent here.
    use<InventoryPopupMediator>().show(opening);
    use<SelectedObjectProxy>().setSelectedObject({});
    use<Mode>().update(isFromTempInven() ? Mode::INVENTORY_TEMPINVEN_WINDOW : Mode::INVENTORY_DECO_WINDOW);
}

bool DecoPlacement::isFromTempInven() const {
    return use<InventoryStateProxy>().getInventoryCategory() == InventoryStateProxy::tempInven;
}

void DecoPlacement::offerNext(const DecoRecord& ghost) const {
    // The selection is cleared first, because the bar of the old ghost ignores a new selection
    // while it is open. The same input mode is then entered again with the new record.
    use<SelectedObjectProxy>().setSelectedObject({});
    use<Mode>().update(use<Mode>().currentInputMode(), ghost);
    use<GridIndicationMediator>().refreshGrid();
    auto& touches = engine::Engine::get().touches();
    // After a late answer, a finger that still taps for the last one would buy the next.
    if (use<Mode>().is({Mode::DECO_BUY_POSITION_SELECT}))
        touches.surprise(use<GameSceneMediator>().windowLayer);
    // Trees and flower beds are put down in a row, but nobody wants a second house at once.
    const DecoType* type = use<EnvironmentData>().typeOf(ghost);
    // The limit is the area in cells: 2 by 2 still counts as small, 3 by 2 doesn't.
    if (type && type->sizeX * type->sizeY > 4) touches.openedByTap(use<GameSceneMediator>().windowLayer);
}

void DecoPlacement::end() const {
    use<Mode>().update(Mode::DEFAULT);
    use<SelectedObjectProxy>().setSelectedObject({});
}

}
