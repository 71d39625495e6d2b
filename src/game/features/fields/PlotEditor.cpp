/*
 * Carries out the purchase, move and sale of fields at the tile where the farm view now holds
 * them. Each of the three launches an asynchronous command under the field's lock key. Purchase
 * and move show their result before the answer arrives: gold is taken in advance and a moved field
 * gets its new position at once, so their answer handlers have to undo this on failure. A field
 * that is not bought yet stands on the map as the GHOST plant; buy() ends in offerNext(), which
 * places the next GHOST or leaves the mode.
 */
#include "game/features/fields/PlotEditor.h"

#include "common/records/types/Settings.h"
#include "common/rules/Levels.h"
#include "common/rules/Prices.h"
#include "engine/Engine.h"
#include "engine/Touch.h"
#include "game/farm/GridIndicationMediator.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/features/fields/PlotCommands.h"
#include "game/features/pets/CurrentPetListMediator.h"
#include "game/hud/checkPlace.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SoundMediator.h"

namespace game {

using Lanholm::GHOST;
using Lanholm::TilePosition;

namespace {

bool isGold(const FieldRecord& field) { return field.fieldTypeId == common::FIELD_TYPE_GOLD; }

}

// --- Buying

void PlotEditor::buy() const {
    const auto tile = farm().getPlantPosition(GHOST);
    const auto* type = use<InputModeProxy>().param<common::FieldType>();
    if (!tile || !type || !checkPlace(game())) return;
    FieldRecord plot;
    plot.userId = use<OwnerInfoProxy>()->userId;
    plot.farmId = use<CurrentFarmInfoProxy>()->farmId;
    plot.fieldTypeId = *type;
    plot.x = tile->x;
    plot.y = tile->y;
    if (use<CommandLauncher>().isLocked(lockKey(plot))) return;

    // A gold field is paid for before the answer: with a price of 500, 500 go now and come back if
    // the purchase fails. Other fields have an advance of 0, so both calls of addGold() change
    // nothing for them.
    const int advance = isGold(plot) ? use<EnvironmentData>().settings.fieldPrice : 0;
    addGold(-advance);
    // The weak pointer remembers which GHOST node this purchase began with. If the node is gone or
    // has been replaced when the answer comes, offerNext() must not move the new one.
    runAsyncCmd(BuyFieldCmd(plot),
                {.lock = lockKey(plot), .node = farm().getSlot(GHOST), .seconds = EffectTime::ETC},
                [this, plot, advance, ghost = std::weak_ptr(farm().getSlot(GHOST))](const Answer& answer) {
                    // A failed answer that brings updated items leaves the advance alone; the gold
                    // is handed back here only when there are none.
                    if (!answer.ok() && answer["reloadInfo"]["updatedItems"].empty()) addGold(advance);
                    // The player may have begun to place another field meanwhile.
                    if (ghost.lock() && ghost.lock() == farm().getSlot(GHOST)) offerNext(plot);
                });
    send(SoundMediator::PLAY_EFFECT, SoundMediator::ADD_SLOT);
    use<SelectedObjectProxy>().setSelectedObject({});
}

void PlotEditor::bringTo(const TilePosition& tile) const {
    // Looks for a free square of the given size, starting near a tile.
    const auto freeGround = [this](const TilePosition& near, int size) {
        return farm().getEmptyArea(near, size, size, Lanholm::FARM_PLACE_TYPE_SLOT);
    };
    // The tile counts as free if the search for a 1x1 area returns the tile itself. The field
    // needs 2x2, so a tap on (10, 7) starts that search at (9, 6).
    if (freeGround(tile, 1) == tile) farm().setPlantPosition(GHOST, freeGround({tile.x - 1, tile.y - 1}, 2));
}

void PlotEditor::addGold(int amount) const {
    // The amount is a change and not a total: negative when paying, positive when the advance is
    // returned.
    use<ItemListProxy>().setMoney(amount);
    use<ItemListProxy>().land(common::ItemType::MONEY, amount);
}

void PlotEditor::offerNext(const FieldRecord& bought) const {
    const common::Settings& settings = use<EnvironmentData>().settings;
    // Another field is offered only after a gold field, with enough gold left for one more and
    // fewer gold fields than the level allows. With a limit of 6, the sixth field ends the mode.
    if (!isGold(bought) || use<ItemListProxy>().getMoney() < settings.fieldPrice ||
        use<CurrentFieldListProxy>().getGoldSlotNum() >=
            getCurLevelSlotLimitNum(use<OwnerInfoProxy>()->level, settings))
        return use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    farm().setPlantPosition(GHOST,
                            farm().getEmptyArea({bought.x, bought.y}, 2, 2, Lanholm::FARM_PLACE_TYPE_SLOT));
    use<SelectedObjectProxy>().setSelectedObject(FieldKey{GHOST});
    // The OK button for the next field lies under a finger that may still tap for the last one.
    engine::Engine::get().touches().surprise(use<GameSceneMediator>().windowLayer);
}

// --- Moving

void PlotEditor::move(const FieldRecord& field) const {
    const Id id = field.fieldId;
    const auto tile = farm().getPlantPosition(id);
    if (!tile || !checkPlace(game())) return;
    // The drag has already displaced the picture, so a refused move has to put it back to the
    // recorded tile.
    if (use<CommandLauncher>().isLocked(lockKey(field))) return putBack(id);
    // Copied before setPosition(), because `field` may refer to the very record that is about to
    // change.
    const TilePosition confirmed(field.x, field.y);
    // The list takes the new tile before the answer, so a putBack() in the meantime leaves the
    // field there.
    if (field.state != common::FieldState::INTERRUPTED) use<CurrentFieldListProxy>().setPosition(id, *tile);
    farm().setPickUpObjectDragable(false);
    runAsyncCmd(MoveSlotCmd(field),
                {.lock = lockKey(field), .node = farm().getSlot(id), .seconds = EffectTime::ETC},
                [this, id, confirmed](const Answer& answer) {
                    // The list is corrected first, since putBack() reads the position from it. On
                    // another player's farm the list no longer holds these fields and is left
                    // alone.
                    if (!answer.ok() && use<CurrentFarmInfoProxy>().isMyFarm()) {
                        use<CurrentFieldListProxy>().setPosition(id, confirmed);
                        putBack(id);
                    }
                    // A field that is still in hand can be dragged on.
                    if (use<SelectedObjectProxy>().isSelected(FieldKey{id}))
                        farm().setPickUpObjectDragable(true);
                    use<GridIndicationMediator>().refreshGrid();
                });
}

void PlotEditor::settle(const FieldRecord& field) const {
    // A field that is being eaten goes back even from a free tile. One dropped on its recorded
    // tile causes no command.
    if (field.state == common::FieldState::INTERRUPTED || !farm().isPickUpObjectPlaceable())
        putBack(field.fieldId);
    else if (farm().getPlantPosition(field.fieldId) != TilePosition(field.x, field.y))
        move(field);
}

void PlotEditor::putBack(const Id& fieldId) const {
    const FieldRecord* field = use<CurrentFieldListProxy>().find(fieldId);
    if (!field) return;
    farm().setPlantPosition(fieldId, {field->x, field->y});
    use<CurrentPetListMediator>().updateAllCurrentPet(); // a thief may have come meanwhile
}

// --- Selling

int PlotEditor::sellPriceOf(const FieldRecord& field) const {
    return common::fieldSellPrice(field.fieldTypeId, use<EnvironmentData>().settings);
}

void PlotEditor::askToSell(const FieldRecord& field, std::function<void()> onYes) const {
    if (use<CommandLauncher>().workingCount() > 0 || !farm().isPickUpObjectPlaceable()) return;
    const auto& texts = use<LocalizeManager>();
    // The question is built now, with the present price, but may be shown later: fields other than
    // gold ones get a warning first, and agreeing to it opens this second question.
    auto ask = [this, onYes = std::move(onYes),
                question = texts.getString("ASK_SELL_TXT", texts.getString("SLOT_TXT"), sellPriceOf(field))] {
        use<MessageBox>().ask(question, onYes);
    };
    if (isGold(field)) return ask();
    use<MessageBox>().ask(texts.getString("WARNING_SELL_CASHSLOT"), std::move(ask));
}

void PlotEditor::sell(const FieldRecord& field) const {
    const Id id = field.fieldId;
    runAsyncCmd(RemoveSlotCmd(field),
                {.lock = lockKey(field), .node = farm().getSlot(id), .seconds = EffectTime::SELL},
                [this, id](const Answer&) {
                    // Runs after success and failure alike. A field that is still in the list
                    // returns to its recorded tile; for one that is gone putBack() does nothing.
                    putBack(id);
                    use<GridIndicationMediator>().refreshGrid();
                });
    send(SoundMediator::PLAY_EFFECT, SoundMediator::SET_OBJECT);
}

}
