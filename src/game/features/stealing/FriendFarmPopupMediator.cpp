/*
 * Shows the popup on a friend's farm, either for one ripe crop or as a paged list of the player's
 * sheep that can be sent. The parameter of the input mode names the field and the first layout
 * state. FriendFarmPopupProxy holds the field and the page number, and its notifications switch to
 * the list and have a page drawn. A tap on a sheep's card only sends PET_CHOSEN with the sheep's
 * key; the popup itself takes nothing.
 */
#include "game/features/stealing/FriendFarmPopupMediator.h"

#include "common/records/types/Crop.h"
#include "engine/Sprite.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/farm/FriendFarmPopupProxy.h"
#include "game/model/pets/PetLists.h"
#include "game/ui/PetDisplay.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/TabsAndPages.h"
#include "game/ui/itemPicture.h"
#include "lanholm/pim/PimObject.h"
#include "lanholm/widgets/UIFlowButton.h"

namespace game {

using Proxy = FriendFarmPopupProxy;

namespace {

constexpr int PER_PAGE = 4;
constexpr int FIRST_AREA = 406; // in the ids of the slots' picture areas
constexpr int EMPTY_BALLOON = 6;

}

FriendFarmPopupMediator::FriendFarmPopupMediator(Game& game)
    : Window(game, {.layout = "FriendFarmPopupUI", .layer = &GameSceneMediator::menuLayer}) {
    openInModes({InputModeProxy::FRIEND_FARM_POPUP});
    observe(Proxy::SELECT_TO_STEAL_PET, [this] { openPetList(); });
    observe(Proxy::CURRNET_PAGE_UPDATED, [this] { showPage(); });
}

void FriendFarmPopupMediator::onOpen() {
    const auto* param = use<InputModeProxy>().param<InputModeProxy::FriendFarm>();
    // Without its parameter the popup has neither a state nor a field to show, so it closes at
    // once.
    if (!param) return close();
    // Stored even when there is no field, so that onRefresh doesn't judge by the field of an
    // earlier opening.
    use<Proxy>().setSlotInfo(param->fieldId);
    layout().setState(param->state);
    if (param->fieldId) showCrop(*param->fieldId);
}

// Closes the popup when the crop is gone. The list of sheep isn't redrawn, so that no other one comes under
// the finger.
void FriendFarmPopupMediator::onRefresh() {
    const auto& fieldId = use<Proxy>().getSlotInfo();
    // Without a field there is no crop to watch. With one, the check also holds while the list of
    // sheep is open, since openPetList leaves the field set.
    if (!fieldId) return;
    const FieldRecord* field = use<CurrentFieldListProxy>().find(*fieldId);
    if (!field || field->state != common::FieldState::BEARED) close();
}

void FriendFarmPopupMediator::showCrop(const Id& fieldId) const {
    const FieldRecord* field = use<CurrentFieldListProxy>().getField(fieldId);
    const common::CropType* crop = field ? use<EnvironmentData>().cropOn(*field) : nullptr;
    // If the field or its crop can't be found, the card's texts and picture are left untouched.
    if (!crop) return;
    const auto& texts = use<LocalizeManager>();
    attachThumbnail(game(), layout().at("FW_stealAsk_thumb"), Thumbnail::CROP, crop->id);
    layout().setText("UF_steal_cropName_txt", crop->name);
    layout().setText("UF_steal_woolTimeAdd_txt", texts.getTimeString(crop->woolTimeAdd));
    layout().setText("UF_steal_eatDuration_txt", texts.getTimeString(crop->eatDuration));
    layout().setText("fwDqShopinst375", texts.getString("UF_FRIEND_STEAL_ALERT"));
    layout().setText("fwDqShopinst377", texts.getString("UF_FRIEND_STEAL"));
}

void FriendFarmPopupMediator::openPetList() const {
    // The notifications are observed for as long as this object lives, so the layout may only be
    // touched while the popup is open.
    if (!isOpen()) return;
    layout().setState(Proxy::POPUP_STATE_FRIENDFARM_SHEEP_LIST);
    layout().setText("fwDqShopinst377", use<LocalizeManager>().getString("UF_FRIEND_STEAL"));
    // Pages count from 1. The cards are drawn by showPage, when the proxy reports the page.
    use<Proxy>().setCurrentPetListPage(1);
}

void FriendFarmPopupMediator::showPage() const {
    if (!isOpen()) return;
    // Read afresh for each drawing, so the number of pages can shrink between two of them.
    const PetRecords ready = use<OwnerPetListProxy>().getHungryPetList();
    const int page = use<Proxy>().getCurrentPetListPage(), pages = pageCount(ready.size(), PER_PAGE);
    use<Proxy>().setMaxPetListPage(pages);
    // If five sheep on two pages become four, page 2 is gone and the last page left is chosen. The
    // return leaves the drawing to the proxy's next page notification.
    if (page > pages) return use<Proxy>().setCurrentPetListPage(pages); // some sheep can't go any more
    layout().setVisible("FW_friendList_prev_btn", page > 1);
    layout().setVisible("FW_friendList_next_btn", page < pages);
    layout().setVisible("prompt", !ready.empty());
    layout().setVisible("nobodyReady", ready.empty());
    // The proxy's page counts from 1, the helper's from 0. Slots beyond the rows get null and are
    // cleared.
    const auto shown = rowsOnPage(ready, page - 1, PER_PAGE);
    for (int slot = 0; slot < PER_PAGE; ++slot)
        showSlot(slot, slot < std::ssize(shown) ? &shown[slot] : nullptr);
}

// Cards and labels are numbered from 1, picture areas from FIRST_AREA: slot 2 uses
// "fwDqFeedSheepSlot3" and "fwDqinst408".
void FriendFarmPopupMediator::showSlot(int slot, const PetRecord* pet) const {
    const std::string number = std::to_string(slot + 1);
    auto& card = layout().at<Lanholm::UIFlowButton>("fwDqFeedSheepSlot" + number);
    card.setVisible(pet != nullptr);
    layout().setText("fwDqSheepLabel" + number, pet ? pet->name : "");
    engine::Node& area = layout().at("fwDqinst" + std::to_string(FIRST_AREA + slot));
    // Emptied before the check for null, so that a slot without a sheep doesn't keep the picture
    // of the page before.
    area.removeAllChildren();
    if (!pet) return;

    const engine::Size size = area.size();
    attachThumbnail(game(), area, Thumbnail::PET, pet->petTypeId, 0.52f)
        ->setPosition({size.width / 2, size.height * 0.45f});
    addWishAndStars(area, *pet);
    // The handler keeps the key and not the pointer, because `pet` points into rows that last only
    // while showPage runs.
    card.setTouchEndHandler([this, key = makePetId(*pet)] { send(PET_CHOSEN, key); });
}

void FriendFarmPopupMediator::addWishAndStars(engine::Node& area, const PetRecord& pet) const {
    const auto balloon = area.add(Lanholm::PimObject::create("effect/icon/pet/want.pim"));
    balloon->gotoAndStop(EMPTY_BALLOON);
    balloon->setScale(0.8f);
    balloon->setPosition({area.size().width - 20, area.size().height - 18});
    const auto food = balloon->add(engine::make<engine::Sprite>(itemPicture(pet.wishItem)));
    // Brings each food to a width of 26 within the balloon: a picture 52 wide gets the scale 0.5.
    // The lower bound of 1 prevents a division by zero for a picture without a size. As a child of
    // the balloon, the food shrinks with its scale of 0.8 too.
    food->setScale(26 / std::max(food->size().width, 1.0f));

    const auto stars = area.add(makeStarGauge(game(), pet));
    stars->setScale(0.35f);
    stars->setPosition({area.size().width / 2, 5});
}

}
