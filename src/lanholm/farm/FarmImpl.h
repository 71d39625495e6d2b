#pragma once
#include "common/Hold.h"
#include "lanholm/farm/Camera.h"
#include "lanholm/farm/DayLight.h"
#include "lanholm/farm/FarmDeco.h"
#include "lanholm/farm/FarmPet.h"
#include "lanholm/farm/Ground.h"
#include "lanholm/farm/MapLayer.h"

namespace Lanholm {

// The private implementation of FarmFacade, whose methods are spread over files by topic.
struct FarmFacade::Impl {
    explicit Impl(Looks looks);

    const Looks looks;

    Camera camera;
    std::shared_ptr<Ground> ground;
    engine::NodePtr floor;    // floor decorations
    engine::NodePtr overlays; // the game's own things around the farm
    std::shared_ptr<MapLayer> standing;
    std::shared_ptr<MapLayer> hand; // what is picked up: no other object hides it
    engine::NodePtr front;
    std::shared_ptr<DayLight> light;
    std::shared_ptr<MapLayer> wishes; // of the pets: neither house nor cloud hides them

    engine::NodePtr signpost;         // holds the arrow of setPointer, in front of all else
    engine::NodePtr arrow;            // the one set last
    std::weak_ptr<MapObject> pointed; // the object to which the arrow leads
    double pointedUntil = 0;          // engine time until which a tap on arrow or object means the object

    std::map<PetKey, std::shared_ptr<FarmPet>> pets;
    std::map<FieldId, std::shared_ptr<FarmField>> fields;
    std::map<DecoId, std::shared_ptr<FarmDeco>> decos;
    std::map<std::pair<float, float>, engine::NodePtr> outerOverlays;

    template <class Key, class Object>
    static Object* found(const std::map<Key, std::shared_ptr<Object>>& objects, const Key& key) {
        const auto place = objects.find(key);
        return place == objects.end() ? nullptr : place->second.get();
    }
    FarmPet* pet(const PetKey& key) const { return found(pets, key); }
    FarmField* field(const FieldId& id) const { return found(fields, id); }
    FarmDeco* deco(const DecoId& id) const { return found(decos, id); }

    std::function<bool(const PetKey&)> onBalloon;
    bool balloonsVisible = true, petsStroll = true;
    Pasture pasture() const { return {ground->tiles(), occupied(), *standing}; }

    // --- Placing (Placing.cpp)
    std::weak_ptr<TiledObject> picked;
    bool dragable = false, cellsVisible = false;
    // The occupancy grid, without the object being placed.
    common::Placement occupied() const;
    void showCells();
    void putDown();
    void forget(engine::Node& object); // when it leaves the map
    void joinFences();
    bool fencesChanged = false;

    // --- Touch input (Touches.cpp)
    common::Hold untouchable;
    struct Finger {
        std::weak_ptr<MapObject> object; // under the touch when it began
        std::weak_ptr<FarmPet> balloon;  // or the pet whose balloon was touched
        bool pickedUp = false;           // the object was picked up during this touch, which is no tap then
        bool moved = false, drags = false;
        TilePosition grip; // from the dragged object's tile to the one under the finger
        TilePosition left; // where the dragged object was left at the last move
    };
    std::optional<Finger> finger;
    std::shared_ptr<MapObject> objectAt(engine::Point onMap) const;
    std::shared_ptr<MapObject> pointedAt(engine::Point onMap) const;
    std::shared_ptr<FarmPet> petNear(engine::Point onMap) const;
    std::shared_ptr<FarmPet> balloonAt(engine::Point onMap) const;
    void drag(TiledObject& object, TilePosition under);

    // --- Progress bars (ProgressBar.cpp)
    struct Wait {
        float seconds;
        std::function<void()> then;
    };
    std::vector<Wait> waits;
    void updateWaits(float seconds);

    // --- Each frame
    void update(float seconds, bool onStage);
    void updatePets(float seconds);
    void updateSignpost();
    void updateLamps(float seconds); // the light of the day on all things
    common::Token ticking;
};

}
