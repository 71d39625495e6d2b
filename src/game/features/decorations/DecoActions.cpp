/*
 * Carries out what the player does to a placed decoration, checking on the client first and then
 * sending a command under the decoration's lock. A move changes the list before the server answers
 * and keeps a copy of the old record, so that a failed answer can restore both list and map.
 * Storing shares that path, while selling and finishing send commands of their own. Data passes
 * between three places: the list record, the position on the map, and the direction given by the
 * caller. Since questions and answers arrive later, callbacks keep copies or ids and look the
 * record up again.
 */
#include "game/features/decorations/DecoActions.h"

#include "common/records/types/Deco.h"
#include "common/rules/Prices.h"
#include "game/farm/GridIndicationMediator.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/features/decorations/DecoListMediator.h"
#include "game/features/decorations/SheepartPetListProxy.h"
#include "game/features/inventory/InventoryPopupMediator.h"
#include "game/hud/checkPlace.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/pets/HappyPointCalculator.h"
#include "game/model/player/InventoryListProxy.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/LockConditions.h"
#include "game/ui/BuyPriceListUIHandler.h"
#include "game/ui/MessageBox.h"
#include "game/ui/ShopRequests.h"
#include "game/ui/SoundMediator.h"

namespace game {

using common::DecoState;
using common::DecoType;
using Lanholm::TilePosition;

// --- Moving

void DecoActions::move(const DecoRecord& deco, int direction, Then then) const {
    const auto tile = farm().getDecoPosition(deco.decoId);
    // Leaving here, or at the lock check below, drops `then`: it runs only once a request has been
    // answered.
    if (!tile || !checkPlace(game())) return;
    send(SoundMediator::PLAY_EFFECT, SoundMediator::SET_OBJECT);
    // Dragging stays off while the request runs. The callback in runMove turns it on again if the
    // decoration is still selected.
    farm().setPickUpObjectDragable(false);
    if (use<CurrentDecoListProxy>().isLocked(deco)) return putBack(deco.decoId);
    DecoRecord confirmed = deco; // the list is about to change it
    // The list takes the new place at once, without waiting for the server. From here on only
    // `confirmed` still holds the old place and direction.
    use<CurrentDecoListProxy>().setPlace(deco.decoId, *tile, direction);
    runMove(deco, false, std::move(confirmed), std::move(then));
}

void DecoActions::settle(const DecoRecord& deco, int direction, Then then) const {
    // Turning counts as moving: a record at (3, 4) with direction 0 that still stands on (3, 4)
    // but is passed direction 1 gives true. A decoration with no position on the map also differs
    // from its record, and move then stops at its own tile check.
    const bool wasMoved =
        farm().getDecoPosition(deco.decoId) != TilePosition(deco.x, deco.y) || direction != deco.direction;
    if (wasMoved && farm().isPickUpObjectPlaceable()) return move(deco, direction, std::move(then));
    // With no request to wait for, `then` follows at once, both after putting back and when
    // nothing was changed.
    if (wasMoved) putBack(deco.decoId);
    if (then) then();
}

// Serves both move and store, told apart by `inInventory`. `confirmed` is the record to return to
// on failure, and it is held by value because the callback outlives this call.
void DecoActions::runMove(const DecoRecord& deco, bool inInventory, DecoRecord confirmed, Then then) const {
    MoveDecoCmd command(deco, inInventory);
    command.onRefusal = [](Game& game, const Answer&) {
        game.use<MessageBox>().tell("LACK_INVENTORY_CAPACITY");
        game.use<GridIndicationMediator>().setDragableGridVisible(true);
        return false;
    };
    runAsyncCmd(command,
                {.lock = lockKey(deco), .node = farm().getDeco(deco.decoId), .seconds = EffectTime::ETC},
                [this, confirmed = std::move(confirmed), then = std::move(then)](const Answer& answer) {
                    // The list and the map are those of the farm on screen, so the old record is
                    // restored only while that is the player's own. The list comes first, because
                    // putBack reads the place and direction from it.
                    if (!answer.ok() && use<CurrentFarmInfoProxy>().isMyFarm()) {
                        use<CurrentDecoListProxy>().updateList({confirmed});
                        putBack(confirmed.decoId);
                    }
                    // A decoration that is still in hand can be dragged on.
                    if (use<SelectedObjectProxy>().isSelected(DecoKey{confirmed.decoId}))
                        farm().setPickUpObjectDragable(true);
                    use<GridIndicationMediator>().refreshGrid();
                    // `then` runs after a failed answer too, so a caller can't take it as a sign
                    // that the move succeeded.
                    if (then) then();
                });
}

// Copies rotation and tile from the list to the map, whether or not the decoration is selected,
// and then tells observers. An id that is no longer in the list is ignored, which callers rely on
// after a sale.
void DecoActions::putBack(const Id& decoId) const {
    const DecoRecord* deco = use<CurrentDecoListProxy>().find(decoId);
    if (!deco) return;
    farm().setDecoRotate(decoId, common::isRotated(deco->direction));
    farm().setDecoPosition(decoId, {deco->x, deco->y});
    send(PUT_BACK, decoId);
}

// --- Selling and storing

bool DecoActions::refuseIfLocked(const DecoRecord& deco) const {
    if (!use<CurrentDecoListProxy>().isLocked(deco)) return false;
    use<MessageBox>().tell("CANNOT_SELL_DECO_TXT");
    return true;
}

// A house can't go while the pets need it, nor a building in which pets live.
bool DecoActions::mayLeave(const DecoRecord& deco, const DecoType& type) const {
    const auto& texts = use<LocalizeManager>();
    // Only a finished house is checked against the population. One still being built skips this
    // test and goes on to the count of pets living in it.
    if (type.type == common::ItemCategory::HOUSE && deco.state == DecoState::COMPLETE &&
        use<HappyPointCalculator>().isOverPopulationWhenSellDeco(type)) {
        offerHouseShop(game(), texts.getString("LACK_POPULATION"), MessageBox::Kind::CLOSABLE_QUESTION);
        return false;
    }
    if (use<SheepartPetListProxy>().getPetCountBySheepartId(deco.decoId) == 0) return true;
    use<MessageBox>().tell("TXT_SHEEPART_WARNING1");
    return false;
}

void DecoActions::askToSell(const DecoRecord& deco, engine::Node& panelParent, Then onYes) const {
    const DecoType* type = use<EnvironmentData>().typeOf(deco);
    // An unknown type or a bad position ends this without a message. The lock is tested last
    // because that test shows a message itself.
    if (!type || !farm().isPickUpObjectPlaceable() || refuseIfLocked(deco)) return;
    const auto& locks = use<LockConditions>();
    if (type->sellCheck && locks.isLock(type->sellCheck->lockBy))
        return use<MessageBox>().tell("TXT_CANNOT_SELL_ITEM", locks.lockText(type->sellCheck->lockBy));
    // Runs only after the player has confirmed the price panel, so it holds copies of the record
    // and the type. mayLeave is asked at that moment rather than when the panel opens. The
    // question names the first price row only, or 0 if there is none.
    const auto confirm = [this, deco, type = *type, onYes = std::move(onYes)] {
        if (mayLeave(deco, type))
            use<MessageBox>().ask(
                use<LocalizeManager>().getString("ASK_SELL_TXT", type.name,
                                                 type.sellPrice.empty() ? 0 : type.sellPrice.front().amount),
                onYes);
    };
    use<BuyPriceListUIHandler>().SellPriceShow({120, 120}, type->sellPrice, confirm, panelParent, true);
}

void DecoActions::sell(const DecoRecord& deco) const {
    runAsyncCmd(SellDecoCmd(deco),
                {.lock = lockKey(deco), .node = farm().getDeco(deco.decoId), .seconds = EffectTime::SELL},
                [this, id = deco.decoId](const Answer&) {
                    // This runs whatever the answer was. If the decoration has left the list,
                    // putBack does nothing; if it is still there, it returns from where it was
                    // dragged to its recorded place.
                    putBack(id);
                    use<GridIndicationMediator>().refreshGrid();
                });
}

bool DecoActions::mayStore(const DecoRecord& deco) const {
    const DecoType* type = use<EnvironmentData>().typeOf(deco);
    // The tests run from left to right and stop at the first that fails, so the player sees at
    // most one message. mayLeave comes last because it needs a known type.
    if (!type || !farm().isPickUpObjectPlaceable() || use<CurrentDecoListProxy>().isLocked(deco) ||
        !mayLeave(deco, *type))
        return false;
    if (deco.state == DecoState::BUILDING) {
        offerHouseShop(game(), use<LocalizeManager>().getString("UNDER CONSTRUCTION"),
                       MessageBox::Kind::CLOSABLE_QUESTION);
        return false;
    }
    // Asks for room for one more of this type. If there is none, the inventory popup opens in its
    // shortage state and the selection is cleared.
    if (use<InventoryListProxy>().checkInventorySlot(common::InvenType::DECO, type->id, 1)) return true;
    use<InventoryPopupMediator>().show(
        {.state = InventoryOpening::POPUP_STATE_SHORTAGE, .invenType = common::InvenType::DECO});
    use<SelectedObjectProxy>().setSelectedObject({});
    return false;
}

// The list isn't changed beforehand, so the record serves as its own `confirmed` copy. If storing
// fails, the decoration goes back to its recorded place, not to where it was dragged.
void DecoActions::store(const DecoRecord& deco) const { runMove(deco, true, deco); }

// --- Finishing a building

int DecoActions::getSkipCost(const DecoRecord& deco) const {
    return common::getRequireMagicNum(use<CurrentDecoListProxy>().getRemainTime(deco));
}

// A site that was dragged is moved first: it can't be moved while it is being finished.
void DecoActions::askToFinish(const DecoRecord& deco, int direction) const {
    if (deco.state == DecoState::COMPLETE) return;
    const auto& texts = use<LocalizeManager>();
    // The cost is fixed here and handed through to finish, so the command carries the number the
    // player agreed to even if the remaining time has dropped meanwhile.
    const int cost = getSkipCost(deco);
    const int64_t candies = use<ItemListProxy>().getCash();
    // Having exactly enough passes: with a cost of 5, 5 candies lead to the question and 4 to the
    // offer of more.
    if (candies < cost)
        return use<MessageBox>().ask(texts.getString("SHORT_CASH"), [this] { use<Prices>().offerCandy(); });
    use<MessageBox>().show({.text = texts.getString("ASK_USECASH", cost, candies),
                            .kind = MessageBox::Kind::QUESTION,
                            .onAnswer = [this, cost, direction, id = deco.decoId](MessageBox::Choice answer) {
                                // The list may have changed while the question was open, so the
                                // record is looked up again by id.
                                const DecoRecord* site = use<CurrentDecoListProxy>().find(id);
                                if (site && answer == MessageBox::Choice::YES)
                                    settle(*site, direction, [this, id, cost] { finish(id, cost); });
                                // The selection is cleared after either answer, without waiting
                                // for the move or the finishing.
                                use<SelectedObjectProxy>().setSelectedObject({});
                            }});
}

void DecoActions::finish(const Id& decoId, int cost) const {
    const DecoRecord* deco = use<CurrentDecoListProxy>().find(decoId);
    // Looked up again because a move may have come between, and the decoration may have gone or
    // been locked since the question.
    if (!deco || use<CurrentDecoListProxy>().isLocked(*deco)) return;
    send(SoundMediator::PLAY_EFFECT, SoundMediator::USE_MAGIC);
    farm().setDecoEffectAnimationType(decoId, Lanholm::DECO_EFFECT_ANIMATION_MAGIC);
    runAsyncCmd(SkipDecoBuildCmd(*deco, cost),
                {.lock = lockKey(*deco), .node = farm().getDeco(decoId), .seconds = EffectTime::MAGIC},
                [this, decoId](const Answer& answer) {
                    // The magic animation began before the request, so it is ended on failure as
                    // well as on success.
                    farm().setDecoEffectAnimationType(decoId, Lanholm::DECO_EFFECT_ANIMATION_NONE);
                    if (answer.ok()) use<DecoListMediator>().playBuildCompleteEffect(decoId);
                });
}

}
