/*
 * Holds the recipe on show and its page, and tells observers when it opens, changes or closes;
 * they draw the contents. The page is put in range before OPENED goes out, so observers can ask
 * for currentPage() at once if the recipe has pages.
 */
#include "game/features/crafting/CombinationPopupMediator.h"

#include "common/records/types/Item.h"
#include "game/loading/GlobalEventHandler.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

CombinationPopupMediator::CombinationPopupMediator(Game& game)
    : Popup(game, {.layout = LAYOUT}) {
    using enum UiEventKind;
    using Self = CombinationPopupMediator;
    static constexpr Binding<Self> BINDINGS[] = {
        {LAYOUT, Popup_Craft, "FW_combination_closeBtn", TOUCH_END, &Self::close},
        {LAYOUT, Popup_Craft, "flEmptyButton3", TOUCH_END, &Self::close},
        {LAYOUT, Popup_Sheep, "FW_combination_closeBtn", TOUCH_END, &Self::close},
        {LAYOUT, Popup_Sheep, "FW_combination_closeBtn2", TOUCH_END, &Self::close},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(GlobalEventHandler::RELOAD, [this] { close(); });
}

void CombinationPopupMediator::onOpen() {
    setPetCodiBookPage(param().page);
    layout().setState(param().state);
    UiFlow::fitToScreen(*layout().root());
    layout().setText("FW_combination_title", param().recipe.name);
    send(OPENED);
}

const common::RecipePage& CombinationPopupMediator::currentPage() const {
    // at() throws for a recipe without pages, so call this for combinations only.
    return param().recipe.codi.at(static_cast<std::size_t>(param().page - 1));
}

void CombinationPopupMediator::setPetCodiBookPage(int page) {
    const int count = static_cast<int>(param().recipe.codi.size());
    // With 3 pages, 4 leads to 1 and 0 leads to 3.
    param().page = page > count ? 1 : page <= 0 ? count : page;
}

void CombinationPopupMediator::reopen() {
    if (!isOpen()) return;
    // Queued first, while param() still belongs to the open popup.
    show(param());
    close();
}

}
