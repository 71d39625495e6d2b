#pragma once
#include "lanholm/farm/MapObject.h"

#include <random>

namespace Lanholm {

class FarmDeco;
class FarmPet;

// Where pets may wander.
struct Pasture {
    int size;
    common::Placement occupied;
    const engine::Node& standing; // the objects that can occlude a pet
    bool contains(engine::Point at) const { return occupied.isInside(footprint(at)); }
    bool free(engine::Point at) const { return occupied.isFree(footprint(at), common::Layer::STANDING); }
    bool freeWay(engine::Point from, engine::Point to) const;
    bool hides(engine::Point at) const;      // whether a pet there would be occluded
    static constexpr float ELBOW_ROOM = 100; // enough to read the names and wishes of two pets
    // How far it is from there to the next other pet, or to where that one is going.
    float room(engine::Point at, const FarmPet& pet) const;

private:
    static common::Footprint footprint(engine::Point at) {
        const TilePosition tile = tileAt(at);
        return {tile.x, tile.y};
    }
};

// A sheep on the map. Left to itself it strolls about, grazes, looks around, hops for joy and sleeps at
// night. Care shows on it: a full fleece while its wool waits, a shorn one afterwards, mud, the bottle.
class FarmPet : public MapObject {
public:
    FarmPet(PetKey key, const common::Id& typeId);

    const PetKey key;
    // Its wish balloon, in a layer above the houses. The farm view keeps it in place.
    const engine::NodePtr overhead;

    void setGrowState(PetGrowState state);
    void setBoxGrowState(PetGrowState state, const common::Id& typeId);
    PetGrowState growState() const { return growState_; }
    void setAction(PetAction action);
    PetAction action() const; // what it does now
    void setFace(PetFace face);
    void setEffect(PetEffect effect);
    void setStateEffect(PetStateEffect effect, bool on);

    void setIcon(PetIcon icon);
    void setWishFruit(const common::Id& itemTypeId);
    void setIconVisible(bool on);
    void setBalloonsVisible(bool on); // the player's option
    bool balloonCovers(engine::Point onMap) const;

    void walkTo(const engine::NodePtr& target);
    engine::Point goal() const; // where it is going, or stands
    void leaveRide();

    struct World {
        const Pasture& pasture;
        std::mt19937_64& chance;
        bool night, strolls;
    };
    void update(float seconds, const World& world);

    std::string tapText() const override;
    bool covers(engine::Point onMap) const override;
    float depth() const override;
    engine::Point heart() const; // the middle of its body, on the map
    float height() const;        // to just above its head
    void setOpacity(int opacity) override;
    void setColor(engine::Color tint) override;
    std::shared_ptr<PimObject> getPimObject() const override { return figure_; }

private:
    enum class Activity { STAND, LOOK, GRAZE, HOP, STROLL, VISIT, RIDE, SLEEP };

    void dress();
    void showFleece();
    void showAction();
    bool drinks() const { return care_ == PET_EFFECT_ANIMATION_JJUJJU; }
    void play(const char* motion);
    void begin(Activity activity, float seconds);
    void chooseActivity(const World& world);
    std::optional<engine::Point> chooseGoal(const World& world) const;
    bool walk(float seconds); // false when it has arrived
    void arrive(const World& world);
    void sitOn(const FarmDeco& ride);
    void showBalloon();

    common::Id typeId_;
    PetGrowState growState_ = PET_GROW_STATE_ADULT;
    bool boxed_ = false;
    PetAction asked_ = PET_ACTION_STATE_AI;
    PetEffect care_ = PET_EFFECT_ANIMATION_NONE;
    bool woolWaits_ = false;
    float shornFor_ = 0; // seconds until its wool has grown back

    Activity activity_ = Activity::STAND;
    float timeLeft_ = 0;
    engine::Point way_; // where it is walking to
    float sinceStep_ = 0;
    std::weak_ptr<Node> visited_;
    std::weak_ptr<FarmDeco> ridden_;

    std::shared_ptr<PimObject> figure_;
    std::string motion_;
    std::array<std::weak_ptr<Node>, 4> stateEffects_;

    PetIcon icon_ = PET_EFFECT_ICON_NONE;
    std::optional<common::Id> fruit_;
    bool iconVisible_ = true, balloonsVisible_ = true;
    std::weak_ptr<Node> balloon_;
};

}
