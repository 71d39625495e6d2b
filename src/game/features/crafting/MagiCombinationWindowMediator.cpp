/*
 * Runs the recipe screen, whose two tabs share one page of slots and one set of handlers. The
 * input mode decides which tab is showing, and recipes() picks the matching list from it, so the
 * mode must be right before a position or page is used. Positions count from 1 in the full list,
 * including recipes that the player can't use; they travel from showPage() through a slot's tag to
 * onTouchEndSlot(), which opens the popup. Links and craft requests enter by the same paths, or
 * lead to the shop when the recipe isn't there to use.
 */
#include "game/features/crafting/MagiCombinationWindowMediator.h"

#include "common/records/types/Item.h"
#include "game/features/crafting/CombinationPopupMediator.h"
#include "game/features/crafting/CraftLists.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/player/ItemListProxy.h"
#include "game/ui/CraftRequests.h"
#include "game/ui/MessageBox.h"
#include "game/ui/ScreenLinks.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/TabsAndPages.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

using common::EtcItemType;
using enum InputModeProxy::Mode;

// PER_PAGE counts recipes in the full list, not slots drawn, so a page can show fewer than ten.
static constexpr int PER_PAGE = 10, PER_ROW = 5;

MagiCombinationWindowMediator::MagiCombinationWindowMediator(Game& game)
    : HudScreen(game, {COMBINATION_MAGI_WINDOW, COMBINATION_KALI_WINDOW}) {
    using enum UiEventKind;
    using Self = MagiCombinationWindowMediator;
    // Two state names in one string: the bindings below hold for both tabs.
    constexpr const char* TABS = "CombinationMagi CombinationKali";
    static constexpr Binding<Self> BINDINGS[] = {
        {"MainUI", TABS, "closeCombinationBtn", TOUCH_END, &Self::close},
        {"MainUI", TABS, "flEmptyButton9", TOUCH_END, &Self::close},
        {"MainUI", TABS, "combination_material_btn", TOUCH_END, &Self::gotoCombinationMagi},
        {"MainUI", TABS, "combination_craft_btn", TOUCH_END, &Self::gotoCombinationKali},
        {"InventorySlotUI", "CombinationSlot CraftSlot", "invenSlotBtn", TOUCH_END, &Self::onSlotTap},
    };
    use<UiEvents>().bind(*this, BINDINGS);

    use<MainUIMediator>().setCommand(MainUIMediator::MAKE, {[this] {
                                         gotoCombinationMagi();
                                         send(SoundMediator::PLAY_EFFECT, SoundMediator::POP_MENU);
                                     }});
    use<ScreenLinks>().add("mix", [this](const ScreenLink& link) { followMixLink(link); });
    use<ScreenLinks>().add("craft", [this](const ScreenLink& link) { followCraftLink(link); });
    observe(CraftRequests::OPEN_RECIPE, [this](int position) { openOrOffer(position); });
}

// A player who lacks the spell for the breed that the link names, or any spell, is taken to it in the shop.
void MagiCombinationWindowMediator::followMixLink(const ScreenLink& link) const {
    const ItemTypes spells = use<CombinationTypeInfoListProxy>().getInfoList();
    const auto isOwned = [this](const EtcItemType* spell) { return isUsableRecipe(game(), *spell); };
    // If the link has no number, breed is empty and nothing matches. The search then ends at
    // spells.end(), and any usable spell will do.
    const auto needed = std::ranges::find_if(spells, [breed = link.number(1)](const EtcItemType* spell) {
        return breed && std::ranges::count(spell->codi, Id(*breed), &common::RecipePage::dst) > 0;
    });
    const bool canMix = needed == spells.end() ? std::ranges::any_of(spells, isOwned) : isOwned(*needed);
    // The check for an empty list also protects front() below, which must not be called without
    // spells.
    if (canMix || spells.empty()) return use<InputModeProxy>().update(COMBINATION_MAGI_WINDOW);
    const EtcItemType& spell = needed == spells.end() ? *spells.front() : **needed;
    use<ScreenLinks>().questGotoUrlParser("ui://shop/item/" + spell.id.text());
}

// To the page of the recipe for the goods that the link names, or else to the shop, which sells it.
void MagiCombinationWindowMediator::followCraftLink(const ScreenLink& link) {
    const ItemTypes all = use<CraftTypeInfoListProxy>().getInfoList();
    // A recipe without a product, or a link without a number, never matches. The tab then opens
    // with no page chosen here.
    const auto needed = std::ranges::find_if(all, [goods = link.number(1)](const EtcItemType* recipe) {
        return goods && recipe->changeTo && recipe->changeTo->id == Id(*goods);
    });
    if (needed != all.end() && !isUsableRecipe(game(), **needed))
        return use<ScreenLinks>().questGotoUrlParser("ui://shop/item/" + (*needed)->id.text());
    // The tab comes first: showPage() reads its list from the mode, and entering a tab shows page
    // 0, which would undo an earlier choice of page.
    gotoCombinationKali();
    // Pages count from 0: the recipe at index 23 is on page 23 / 10 = 2. If the screen didn't
    // open, there is nothing to draw on.
    if (needed != all.end() && isOpen()) showPage(static_cast<int>(needed - all.begin()) / PER_PAGE);
}

void MagiCombinationWindowMediator::gotoCombinationMagi() {
    use<InputModeProxy>().update(COMBINATION_MAGI_WINDOW);
}
void MagiCombinationWindowMediator::gotoCombinationKali() {
    use<InputModeProxy>().update(COMBINATION_KALI_WINDOW);
}

bool MagiCombinationWindowMediator::showsCrafts() const {
    return use<InputModeProxy>().is({COMBINATION_KALI_WINDOW});
}

ItemTypes MagiCombinationWindowMediator::recipes() const {
    return showsCrafts() ? use<CraftTypeInfoListProxy>().getInfoList()
                         : use<CombinationTypeInfoListProxy>().getInfoList();
}

// A page covers ten of all recipes, and shows those that the player can use.
void MagiCombinationWindowMediator::showPage(int page) {
    // Kept so that onRefresh() can draw the same page again.
    page_ = page;
    // The old nodes leave the group before their layouts are destroyed on the next line.
    layout().at("fwQVN_combinationSlot_OldGroup").removeAllChildren();
    slots_.clear();
    const ItemTypes all = recipes();
    bool hasLater = false;
    for (int index = 0; const EtcItemType* recipe : all) {
        // The page comes from the index before the step, the position from the index after it. The
        // eleventh recipe has index 10, so it is on page 1 and gets position 11. Unusable recipes
        // are counted before they are skipped, so a recipe keeps its page whatever the player
        // owns.
        const int itsPage = index++ / PER_PAGE;
        if (!isUsableRecipe(game(), *recipe)) continue;
        if (itsPage == page) addSlot(*recipe, index);
        hasLater = hasLater || itsPage > page;
    }
    const int pages =
        showsCrafts() ? pageCount(all.size(), PER_PAGE) : static_cast<int>(all.size()) / PER_PAGE + 1;
    // If no usable recipe lies on a later page and this one isn't full, the total becomes the
    // current page. On page 1 of a longer list it is then 2, so that the player isn't led on to
    // empty pages.
    const bool goesOn = hasLater || slots_.size() == PER_PAGE;
    layout().setVisible("noRecipes", slots_.empty() && page == 0 && !hasLater);
    showPages(
        layout(),
        {"fw_leftPage_btn", "fw_rightPage_btn", "fw_page_txt", page, goesOn ? pages : page + 1, false, "/"},
        whileOpen([this](int turned) { showPage(turned); })); // the inventory uses these arrows, too
}

void MagiCombinationWindowMediator::addSlot(const EtcItemType& recipe, int position) {
    // The number of slots drawn so far, not the recipe's position, so skipped recipes leave no
    // gaps on the page.
    const int place = static_cast<int>(slots_.size());
    Layout& slot = *slots_.emplace_back(std::make_unique<Layout>(game(), "InventorySlotUI"));
    slot.setState(showsCrafts() ? "CraftSlot" : "CombinationSlot");
    layout().setParent(slot.root(), "fwQVN_combinationSlot_OldGroup");
    // Two rows of five. Place 7 is in column 7 % 5 = 2 of the lower row, at x = 96 * 2 - 21 = 171
    // and y = 23.
    slot.root()->setPosition(
        {static_cast<float>(96 * (place % PER_ROW) - 21), place < PER_ROW ? 125.f : 23.f});
    // onSlotTap() reads this back to find the recipe, so it must be the position in the full list
    // and not the place on the page.
    slot.at("invenSlotBtn").setTag(position);
    slot.setText("invenSlot_txt", recipe.name);
    attachThumbnail(game(), slot.at("invenSlot_thumb"), Thumbnail::ITEM, recipe.id);

    const bool isComplete = use<CraftingSlotListProxy>().isCompleteCraftingSlot(recipe.id);
    // A recipe can have several slots, so both can be true: one craft done while another runs.
    // Both marks then show, and the text is the one for making.
    const bool isMaking = use<CraftingSlotListProxy>().isMakingSlot(recipe.id);
    slot.setVisible("craft_complete_sprite", isComplete);
    slot.setVisible("craft_complete_sprite2", isComplete);
    slot.setVisible("craft_making_sprite", isMaking);
    if (isComplete || isMaking)
        slot.setText("craft_complete_txt",
                     use<LocalizeManager>().getString(isMaking ? "MAKING_TXT" : "COMPLETE_TXT"));
}

void MagiCombinationWindowMediator::onSlotTap(const UiEvent& event) {
    onTouchEndSlot(event.component->tag());
}

// An order may ask for something whose recipe the player has yet to buy.
void MagiCombinationWindowMediator::openOrOffer(int position) const {
    const ItemTypes all = recipes();
    // The position comes from outside and the list depends on the open tab, so it is checked
    // before it becomes an index: 1 is the first recipe, and the list's size is the last.
    if (position < 1 || position > std::ssize(all)) return;
    const EtcItemType& recipe = *all[static_cast<std::size_t>(position - 1)];
    // Having the item isn't enough to open it: onTouchEndSlot() still checks the count and the
    // lock.
    if (use<ItemListProxy>().isHaveItem(recipe.id)) return onTouchEndSlot(position);
    // The callback holds its own copy of the id, so it doesn't depend on the local reference once
    // this method has returned.
    use<MessageBox>().ask(
        use<LocalizeManager>().getString("ASK_BUY_RECIPE", recipe.name),
        [this, id = recipe.id] { use<ScreenLinks>().questGotoUrlParser("ui://shop/item/" + id.text()); });
}

void MagiCombinationWindowMediator::onTouchEndSlot(int position) const {
    const ItemTypes all = recipes();
    if (position < 1 || position > std::ssize(all)) return;
    const EtcItemType& recipe = *all[static_cast<std::size_t>(position - 1)];
    // A spell without pages is refused because the popup would have no current page to show.
    // Crafts don't need pages.
    if (!isUsableRecipe(game(), recipe) || (!showsCrafts() && recipe.codi.empty())) return;
    send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
    use<CombinationPopupMediator>().show({recipe, showsCrafts() ? CombinationPopupMediator::Popup_Craft
                                                                : CombinationPopupMediator::Popup_Sheep});
}

}
