#include "game/features/pets/PetStateInfoPopupMediator.h"

#include "engine/Action.h"
#include "engine/Sprite.h"
#include "game/farm/SelectedObjectProxy.h"
#include "game/features/pets/PetCare.h"
#include "game/features/pets/PetSelectHandler.h"
#include "game/hud/LeftTopUIMediator.h"
#include "game/hud/MainUIMediator.h"
#include "game/hud/RightTopUIMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/GameTimer.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/HappyPointCalculator.h"
#include "game/model/InputModeProxy.h"
#include "game/model/ItemListProxy.h"
#include "game/model/PetCommands.h"
#include "game/model/PetLists.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/TabsAndPages.h"
#include "game/ui/effects/CustomAction.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

using Lanholm::PetKey;

namespace {

using Mediator = PetStateInfoPopupMediator;
constexpr engine::Point SHEEP{240, 175}; // the camera holds it there

std::string pictureOf(const Id& itemTypeId) { return "item/item" + itemTypeId.text() + "__50p.png"; }

void makeItemSlot(Cell& slot, const common::ItemRecord& item) {
    slot.setImage("itemSprite", pictureOf(item.itemTypeId));
    slot.setText("itemNum", std::to_string(item.num));
}

}

PetStateInfoPopupMediator::PetStateInfoPopupMediator(Game& game)
    : Window(game, {.layout = "PetStateInfoPopupUI", .keepsLayout = true})
    , food_(game,
            {.cell = "EatFruitsSlot", .fill = makeItemSlot, .tap = [this](Cell& slot, const auto& item) {
                 throwToSheep(item.itemTypeId, *slot.getComponent("itemSprite"));
             }}) {
    using enum UiEventKind;
    constexpr const char *LAYOUT = "PetStateInfoPopupUI", *CARD = "ownerPetInfo";
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, CARD, "touchedLayerForBackground", TOUCH_END, &Mediator::onTouchedBackGround},
        {LAYOUT, CARD, "fw_QVN_pet_do_btn", TOUCH_END, &Mediator::onTouchOwnerPetDoBtn},
        {LAYOUT, CARD, "passEatButton", TOUCH_END, &Mediator::onTouchPassEatBtn},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(SelectedObjectProxy::SELECTED, [this] { show(); });
    observe(SelectedObjectProxy::DESELECTED, [this] { close(); });
    observe(GameTimer::GLOBAL_TIMER, [this] { refresh(); });
    observe(CurrentPetListProxy::UPDATE_LIST, [this] { refresh(); });
    observe(CurrentPetListProxy::REMOVE_LIST, [this] { refresh(); });
}

// Nothing when something else is selected, or the pet has left the farm meanwhile.
const PetInstanceInfo* PetStateInfoPopupMediator::selectedPet() const {
    const auto* key = use<SelectedObjectProxy>().getSelected<PetKey>();
    return key ? use<CurrentPetListProxy>().find(*key) : nullptr;
}

void PetStateInfoPopupMediator::show() {
    if (!selectedPet()) return;
    open();
    use<LeftTopUIMediator>().hide();
    use<RightTopUIMediator>().hide();
    use<MainUIMediator>().closeMenu();
    refresh();
}

void PetStateInfoPopupMediator::onClose() {
    if (!use<InputModeProxy>().is({InputModeProxy::DEFAULT})) return; // another screen has opened
    use<LeftTopUIMediator>().onInputModeUpdate();
    use<RightTopUIMediator>().onInputModeUpdate();
}

void PetStateInfoPopupMediator::refresh() {
    if (!isOpen()) return;
    const PetInstanceInfo* pet = selectedPet();
    if (!pet) return use<SelectedObjectProxy>().setSelectedObject({});
    card().update(*pet);
    showArrows();
    offerFood(*pet);
}

void PetStateInfoPopupMediator::onTouchedBackGround() { use<SelectedObjectProxy>().setSelectedObject({}); }

// Each pet of the farm is a page.
void PetStateInfoPopupMediator::showArrows() {
    std::vector<FarmObjectKey> pets;
    for (const PetRecord& pet : use<CurrentPetListProxy>().getList()) pets.push_back(makePetId(pet));
    const auto shown = std::ranges::find(pets, use<SelectedObjectProxy>().getSelectedObject());
    const Pages pages{.previous = "prevButton",
                      .next = "nextButton",
                      .page = static_cast<int>(shown - pets.begin()),
                      .count = static_cast<int>(pets.size()),
                      .wraps = true};
    showPages(card(), pages,
              [this, pets](int page) { use<SelectedObjectProxy>().setSelectedObject(pets[page]); });
}

void PetStateInfoPopupMediator::onTouchOwnerPetDoBtn() {
    const PetInstanceInfo* pet = selectedPet();
    if (!pet) return;
    if (pet->wish != PetWishType::FEED) return use<PetSelectHandler>().petWishHandler(makePetId(*pet));
    if (use<ItemListProxy>().getItemNum(pet->wishItem) > 0)
        throwToSheep(pet->wishItem, *card().getComponent("fw_QVN_pet_btn_icon"));
    else
        use<MessageBox>().showMessage(use<LocalizeManager>().getString("TXT_NOT_ENOUGH_WISHFOOD"));
}

void PetStateInfoPopupMediator::onTouchPassEatBtn() {
    if (const PetInstanceInfo* pet = selectedPet()) use<PetCare>().passEat(*pet);
}

// --- Food

// Lists the player's food for a hungry adult sheep.
void PetStateInfoPopupMediator::offerFood(const PetInstanceInfo& pet) {
    const bool waits = pet.wish == PetWishType::FEED && !use<CommandLauncher>().isLocked(lockKey(pet));
    const bool eats = waits && !use<HappyPointCalculator>().isOverPopulation();
    food_.show(card(), "itemList",
               eats ? use<ItemListProxy>().eatableItem() : std::vector<common::ItemRecord>());
    card().setVisible("PetFeedPopup", !food_.rows().empty());
}

void PetStateInfoPopupMediator::throwToSheep(const common::Id& itemTypeId, const engine::Node& from) {
    constexpr float FLIGHT = 1;
    const PetInstanceInfo* pet = selectedPet();
    if (!pet || !use<PetCare>().feed(*pet, itemTypeId)) return;
    const auto food =
        use<GameSceneMediator>().windowLayer->add(engine::make<engine::Sprite>(pictureOf(itemTypeId)), 1000);
    food->setPosition(from.toWorld(from.box().center()));
    food->run(action::sequence({CustomAction::getGainAction(food->position(), SHEEP, FLIGHT),
                                action::fadeOut(0.1f), action::removeSelf()}));
    refresh();
}

}
