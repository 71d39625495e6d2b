#include "lanholm/farm/FarmFacade.h"

#include "engine/Engine.h"
#include "lanholm/farm/FarmInside.h"

namespace Lanholm {

using engine::Node;
using engine::Point;

namespace {

engine::NodePtr group() { return engine::make<Node>(Node::Placing::ORIGIN); }

}

FarmFacade::Inside::Inside(Looks read)
    : looks(std::move(read))
    , ground(camera.map->add(engine::make<Ground>(looks)))
    , floor(camera.map->add(group()))
    , overlays(camera.map->add(group()))
    , standing(camera.map->add(engine::make<MapLayer>()))
    , front(camera.map->add(group()))
    , light(camera.map->add(engine::make<DayLight>()))
    , wishes(camera.map->add(engine::make<MapLayer>())) {}

FarmFacade::FarmFacade()
    : FarmFacade(Looks::shipped()) {}

FarmFacade::FarmFacade(Looks looks)
    : Node(Placing::ORIGIN)
    , in_(std::make_unique<Inside>(std::move(looks))) {
    add(in_->camera.zoomLayer);
    showCity();
    in_->ticking = engine::Engine::get().eachFrame([this](float seconds) { in_->live(seconds, onStage()); });
}

FarmFacade::~FarmFacade() = default;

void FarmFacade::Inside::live(float seconds, bool onStage) {
    // Bars end on time wherever the map is, or what waits for them would wait for ever.
    passWaits(seconds);
    if (!onStage) return;
    livePets(seconds);
    if (std::exchange(fencesChanged, false)) joinFences();
    std::vector<FarmDeco*> floorTiles;
    for (const auto& [id, deco] : decos) {
        if (deco->layer == common::Layer::FLOOR) floorTiles.push_back(deco.get());
    }
    ground->takeIn(floorTiles);
    ground->grow(seconds);
    showCells();
    camera.update();
    shine(seconds);
}

void FarmFacade::Inside::livePets(float seconds) {
    const Pasture pasture = this->pasture();
    const FarmPet::World world{pasture, engine::Engine::get().random(), light->part() == BACK_GROUND_NIGHT,
                               petsStroll};
    for (const auto& [key, pet] : pets) {
        const bool onMap = pet->parent() == standing.get();
        if (onMap) pet->live(seconds, world);
        pet->overhead->setPosition(pet->position());
        pet->overhead->setVisible(onMap && pet->visible());
    }
}

void FarmFacade::Inside::shine(float seconds) {
    light->pass(seconds);
    light->lamps.clear();
    for (const auto& [id, deco] : decos) {
        if (light->isDark()) deco->addLamps(light->lamps);
    }
}

void FarmFacade::Inside::forget(Node& object) {
    if (picked.lock().get() == &object) {
        picked.reset();
        dragable = false;
    }
    camera.letGo(object);
    object.removeFromParent();
}

// --- Ground

int FarmFacade::getCitySize() const { return in_->ground->tiles(); }
void FarmFacade::setCitySize(int tiles) {
    in_->ground->setTiles(std::clamp(tiles, 1, common::Placement::MAX_SIZE));
}
void FarmFacade::showCityExpandEffect(float delay) { in_->ground->showGrowth(delay); }

void FarmFacade::clearCity() {
    removeAllPet();
    removeAllSlot();
    removeAllDeco();
    releasePickUpObject();
    releaseCameraFocusOn();
}

void FarmFacade::setTileGridVisible(bool on) {
    if (!on) return in_->ground->hideGrid();
    const auto object = in_->picked.lock();
    in_->ground->showGrid(in_->taken(), object ? object->layer : common::Layer::STANDING);
}

bool FarmFacade::getTileGridVisible() const { return in_->ground->gridVisible(); }
DayPart FarmFacade::getBackgroundType() const { return in_->light->part(); }
void FarmFacade::setBackgroundType(DayPart part) { in_->light->setPart(part); }
void FarmFacade::setOuterTileVisible(bool on) { in_->ground->setLandVisible(on); }

engine::NodePtr FarmFacade::getOuterTileOverLayer(float a, float b) {
    engine::NodePtr& overlay = in_->outerOverlays[{a, b}];
    if (!overlay) overlay = in_->overlays->add(group());
    return overlay;
}

engine::Size FarmFacade::getTileSize() const { return TILE * 2; }
engine::NodePtr FarmFacade::getCityFrontLayer() const { return in_->front; }

// --- Camera

engine::NodePtr FarmFacade::getGameZoomLayer() const { return in_->camera.zoomLayer; }
engine::NodePtr FarmFacade::getGameObjectLayer() const { return in_->camera.objectLayer; }
void FarmFacade::setZoomLayerTouchable(bool on) { in_->touchable = on; }
float FarmFacade::getGameZoomMinScale() const { return Camera::MIN_ZOOM; }
void FarmFacade::showCity() { in_->camera.showFarm(getCitySize()); }
void FarmFacade::setCameraFocusOnObject(const engine::NodePtr& object) { in_->camera.follow(object); }
void FarmFacade::releaseCameraFocusOn() { in_->camera.letGo(); }
Point FarmFacade::getGameViewPosition() const { return in_->camera.map->toWorld({0, 0}); }
float FarmFacade::getGameViewScaleFactor() const { return in_->camera.zoom(); }

TilePosition FarmFacade::getTilePosition(Point inObjectLayer) const {
    return tileAt(inObjectLayer - in_->camera.map->position());
}

// --- The run of the game

void FarmFacade::endRun() {
    clearCity();
    in_->overlays->removeAllChildren();
    in_->outerOverlays.clear();
    in_->front->removeAllChildren();
    in_->front->setVisible(true);
    in_->waits.clear();
    in_->onBalloon = nullptr;
    in_->finger.reset();
    in_->touchable = true;
}

}
