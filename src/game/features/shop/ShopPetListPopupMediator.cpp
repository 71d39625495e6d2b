/*
 * Shows the shop's detail lists in one window: the pets of a family, the decorations of a category
 * or the prizes of a gotcha. Each overload of show reopens the window in the fitting state and
 * then fills one of three lists, all of which use the same component. A tap on a pet or a
 * decoration leads on to the purchase popup unless the type is locked. The window hides itself on
 * request and when the input mode leaves the shop.
 */
#include "game/features/shop/ShopPetListPopupMediator.h"

#include "common/records/types/Deco.h"
#include "common/records/types/Pet.h"
#include "common/records/types/Shop.h"
#include "game/features/shop/ShopCards.h"
#include "game/features/shop/ShopPopupWindowMediator.h"
#include "game/model/pets/PetTypeInfo.h"
#include "game/model/player/LockConditions.h"
#include "game/ui/ScreenLinks.h"
#include "game/ui/ShopRequests.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

using common::DecoType;
using common::PetType;
using Category = common::ItemCategory;

namespace {

using Mediator = ShopPetListPopupMediator;
constexpr const char *LAYOUT = "ShopDetailList", *LIST = "FW_shop_petList";

// One row for each state of the layout. Those for pets and gotchas keep the default category
// OTHER, so OTHER must not be used to search for a decoration list.
constexpr struct State {
    const char* name;
    const char* besideButton; // the area around the close button: a tap there closes the list, too
    Category decoCategory = Category::OTHER;
} STATES[] = {
    {"ShopPetList", "flEmptyButton2"},
    {"ShopGotchaList", "flEmptyButton3"},
    {"ShopDecoNewList", "flEmptyButton6", Category::NEW},
    {"ShopDecoEtcList", "flEmptyButton9", Category::DECORATION},
    {"ShopDecoPlayList", "flEmptyButton5", Category::PLAYTHING},
    {"ShopDecoTileList", "flEmptyButton4", Category::TILE},
    {"ShopDecoFenceList", nullptr, Category::FENCE},
    {"ShopDecoTreeList", "flEmptyButton8", Category::TREE},
    {"ShopDecoFlowerList", "flEmptyButton7", Category::FLOWER},
    {"ShopDecoExteriorList", "flEmptyButton1", Category::EXTERIOR},
    {"ShopSheepartList", "flEmptyButton5", Category::SHEEPART},
    {"ShopDecoWolfList", "flEmptyButton5", Category::WOLF},
    {"ShopContestList", "flEmptyButton5", Category::CONTEST},
};

}

ShopPetListPopupMediator::ShopPetListPopupMediator(Game& game)
    : Window(game, {.layout = LAYOUT, .layer = &GameSceneMediator::petListLayer})
    , pets_(game,
            {.cell = ShopCards::LAYOUT,
             .fill = [this](Cell& card,
                            const PetType* type) { use<ShopCards>().setShopPetSlotByInfo(card, *type); },
             .tap = [this](Cell&, const PetType* type) { onTouchShopPetSlot(*type); }})
    , decos_(game,
             {.cell = ShopCards::LAYOUT,
              .fill = [this](Cell& card,
                             const DecoType* type) { use<ShopCards>().setShopDecoSlotByInfo(card, *type); },
              .tap = [this](Cell& card, const DecoType* type) { onTouchShopDecoSlot(card.row(), *type); }})
    , prizes_(game,
              {.cell = ShopCards::LAYOUT, .fill = [this](Cell& card, const common::GotchaContent& prize) {
                   // This list has no tap handler, because prizes are only shown here and not
                   // sold.
                   use<ShopCards>().makeGotchaListSlot(card, prize);
               }}) {
    // Each state gets its exit button and, where there is one, the area beside it. The fence list
    // has none, so 13 states make 25 bindings.
    for (const State& state : STATES)
        for (const char* button : {"FW_shop_petList_exit_btn", state.besideButton}) {
            const Binding<Mediator> binding[] = {
                {LAYOUT, state.name, button, UiEventKind::TOUCH_END, &Mediator::hide}};
            if (button) use<UiEvents>().bind(*this, binding);
        }
    observe(ScreenLinks::CLOSE_SHOP_POPUPS, [this] { hide(); });
    observe(ShopRequests::HIDE_DETAIL_LIST, [this] { hide(); });
    observe(InputModeProxy::UPDATE, [this] {
        if (!use<InputModeProxy>().isInShop()) hide(); // a reload, say, has taken the shop away
    });
}

void ShopPetListPopupMediator::openAs(const char* state, const std::string& title) {
    // Another list may still be open, for instance when a link leads from pets to decorations, so
    // the window is closed before it is opened in the new state.
    close();
    open();
    UiFlow::fullyFitToScreen(*layout().root());
    // The state comes before the rows: callers fill the list only after this method has returned.
    layout().setState(state);
    layout().setText("FW_shop_petList_title_txt", title);
}

void ShopPetListPopupMediator::show(const common::PetClassType& family) {
    openAs("ShopPetList", family.name);
    pets_.show(layout(), LIST, use<PetTypeInfoProxy>().getPetListByClass(family.id));
}

void ShopPetListPopupMediator::show(const common::DecoTypicalType& category) {
    const State* state = std::ranges::find(STATES, category.type, &State::decoCategory);
    // OTHER would match the first row, the pet list, and is turned away for that reason. A
    // category without a row is ignored too, and the list on show stays open.
    if (category.type == Category::OTHER || state == std::end(STATES)) return;
    openAs(state->name, category.name);
    // Stored only once the category is known to have a list, so an ignored call leaves the
    // previous choice in place.
    use<ShopStateProxy>().setShopDecoCategory(category.type);
    decos_.show(layout(), LIST, use<ShopProducts>().getDecoList(category.type));
}

void ShopPetListPopupMediator::show(const common::GotchaType& gotcha) {
    openAs("ShopGotchaList", gotcha.name);
    prizes_.show(layout(), LIST, gotcha.changeTo);
}

void ShopPetListPopupMediator::onRefresh() {
    pets_.refresh(); // only the list on show has a widget
    decos_.refresh();
}

void ShopPetListPopupMediator::scrollTo(int row) {
    // Both lists are asked, so the caller needn't say whether pets or decorations are on show.
    pets_.scrollTo(row);
    decos_.scrollTo(row);
}

void ShopPetListPopupMediator::onTouchShopPetSlot(const PetType& type) const {
    // The sound comes before the test for the lock, so a locked card clicks as well but opens
    // nothing.
    send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
    if (use<LockConditions>().isLock(type.lockBy)) return;
    // The offer holds a reference to the type and no copy, so the type must live at least as long
    // as the offer is in use.
    use<ShopPopupWindowMediator>().show(offer::AdoptPet{type});
}

void ShopPetListPopupMediator::onTouchShopDecoSlot(int index, const DecoType& type) const {
    send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
    // The index is stored before the lock is tested, so a tap on a locked decoration changes the
    // selection, too.
    use<ShopStateProxy>().setShopSelectedIndex(index);
    if (use<LockConditions>().isLock(type.lockBy)) return;
    use<ShopPopupWindowMediator>().show(offer::BuyDeco{type});
}

}
