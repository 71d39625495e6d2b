/*
 * Lists the changes of breed open to the selected sheep and passes the chosen one to the recipe
 * popup. A tap on the sheep's card collects one entry for each matching recipe page; the entry
 * carries the recipe, the popup state and the page number, which is all that the popup needs to
 * open there.
 */
#include "game/features/crafting/CodiListPopupMediator.h"

#include "common/records/types/Item.h"
#include "game/features/crafting/CraftLists.h"
#include "game/features/pets/PetStateInfoPopupMediator.h"
#include "game/model/EnvironmentData.h"
#include "game/model/pets/PetRules.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

CodiListPopupMediator::CodiListPopupMediator(Game& game)
    : Window(game, {.layout = "CodiListPopupUI", .state = "default", .frame = "window"})
    , list_(game, {.cell = "CodiListSlot",
                   .fill = [this](Cell& cell, const OpenRecipe& entry) { fill(cell, entry); },
                   .tap = [this](Cell&, const OpenRecipe& entry) { choose(entry); }}) {
    using enum UiEventKind;
    using Self = CodiListPopupMediator;
    static constexpr Binding<Self> BINDINGS[] = {
        {"PetStateInfoPopupUI", "ownerPetInfo", "codi_btn", TOUCH_END, &Self::onTouchCodiBtn},
        {"CodiListPopupUI", "default", "close", TOUCH_END, &Self::close},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    // A link from outside can lead to another farm at any moment.
    observe(InputModeProxy::UPDATE, [this] {
        if (use<InputModeProxy>().isLoadingFarm()) close();
    });
}

void CodiListPopupMediator::onTouchCodiBtn() {
    const PetRecord* pet = use<PetStateInfoPopupMediator>().selectedPet();
    // While the window is open, another tap doesn't build the list again.
    if (!pet || isOpen()) return;
    std::vector<OpenRecipe> entries;
    for (const common::EtcItemType& recipe : use<EnvironmentData>().itemTypeList) {
        if (!recipe.isCombination || !isUsableRecipe(game(), recipe)) continue;
        // Pages count from 1, as in the recipe popup, and those that don't match count too: if
        // only the third page starts from this breed, the entry gets page 3.
        for (int page = 1; const common::RecipePage& one : recipe.codi) {
            if (one.src == pet->petTypeId)
                entries.push_back({recipe, CombinationPopupMediator::Popup_Sheep, page});
            ++page;
        }
    }
    // Having no recipe and not being of full quality end in the same message.
    if (entries.empty() || !use<PetRules>().isFullQuality(*pet))
        return use<MessageBox>().tell("COMBINATION_MSG13");
    // The sort is stable, so pages of one recipe keep their ascending order.
    std::ranges::stable_sort(entries, {}, [](const OpenRecipe& entry) { return entry.recipe.id.number(); });
    open();
    list_.show(layout(), "list", std::move(entries));
}

void CodiListPopupMediator::fill(Cell& cell, const OpenRecipe& entry) const {
    // Back from page number to index: page 3 is codi[2].
    const common::RecipePage& page = entry.recipe.codi.at(static_cast<std::size_t>(entry.page - 1));
    attachThumbnail(game(), cell.at("from"), Thumbnail::PET, page.src);
    attachThumbnail(game(), cell.at("to"), Thumbnail::PET, page.dst);
}

// Takes a copy, which stays valid whatever close() does to the list that the entry came from.
void CodiListPopupMediator::choose(OpenRecipe entry) {
    close();
    use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    use<InputModeProxy>().update(InputModeProxy::COMBINATION_MAGI_WINDOW);
    use<CombinationPopupMediator>().show(std::move(entry));
}

}
