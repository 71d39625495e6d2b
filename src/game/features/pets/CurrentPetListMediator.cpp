/*
 * Keeps the figures on the farm in step with the records of CurrentPetListProxy. The constructor
 * subscribes to notices about pets, decorations, guests, friends, input mode and zoom. Changes to
 * pets lead to updatePet, which adds a missing figure and then redraws it aspect by aspect, while
 * the other handlers touch just the part that they concern. What the records don't tell is kept in
 * eatNow_, growingUp_ and isCrowded_, which take part in the drawing. A user's picture and the
 * wish icon compete for one place over the pet, so the picture is settled before the wish.
 */
#include "game/features/pets/CurrentPetListMediator.h"

#include "common/records/types/Pet.h"
#include "common/rules/Traps.h"
#include "engine/Action.h"
#include "engine/Label.h"
#include "game/farm/FarmTaps.h"
#include "game/features/pets/PetOverlays.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/GameTimer.h"
#include "game/lib/LocalizeManager.h"
#include "game/lib/NativeNotices.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/CurrentFarmGuestListProxy.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FarmViewProxy.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/friends/SocialFriendInfoProxy.h"
#include "game/model/friends/knownUser.h"
#include "game/model/pets/HappyPointCalculator.h"
#include "game/model/pets/PetCommands.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetRules.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/FriendThumb.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/PetDisplay.h"
#include "game/ui/PopupWindowManager.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

using common::PetState;
using Lanholm::PetKey;

namespace {

constexpr int NAME = Lanholm::PET_NAME_TAG;
// An opacity out of 255, which nameOpacity reaches at a zoom of about 0.38. Below it the users'
// pictures are hidden and the icon hint may appear.
constexpr int READABLE = 50;
constexpr float LONGEST_NAME = 130;
constexpr engine::Color WHITE{255, 255, 255}, DARK_RED{128, 0, 0};

// Names fade as the camera zooms out.
int nameOpacity(const Lanholm::FarmFacade& farm) {
    const float zoom = farm.getGameZoomLayer()->scaleX();
    // Gives 0 up to a zoom of 0.3, 127 at 0.5 and 255 from 0.7 on; the clamp keeps zooms outside
    // that range within a valid opacity.
    return static_cast<int>(255 * std::clamp((zoom - 0.3f) / 0.4f, 0.0f, 1.0f));
}

// Inserting a key twice or erasing an absent one changes nothing, so a mark may be set or lifted
// repeatedly, as a cut scene does when it closes.
void mark(std::set<PetKey>& pets, const PetKey& key, bool on) {
    if (on)
        pets.insert(key);
    else
        pets.erase(key);
}

}

CurrentPetListMediator::CurrentPetListMediator(Game& game)
    : Module(game) {
    static constexpr Binding<CurrentPetListMediator> BINDINGS[] = {
        {"LowSpecOptionUI", "default", "outerTileVisibleOffBtn", UiEventKind::TOUCH_END,
         &CurrentPetListMediator::onOuterTileToggled},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(CurrentPetListProxy::UPDATE, [this] { onAllPetUpdate(); });
    observe(CurrentPetListProxy::UPDATE_LIST, [this](const auto& changed) { onPetUpdate(changed); });
    observe(CurrentPetListProxy::REMOVE_LIST, [this](const auto& gone) { onPetRemove(gone); });
    observe(GameTimer::GLOBAL_TIMER, [this] { // no notice tells of dirt while the pet's wish stays the same
        // During an effect this timer leaves the flies as they are; the first tick afterwards
        // catches up.
        if (use<EffectStateProxy>().isRunning()) return;
        for (const PetInstanceInfo& pet : use<CurrentPetListProxy>().getList()) showDirt(pet);
    });
    // Other decorations may mean another capacity for pets, so crowding is checked again although
    // no pet has changed.
    observe(CurrentDecoListProxy::UPDATE, [this] { onCheckPopulation(); });
    observe(CurrentDecoListProxy::UPDATE_LIST, [this] { onCheckPopulation(); });
    observe(CurrentDecoListProxy::REMOVE_LIST, [this] { onCheckPopulation(); });
    observe(CurrentFarmGuestListProxy::UPDATE, [this] { attachFriendThumbReciever(); });
    observe(CurrentFarmGuestListProxy::UPDATE_LIST, [this] { attachFriendThumbReciever(); });
    observe(CurrentFarmGuestListProxy::REMOVE_LIST, [this] { attachFriendThumbReciever(); });
    // Created before the next observer, so that it knows a new friend's name when showName asks for it.
    use<FriendInfoListProxy>();
    // The notice's own list is ignored: a visitor's label contains its owner's name, so all names
    // are written again.
    observe(SocialFriendInfoProxy::UPDATE_LIST, [this](const auto&) {
        for (const PetInstanceInfo& pet : use<CurrentPetListProxy>().getList()) showName(pet);
    });
    observe(InputModeProxy::UPDATE, [this] { onInputModeUpdate(); });
    observe(NativeNotices::APPLICATION_ZOOM_IN, [this] { updateSheepNameLabelOpacity(); });
    observe(NativeNotices::APPLICATION_ZOOM_OUT, [this] {
        updateSheepNameLabelOpacity();
        showPetNameLabelAndIconHint();
    });
    observe(LoadOwnerDataCmd::COMPLETE, [this] { showPetNameLabelAndIconHint(); });
}

// Starts over with a new list. The marks belong to the old pets and are dropped, and with the
// figures gone updatePet has to build each one anew. Crowding is checked before the final redraw,
// so that the moods are drawn from the new value.
void CurrentPetListMediator::onAllPetUpdate() {
    eatNow_.clear();
    growingUp_.clear();
    farm().removeAllPet();
    onCheckPopulation();
    updateAllCurrentPet();
}

// A new pet may tip the farm into crowding, so that is checked first; it redraws all pets only if
// the answer flips. The changed ones are redrawn in either case.
void CurrentPetListMediator::onPetUpdate(const std::vector<PetKey>& changed) {
    onCheckPopulation();
    for (const PetKey& key : changed) updatePet(key);
}

// The notice carries the whole records, so the keys are made from them without a look into the
// list. Fewer pets may end the crowding, and then those that remain get their faces back.
void CurrentPetListMediator::onPetRemove(const std::vector<PetRecord>& gone) {
    for (const PetRecord& pet : gone) farm().removePet(makePetId(pet));
    onCheckPopulation();
}

void CurrentPetListMediator::onCheckPopulation() {
    const bool isCrowded = use<HappyPointCalculator>().isOverPopulation();
    // exchange stores the new value before the comparison, so the redraw already reads it in
    // showMood. While the answer stays the same, nothing is redrawn.
    if (std::exchange(isCrowded_, isCrowded) != isCrowded) updateAllCurrentPet();
}

void CurrentPetListMediator::updateAllCurrentPet() const {
    for (const PetRecord& pet : use<CurrentPetListProxy>().getList()) updatePet(makePetId(pet));
}

// Draws one pet from its record; an unknown key is ignored, and so is any call while a game is
// being played. addHelpFriendThumb must come before showWish, which gives way to a picture that
// hangs there.
void CurrentPetListMediator::updatePet(const PetKey& key) const {
    const PetInstanceInfo* pet = use<CurrentPetListProxy>().find(key);
    if (!pet || use<FarmViewProxy>().isGamePlaying()) return;
    // Visibility is set on a new figure only, so that a later redraw doesn't bring back a pet that
    // has been hidden meanwhile.
    if (!farm().getPet(key)) {
        farm().addPet(key, pet->petTypeId);
        farm().setPetVisible(key, isVisible(*pet));
    }
    showGrowth(*pet);
    showAction(*pet);
    showMeal(*pet);
    showMood(*pet);
    showName(*pet);
    addHelpFriendThumb(*pet);
    showOrHideFriendThumb(key);
    showWish(*pet);
    use<QualityFullUpLambEffect>().update(*pet);
    use<StickerEffect>().update(*pet);
}

// Just stores the mark and redraws nothing; showAction reads it the next time the pet is drawn.
void CurrentPetListMediator::setEatNow(const PetKey& key, bool on) { mark(eatNow_, key, on); }

void CurrentPetListMediator::setGrowingUp(const PetKey& key, bool on) {
    // The mark is kept even if the pet isn't in the list; only the drawing is skipped then. The
    // wish icon depends on this mark too, but changes no earlier than the next updatePet.
    mark(growingUp_, key, on);
    const PetInstanceInfo* pet = use<CurrentPetListProxy>().find(key);
    if (!pet) return;
    showGrowth(*pet);
    showName(*pet); // the name stands lower over a lamb
}

// --- One pet

Lanholm::PetGrowState CurrentPetListMediator::growStateOf(const PetInstanceInfo& pet) const {
    // The mark wins over the state computed from the record. Both showGrowth and showName ask
    // here, so the figure and the height of its name agree.
    const bool isGrowingUp = growingUp_.contains(makePetId(pet));
    return isGrowingUp ? Lanholm::PET_GROW_STATE_BABY3 : use<PetRules>().getPetGrowState(pet);
}

void CurrentPetListMediator::showGrowth(const PetInstanceInfo& pet) const {
    const PetKey key = makePetId(pet);
    const Lanholm::PetGrowState state = growStateOf(pet);
    if (!pet.wasBox) return farm().setPetGrowState(key, state);
    // From a mystery box: shows its breed once it has grown up. A later one is shown by the scene of the mix.
    const bool isAdult = state == Lanholm::PET_GROW_STATE_ADULT;
    // An adult is set only when the drawn state changes, so a redraw leaves its breed alone. A
    // young one is set each time, with the look of its box.
    if (!isAdult || farm().getPetGrowState(key) != state)
        farm().setBoxGrowState(key, state, isAdult ? pet.petTypeId : pet.boxId);
}

// Turns the record's state into an activity: IDLE lets the pet wander, EAT puts it at its plant,
// and any other state shows pain. The returns for a locked pet and for one in eatNow_ leave the
// figure doing what it does.
void CurrentPetListMediator::showAction(const PetInstanceInfo& pet) const {
    const PetKey key = makePetId(pet);
    if (use<CommandLauncher>().isLocked(lockKey(pet))) return; // a command is running for it
    if (pet.state == PetState::IDLE && eatNow_.contains(key)) return;
    if (pet.state == PetState::IDLE) return farm().setPetAction(key, Lanholm::PET_ACTION_STATE_AI);
    if (pet.state != PetState::EAT) return farm().setPetAction(key, Lanholm::PET_ACTION_STATE_PAIN);
    // If the farm knows no point for that plant, the pet eats where it stands.
    if (const auto plant = farm().getPlantPoint(pet.currentFieldId))
        farm().setPetPosition(key, *plant - engine::Point{0, 1}); // in front of it
    farm().setPetAction(key, Lanholm::PET_ACTION_STATE_EAT);
}

// Only the owner of the farm and the owner of the pet see that it sits in a trap. There it doesn't like even
// its favourite crop.
void CurrentPetListMediator::showMeal(const PetInstanceInfo& pet) const {
    // When the current user is an NPC, this is false, so neither a trap nor a liking is shown.
    const bool eats = pet.state == PetState::EAT && !use<CurrentUserInfoProxy>().isNpc();
    const FieldRecord* field = eats ? use<CurrentFieldListProxy>().getField(pet.currentFieldId) : nullptr;
    // The comparison works as an exclusive or. A stranger's pet on the player's farm (true, false)
    // and the player's pet on another farm (false, true) are shown trapped; for the player's pet
    // at home, or a stranger's elsewhere, both sides are equal and the trap stays secret.
    const bool isTrapped = field && field->useItemId.number() > 0 &&
                           use<CurrentFarmInfoProxy>().isMyFarm() != use<PetRules>().isMyPet(pet);
    // Called with false as well, so that the effect ends with the meal. It needs a honey trap,
    // whereas any trap that the viewer may know of suppresses the liking below.
    use<HoneyTrapEffect>().show(
        makePetId(pet), isTrapped && trapOf(field->useItemId, use<EnvironmentData>()) == common::Trap::HONEY);
    farm().setPetStateEffectAnimation(makePetId(pet), Lanholm::PET_STATE_EFFECT_ANIMATION_LIKE,
                                      eats && !isTrapped && PetRules::eatsFavourite(pet));
}

// The effects are switched independently of each other, but a pet has one face, so the returns
// rank its reasons: crowding, then illness, then a scolding, else the normal face.
void CurrentPetListMediator::showMood(const PetInstanceInfo& pet) const {
    const PetKey key = makePetId(pet);
    const bool isVisitor = !use<PetRules>().isOwnerCity(pet);
    farm().setPetStateEffectAnimation(key, Lanholm::PET_STATE_EFFECT_ANIMATION_DDAM, isVisitor);
    showDirt(pet);
    farm().setPetStateEffectAnimation(key, Lanholm::PET_STATE_EFFECT_ANIMATION_ANGRY, isCrowded_);
    if (isCrowded_ && isVisitor) return; // it fumes with the others, but keeps its face
    if (isCrowded_) return farm().setPetFace(key, Lanholm::PET_FACE_STATE_ANGRY);
    if (pet.state == PetState::ILL) return farm().setPetFace(key, Lanholm::PET_FACE_STATE_PAIN);
    if (pet.state == PetState::SCOLDED) return farm().setPetFace(key, Lanholm::PET_FACE_STATE_FRIGHTEN);
    farm().setPetFace(key, Lanholm::PET_FACE_STATE_NORMAL);
}

// An eating pet shows no flies, however dirty it is. This is separate from showMood because the
// timer repeats it alone.
void CurrentPetListMediator::showDirt(const PetInstanceInfo& pet) const {
    farm().setPetStateEffectAnimation(makePetId(pet), Lanholm::PET_STATE_EFFECT_ANIMATION_FLY,
                                      pet.state != PetState::EAT && use<PetRules>().isDirty(pet));
}

// Creates the label on the first call and finds it by its tag afterwards. Text, colour, font and
// place are set each time, since the name, the owner's name or the growth may have changed.
// Opacity is set just once here; updateSheepNameLabelOpacity follows the zoom from then on.
void CurrentPetListMediator::showName(const PetInstanceInfo& pet) const {
    const auto figure = farm().getPet(makePetId(pet));
    if (!figure) return;
    const common::PetType* type = use<EnvironmentData>().typeOf(pet);
    const bool isVisitor = !use<PetRules>().isOwnerCity(pet);
    // A visitor gets a white outline around dark red, other pets white text with an outline in the
    // colour of their rareness; an unknown type counts as rareness 1.
    const engine::Font font{.size = 20,
                            .stroke = 3.5f,
                            .strokeColor = isVisitor ? WHITE : getRarenessColor(type ? type->rareness : 1)};
    auto* label = static_cast<engine::Label*>(figure->findTagged(NAME));
    if (!label) {
        label = figure->add(engine::make<engine::Label>(pet.name, font), 1).get();
        label->setTag(NAME);
        label->setOpacity(nameOpacity(farm()));
    }
    label->setText(isVisitor ? visitorName(pet) : pet.name);
    label->setColor(isVisitor ? DARK_RED : WHITE);
    label->setFont(font);
    // Comes after the text and the font, which determine the width: a label 260 wide is scaled to
    // 0.5, one of up to 130 stays at 1.
    label->setScale(std::min(1.f, LONGEST_NAME / label->size().width)); // or it hides what is beside it
    label->setPosition({0, 48});
    // The name stands above horns and sprouts, but may cover a tall hat. A lamb is smaller.
    const bool isLamb = growStateOf(pet) != Lanholm::PET_GROW_STATE_ADULT;
    // An anchor of 0.5 instead of 0 lowers the label by half its height.
    label->setAnchor({0.5f, isLamb ? 0.5f : 0});
}

std::string CurrentPetListMediator::visitorName(const PetRecord& pet) const {
    const auto& texts = use<LocalizeManager>();
    // Only the player and friends are named; any other owner gets the text for an unknown user. If
    // the friend's data arrives later, the observer of SocialFriendInfoProxy writes the name
    // again.
    const bool isKnown =
        use<PetRules>().isMyPet(pet) || use<FriendInfoListProxy>().getFriendInfoByUserId(pet.userId);
    return texts.getString(
        "FROM_WHO", isKnown ? knownUser(game(), pet.userId).name : texts.getString("UNKNOWN_USER"), pet.name);
}

void CurrentPetListMediator::showWish(const PetInstanceInfo& pet) const {
    const PetKey key = makePetId(pet);
    // hangFriendThumb has cleared the icon in favour of the picture, so it must not be set again
    // while the picture hangs. After that, a lamb waiting for its scene shows no wish, and a wish
    // for food shows the crop itself.
    if (FriendThumb::find(farm().getPet(key))) return;
    if (growingUp_.contains(key)) return farm().setPetEffectIconType(key, Lanholm::PET_EFFECT_ICON_NONE);
    if (pet.wish != PetWishType::FEED)
        return farm().setPetEffectIconType(key, PetRules::getWishIconType(pet.wish));
    farm().setPetWishFruit(key, pet.wishItem);
    farm().setPetEffectIconType(key, Lanholm::PET_EFFECT_ICON_QUEST);
}

// --- Pictures of helpers and thieves

// Shows who has helped the pet: at home any friend, on another farm only the player. A picture over a visitor
// shows its owner (addStealFriendThumb), and is left alone.
void CurrentPetListMediator::addHelpFriendThumb(const PetInstanceInfo& pet) const {
    const PetKey key = makePetId(pet);
    if (!use<PetRules>().isOwnerCity(pet)) return;
    // No one has helped, so a picture from an earlier draw comes off. showWish runs later in
    // updatePet and can then put the icon back in the same redraw.
    if (pet.helpFriendUserId == -1) return removeHelpFriendThumb(key);
    if (use<CurrentFarmInfoProxy>().isMyFarm() || pet.helpFriendUserId == use<OwnerInfoProxy>()->userId)
        hangFriendThumb(key, pet.helpFriendUserId);
}

// Doesn't bring back the wish icon that hangFriendThumb cleared; the next updatePet does.
void CurrentPetListMediator::removeHelpFriendThumb(const PetKey& key) const {
    FriendThumb::remove(farm().getPet(key));
}

// The list of guests arrives after that of the pets, so a picture that hangs already may be that of an
// unknown user.
void CurrentPetListMediator::attachFriendThumbReciever() const {
    for (const PetInstanceInfo& pet : use<CurrentPetListProxy>().getList()) {
        if (pet.helpFriendUserId == -1 || !use<PetRules>().isOwnerCity(pet)) continue;
        // hangFriendThumb refuses a pet that has a picture already, so the old one must go first.
        removeHelpFriendThumb(makePetId(pet));
        addHelpFriendThumb(pet);
    }
}

void CurrentPetListMediator::addStealFriendThumb(const PetRecord& thief) const {
    const PetKey key = makePetId(thief);
    // Null if the thief has no figure or already carries a picture; then no timer is started
    // either.
    const auto thumb = hangFriendThumb(key, thief.userId);
    if (!thumb) return;
    thumb->setOpacityDown(true);
    // The picture stays for 5 seconds and fades for half a second. It has to be removed before
    // updatePet, or showWish would still find it and leave the icon empty. The key is captured by
    // value, as the reference to the thief may no longer be valid by then.
    thumb->run(action::sequence({action::delay(5), action::fadeOut(0.5f), action::callback([this, key] {
                                     removeHelpFriendThumb(key);
                                     updatePet(key);
                                 })}));
}

// A tap on the picture counts as one on the pet.
engine::NodePtr CurrentPetListMediator::hangFriendThumb(const PetKey& key, const Id& userId) const {
    const auto figure = farm().getPet(key);
    if (!figure || FriendThumb::find(figure)) return nullptr;
    farm().setPetEffectIconType(key, Lanholm::PET_EFFECT_ICON_NONE);
    // Names the tapped object by the number of its kind, an underscore and the text of the pet's
    // key.
    const auto onTap = [this, key] {
        use<FarmTaps>().onSelectGameObject(std::to_string(Lanholm::FARM_OBJECT_PET) + "_" + key.text);
    };
    const auto thumb =
        FriendThumb::attach(game(), *figure, FriendThumb::PET, knownUser(game(), userId), onTap);
    showOrHideFriendThumb(key);
    return thumb;
}

void CurrentPetListMediator::showOrHideFriendThumb(const PetKey& key) const {
    // Unlike a name, a picture doesn't fade with the zoom but is switched: at a zoom of 0.35 the
    // opacity would be 31 and it is hidden, at 0.5 it would be 127 and it shows. A running effect
    // hides it at any zoom.
    if (engine::Node* thumb = FriendThumb::find(farm().getPet(key)))
        thumb->setVisible(nameOpacity(farm()) >= READABLE && !use<EffectStateProxy>().isRunning());
}

// --- The view

// Sheep must not cover fields and houses while the player chooses one.
bool CurrentPetListMediator::isVisible(const PetInstanceInfo& pet) const {
    const auto& mode = use<InputModeProxy>();
    // While fields are being tidied, just the pets that are eating stay in view; the modes below
    // treat all pets alike.
    if (mode.isTidyingFields()) return pet.state == PetState::EAT;
    return !mode.isChoosingPlace() &&
           !mode.is({InputModeProxy::USE_ITEM_SELECT, InputModeProxy::SHOP_PLANT_WINDOW});
}

void CurrentPetListMediator::onInputModeUpdate() const {
    for (const PetInstanceInfo& pet : use<CurrentPetListProxy>().getList())
        farm().setPetVisible(makePetId(pet), isVisible(pet));
    // The scene owns the hint and hint_ only watches it, so this is null once the hint has removed
    // itself.
    const auto hint = hint_.lock();
    if (hint && !use<InputModeProxy>().is({InputModeProxy::DEFAULT})) hint->removeFromParent();
}

void CurrentPetListMediator::updateSheepNameLabelOpacity() const {
    const int opacity = nameOpacity(farm());
    for (const PetRecord& pet : use<CurrentPetListProxy>().getList()) {
        const auto figure = farm().getPet(makePetId(pet));
        // A pet in the list may lack a figure, since updatePet adds none while a game is being
        // played.
        if (auto* name = figure ? figure->findTagged(NAME) : nullptr) name->setOpacity(opacity);
        showOrHideFriendThumb(makePetId(pet));
    }
}

void CurrentPetListMediator::showPetNameLabelAndIconHint() {
    if (use<FarmViewProxy>().isGamePlaying() || use<PopupWindowManager>().isOpen()) return;
    // The hint is for a player who has zoomed out too far to read names. While an earlier one
    // still exists, hint_ hasn't expired and no second one is added.
    if (nameOpacity(farm()) >= READABLE || !hint_.expired() || use<EffectStateProxy>().isRunning()) return;
    const auto hint = use<GameSceneMediator>().messageLayer->add(engine::make<engine::Label>(
        use<LocalizeManager>().getString("ICON_HINT"), engine::Font{.size = 12, .stroke = 1}));
    hint->setPosition({240, 25});
    // Stands for 2 seconds, fades for 2 and leaves the scene; after that a further zoom out can
    // show it again.
    hint->run(action::sequence({action::delay(2), action::fadeOut(2), action::removeSelf()}));
    hint_ = hint;
}

}
