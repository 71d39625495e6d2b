/*
 * Shows what a pet's breed yields, in a window that opens on the SHOW notice. The button on the
 * pet card only sends that notice; the observer set up in the constructor then opens the window
 * and hands the drops to the list, which calls fillCell for its cells. The window closes itself
 * when a farm begins to load.
 */
#include "game/features/diary/SheepCropsPopupMediator.h"

#include "common/records/types/Item.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Rows.h"
#include "common/rules/Pets.h"
#include "game/features/pets/PetStateInfoPopupMediator.h"
#include "game/model/EnvironmentData.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

using Mediator = SheepCropsPopupMediator;

SheepCropsPopupMediator::SheepCropsPopupMediator(Game& game)
    : Window(game, {.layout = "SheepCropsPopupUI", .frame = "window"})
    , list_(game, {.cell = "SquareSlotUI",
                   .state = "SheepCropSlot",
                   .fill = std::bind_front(&Mediator::fillCell, this)}) {
    static constexpr Binding<Mediator> BINDINGS[] = {
        {"SheepCropsPopupUI", "rootState", "close_btn", UiEventKind::TOUCH_END, &Mediator::close},
        {"PetStateInfoPopupUI", "ownerPetInfo", "viewcrops_btn", UiEventKind::TOUCH_END,
         &Mediator::onTouchViewCropsBtn},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(SHOW, [this](const common::PetRecord& pet) { showYield(pet); });
    // A link from outside can lead to another farm at any moment.
    observe(InputModeProxy::UPDATE, [this] {
        if (use<InputModeProxy>().isLoadingFarm()) close();
    });
}

void SheepCropsPopupMediator::onTouchViewCropsBtn() {
    // With no pet selected on the card, the tap does nothing.
    if (const auto* pet = use<PetStateInfoPopupMediator>().selectedPet()) send(SHOW, *pet);
}

void SheepCropsPopupMediator::showYield(const common::PetRecord& pet) {
    // A notice that comes while the window is open is dropped, so the list keeps showing the first
    // pet.
    if (isOpen()) return;
    open();
    const auto& data = use<EnvironmentData>();
    const common::PetType* type = data.typeOf(pet);
    // An unknown breed still opens the window, with an empty list.
    list_.show(layout(), "list", type ? woolDrops(pet, *type, data) : std::vector<common::DropRow>());
}

void SheepCropsPopupMediator::fillCell(Cell& cell, const common::DropRow& drop) const {
    // If the item is unknown only its name stays blank; the number and the icon are set from the
    // drop itself.
    const auto* item = use<EnvironmentData>().itemTypeList.find(drop.itemId);
    cell.root()->setPosition({0, 1});
    cell.setText("name", item ? item->name : "");
    cell.setText("num", std::to_string(drop.num));
    attachThumbnail(game(), cell.at("icon"), Thumbnail::ITEM, drop.itemId);
}

}
