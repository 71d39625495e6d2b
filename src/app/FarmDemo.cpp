/*
 * Builds a farm of fields, buildings, fences and sheep and answers touches on it without a game
 * behind it. The constructor fills the farm, then subscribes to its notices and starts the day
 * cycle. A long press on a field or decoration lifts it; from then on a tap on an object means
 * putting down, until that succeeds. The visible tile grid is the only sign that something is
 * being carried, so lifting and putting down must keep it in step.
 */
#include "app/FarmDemo.h"

#include "engine/Action.h"
#include "lanholm/FarmScriptProxy.h"

namespace app {

using namespace Lanholm;

namespace {

// PRESSING is no amount but the tag by which a waiting press is found and stopped.
constexpr int TILES = 20, SHEEP = 30, PRESSING = 1;
constexpr float PRESS = 0.6f, DAY_PART = 20;

struct Place {
    int typeId, sizeX, sizeY, x, y;
    bool rotated = false;
};

// Houses at the back, fields on the right, a paddock on the left, a garden in front.
constexpr Place PLACES[] = {
    {1, 3, 3, 1, 1},    {4, 3, 3, 5, 1},          {2, 4, 3, 1, 5},    {51, 2, 2, 6, 6},   {52, 1, 1, 4, 3},
    {31, 2, 2, 13, 2},  {57, 3, 3, 14, 4},        {56, 1, 1, 12, 6},  {56, 1, 1, 17, 2},  {33, 2, 2, 11, 11},
    {34, 2, 2, 17, 17}, {33, 2, 2, 11, 17},       {59, 2, 1, 14, 12}, {60, 2, 1, 17, 12}, {3, 3, 3, 13, 14},
    {55, 2, 1, 11, 14}, {55, 2, 1, 16, 10, true}, {54, 1, 1, 8, 8},   {54, 1, 1, 10, 10}, {54, 1, 1, 8, 10},
    {53, 1, 1, 10, 8},  {41, 1, 1, 4, 1},         {41, 1, 1, 4, 2},   {43, 1, 1, 0, 4},   {42, 1, 1, 5, 5},
    {44, 1, 1, 5, 7},   {32, 1, 1, 0, 0},         {32, 1, 1, 0, 8},   {35, 2, 2, 17, 14}, {61, 1, 1, 8, 14},
    {41, 1, 1, 12, 13}, {43, 1, 1, 13, 11},       {44, 1, 1, 16, 13}, {32, 1, 1, 19, 19}, {42, 1, 1, 19, 10},
};

}

FarmDemo::FarmDemo(engine::Node& root)
    : farm_(root.add(engine::make<FarmFacade>())) {
    farm_->setCitySize(TILES);
    farm_->setBackgroundType(BACK_GROUND_DAY);
    plant();
    build();
    addSheep();
    FarmScriptProxy::shared().setScriptNotificationCallback(
        [this](const std::string& notice, const FarmScriptProxy::Value& value) {
            // The name is checked first, because std::get throws if the value holds something
            // other than a string.
            if (notice == FarmFacade::SELECT_FARM_OBJECT) tapped(std::get<std::string>(value));
        });
    // Moves on one of five parts every 20 seconds, from 4 back to 0, so a whole day lasts 100
    // seconds.
    farm_->run(action::repeatAction(action::sequence({action::delay(DAY_PART), action::callback([this] {
                                                          farm_->setBackgroundType(static_cast<DayPart>(
                                                              (farm_->getBackgroundType() + 1) % 5));
                                                      })})));
}

// The shared proxy's callback, the day cycle and the touch handlers all hold this object's
// address. The proxy outlives the demo, and the root owns a share of the farm, so both ties must
// be cut here.
FarmDemo::~FarmDemo() {
    FarmScriptProxy::shared().setScriptNotificationCallback(nullptr);
    farm_->removeFromParent();
}

// Every crop at every age.
void FarmDemo::plant() {
    constexpr int CROPS[] = {101, 102, 103, 105, 106};
    for (int i = 0; i < 20; ++i) {
        // Fields and decorations draw on one counter, so no number stands for both.
        const int id = ++lastId_;
        // Four columns of five, two tiles apart: i = 7 lands on (2, 14) with crop 103 and state (7
        // + 1) % 7 = 1.
        farm_->addSlot(id, TilePosition(i / 5 * 2, 10 + i % 5 * 2), i < 5 ? FIELD_CANDY : FIELD_GOLD);
        farm_->setPlantType(id, CROPS[i % 5]);
        farm_->setPlantState(id, static_cast<PlantState>((i + i / 5) % 7));
        liftWhenPressed(farm_->getSlot(id));
    }
}

void FarmDemo::build() {
    const auto add = [this](const Place& p, DecoAttribute attribute) {
        const int id = ++lastId_;
        farm_->addDeco({id, p.typeId, p.sizeX, p.sizeY, TilePosition(p.x, p.y), p.rotated, attribute});
        liftWhenPressed(farm_->getDeco(id));
        return id;
    };
    for (const Place& place : PLACES) {
        const int id = add(place, FARM_DECO_ATTRIBUTE_NONE);
        // Shows this one house as still under construction.
        if (place.typeId == 3) farm_->setDecoBuildState(id, DECO_BUILD_STATE_BUILDING);
    }
    for (int i = 0; i < TILES; ++i) { // two paths that cross
        add({21, 1, 1, i, 9}, FARM_DECO_ATTRIBUTE_TILE);
        // The first path has already laid the tile at (9, 9), where the two meet.
        if (i != 9) add({21, 1, 1, 9, i}, FARM_DECO_ATTRIBUTE_TILE);
    }
    for (int i = 0; i < 9; ++i) { // the paddock, with a gate to the path
        add({11, 1, 1, 11 + i, 0}, FARM_DECO_ATTRIBUTE_FENCE);
        // Leaves out x = 14 and 15, which opens the gate to the path at y = 9.
        if (i < 3 || i > 4) add({11, 1, 1, 11 + i, 8}, FARM_DECO_ATTRIBUTE_FENCE);
        // The sides run from 1 to 7, since the rows at 0 and 8 already hold the corners.
        if (i > 0 && i < 8) add({11, 1, 1, 11, i}, FARM_DECO_ATTRIBUTE_FENCE);
        if (i > 0 && i < 8) add({11, 1, 1, 19, i}, FARM_DECO_ATTRIBUTE_FENCE);
    }
}

void FarmDemo::addSheep() {
    constexpr int KINDS[] = {1, 2, 3, 4, 5, 6};
    constexpr PetIcon WISHES[] = {PET_EFFECT_ICON_TOUCH, PET_EFFECT_ICON_BATH, PET_EFFECT_ICON_HARVEST};
    for (int i = 0; i < SHEEP; ++i) {
        const PetKey key(1, 1, i);
        farm_->addPet(key, KINDS[i % 6]);
        // Sheep 4, 9 and 14 get grow states 0, 1 and 2, and 19, 24 and 29 the same again.
        if (i % 5 == 4) farm_->setPetGrowState(key, static_cast<PetGrowState>(i / 5 % 3));
        // Sheep 3, 13 and 23 get one wish each. A 34th sheep would read past the end of WISHES.
        if (i % 10 == 3) farm_->setPetEffectIconType(key, WISHES[i / 10]);
    }
    farm_->setWishBalloonCallback([this](const PetKey& key) {
        farm_->setPetEffectIconType(key, PET_EFFECT_ICON_NONE);
        farm_->setPetEffectAnimationType(key, PET_EFFECT_ANIMATION_TOUCH);
    });
}

// --- Moving things

void FarmDemo::liftWhenPressed(const FarmObjectPtr& object) {
    // The handlers are kept by the object itself; a shared pointer in them would keep it alive for
    // good.
    const std::weak_ptr<FarmObject> weak = object;
    object->setTouchBeginHandler([this, weak](engine::Point) {
        const auto pressed = weak.lock();
        // The lift waits on the object as a tagged action. A move or a release within 0.6 seconds
        // stops it, so dragging the map or tapping lifts nothing.
        pressed->run(
            action::sequence({action::delay(PRESS), action::callback([this, weak] { lift(weak.lock()); })}),
            PRESSING);
    });
    const auto letGo = [weak](engine::Point) { weak.lock()->stopTagged(PRESSING); };
    object->setTouchMoveHandler(letGo);
    object->setTouchEndHandler(letGo);
}

void FarmDemo::lift(const FarmObjectPtr& object) {
    farm_->pickUpObject(object);
    farm_->setPickUpObjectDragable(true);
    farm_->setTileGridVisible(true);
    farm_->setPickUpObjectGridVisible(true);
}

void FarmDemo::putDown() {
    // Where it doesn't fit, the object stays in hand and the grid stays visible, so the next tap
    // tries again.
    if (!farm_->isPickUpObjectPlaceable()) return;
    farm_->releasePickUpObject();
    farm_->setTileGridVisible(false);
    farm_->setPickUpObjectGridVisible(false);
}

// A tapped sheep hops; a tapped decoration attracts the first idle sheep.
void FarmDemo::tapped(const std::string& object) {
    if (farm_->getTileGridVisible()) return putDown();
    // Drops the type before the first underscore; any later underscores belong to the key.
    const std::string key = object.substr(object.find('_') + 1);
    if (object.starts_with(std::to_string(FARM_OBJECT_PET))) {
        const PetKey pet(key);
        const bool hops = farm_->getPetAction(pet) == PET_ACTION_STATE_FUN;
        farm_->setPetAction(pet, hops ? PET_ACTION_STATE_AI : PET_ACTION_STATE_FUN);
        farm_->setPetFace(pet, hops ? PET_FACE_STATE_NORMAL : PET_FACE_STATE_HAPPY);
    } else if (const auto deco = farm_->getDeco(key)) {
        for (int i = 0; i < SHEEP; ++i) {
            const PetKey pet(1, 1, i);
            // Sheep are asked in the order of their numbers; if none is idle, nobody comes.
            if (farm_->getPetAction(pet) == PET_ACTION_STATE_AI) return farm_->petMoveToTarget(pet, deco);
        }
    }
}

}
