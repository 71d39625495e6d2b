/*
 * Builds the layers of the farm map, advances them every frame and answers the calls about ground,
 * camera and restart. The public methods mostly pass on to one shared Impl, which holds the
 * layers, the maps of pets, fields and decorations, and what is picked up. A frame callback drives
 * Impl::update: waits first, then pets, arrow, fences, ground, camera and finally the light. Which
 * layer an object has as its parent decides whether it is moved, baked or tinted.
 */
#include "lanholm/farm/FarmFacade.h"

#include "engine/Engine.h"
#include "lanholm/farm/FarmImpl.h"

namespace Lanholm {

using engine::Node;
using engine::Point;

namespace {

engine::NodePtr group() { return engine::make<Node>(Node::Placing::ORIGIN); }

}

// Members initialise in the order of their declaration in Impl, so looks and camera exist before
// the first layer is added. The order of the add calls stacks the layers from the ground up to the
// signpost.
FarmFacade::Impl::Impl(Looks read)
    : looks(std::move(read))
    , ground(camera.map->add(engine::make<Ground>(looks)))
    , floor(camera.map->add(group()))
    , overlays(camera.map->add(group()))
    , standing(camera.map->add(engine::make<MapLayer>()))
    , hand(camera.map->add(engine::make<MapLayer>()))
    , front(camera.map->add(group()))
    , light(camera.map->add(engine::make<DayLight>()))
    , wishes(camera.map->add(engine::make<MapLayer>()))
    , signpost(camera.map->add(group())) {}

FarmFacade::FarmFacade()
    : FarmFacade(Looks::shipped()) {}

FarmFacade::FarmFacade(Looks looks)
    : Node(Placing::ORIGIN)
    , impl_(std::make_unique<Impl>(std::move(looks))) {
    add(impl_->camera.zoomLayer);
    showCity();
    // The callback captures this, so its token is kept in Impl and goes when the view does.
    impl_->ticking =
        engine::Engine::get().eachFrame([this](float seconds) { impl_->update(seconds, onStage()); });
}

// Defined here because unique_ptr needs the complete Impl to delete it, and the header only
// declares it.
FarmFacade::~FarmFacade() = default;

void FarmFacade::Impl::update(float seconds, bool onStage) {
    // Progress bars finish even while the map is off stage, or their callbacks would never run.
    updateWaits(seconds);
    if (!onStage) return;
    updatePets(seconds);
    updateSignpost();
    // The flag is cleared as it is read, so several fence changes within a frame cost one joining.
    // Off stage it stays set until the map is shown again.
    if (std::exchange(fencesChanged, false)) joinFences();
    std::vector<FarmDeco*> floorTiles;
    for (const auto& [id, deco] : decos) {
        if (deco->parent() == floor.get()) floorTiles.push_back(deco.get());
    }
    ground->bake(floorTiles);
    ground->pass(seconds);
    showCells();
    // Comes after updatePets, so that the camera works with the positions of this frame.
    camera.update();
    updateLamps(seconds);
}

void FarmFacade::Impl::updatePets(float seconds) {
    // Built once per frame, before the loop, because it includes the whole occupancy grid.
    const Pasture pasture = this->pasture();
    const FarmPet::World world{pasture, engine::Engine::get().random(), light->part() == BACK_GROUND_NIGHT,
                               petsStroll};
    for (const auto& [key, pet] : pets) {
        const bool onMap = pet->parent() == standing.get();
        if (onMap) pet->update(seconds, world);
        // The overhead node doesn't move with the pet by itself, so position and visibility are
        // copied each frame. It is hidden while the pet has another parent than the standing
        // layer.
        pet->overhead->setPosition(pet->position());
        pet->overhead->setVisible(onMap && pet->visible());
    }
}

void FarmFacade::setPointer(const FarmObjectPtr& object, const engine::NodePtr& arrow) {
    // Null, or an object that is no MapObject, leaves pointed empty, which hides the signpost.
    impl_->pointed = std::dynamic_pointer_cast<MapObject>(object);
    constexpr double SECONDS = 1.8; // some players follow the arrow when it has just gone
    impl_->pointedUntil = engine::Engine::get().time() + SECONDS;
    impl_->arrow = impl_->signpost->add(arrow);
    impl_->updateSignpost();
}

void FarmFacade::Impl::updateSignpost() {
    const auto object = pointed.lock();
    signpost->setVisible(object && object->parent() && object->visible());
    if (object) signpost->setPosition(object->position());
}

void FarmFacade::Impl::updateLamps(float seconds) {
    light->pass(seconds);
    const Light& now = light->now();
    ground->setLight(light->coming(), light->progress());
    ground->setColor(now.tint);
    ground->setNight(light->night());
    // The list is gathered anew each frame; without this, lamps would pile up.
    light->lamps.clear();
    for (const auto& [id, deco] : decos) {
        deco->setColor(now.tint);
        if (light->isDark()) deco->addLamps(light->lamps);
    }
    for (const auto& [id, field] : fields) field->setColor(now.tint);
    for (const auto& [key, pet] : pets)
        pet->setColor(pet->parent() == standing.get() ? now.petTint : engine::Color{});
}

void FarmFacade::Impl::forget(Node& object) {
    // An expired picked gives null here, which equals no object's address.
    if (picked.lock().get() == &object) {
        picked.reset();
        dragable = false;
    }
    camera.letGo(object);
    object.removeFromParent();
}

// --- Ground

int FarmFacade::getCitySize() const { return impl_->ground->tiles(); }
void FarmFacade::setCitySize(int tiles) {
    // A size of 0 or less becomes 1.
    impl_->ground->setTiles(std::clamp(tiles, 1, common::Placement::MAX_SIZE));
}
void FarmFacade::showCityExpandEffect(float delay) { impl_->ground->showGrowth(delay); }

void FarmFacade::clearCity() {
    removeAllPet();
    removeAllSlot();
    removeAllDeco();
    releasePickUpObject();
    releaseCameraFocusOn();
}

void FarmFacade::setTileGridVisible(bool on) {
    if (!on) return impl_->ground->hideGrid();
    const auto object = impl_->picked.lock();
    impl_->ground->showGrid(impl_->occupied(), object ? object->layer : common::Layer::STANDING);
}

bool FarmFacade::getTileGridVisible() const { return impl_->ground->gridVisible(); }
DayPart FarmFacade::getBackgroundType() const { return impl_->light->part(); }
void FarmFacade::setBackgroundType(DayPart part) { impl_->light->setPart(part); }
void FarmFacade::setOuterTileVisible(bool on) { impl_->ground->setLandVisible(on); }

engine::NodePtr FarmFacade::getOuterTileOverLayer(float a, float b) {
    // A reference into the map, so the assignment below stores the new node. The same pair returns
    // the same node; {1, 2} and {2, 1} are different ones.
    engine::NodePtr& overlay = impl_->outerOverlays[{a, b}];
    if (!overlay) overlay = impl_->overlays->add(group());
    return overlay;
}

engine::Size FarmFacade::getTileSize() const { return TILE * 2; }
engine::NodePtr FarmFacade::getCityFrontLayer() const { return impl_->front; }

// --- Camera

engine::NodePtr FarmFacade::getGameZoomLayer() const { return impl_->camera.zoomLayer; }
engine::NodePtr FarmFacade::getGameObjectLayer() const { return impl_->camera.objectLayer; }
float FarmFacade::getGameZoomMinScale() const { return Camera::zoomForAll(getCitySize()); }
engine::Point FarmFacade::getCityMiddle() const { return Camera::middleOfFarm(getCitySize()); }
common::Token FarmFacade::setZoomLayerUntouchable() { return impl_->untouchable.take(); }
void FarmFacade::showCity() { impl_->camera.showFarm(getCitySize()); }
void FarmFacade::setCameraFocusOnObject(const engine::NodePtr& object) { impl_->camera.follow(object); }
void FarmFacade::releaseCameraFocusOn() { impl_->camera.letGo(); }
Point FarmFacade::getGameViewPosition() const { return impl_->camera.map->toWorld({0, 0}); }
float FarmFacade::getGameViewScaleFactor() const { return impl_->camera.zoom(); }

TilePosition FarmFacade::getTilePosition(Point inObjectLayer) const {
    // Taking off the map's position gives a map point: (25, -37.5) is 0.5 across and 1.5 down,
    // hence x 1, y 2.
    return tileAt(inObjectLayer - impl_->camera.map->position());
}

// --- The run of the game

void FarmFacade::endRun() {
    clearCity();
    impl_->overlays->removeAllChildren();
    // The nodes have just left the map; kept here, they would be handed out again without being
    // shown.
    impl_->outerOverlays.clear();
    impl_->front->removeAllChildren();
    impl_->front->setVisible(true);
    // Bars still running are dropped without calling their onFinish.
    impl_->waits.clear();
    impl_->onBalloon = nullptr;
    impl_->finger.reset();
    impl_->untouchable = {};
}

}
