#pragma once
#include "common/Token.h"
#include "engine/Node.h"
#include "lanholm/farm/FarmTypes.h"

#include <functional>
#include <optional>
#include <string_view>

namespace engine {
class Sprite;
}

namespace Lanholm {

class Looks;
class PimObject;

// A pet, field or decoration on the map. The game attaches labels, balloons and effects to it and moves it;
// only a field's opacity cascades to them. Its origin is at a pet's feet, or at the top corner of the tiles
// that a field or decoration covers.
class FarmObject : public engine::Node {
public:
    // Fields and decorations report touch down, first move and up (a long press) in map coordinates.
    using TouchHandler = std::function<void(engine::Point)>;
    void setTouchBeginHandler(TouchHandler f) { onTouchBegin = std::move(f); }
    void setTouchMoveHandler(TouchHandler f) { onTouchMove = std::move(f); }
    void setTouchEndHandler(TouchHandler f) { onTouchEnd = std::move(f); }

    // Its frame animation; null for a still picture.
    virtual std::shared_ptr<PimObject> getPimObject() const { return nullptr; }

    // How far the middle of a floor tile, a field or a low decoration lies below its origin; 0 for all else.
    virtual float flatMiddle() const { return 0; }

    // Sets an animation among the object's children that asks for a tap. A tap on it goes to the object, also
    // through decorations in front of it. Null for none.
    void setSign(const engine::NodePtr& sign);

protected:
    friend class FarmFacade;
    FarmObject()
        : Node(Placing::ORIGIN) {}
    TouchHandler onTouchBegin, onTouchMove, onTouchEnd;
    std::weak_ptr<PimObject> sign_;
};

// The farm view owns its objects: keep only a weak_ptr for later.
using FarmObjectPtr = std::shared_ptr<FarmObject>;

struct NewDeco {
    DecoId decoId;
    common::Id decoTypeId;
    int sizeX = 1, sizeY = 1; // in tiles, before it is turned
    TilePosition tile;        // the top tile of its footprint
    bool rotated = false;
    DecoAttribute attribute = FARM_DECO_ATTRIBUTE_NONE;
};

// The isometric farm view: a meadow with fields, houses and sheep, which the player pans, zooms and taps. The
// game sets the objects and their states; the view draws them, moves the pets and handles dragging.
//
// Points are map points: (0, 0) is the top corner of the farm, x goes right, y up; a tile is 50 wide and 25
// high. Calls for an object that is not on the map are ignored, and getters return null or empty.
//
// It tells the game by FarmScriptProxy. A tap sends SELECT_FARM_TILE with the tile ("4_7"), unless it is on
// what is picked up, and then, if it is on an object, SELECT_FARM_OBJECT with the kind and key ("1_17"). A
// change of zoom, unless by showCity, sends APPLICATION_ZOOM_IN or APPLICATION_ZOOM_OUT.
class FarmFacade : public engine::Node {
public:
    FarmFacade();
    explicit FarmFacade(Looks looks);
    ~FarmFacade() override;

    // --- Pets
    void addPet(const PetKey& key, const common::Id& petTypeId); // somewhere free, wandering
    void removePet(const PetKey& key);
    void removeAllPet();
    FarmObjectPtr getPet(const PetKey& key) const;
    std::optional<engine::Point> getPetPosition(const PetKey& key) const;
    void setPetPosition(const PetKey& key, engine::Point at);
    void setPetGrowState(const PetKey& key, PetGrowState state);
    // A pet out of a mystery box. While it is a baby, the type is the box.
    void setBoxGrowState(const PetKey& key, PetGrowState state, const common::Id& petTypeId);
    std::optional<PetGrowState> getPetGrowState(const PetKey& key) const;
    void setPetAction(const PetKey& key, PetAction action);
    std::optional<PetAction> getPetAction(const PetKey& key) const; // what it does right now
    void setPetFace(const PetKey& key, PetFace face);
    void setPetEffectAnimationType(const PetKey& key, PetEffect effect);
    void setPetStateEffectAnimation(const PetKey& key, PetStateEffect effect, bool on);
    void setPetVisible(bool on); // all of them
    void setPetVisible(const PetKey& key, bool on);
    // Walks there, and rides it when it can be ridden.
    void petMoveToTarget(const PetKey& key, const engine::NodePtr& target);
    void leavePetFromRidableDeco(const PetKey& key);
    void setAllPetNormalAIUpdateEnable(bool on); // off: those that would wander stand still

    // --- What a pet wishes for, in a balloon over its head
    void setPetEffectIconType(const PetKey& key, PetIcon icon);
    // The food in the balloon of PET_EFFECT_ICON_QUEST.
    void setPetWishFruit(const PetKey& key, const common::Id& itemTypeId);
    void setPetEffectIconVisible(const PetKey& key, bool on);
    void setWishBalloonVisible(bool on); // all balloons, also those to come
    // A tap on a balloon calls this. When it returns false, the tap selects the pet.
    void setWishBalloonCallback(std::function<bool(const PetKey&)> f);

    // --- Fields: two by two tiles of soil, and what grows there
    void addSlot(const FieldId& id, TilePosition tile, FieldType type);
    void removeSlot(const FieldId& id);
    void removeAllSlot(); // also the GHOST, which is being placed
    FarmObjectPtr getSlot(const FieldId& id) const;
    std::optional<TilePosition> getPlantPosition(const FieldId& id) const; // while dragged: where it is now
    void setPlantPosition(const FieldId& id, TilePosition tile);
    std::optional<engine::Point> getPlantPoint(const FieldId& id) const; // where a pet stands to eat
    void setPlantType(const FieldId& id, const common::Id& cropTypeId);
    void setPlantState(const FieldId& id, PlantState state);
    void setPlantEffectAnimationType(const FieldId& id, PlantEffect effect);
    void setPlantTouchable(const FieldId& id, bool on);
    void setSlotVisible(bool on); // all of them

    // --- Decorations: houses, trees, fences, floor tiles
    void addDeco(const NewDeco& deco); // replaces one with the same id; the position isn't validated
    void removeDeco(const DecoId& id);
    void removeAllDeco(); // also the GHOST, which is being placed
    FarmObjectPtr getDeco(const DecoId& id) const;
    std::optional<TilePosition> getDecoPosition(const DecoId& id) const; // while dragged: where it is now
    void setDecoPosition(const DecoId& id, TilePosition tile);
    void setDecoRotate(const DecoId& id, bool rotated);
    void setDecoBuildState(const DecoId& id, DecoBuildState state);
    std::shared_ptr<PimObject> getDecoBuildingSign(const DecoId& id) const; // null unless it is being built
    void setDecoEffectAnimationType(const DecoId& id, DecoEffect effect);
    void setDecoVisible(const DecoId& id, bool on);
    void setDecoTouchable(const DecoId& id, bool on);
    // Seen even where the decoration itself is transparent.
    void setDecoShowOutline(const DecoId& id, bool on);
    // Behind a dimmed one, so that nothing shows through it.
    void setDecoShowBacking(const DecoId& id, bool on);

    // --- Placing: one object at a time is picked up, dragged from tile to tile and put down
    void pickUpObject(const engine::NodePtr& object); // first puts down what is in hand
    void setPickUpObjectDragable(bool on);
    void releasePickUpObject();           // stays where it is, allowed or not
    bool isPickUpObjectPlaceable() const; // may it stand where it is? Also true when nothing is picked up.
    void setPickUpObjectGridVisible(bool on);
    // Free tiles of that size near a place, as common::Placement chooses them.
    TilePosition getEmptyArea(TilePosition near, int sizeX, int sizeY, FarmPlaceType kind) const;

    // --- The farm's ground
    int getCitySize() const; // tiles a side
    void setCitySize(int tiles);
    void clearCity();                       // all objects go; size, zoom, time of day and outer tiles stay
    void showCityExpandEffect(float delay); // on the ground that the last setCitySize added
    void setTileGridVisible(bool on);       // switching it on refreshes the occupied marks
    bool getTileGridVisible() const;
    DayPart getBackgroundType() const;
    void setBackgroundType(DayPart part);
    void setOuterTileVisible(bool on);
    // A node for the game's own things on the ground around the farm. The numbers only tell several such
    // nodes apart; all lie at the map's origin.
    engine::NodePtr getOuterTileOverLayer(float a, float b);
    engine::Size getTileSize() const;          // of an outer tile: two farm tiles a side
    engine::NodePtr getCityFrontLayer() const; // in front of all objects: clouds, birds

    // --- Camera: the zoom layer's scale is the zoom, the object layer's position pans the map
    engine::NodePtr getGameZoomLayer() const;
    engine::NodePtr getGameObjectLayer() const;
    // No pan, no zoom and no taps as long as the token lives.
    [[nodiscard]] common::Token setZoomLayerUntouchable();
    // As far out as the game itself zooms: the whole farm. The player can go further, if it isn't very large.
    float getGameZoomMinScale() const;
    engine::Point getCityMiddle() const; // in the object layer
    void showCity();                     // in the middle of the screen
    // Centres the object at once and follows it from then on.
    void setCameraFocusOnObject(const engine::NodePtr& object);
    void releaseCameraFocusOn();
    // A map point p is seen at getGameViewPosition() + p * getGameViewScaleFactor().
    engine::Point getGameViewPosition() const;
    float getGameViewScaleFactor() const;
    TilePosition getTilePosition(engine::Point inObjectLayer) const;

    // --- Progress bars over an object. onFinish is called once after the time, even if bar or object are
    // gone.
    engine::NodePtr attachProgressUI(const engine::NodePtr& object, float seconds, std::string_view text,
                                     std::function<void()> onFinish);
    void removeProgressUI(const engine::NodePtr& bar);

    // A new picture of a "pet", "pet_baby1" to "pet_baby3", "box", "deco", "plant", "item", "gold", "candy"
    // or "gotcha", fitted into the box. A box of 5 or less fits nothing: the picture keeps its size.
    std::shared_ptr<engine::Sprite> getFarmObjectThumbnail(std::string_view kind, const common::Id& typeId,
                                                           engine::Size box, float scale = 1) const;

    // Shows an arrow that leads to an object, in the object's coordinates and in front of all else on the
    // map. For a while, the next tap on either of the two is meant for the object.
    void setPointer(const FarmObjectPtr& object, const engine::NodePtr& arrow);

    // Hit test at a screen point: the kind and key of the object, or empty.
    std::string getTapTextAt(engine::Point world) const;

    // On a restart: drops the game's handlers and everything that it attached to the map.
    void endRun();

    bool takesTouch(engine::Point point) const override;
    void touchBegan(const engine::Touch& touch) override;
    void touchMoved(const engine::Touch& touch) override;
    void touchEnded(const engine::Touch& touch) override;
    void touchCancelled(const engine::Touch& touch) override;
    void pinched(engine::Point world, float factor) override;
    bool wantsDragsOfChildren() const override { return true; }

private:
    struct Impl;
    std::unique_ptr<Impl> impl_;
};

}
