/*
 * Keeps the decorations on the map in step with the current list and the state of the screen. List
 * notices lead to draw, which first places a node and its building state and then sets its looks;
 * changes of mode, selection or effect only refresh the looks. Placing a new decoration adds a
 * temporary one under the id GHOST and selects it. Opacity, touch and outline are worked out
 * afresh each time from the modes and the shared `dimmed_` flag, so a refresh can be called at any
 * moment. While a game is being played on the farm view, list changes aren't drawn.
 */
#include "game/features/decorations/DecoListMediator.h"

#include "common/isPlainFileName.h"
#include "common/records/types/Deco.h"
#include "common/rules/Farms.h"
#include "engine/Action.h"
#include "game/farm/CurrentFarmMediator.h"
#include "game/farm/FarmViews.h"
#include "game/farm/LongPress.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/farm/ZoomLayerControl.h"
#include "game/features/decorations/DecoPlacement.h"
#include "game/features/decorations/WolfGridArea.h"
#include "game/features/gif/GifRecorderPopupMediator.h"
#include "game/hud/MainUI.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/EffectTime.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FarmViewProxy.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/effects/EffectManager.h"
#include "lanholm/pim/PimObject.h"

namespace game {

using common::DecoState;
using common::DecoType;
using engine::NodePtr;
using Lanholm::GHOST;

namespace {

// The id by which drawBuildState removes an old sign and refreshLooks finds the present one.
constexpr const char* COMPLETE_SIGN = "bulidCompletePim";

Lanholm::DecoAttribute attributeOf(const DecoType& type) {
    if (type.type == common::ItemCategory::TILE) return Lanholm::FARM_DECO_ATTRIBUTE_TILE;
    return type.type == common::ItemCategory::FENCE ? Lanholm::FARM_DECO_ATTRIBUTE_FENCE
                                                    : Lanholm::FARM_DECO_ATTRIBUTE_NONE;
}

void removeChild(const NodePtr& node, const char* id) {
    if (auto* child = node->findChild(id)) child->removeFromParent();
}

void playOnce(const NodePtr& node, const char* file, float scale) {
    const auto pim = node->add(Lanholm::PimObject::create(file), 1);
    pim->setScale(scale);
    pim->playAndRemoveSelf();
}

}

DecoListMediator::DecoListMediator(Game& game)
    : Module(game) {
    observe(CurrentDecoListProxy::UPDATE, [this] { onAllDecoUpdate(); });
    // Only ids are sent, so each record is read from the list as it is now, and an id that has
    // left the list is skipped.
    observe(CurrentDecoListProxy::UPDATE_LIST, [this](const std::vector<Id>& changed) {
        for (const Id& id : changed)
            if (const DecoRecord* deco = use<CurrentDecoListProxy>().find(id)) draw(*deco);
    });
    // This notice carries whole records, unlike the one above. Only their ids are needed to clear
    // the map.
    observe(CurrentDecoListProxy::REMOVE_LIST, [this](const std::vector<DecoRecord>& gone) {
        if (use<FarmViewProxy>().isGamePlaying()) return;
        for (const DecoRecord& deco : gone) farm().removeDeco(deco.decoId);
    });
    observe(CurrentDecoListProxy::COMPLETED_AT_ONCE,
            [this] { send(SoundMediator::PLAY_EFFECT, SoundMediator::COMPLETE_OBJECT); });
    observe(InputModeProxy::UPDATE, [this] { onInputModeUpdate(); });
    observe(SelectedObjectProxy::SELECTED, [this] { onFarmObjectSelected(); });
    observe(SelectedObjectProxy::DESELECTED, [this] { onFarmObjectDeselected(); });
    for (const auto* notice : {&ViewModeProxy::UPDATE, &EditModeProxy::UPDATE})
        observe(*notice, [this] { refreshLooks(); });
    // A running effect dims all decorations, except the level-up effect, which leaves them at full
    // strength.
    observe(EffectStateProxy::UPDATED, [this] {
        const auto& effect = use<EffectStateProxy>();
        setAllCurrentDecoOpacity(!effect.isRunning() || effect.getEffectType() == EffectStateProxy::LEVEL_UP);
    });
}

// An unknown type falls back to a plain one-tile decoration.
const DecoType& DecoListMediator::typeOf(const DecoRecord& deco) const {
    static const DecoType UNKNOWN;
    const DecoType* type = use<EnvironmentData>().typeOf(deco);
    return type ? *type : UNKNOWN;
}

// --- Drawing

void DecoListMediator::onAllDecoUpdate() const {
    if (use<FarmViewProxy>().isGamePlaying()) return;
    // The map is emptied first, so place finds no old node and adds each decoration anew with the
    // size and attribute of its type.
    farm().removeAllDeco();
    for (const DecoRecord& deco : use<CurrentDecoListProxy>().getList()) draw(deco);
}

void DecoListMediator::draw(const DecoRecord& deco) const {
    if (use<FarmViewProxy>().isGamePlaying()) return;
    // The order matters: refreshLooks gives up when there is no node, and place is what creates
    // it.
    place(deco);
    refreshLooks(deco);
}

void DecoListMediator::place(const DecoRecord& deco) const {
    const DecoType& type = typeOf(deco);
    const Lanholm::TilePosition tile(deco.x, deco.y);
    if (farm().getDeco(deco.decoId)) {
        // A decoration the player holds keeps its dragged position and rotation when its record is
        // redrawn. Otherwise any list update would pull it out of the player's hand.
        const bool isInHand = use<CurrentFarmInfoProxy>().isMyFarm() &&
                              use<SelectedObjectProxy>().isSelected(DecoKey{deco.decoId});
        if (!isInHand) {
            farm().setDecoPosition(deco.decoId, tile);
            farm().setDecoRotate(deco.decoId, deco.direction != 0);
        }
    } else {
        farm().addDeco({deco.decoId, deco.decoTypeId, type.sizeX, type.sizeY, tile, deco.direction != 0,
                        attributeOf(type)});
        // Watched only when the node is added, so redrawing doesn't register it twice. The
        // callback keeps the id and looks up the record at each press.
        use<LongPress>().watch(DecoKey{deco.decoId}, [this, id = deco.decoId] { return takesLongPress(id); });
    }
    drawBuildState(deco);
    const auto pim = farm().getDeco(deco.decoId)->getPimObject();
    // The name becomes part of a path, so it must pass isPlainFileName. The getNvlLogic test keeps
    // a redraw from attaching the logic again and restarting its animation.
    if (type.nvl && common::isPlainFileName(*type.nvl) && pim && !pim->getNvlLogic()) {
        pim->attachNvlLogic("nvl/" + *type.nvl);
        pim->playWithSection("normal");
    }
}

bool DecoListMediator::takesLongPress(const Id& decoId) const {
    if (use<GifRecorderPopupMediator>().isOn()) return false;
    const DecoRecord* deco = use<CurrentDecoListProxy>().find(decoId);
    if (!deco || deco->state == DecoState::BUILDING || use<CurrentDecoListProxy>().isLocked(*deco))
        return false;
    // refreshLooks sets the opacity to 0, 128 or 255, so "over 200" means not dimmed. In the flat
    // view finished decorations are at 0, hence the second test, which admits everything but
    // tiles.
    return farm().getDeco(decoId)->opacity() > 200 ||
           (use<ViewModeProxy>().isFlatMode() && typeOf(*deco).type != common::ItemCategory::TILE);
}

void DecoListMediator::drawBuildState(const DecoRecord& deco) const {
    // A type without a building duration is shown as complete even if its record says BUILDING.
    // That includes the fallback type if its default duration is 0.
    const bool isBuilding = deco.state == DecoState::BUILDING && typeOf(deco).buildingDuration > 0;
    farm().setDecoBuildState(deco.decoId, isBuilding ? Lanholm::DECO_BUILD_STATE_BUILDING
                                                     : Lanholm::DECO_BUILD_STATE_COMPLETE);
    const auto node = farm().getDeco(deco.decoId);
    // The old sign goes first, before any early return. A redraw therefore never stacks two signs,
    // and a finished building loses the one it had.
    removeChild(node, COMPLETE_SIGN);
    const auto buildingSign = farm().getDecoBuildingSign(deco.decoId);
    if (!buildingSign) return;
    hammer(*buildingSign);

    // When construction time is over, a sign to tap replaces the builders.
    const bool isReadyToComplete = use<CurrentDecoListProxy>().isReadyToComplete(deco);
    // The builders are only hidden, not removed. Their hammer action goes on, but it makes no
    // sound while the sign is invisible.
    buildingSign->setVisible(!isReadyToComplete);
    if (!isReadyToComplete) return;
    const auto sign = node->add(Lanholm::PimObject::create("effect/animation/complete_housing.pim"), 1);
    sign->setId(COMPLETE_SIGN);
    sign->setPosition(buildingSign->position());
    sign->setScale(1.5f);
    sign->playLoop();
}

// Plays the hammer sound at every stroke when the camera is near.
void DecoListMediator::hammer(Lanholm::PimObject& sign) const {
    constexpr int STROKE = 7; // frame
    constexpr float HEARD_FROM_ZOOM = 0.5f;
    // drawBuildState calls this on every redraw, and a second action would double the sound.
    if (sign.running()) return;
    // The callback repeats, and one animation frame can last for several calls. `struck` remembers
    // the previous call, so for frames 6, 7, 7, 8 the sound plays once, at the first 7.
    sign.run(action::repeatAction(action::callback([this, &sign, struck = false]() mutable {
        const bool strikes = sign.visible() && sign.getCurrentFrame() == STROKE &&
                             use<ZoomLayerControl>().getViewScale() > HEARD_FROM_ZOOM;
        if (strikes && !struck && use<SoundMediator>().hearsFarm())
            send(SoundMediator::PLAY_EFFECT, SoundMediator::BUILD_HOUSE);
        struck = strikes;
    })));
}

// --- Opening a building

void DecoListMediator::decoBuildCompeleteCallback(const DecoRecord& deco) const {
    // Runs once the answer has come. The record is looked up again, because the state that counts
    // is the one in the list by then, and the effect plays only if that is COMPLETE.
    const auto celebrate = [this, id = deco.decoId](const Answer& answer) {
        if (answer.ok())
            use<DispatchResponseCmd>().run(answer, farm().getDeco(id)); // gained items fly from the building
        const DecoRecord* built = use<CurrentDecoListProxy>().find(id);
        if (built && built->state == DecoState::COMPLETE) playBuildCompleteEffect(id);
    };
    runAsyncCmd(UpdateDecoCmd(deco),
                {.lock = lockKey(deco), .node = farm().getDeco(deco.decoId), .seconds = EffectTime::ETC},
                celebrate);
    // The sound and the clearing of the selection don't wait for the answer.
    send(SoundMediator::PLAY_EFFECT, SoundMediator::USE_MAGIC);
    use<SelectedObjectProxy>().setSelectedObject({});
}

void DecoListMediator::playBuildCompleteEffect(const Id& decoId) const {
    const auto node = farm().getDeco(decoId);
    if (!node) return;
    send(SoundMediator::STOP_EFFECT, SoundMediator::BUILD_HOUSE);
    // The lock lasts as long as the bomb effect. Until its callback releases it, DecoActions
    // refuses to move, sell or store the decoration, and takesLongPress returns false.
    use<CurrentDecoListProxy>().setLock(decoId, true);
    playOnce(node, "effect/animation/deco/finnish_housing.pim", 1);
    playOnce(node, "effect/animation/pet/star_bomb.pim", 2);
    node->setOpacity(255); // also in the flat view
    use<EffectManager>().fireBombEffect(use<MainUI>().root(), 1, [this, decoId] {
        // refreshLooks then replaces the full opacity set above with whatever the current modes
        // call for, such as 0 in the flat view.
        use<CurrentDecoListProxy>().setLock(decoId, false);
        refreshLooks();
    });
    use<EffectManager>().wriggleEffect(node);
}

// --- Placing

void DecoListMediator::onInputModeUpdate() {
    // Dimming ends only when the default mode is back and no effect is running. In other modes the
    // flag stays as it was.
    if (use<InputModeProxy>().is({InputModeProxy::DEFAULT}) && !use<EffectStateProxy>().isRunning())
        dimmed_ = false;
    // Each change of mode drops the old ghost. If the new mode also places a decoration,
    // addTempDeco builds a new one from that mode's record.
    farm().removeDeco(GHOST);
    refreshLooks();
    if (use<InputModeProxy>().isPlacingDeco()) addTempDeco();
}

void DecoListMediator::addTempDeco() const {
    const auto* ghost = use<InputModeProxy>().param<DecoRecord>();
    if (!ghost) return;
    auto& selection = use<SelectedObjectProxy>();
    if (selection.existSelectedObject())
        selection.setSelectedObject({}); // first, as the old selection's bar removes any ghost on closing
    // A negative x means the record has no place yet.
    if (ghost->x < 0) send(CurrentFarmMediator::RESTORE_FARM_POSITION);
    const DecoType& type = typeOf(*ghost);
    // The ghost is added under GHOST instead of its record's id, so that onInputModeUpdate can
    // remove it without knowing the record.
    farm().addDeco({GHOST, ghost->decoTypeId, type.sizeX, type.sizeY, placeOfTempDeco(*ghost, type),
                    ghost->direction != 0, attributeOf(type)});
    selection.setSelectedObject(DecoKey{GHOST});
}

// The ghost appears near the position in its record. Without one, a purchase appears at the centre of the
// view, or where the farm comes nearest to it, and an item from the inventory at the centre of the farm.
Lanholm::TilePosition DecoListMediator::placeOfTempDeco(const DecoRecord& ghost, const DecoType& type) const {
    const int size = use<CurrentFarmInfoProxy>()->farmSize;
    common::Footprint near = common::footprintOf(ghost, type);
    const bool hasPlace = near.x >= 0;
    if (!hasPlace && use<InputModeProxy>().is({InputModeProxy::DECO_BUY_POSITION_SELECT})) {
        // The clamp keeps the whole footprint on the farm. With a farm size of 40 and a width of
        // 3, x may be 0 to 37, so a view centred on x = 45 gives 37. The inner max stops the upper
        // bound from falling below 0 when the decoration is larger than the farm.
        const auto seen = farm().getTilePosition(use<ZoomLayerControl>().getViewCenter());
        return {std::clamp(seen.x, 0, std::max(size - near.sizeX, 0)),
                std::clamp(seen.y, 0, std::max(size - near.sizeY, 0))};
    }
    // Integer division: a farm of 41 gives 20. A recorded place and this centre are both only
    // starting points for freeGround, unlike the purchase position above.
    if (!hasPlace) near.x = near.y = size / 2;
    return use<DecoPlacement>().freeGround(near, type);
}

// --- What is dimmed, hidden or outlined

void DecoListMediator::setAllCurrentDecoOpacity(bool full) {
    // Kept as a flag rather than written to the nodes, so decorations drawn later are dimmed as
    // well.
    dimmed_ = !full;
    refreshLooks();
}

void DecoListMediator::refreshLooks() const {
    for (const DecoRecord& deco : use<CurrentDecoListProxy>().getList()) refreshLooks(deco);
}

void DecoListMediator::refreshLooks(const DecoRecord& deco) const {
    using Mode = InputModeProxy;
    const auto node = farm().getDeco(deco.decoId);
    if (!node || use<FarmViewProxy>().isGamePlaying()) return;

    const auto& mode = use<InputModeProxy>();
    const bool isTile = typeOf(deco).type == common::ItemCategory::TILE,
               isBuilding = deco.state == DecoState::BUILDING;
    // Building sites are exempt from the flat view, so they stay visible there.
    const bool isFlat = use<ViewModeProxy>().isFlatMode() && !isBuilding;
    const bool arrangesTiles = mode.isArranging() && use<EditModeProxy>().isTileMode();

    // While arranging or in the flat view, only one group can be used. In tile mode these are the
    // tiles, so a tile gives true != true, which is false, and a fence gives true. Without tile
    // mode it is the other way round. Building sites belong to neither group and are never
    // excluded here.
    const bool isOthersTurn = (mode.isArranging() || isFlat) && !isBuilding && isTile != arrangesTiles;
    const bool inPlay = !dimmed_ && !isOthersTurn && !mode.is({Mode::MAKE_SLOT});
    // In the flat view a decoration is transparent but can still be touched if it is in play.
    // Elsewhere 255 means usable and 128 means dimmed.
    node->setOpacity(isFlat ? 0 : inPlay ? 255 : 128);
    farm().setDecoTouchable(deco.decoId, inPlay);
    // Outlines go with the tile grid and are left out while tiles are being arranged. Tiles
    // themselves get none.
    farm().setDecoShowOutline(deco.decoId, !isTile && !arrangesTiles && farm().getTileGridVisible());
    farm().setDecoShowBacking(deco.decoId, dimmed_ && !isTile && !isFlat);
    // Where a tap wouldn't open the finished building, it goes to what is behind the sign.
    engine::Node* sign = node->findChild(COMPLETE_SIGN);
    const bool opens = sign && use<CurrentFarmInfoProxy>().isMyFarm() && !mode.is({Mode::EDIT_MODE});
    node->setSign(opens ? sign->shared_from_this() : nullptr);
    // Decorations are hidden in the field modes.
    farm().setDecoVisible(deco.decoId, !mode.isTidyingFields() &&
                                           !mode.is({Mode::PLANTING_FROM_SHOP, Mode::USE_ITEM_SELECT,
                                                     Mode::SHOP_PLANT_WINDOW}));
}

void DecoListMediator::onFarmObjectSelected() const {
    refreshLooks();
    const DecoRecord* deco = use<SelectedObjectProxy>().getSelectedDeco();
    const auto node = deco ? farm().getDeco(deco->decoId) : nullptr;
    // Added at -1, below the decoration's other children, and turned to match its recorded
    // direction. onFarmObjectDeselected takes it away by its id.
    if (node) node->add(engine::make<WolfGridArea>(typeOf(*deco), deco->direction != 0), -1);
}

void DecoListMediator::onFarmObjectDeselected() const {
    refreshLooks();
    // By now the selection has already changed, so the area has to be removed from the previous
    // object. That may have left the map, for instance after a sale, and then there is nothing to
    // do.
    const auto& previous = use<SelectedObjectProxy>().getPrevSelectedObject();
    const auto node = previous ? findOnMap(game(), *previous) : nullptr;
    if (node) removeChild(node, WolfGridArea::ID);
}

}
