/*
 * Moves, dresses and animates one sheep, and judges where on the pasture it may go. While nothing
 * is asked of the pet, update either counts down timeLeft_ or takes a step towards way_, and when
 * that ends chooseActivity draws the next activity by lot. An asked action or the bottle suspends
 * this, and showAction puts a fixed motion on the figure instead. A ride is tied from both ends by
 * weak pointers, ridden_ here and rider in the decoration, so code that ends one goes through
 * leaveRide. Effects and icons set woolWaits_ and shornFor_, from which showFleece works out the
 * coat.
 */
#include "lanholm/farm/FarmPet.h"

#include "engine/Action.h"
#include "engine/Canvas.h"
#include "engine/Engine.h"
#include "lanholm/farm/FarmDeco.h"
#include "lanholm/pim/PimObject.h"

#include <limits>

namespace Lanholm {

using engine::Point;

namespace {

constexpr float WALKING = 20.5f, HURRYING = 60; // points a second
constexpr float STROLL = 160;                   // as far as it goes at a time
constexpr float RIDE_SECONDS = 15, SHORN_SECONDS = 90;
constexpr float LOOKING = 4.5f, GRAZING = 4;     // once through the motion, or the head would jump at its end
constexpr Point HEART{0, 19}, BABY_HEART{0, 13}; // the middle of its body, from the feet
constexpr Point BALLOON{0, 71}, BABY_BALLOON{0, 59}; // its tip, from the feet: above the name

float between(std::mt19937_64& chance, float low, float high) {
    return std::uniform_real_distribution<float>(low, high)(chance);
}

// A place just in front of an object, which doesn't hide a pet there.
Point inFrontOf(const common::Footprint& f) {
    // As x runs down to the left and y down to the right, the corner past both sizes is the
    // lowest. A pet 4 points below it has the smaller y and so counts as nearer to the viewer.
    const Point lowest = mapPoint(static_cast<float>(f.x + f.sizeX), static_cast<float>(f.y + f.sizeY));
    return {middle(f).x, lowest.y - 4};
}

// The picture of a wish, held by a balloon.
class WishBalloon : public engine::Node {
public:
    explicit WishBalloon(engine::PicturePtr wish)
        : Node(Placing::ORIGIN)
        , balloon_(engine::pictures().get("farm/balloon"))
        , wish_(std::move(wish)) {}

protected:
    void draw(engine::Canvas& canvas) override {
        const engine::Size size = balloon_->size(), wish = wish_->size();
        // The balloon's tip is the origin of the node, so setPosition places the tip.
        canvas.draw(*balloon_, {-size.width / 2, 0});
        // Fits the picture into 24 by 24 points but doesn't enlarge it: 48 by 30 is drawn at half
        // size, 20 by 20 as it is.
        const float scale = std::min(1.0f, 24 / std::max(wish.width, wish.height));
        const engine::Canvas::Scope inside(canvas, {scale, 0, 0, scale, 0, size.height / 2 + 4});
        canvas.draw(*wish_, {-wish.width / 2, -wish.height / 2});
    }

private:
    engine::PicturePtr balloon_, wish_;
};

}

bool Pasture::freeWay(Point from, Point to) const {
    // Tests points at most 12 apart: a way of 30 points gives 2 + 1 = 3 steps of 10. The added 1
    // also keeps the division below from being by zero when both ends are the same. The start
    // isn't tested, so a pet on an occupied tile can still leave it.
    const int steps = static_cast<int>((to - from).length() / 12) + 1;
    for (int i = 1; i <= steps; ++i) {
        if (!free(from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)))) return false;
    }
    return true;
}

bool Pasture::hides(Point at) const {
    return std::ranges::any_of(standing.children(), [&](const engine::NodePtr& child) {
        // A smaller depth is nearer to the viewer, so objects further back are passed over before
        // their outlines are tested.
        const auto* object = dynamic_cast<const TiledObject*>(child.get());
        return object && object->depth() < at.y &&
               (object->covers(at + HEART) || object->signCovers(at + HEART));
    });
}

float Pasture::room(Point at, const FarmPet& pet) const {
    // Without other pets this stays the largest float, which is more than ELBOW_ROOM and lets
    // chooseGoal settle for its first good goal.
    float nearest = std::numeric_limits<float>::max();
    for (const engine::NodePtr& child : standing.children()) {
        const auto* other = dynamic_cast<const FarmPet*>(child.get());
        if (other && other != &pet) nearest = std::min(nearest, (other->goal() - at).length());
    }
    return nearest;
}

FarmPet::FarmPet(PetKey petKey, const common::Id& typeId)
    : key(std::move(petKey))
    , overhead(engine::make<Node>(Placing::ORIGIN))
    , typeId_(typeId) {
    // The figure has to exist before dress and begin, which put a skin and a motion on it.
    figure_ = add(PimObject::create("bone/pet/FrontStandUp.pim"));
    dress();
    begin(Activity::STAND, 1);
}

// The pet with the key "5_1_7" gives "0_5_1_7", as the kind of a pet is 0.
std::string FarmPet::tapText() const { return std::to_string(FARM_OBJECT_PET) + "_" + key.text; }

// --- Look

void FarmPet::dress() {
    static constexpr const char* BABIES[] = {"baby1", "baby2", "baby3"};
    std::string skin = "sheep/" + typeId_.text();
    // BABIES has an entry for each of the three baby states. The adult state would be index 3,
    // past its end, so it must be kept out here.
    if (growState_ != PET_GROW_STATE_ADULT && !boxed_) skin = std::string("sheep/") + BABIES[growState_];
    figure_->clearOverridePimFileContent();
    figure_->addOverridePimFileContent(PimFileContent::create(skin + ".pim"));
}

void FarmPet::setGrowState(PetGrowState state) {
    // The same state still matters while boxed_ is set: a boxed baby wears the skin of its type
    // and has to change back to that of its age.
    if (growState_ == state && !boxed_) return;
    growState_ = state;
    boxed_ = false;
    dress();
}

// Shows the pet in the skin of the given type whatever its age, while its size for taps and
// balloons still follows the state. This lasts until setGrowState.
void FarmPet::setBoxGrowState(PetGrowState state, const common::Id& typeId) {
    growState_ = state;
    typeId_ = typeId;
    boxed_ = true;
    dress();
}

void FarmPet::setFace(PetFace face) {
    // Indexed by PetFace, so both lists must keep the same order.
    static constexpr const char* FACES[] = {"", "happy", "angry", "pain", "frighten"};
    figure_->setLook("face", FACES[face]);
}

void FarmPet::setOpacity(int opacity) {
    MapObject::setOpacity(opacity);
    figure_->setOpacity(opacity);
}

void FarmPet::setColor(engine::Color tint) { figure_->setColor(tint); }

// Waiting wool goes before the shorn look, even if shornFor_ is still running. Call this after a
// change to either value.
void FarmPet::showFleece() { figure_->setLook("wool", woolWaits_ ? "full" : shornFor_ > 0 ? "shorn" : ""); }

float FarmPet::height() const { return growState_ == PET_GROW_STATE_ADULT ? 52 : 34; }

bool FarmPet::covers(Point onMap) const {
    // Measured from the feet. An adult is covered for 26 points to both sides and up to 44; a baby
    // for 18.2 and up to 30.8, with the same 6 points below the feet.
    const Point p = onMap - position();
    const float size = growState_ == PET_GROW_STATE_ADULT ? 1 : 0.7f;
    return std::abs(p.x) < 26 * size && p.y > -6 && p.y < 44 * size;
}

Point FarmPet::heart() const {
    return position() + (growState_ == PET_GROW_STATE_ADULT ? HEART : BABY_HEART);
}

void FarmPet::play(const char* motion) {
    // A motion that is already playing goes on where it is; starting it anew would make the pet
    // jerk whenever an activity repeats.
    if (motion_ == motion) return;
    motion_ = motion;
    figure_->setMotion("bone/pet/" + motion_ + ".pim");
    figure_->playLoop();
}

// --- Behaviour

PetAction FarmPet::action() const {
    // To the caller a ride is fun, although asked_ stays at AI so that update keeps running the
    // ride.
    return activity_ == Activity::RIDE && asked_ == PET_ACTION_STATE_AI ? PET_ACTION_STATE_FUN : asked_;
}

void FarmPet::setAction(PetAction action) {
    if (asked_ == action) return;
    // Comes before showAction, because leaving a ride starts the standing motion, which would
    // otherwise replace the one asked for.
    leaveRide();
    asked_ = action;
    showAction();
}

void FarmPet::showAction() {
    // The bottle goes before the asked action. asked_ is kept meanwhile, and setEffect calls this
    // again when the drinking ends.
    if (drinks()) return play("Drink");
    switch (asked_) {
    // Hands the pet back to update, which chooses something new after a second.
    case PET_ACTION_STATE_AI: return begin(Activity::STAND, 1);
    case PET_ACTION_STATE_STOP: return play("FrontStandUp");
    case PET_ACTION_STATE_EAT: return play("Eat");
    case PET_ACTION_STATE_FUN: return play("Fun");
    case PET_ACTION_STATE_PAIN: return play("Pain");
    case PET_ACTION_STATE_RUN: return play("Run");
    case PET_ACTION_STATE_JUMPING_TO_FRUIT:
    case PET_ACTION_STATE_LEVEL_UP_JUMP: return play("LevelUpJump1");
    }
}

void FarmPet::begin(Activity activity, float seconds) {
    // In the order of Activity. STROLL and VISIT share a motion and are begun with 0 seconds, as
    // they end on arrival and not by time.
    static constexpr const char* MOTIONS[] = {"FrontStandUp", "FrontIdle", "Eat",  "Fun",
                                              "Walk",         "Walk",      "Ride", "Sleep"};
    activity_ = activity;
    timeLeft_ = seconds;
    play(MOTIONS[static_cast<int>(activity)]);
}

void FarmPet::update(float seconds, const World& world) {
    // The wool grows even while an action or the bottle holds the pet. The step that takes the
    // time to 0 or below still calls showFleece, which then ends the shorn look; later updates
    // skip this.
    if (shornFor_ > 0) {
        shornFor_ -= seconds;
        showFleece();
    }
    if (asked_ != PET_ACTION_STATE_AI || drinks()) return;
    if (activity_ == Activity::STROLL || activity_ == Activity::VISIT) {
        // When strolling is switched off, a stroll ends on the spot, but a visit is still walked
        // to its end.
        if (!world.strolls && activity_ == Activity::STROLL) return begin(Activity::STAND, 1);
        if (!walk(seconds)) arrive(world);
        return;
    }
    const auto ride = ridden_.lock();
    // Repeated at each update, so that the pet follows a seat that moves.
    if (ride) sitOn(*ride);
    timeLeft_ -= seconds;
    // A rider whose decoration has gone doesn't wait for its time to run out.
    if (timeLeft_ > 0 && (ride || activity_ != Activity::RIDE)) return;
    // Sets a rider down on the ground before the next goal is sought from its position. Without a
    // ride it changes nothing that matters here.
    leaveRide();
    chooseActivity(world);
}

void FarmPet::chooseActivity(const World& world) {
    auto& chance = world.chance;
    if (!world.strolls) return begin(Activity::STAND, 2);
    // One draw decides it all. By day 15% stand, 15% look around, 20% graze, 7% hop and the other
    // 43% look for a goal. At night the first 80% sleep, and the rest, being above 0.57, fall
    // through to the stroll.
    const float luck = between(chance, 0, 1);
    if (world.night && luck < 0.8f) return begin(Activity::SLEEP, between(chance, 15, 40));
    if (luck < 0.15f) return begin(Activity::STAND, between(chance, 1, 3));
    if (luck < 0.3f) return begin(Activity::LOOK, LOOKING);
    if (luck < 0.5f) return begin(Activity::GRAZE, GRAZING);
    if (luck < 0.57f) return begin(Activity::HOP, 1);
    const auto goal = chooseGoal(world);
    if (!goal) return begin(Activity::GRAZE, GRAZING);
    way_ = *goal;
    begin(Activity::STROLL, 0);
}

// A nearby goal, avoiding paths through houses, spots behind them, and the other pets, so that each name and
// wish can be read. If no goal is far enough from other pets, the one with the most room, or else any free
// one, even through a fence. Empty when none is free; but a pet outside the farm goes to any place in it.
std::optional<Point> FarmPet::chooseGoal(const World& world) const {
    const Pasture& pasture = world.pasture;
    constexpr int ATTEMPTS = 8;
    std::optional<Point> best;
    float most = 0;
    // Up to eight tries, fewer if a good goal has enough room.
    for (int attempt = 0; attempt < ATTEMPTS && most < Pasture::ELBOW_ROOM; ++attempt) {
        const Point way{between(world.chance, -STROLL, STROLL),
                        between(world.chance, -STROLL / 2, STROLL / 2)};
        const Point goal = position() + way;
        if (!pasture.free(goal)) continue;
        const bool good = pasture.freeWay(position(), goal) && !pasture.hides(goal);
        // A goal that is free but badly placed counts as having no room, so it is kept only until
        // a better one comes. If the first is behind a house (0), a good one with 40 replaces it,
        // one with 30 is passed over, and one with 120 ends the search.
        const float room = good ? pasture.room(goal, *this) : 0;
        if (best && room <= most) continue;
        best = goal;
        most = room;
    }
    if (best || pasture.contains(position())) return best;
    const auto size = static_cast<float>(pasture.size);
    return mapPoint(between(world.chance, 0, size), between(world.chance, 0, size));
}

Point FarmPet::goal() const {
    // way_ keeps its last value after a walk, so it counts only during these two activities.
    return activity_ == Activity::STROLL || activity_ == Activity::VISIT ? way_ : position();
}

// The pet moves only when its picture changes, so that its feet don't slide.
bool FarmPet::walk(float seconds) {
    // Time is collected until the picture changes and then spent in one step: after 0.1 seconds a
    // strolling pet moves 20.5 * 0.1 = 2.05 points.
    sinceStep_ += seconds;
    if (!figure_->changesWithin(seconds)) return true;
    const Point way = way_ - position();
    const float step = (activity_ == Activity::VISIT ? HURRYING : WALKING) * std::exchange(sinceStep_, 0.0f);
    // The last step lands exactly on the goal instead of passing it. This also catches a way of
    // length 0, by which the code below would divide.
    if (way.length() <= step) {
        setPosition(way_);
        return false;
    }
    // On a way almost straight up or down the pet keeps the side it faces.
    if (std::abs(way.x) > 1) figure_->setScale(way.x > 0 ? -1.0f : 1.0f, 1); // drawn looking to the left
    setPosition(position() + way * (step / way.length()));
    return true;
}

// --- Visits and rides

void FarmPet::walkTo(const engine::NodePtr& target) {
    // Positions are relative to the parent, so a target in another layer can't be walked to. The
    // call is also ignored while an action or the bottle holds the pet.
    if (asked_ != PET_ACTION_STATE_AI || drinks() || target->parent() != parent()) return;
    leaveRide();
    visited_ = target;
    // Taken once: the pet goes to where the target stands now, even if that moves on.
    way_ = target->position();
    if (const auto* deco = dynamic_cast<FarmDeco*>(target.get())) way_ = inFrontOf(deco->footprint());
    begin(Activity::VISIT, 0);
}

void FarmPet::arrive(const World& world) {
    const auto deco = std::dynamic_pointer_cast<FarmDeco>(visited_.lock());
    // A visit that was broken off leaves visited_ set, so a later stroll could arrive with an old
    // target. The activity tells the two apart.
    const bool came = activity_ == Activity::VISIT;
    visited_.reset();
    if (!came || !deco) return begin(Activity::STAND, between(world.chance, 0.5f, 2));
    // At a decoration without a seat, or one already ridden, the pet just hops for two seconds.
    if (!deco->seat() || deco->rider.lock()) return begin(Activity::HOP, 2);
    ridden_ = deco;
    // Keeps other pets off the seat until leaveRide resets it. Both links are weak, so neither
    // side keeps the other alive.
    deco->rider = weak_from_this();
    begin(Activity::RIDE, RIDE_SECONDS);
    if (const auto pim = deco->getPimObject()) pim->playWithSection("ride");
}

void FarmPet::sitOn(const FarmDeco& ride) {
    // The decoration must have a seat, which arrive has checked before it set ridden_.
    const engine::Transform seat = *ride.seat();
    // Applied to the zero point, the transform yields the seat's own offset from the decoration.
    setPosition(ride.position() + seat * Point{0, 0});
    figure_->setScale(seat.a < 0 ? -1.0f : 1.0f, 1);
}

// A rider is just in front of its ride, however high the seat is.
float FarmPet::depth() const {
    const auto ride = ridden_.lock();
    // If the ride is at depth 100 and its seat lifts the pet to 130, the pet gets 99.5 and is
    // drawn over the ride instead of behind it.
    return ride ? std::min(position().y, ride->depth() - 0.5f) : position().y;
}

void FarmPet::leaveRide() {
    // Locked before ridden_ is reset, as the decoration is still needed to free its seat and to
    // find the place in front of it.
    const auto deco = ridden_.lock();
    ridden_.reset();
    // May be called at any time: a pet that isn't riding keeps its activity and place.
    if (activity_ != Activity::RIDE) return;
    begin(Activity::STAND, 1);
    // If the decoration has gone, the pet stays where the seat last held it.
    if (!deco) return;
    deco->rider.reset();
    setPosition(inFrontOf(deco->footprint()));
    if (const auto pim = deco->getPimObject()) pim->playWithSection("normal");
}

// --- Effects

void FarmPet::setEffect(PetEffect effect) {
    static constexpr const char* FILES[] = {"", "touch", "bath", "jjujju", "harvest", "heal", "sell", "kick"};
    showEffect(FILES[effect]);
    // care_ changes before drinks() is asked below, so that answers for the new effect, while
    // before tells what has just ended. showEffect above runs even for a repeated effect, the rest
    // only for a change.
    const PetEffect before = std::exchange(care_, effect);
    if (before == effect) return;
    if (drinks()) leaveRide();
    if (drinks() || before == PET_EFFECT_ANIMATION_JJUJJU) showAction();
    // A sheep that still wishes for the shears has kept its wool.
    if (before == PET_EFFECT_ANIMATION_HARVEST && icon_ != PET_EFFECT_ICON_HARVEST) {
        // The wool comes off when the harvest effect ends, not when it begins. As icon_ is read at
        // that moment, the wish for the shears must be taken back before the effect is.
        woolWaits_ = false;
        shornFor_ = SHORN_SECONDS;
        addEffect("shorn")->playAndRemoveSelf();
    }
    showFleece();
}

void FarmPet::setStateEffect(PetStateEffect effect, bool on) {
    static constexpr const char* FILES[] = {"dirty", "like", "visitor", "angry"};
    if (effect == PET_STATE_EFFECT_ANIMATION_FLY) figure_->setLook("mud", on ? "splashed" : "");
    auto& known = stateEffects_[effect];
    const auto old = known.lock();
    // The weak pointer tells whether the effect is still there, so one that has since gone can be
    // switched on again.
    if (on == (old != nullptr)) return;
    if (old) return old->removeFromParent();
    known = addEffect(FILES[effect]);
}

// --- Its wish

void FarmPet::setIcon(PetIcon icon) {
    // The food wish is let through even when unchanged, so that its balloon is built anew.
    if (icon_ == icon && icon != PET_EFFECT_ICON_QUEST) return;
    icon_ = icon;
    // A sheep keeps its full fleece when a more urgent wish takes the balloon, or when that is hidden. It
    // wishes for food only without wool.
    if (icon == PET_EFFECT_ICON_HARVEST) woolWaits_ = true;
    if (icon == PET_EFFECT_ICON_QUEST) woolWaits_ = false;
    showFleece();
    showBalloon();
}

void FarmPet::setWishFruit(const common::Id& itemTypeId) {
    // Kept even while another wish is shown, so the fruit and the icon may be set in either order.
    fruit_ = itemTypeId;
    if (icon_ == PET_EFFECT_ICON_QUEST) showBalloon();
}

void FarmPet::setIconVisible(bool on) {
    iconVisible_ = on;
    if (const auto balloon = balloon_.lock()) balloon->setVisible(iconVisible_ && balloonsVisible_);
}

void FarmPet::setBalloonsVisible(bool on) {
    balloonsVisible_ = on;
    // Passes the pet's own flag back in, just to apply both flags to the balloon again.
    setIconVisible(iconVisible_);
}

void FarmPet::showBalloon() {
    static constexpr const char* WISHES[] = {"",     "alert",  "bath", "harvest", "heal",
                                             "home", "jjujju", "kick", "quest",   "touch"};
    if (const auto old = balloon_.lock()) old->removeFromParent();
    if (icon_ == PET_EFFECT_ICON_NONE) return;
    // Until the fruit is known, a general picture stands for the food wish.
    const bool food = icon_ == PET_EFFECT_ICON_QUEST && fruit_;
    const std::string wish =
        food ? "item/item" + fruit_->text() + "__50p.png" : std::string("farm/wish/") + WISHES[icon_];
    const auto balloon = overhead->add(engine::make<WishBalloon>(engine::pictures().get(wish)));
    balloon->setPosition(growState_ == PET_GROW_STATE_ADULT ? BALLOON : BABY_BALLOON);
    balloon->setVisible(iconVisible_ && balloonsVisible_);
    // It sways a little, each at its own pace; in few steps, as a whole flock may have wishes.
    const float pace = 0.8f + static_cast<float>(std::hash<std::string>()(key.text) % 5) / 10;
    const auto sway = [pace](float way) {
        return action::inSteps(action::easeInOut(action::moveBy({0, way}, pace), 2), 6);
    };
    // Up 4 and down 4 cancel out, so the balloon doesn't drift however long this repeats.
    balloon->run(action::repeatAction(action::sequence({sway(4), sway(-4)})));
    balloon_ = balloon;
}

bool FarmPet::balloonCovers(Point onMap) const {
    const auto balloon = balloon_.lock();
    if (!balloon || !balloon->visible()) return false;
    // The balloon's position is relative to overhead, which is taken to lie at the pet's position.
    // The area is 36 points wide and reaches 44 up from the tip.
    const Point p = onMap - position() - balloon->position();
    return std::abs(p.x) < 18 && p.y > 0 && p.y < 44;
}

}
