/*
 * Fills the popup's pages for naming a pet and for giving one away, and handles their confirm
 * buttons. The naming pages share one holder, one box id and one button id, and the popup's state
 * decides which handler a tap reaches. Each of those handlers reads the box through askedName and
 * stops if it is empty. The pet and the callbacks aren't kept here: they are read from the offer
 * that the popup shows, or for an adoption from the shop's selection.
 */
#include "game/features/shop/PetNaming.h"

#include "common/letters.h"
#include "common/records/types/Pet.h"
#include "game/features/shop/ShopPopupUIHandler.h"
#include "game/features/shop/ShopPopupWindowMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/pets/PetDefaultNameProxy.h"
#include "game/model/pets/PetLists.h"
#include "game/model/pets/PetStockCommands.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/model/screen/ShopStateProxy.h"
#include "game/ui/BuyCommands.h"
#include "game/ui/MessageBox.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/widgets/UIFlowEditBox.h"

namespace game {

namespace {

using ShopPopup = ShopPopupWindowMediator;

constexpr const char *HOLDER = "FW_Shop_setNamePet_layer", *BOX = "nameLabel",
                     *CONFIRM = "FW_ShopPopup_setName_adopt_btn";

// How the edit box looks, and how long a name it takes. The free rename has a larger box with
// smaller type and a length limit of its own.
struct NameBox {
    engine::Size size;
    float fontSize, anchorY;
    std::size_t longestName;
};
constexpr NameBox PLAIN_BOX{{225, 45}, 22, 0, common::LONGEST_NAME},
    FREE_BOX{{430, 80}, 14, 0.3f, common::LONGEST_FREE_NAME};

// Empties the holder first, so that the id BOX names a single box however often a page is painted.
// The holder owns the box, and the returned reference is good until the next call for the same
// layout.
engine::EditBox& addNameBox(Layout& layout, const NameBox& look, std::string name = {}) {
    engine::Node& holder = layout.at(HOLDER);
    holder.removeAllChildren();
    const auto box = holder.add(engine::make<Lanholm::UIFlowEditBox>(look.size, look.fontSize));
    box->setId(BOX);
    box->setAnchor({0, look.anchorY});
    box->setMaxLength(look.longestName);
    box->propose(std::move(name));
    box->setFocus();
    return *box;
}

}

PetNaming::PetNaming(Game& game)
    : Module(game) {
    using enum UiEventKind;
    // CONFIRM stands here three times and is told apart by the state in the second column. The
    // three farewell buttons share a handler, because the offer and not the button says what
    // happens to the pet.
    static constexpr Binding<PetNaming> BINDINGS[] = {
        {ShopPopup::LAYOUT, "AdoptWindowSetName", CONFIRM, TOUCH_END,
         &PetNaming::onTouchShopPetBuyConfirmBtn},
        {ShopPopup::LAYOUT, "renameWindow", CONFIRM, TOUCH_END, &PetNaming::onTouchShopPetRenameConfirmBtn},
        {ShopPopup::LAYOUT, "freeRenameWindow", CONFIRM, TOUCH_END,
         &PetNaming::onTouchShopPetFreeRenameConfirmBtn},
        {ShopPopup::LAYOUT, ShopPopup::FAREWELLS, "sellPet_msg_btn1", TOUCH_END,
         &PetNaming::onTouchShopPetSellConfirmBtn},
        {ShopPopup::LAYOUT, ShopPopup::FAREWELLS, "sellPet_msg_btn2", TOUCH_END,
         &PetNaming::onTouchShopPetSellConfirmBtn},
        {ShopPopup::LAYOUT, ShopPopup::FAREWELLS, "sellPet_msg_btn3", TOUCH_END,
         &PetNaming::onTouchShopPetSellConfirmBtn},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

Layout& PetNaming::layout() const { return use<ShopPopup>().layout(); }

void PetNaming::showPicture(const Id& petTypeId) const {
    attachThumbnail(game(), layout().at("FW_ShopPopup_setName_thumb"), Thumbnail::PET, petTypeId, 0.65f);
}

// --- Names

void PetNaming::initAdoptWindowSetName(const common::PetType& type) const {
    // The paint methods find their page already set, but this one turns the popup to the naming
    // page itself. That has to come first, as the lines below work on the parts of the new page.
    layout().setState("AdoptWindowSetName");
    UiFlow::fullyFitToScreen(*layout().root());
    layout().playButtonCreateAnimation();
    showPicture(type.id);
    addNameBox(layout(), PLAIN_BOX, use<PetDefaultNameProxy>().getFreshName());
}

void PetNaming::paint(const offer::Rename& offer) const {
    showPicture(offer.pet.petTypeId);
    addNameBox(layout(), PLAIN_BOX, offer.pet.name);
}

void PetNaming::paint(const offer::FreeRename& offer) const {
    showPicture(offer.pet.petTypeId);
    // The box starts empty, unlike that of the plain rename, which proposes the present name.
    // Confirming at once therefore leads to the message in askedName.
    addNameBox(layout(), FREE_BOX).setPlaceholder(use<LocalizeManager>().getString("WANTED_NAME_TXT"));
    layout().setVisible("FW_ShopPopup_setName_cancel_btn", false);
}

// Needs a naming page that has been painted, since the box is used without a check.
std::string PetNaming::typedName() const { return std::string(layout().at(HOLDER).findChild(BOX)->text()); }

std::optional<std::string> PetNaming::askedName() const {
    std::string name = typedName();
    if (!name.empty()) return name;
    // The message may outlast the box, for the popup can close or be painted again meanwhile. The
    // weak pointer lets the answer put the focus back only if that box still exists.
    const auto typeAgain = [weak = layout().at(HOLDER).findChild(BOX)->weak_from_this()](MessageBox::Choice) {
        if (const auto box = std::dynamic_pointer_cast<engine::EditBox>(weak.lock())) box->setFocus();
    };
    use<MessageBox>().show(
        {.text = use<LocalizeManager>().getString("PETNAME_LENGTH_ERROR"), .onAnswer = typeAgain});
    return {};
}

void PetNaming::onTouchShopPetBuyConfirmBtn() {
    const auto name = askedName();
    if (!name) return;
    // value() throws when no pet type is selected, so this page may only be reached with a
    // selection made.
    use<BuyPetCmd>().run(use<ShopStateProxy>().getShopSelectedPetTypeInfo().value(), *name);
    use<ShopPopupUIHandler>().closePopupAndList();
}

void PetNaming::onTouchShopPetRenameConfirmBtn() {
    const auto name = askedName();
    if (!name) return;
    // Copied before hide, because shown gives access to the popup's own offer, which need not
    // survive the closing. The callback then runs with the popup already closed.
    const auto rename = use<ShopPopup>().shown<offer::Rename>().onRename;
    use<ShopPopup>().hide();
    rename(*name);
}

void PetNaming::onTouchShopPetFreeRenameConfirmBtn() {
    const auto name = askedName();
    if (!name) return;
    const PetRecord pet = use<ShopPopup>().shown<offer::FreeRename>().pet;
    use<ShopPopup>().hide();
    runAsyncCmd(FreeRenamePetCmd(pet, *name), {.busy = true}, [this, pet](const Answer& answer) {
        // There are three outcomes: true shows the renamed pet, false tells the player that the
        // name was refused, and an answer without the field changes nothing here.
        if (answer.get<bool>("isAvailableName"))
            showRenamedPet(pet);
        else if (answer["isAvailableName"])
            use<MessageBox>().tell("ASK_MOM_PETNAME_CHANGE_TXT");
    });
}

// Shows the new name in the diary, or tells where the pet is. Its label on the farm has changed already.
void PetNaming::showRenamedPet(const PetRecord& pet) const {
    // The pet may have gone while the command ran, so it is looked up again by its id. The record
    // is from before the request, and its inInventory decides which of the two lists is searched.
    const bool isKnown = pet.inInventory ? use<OwnerStockPetListProxy>().find(makePetId(pet)) != nullptr
                                         : use<OwnerPetListProxy>().find(makePetId(pet)) != nullptr;
    if (!isKnown) return;
    auto& mode = use<InputModeProxy>();
    if (mode.is({InputModeProxy::SHEPHERD_DIARY_SHEEP})) { // leaving the page and returning redraws it
        mode.update(InputModeProxy::SHEPHERD_DIARY_EVENTSCENE);
        mode.update(InputModeProxy::SHEPHERD_DIARY_SHEEP);
    } else if (pet.inInventory) {
        use<MessageBox>().ask(use<LocalizeManager>().getString("RECV_SHEEP_CHECK1"),
                              [&mode] { mode.update(InputModeProxy::SHEPHERD_DIARY_STOCK); });
    } else {
        use<MessageBox>().tell("RECV_SHEEP_CHECK2");
    }
}

// --- Farewells

void PetNaming::paint(const offer::Farewell& offer) const {
    UiFlow::fullyFitToScreen(*layout().root());
    layout().setText("sellpet_title_label",
                     use<LocalizeManager>().getString("TXT_SELLPET_TITLE", offer.pet.name));
    attachThumbnail(game(), layout().at("sellpet_thumb"), Thumbnail::PET, offer.pet.petTypeId, 0.75f);
}

void PetNaming::onTouchShopPetSellConfirmBtn() {
    // A reference into the popup's offer, so the question below takes a copy of giveAway to keep
    // until the player answers.
    const auto& farewell = use<ShopPopup>().shown<offer::Farewell>();
    use<MessageBox>().ask(use<LocalizeManager>().getString("UF_ASK_SELL_TXT", farewell.pet.name),
                          [this, giveAway = farewell.giveAway] {
                              // The popup closes whatever giveAway does. With PetFarewell's
                              // callback that includes a sale that is refused with a message or
                              // dropped because the pet is locked.
                              giveAway();
                              use<ShopPopup>().hide();
                          });
}

}
