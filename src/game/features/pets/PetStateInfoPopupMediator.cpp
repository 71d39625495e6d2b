/*
 * Shows the card of the selected pet and turns its buttons into pet commands. The selection in
 * SelectedObjectProxy drives everything: selecting a pet opens and fills the card, clearing the
 * selection closes it, and the handlers look the pet up again through selectedPet() instead of
 * keeping a pointer. Paging is a change of selection too, so turnTo() has to keep the card open
 * while the old pet is deselected. Food tapped in the list and food thrown by the wish button meet
 * in the SELECTED_EAT_CROP notice, whose handler flies the picture and runs the feeding.
 */
#include "game/features/pets/PetStateInfoPopupMediator.h"

#include "common/records/types/Pet.h"
#include "engine/Action.h"
#include "engine/Engine.h"
#include "engine/Sprite.h"
#include "game/farm/FarmViews.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/features/pets/CurrentPetListMediator.h"
#include "game/features/pets/PetCare.h"
#include "game/features/pets/PetSelectHandler.h"
#include "game/features/pets/PetVisits.h"
#include "game/hud/LeftTopUIMediator.h"
#include "game/hud/MainUIMediator.h"
#include "game/hud/RightTopUIMediator.h"
#include "game/lib/GameTimer.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetRules.h"
#include "game/model/player/ItemListProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/effects/CustomAction.h"
#include "game/ui/itemPicture.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

using Lanholm::PetKey;

namespace {

using Mediator = PetStateInfoPopupMediator;
// Serves two cases: the kick button just after a thief's meal, and an arrow tapped just after the
// card has turned by itself.
constexpr double UNSEEN = 0.4; // seconds until a hand on its way to a button sees that it has changed

void makeItemSlot(Cell& slot, const common::ItemRecord& item) {
    slot.setImage("itemSprite", itemPicture(item.itemTypeId));
    slot.setText("itemNum", std::to_string(item.num));
}

}

PetStateInfoPopupMediator::PetStateInfoPopupMediator(Game& game)
    : Window(game, {.layout = "PetStateInfoPopupUI", .keepsLayout = true})
    , food_(game,
            {.cell = "EatFruitsSlot", .fill = makeItemSlot, .tap = [this](Cell& slot, const auto& item) {
                 cropThrowToSheep(item, slot.at("itemSprite"));
             }}) {
    using enum UiEventKind;
    // Each binding lists, separated by spaces, the card states in which its button works. Both
    // flEmptyButton entries double an arrow: number 2 pages back, number 1 forward.
    constexpr const char *LAYOUT = "PetStateInfoPopupUI", *OWN = "ownerPetInfo ownerStealPetInfo",
                         *VISITOR = "friendPetInfo", *ALL = "ownerPetInfo ownerStealPetInfo friendPetInfo";
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, ALL, "touchedLayerForBackground", TOUCH_END, &Mediator::onTouchedBackGround},
        {LAYOUT, OWN, "fw_QVN_pet_do_btn", TOUCH_END, &Mediator::onTouchOwnerPetDoBtn},
        {LAYOUT, OWN, "passEatButton", TOUCH_END, &Mediator::onTouchPassEatBtn},
        {LAYOUT, VISITOR, "fw_QVN_friend_pet_btn", TOUCH_END, &Mediator::onTouchFreindPetBtn},
        {LAYOUT, VISITOR, "fw_QVN_friend_pet_btn_disable", TOUCH_END,
         &Mediator::onTouchArleadyAllowedPetKick},
        {LAYOUT, ALL, "prevButton", TOUCH_END, &Mediator::onTouchPrevPetBtn},
        {LAYOUT, OWN, "flEmptyButton2", TOUCH_END, &Mediator::onTouchPrevPetBtn},
        {LAYOUT, ALL, "nextButton", TOUCH_END, &Mediator::onTouchNextPetListBtn},
        {LAYOUT, OWN, "flEmptyButton1", TOUCH_END, &Mediator::onTouchNextPetListBtn},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(SelectedObjectProxy::SELECTED, [this] { onSelectObject(); });
    observe(SelectedObjectProxy::DESELECTED, [this] { hide(); });
    // The pet on the card may be among the removed ones; the check then clears the selection, and
    // with it the card.
    observe(CurrentPetListProxy::REMOVE_LIST, [this] {
        if (isOpen()) startPetCheckTimer();
    });
    observe(SELECTED_EAT_CROP, [this](const auto& item, engine::Point from) { onSelectedCrop(item, from); });
}

const PetInstanceInfo* PetStateInfoPopupMediator::selectedPet() const {
    const auto* key = use<SelectedObjectProxy>().getSelected<PetKey>();
    return key ? use<CurrentPetListProxy>().find(*key) : nullptr;
}

// Where the farm and the pet belong decides the card: someone else's pet at home gets the
// visitor's card, the player's own pet at home the full one, and the own pet on another farm the
// stealing one. A stranger's pet on another farm gets no card.
void PetStateInfoPopupMediator::onSelectObject() {
    const PetInstanceInfo* pet = selectedPet();
    if (!pet) return;
    const bool ownFarm = use<CurrentFarmInfoProxy>().isMyFarm(), ownPet = use<PetRules>().isMyPet(*pet);
    if (!ownFarm && !ownPet) return;
    open();
    card().setState(!ownPet   ? PetCard::POPUP_STATE_FriendPetInfo
                    : ownFarm ? PetCard::POPUP_STATE_OwnerPetInfo
                              : PetCard::POPUP_STATE_OwnerStealPetInfo);
    UiFlow::fitToScreen(*card().root());
    // With a single page, an arrow would only lead back to the same pet.
    const bool hasPages = pages().size() > 1;
    for (const char* id : {"prevButton", "nextButton", "flEmptyButton1", "flEmptyButton2"})
        card().setVisible(id, hasPages);
    if (ownFarm && ownPet) setItemListNum();
    startPetCheckTimer();
}

// Ignores the deselection that turnTo() causes on its way to the next pet; otherwise each turn
// would close the card and open it again.
void PetStateInfoPopupMediator::hide() {
    if (!isTurningPage_) close();
}

void PetStateInfoPopupMediator::onOpen() {
    keepWhileOpen(use<LeftTopUIMediator>().hide());
    keepWhileOpen(use<RightTopUIMediator>().hide());
    keepWhileOpen(use<MainUIMediator>().fold());
}

void PetStateInfoPopupMediator::onClose() { use<ViewModeProxy>().redrawFlatView(); }

void PetStateInfoPopupMediator::onRefresh() {
    startPetCheckTimer();
    // Tested after startPetCheckTimer(), which may have cleared the selection and closed the card.
    // A food list that is hidden, as during a meal, isn't brought back by a refresh.
    const bool offersFood = isOpen() && card().currentState() == PetCard::POPUP_STATE_OwnerPetInfo &&
                            card().isVisible("feedListBase");
    if (offersFood) setItemListNum();
}

// Fills the card from the pet's current record and sets no timer itself. If the pet is gone, it
// clears the selection instead.
void PetStateInfoPopupMediator::startPetCheckTimer() {
    const PetInstanceInfo* pet = selectedPet();
    if (!pet) return use<SelectedObjectProxy>().setSelectedObject({});
    if (!use<PetRules>().isMyPet(*pet)) return showVisitor(*pet);
    card().updateOwnerPetUI(*pet);
}

// Keeps track of the chase while it fills the card. A meal starts it with an open end; the first
// call that finds the same thief no longer eating sets the end, and later calls leave that as it
// is. If this is noticed at 10.0 s, the thief can be kicked until 10.4 s.
void PetStateInfoPopupMediator::showVisitor(const PetInstanceInfo& pet) {
    const PetKey key = makePetId(pet);
    if (pet.state == common::PetState::EAT)
        chase_ = {key};
    else if (chase_ && chase_->thief == key && !chase_->end)
        chase_->end = engine::Engine::get().time() + UNSEEN;
    card().updateFriendPetUI(pet);
}

// Whether the card's button chases the thief off its field. For a moment it does so after the meal, too: the
// player was about to tap, and the crop can still be saved.
bool PetStateInfoPopupMediator::isChased(const PetInstanceInfo& pet) const {
    if (pet.state == common::PetState::EAT) return true;
    if (!chase_ || chase_->thief != makePetId(pet)) return false;
    // An open end means that the meal is over but showVisitor() hasn't noticed yet, so the button
    // still shows the chase.
    return !chase_->end || engine::Engine::get().time() < *chase_->end;
}

void PetStateInfoPopupMediator::onTouchedBackGround() { use<SelectedObjectProxy>().setSelectedObject({}); }

// The pets among which the card can page: at home all, on another farm the player's own.
std::vector<PetKey> PetStateInfoPopupMediator::pages() const {
    std::vector<PetKey> keys;
    for (const PetRecord& pet : use<CurrentPetListProxy>().getList())
        if (use<CurrentFarmInfoProxy>().isMyFarm() || use<PetRules>().isMyPet(pet))
            keys.push_back(makePetId(pet));
    return keys;
}

// The first pet follows the last.
void PetStateInfoPopupMediator::turnPage(int step) {
    const PetInstanceInfo* pet = selectedPet();
    const std::vector<PetKey> pets = pages();
    if (!pet || pets.empty()) return;
    // The exchange clears the turn, so it redirects one tap at most.
    const auto turn = std::exchange(unseenTurn_, {});
    // Say the card has just turned from the fed pet A to C. An arrow tapped within 0.4 s steps
    // from A, which the player still believed to see, and not from C.
    const PetKey from = turn && engine::Engine::get().time() < turn->end ? turn->from : makePetId(*pet);
    // Adding count keeps the index from going negative: with 3 pets, stepping back from 0 gives (0
    // - 1 + 3) % 3 = 2. A key that isn't among the pages yields page == count, which counts like
    // index 0.
    const auto page = std::ranges::find(pets, from) - pets.begin(), count = std::ssize(pets);
    turnTo(pets[(page + step + count) % count]);
}

void PetStateInfoPopupMediator::turnTo(const PetKey& pet) {
    isTurningPage_ = true;
    // The token resets the flag on leaving the function, so hide() is held off only during the
    // call below.
    const Token turned = onRelease([this] { isTurningPage_ = false; });
    use<SelectedObjectProxy>().setSelectedObject(pet);
}

void PetStateInfoPopupMediator::turnToNextHungry() {
    const PetInstanceInfo* fed = selectedPet();
    if (!fed) return;
    std::vector<PetKey> pets = pages();
    // Starts the search at the fed pet and wraps round: with A B C D and C fed, the order becomes
    // C D A B. C itself is tested first, so the card stays with it if it still wishes for food.
    std::ranges::rotate(pets, std::ranges::find(pets, makePetId(*fed)));
    const auto next = std::ranges::find_if(pets, [this](const PetKey& key) {
        // The keys were taken from this same list just above, hence no test for null. Visitors are
        // among the pages at home, so ownership is tested too.
        const PetInstanceInfo* pet = use<CurrentPetListProxy>().find(key);
        return use<PetRules>().isMyPet(*pet) && pet->wish == PetWishType::FEED;
    });
    if (next == pets.end()) return;
    unseenTurn_ = {makePetId(*fed), engine::Engine::get().time() + UNSEEN};
    turnTo(*next);
}

void PetStateInfoPopupMediator::onTouchOwnerPetDoBtn() {
    if (!selectedPet()) return;
    // A copy, so that the tests after petWishHandler() still see the wish that was tapped,
    // whatever the handler does to the list.
    const PetInstanceInfo pet = *selectedPet();
    // The button stays while the sheep eats, but gives it no second helping.
    if (pet.wish == PetWishType::FEED && use<CurrentPetListMediator>().isEatingNow(makePetId(pet))) return;
    use<PetSelectHandler>().petWishHandler(makePetId(pet));
    if (pet.wish == PetWishType::FEED) throwWishedItem(pet);
    if (pet.wish == PetWishType::RETURN) use<SelectedObjectProxy>().setSelectedObject({});
}

// Up to UNSEEN seconds after the meal a tap still kicks; later petWishHandler() decides. Either
// way the selection is cleared, which closes the card.
void PetStateInfoPopupMediator::onTouchFreindPetBtn() {
    const PetInstanceInfo* pet = selectedPet();
    // petWishHandler wouldn't kick a thief that was reported: its wish is then ALERT, not KICK.
    if (pet && isChased(*pet))
        use<PetVisits>().kick(*pet);
    else if (pet)
        use<PetSelectHandler>().petWishHandler(makePetId(*pet));
    use<SelectedObjectProxy>().setSelectedObject({});
}

void PetStateInfoPopupMediator::onTouchArleadyAllowedPetKick() {
    use<MessageBox>().tell("CANNOT_PET_KICK_TXT");
}

void PetStateInfoPopupMediator::onTouchPassEatBtn() {
    if (const PetInstanceInfo* pet = selectedPet()) use<PetCare>().passEat(*pet);
}

// --- Food

void PetStateInfoPopupMediator::setItemListNum() {
    const PetInstanceInfo* pet = selectedPet();
    const bool eats = pet && use<CurrentPetListMediator>().isEatingNow(makePetId(*pet));
    food_.show(card(), "itemList", use<ItemListProxy>().eatableItem());
    // Relies on the fill just above, since rows() tells whether there is any food. Without food
    // and without a meal, both the list and its cover are hidden.
    card().setVisible("feedListBase", !food_.rows().empty() && !eats);
    card().setVisible("feedListCover", eats);
}

void PetStateInfoPopupMediator::throwWishedItem(const PetRecord& pet) {
    const auto food = use<ItemListProxy>().eatableItem();
    const auto wished = std::ranges::find(food, pet.wishItem, &common::ItemRecord::itemTypeId);
    if (wished == food.end()) return use<MessageBox>().tell("TXT_NOT_ENOUGH_WISHFOOD");
    cropThrowToSheep(*wished, card().at("fw_QVN_pet_btn_icon"));
    if (const common::PetType* type = use<EnvironmentData>().typeOf(pet))
        send(SoundMediator::PLAY_SHEEP_SOUND, *type);
}

// The list of food stays away until a pet is selected that doesn't eat.
void PetStateInfoPopupMediator::cropThrowToSheep(const common::ItemRecord& item, const engine::Node& from) {
    // The notice comes back to onSelectedCrop(), which does the feeding. The point is converted
    // because the box is in the node's own coordinates.
    send(SELECTED_EAT_CROP, item, from.toWorld(from.box().center()));
    card().setVisible("feedListBase", false);
    card().setVisible("feedListCover", true);
}

void PetStateInfoPopupMediator::onSelectedCrop(const common::ItemRecord& item, engine::Point from) {
    constexpr engine::Point MIDDLE{240, 160}; // the camera holds the sheep there
    const PetInstanceInfo* pet = selectedPet();
    if (!pet) return;
    // The picture hangs on the window layer and not on the card, so it can finish its flight when
    // the card closes; it removes itself at the end.
    const auto food = use<GameSceneMediator>().windowLayer->add(
        engine::make<engine::Sprite>(itemPicture(item.itemTypeId)), 1000);
    food->setScale(0.9f);
    food->setPosition(from);
    food->run(action::sequence(
        {CustomAction::getGainAction(from, MIDDLE, 1), action::fadeOut(0.1f), action::removeSelf()}));
    // The card may be closed and opened again during the meal.
    use<PetCare>().feed(*pet, item.itemTypeId, [this, key = makePetId(*pet)](const Answer& answer) {
        // The answer may come when another pet is shown, so the callback keeps the key, not the
        // pointer, and leaves a different card alone.
        const PetInstanceInfo* shown = selectedPet();
        if (!isOpen() || !shown || makePetId(*shown) != key) return;
        // The cover goes after a failure as well, but only a successful meal turns the page.
        card().setVisible("feedListCover", false);
        if (answer.ok()) turnToNextHungry();
    });
}

}
