/*
 * Fills the row of unlocked items and fits it to their number. Each item's unlockType picks an
 * entry of LOOKS, which sets the kind of picture, its scale and its place in the square.
 */
#include "game/features/levels/UnlockItemList.h"

#include "game/lib/LocalizeManager.h"
#include "game/ui/SlotThumbnail.h"
#include "lanholm/widgets/UIFlowScrollList.h"

namespace game {

namespace {

struct Look {
    std::string_view unlockType;
    Thumbnail kind;
    float scale;
    float belowTop = 0; // 0: in the middle
};
constexpr Look LOOKS[] = {
    {"newSlot", Thumbnail::GOLD_FIELD, 0.7f},
    {"expand", Thumbnail::EXPANSION, 0.8f},
    {"deco", Thumbnail::DECO, 0.8f, 25},
    {"pet", Thumbnail::PET, 0.7f, 30},
    {"plant", Thumbnail::CROP, 1},
};

void makeLevelUpListSlot(Game& game, Cell& slot, const UnlockItemList::Item& item) {
    slot.setText("FW_SquareSlot_txtTitle", item.name);
    slot.setText("FW_SquareSlot_txtNum", game.use<LocalizeManager>().getString("TXT_UNLOCK_ITEM"));
    // Both labels are filled but hidden, so the square shows no text.
    for (const char* label : {"FW_SquareSlot_txtTitle", "FW_SquareSlot_txtNum"})
        slot.setVisible(label, false);
    const Look* look = std::ranges::find(LOOKS, std::string_view(item.unlockType), &Look::unlockType);
    // An unlockType that LOOKS doesn't list leaves the square without a picture.
    if (look == std::end(LOOKS)) return;
    engine::Node& area = slot.at("FW_SquareSlot_thumb");
    const auto picture = attachThumbnail(game, area, look->kind, item.id, look->scale);
    // y grows upwards: in an area 80 high, a belowTop of 25 gives 55.
    if (look->belowTop > 0)
        picture->setPosition({area.size().width / 2, area.size().height - look->belowTop});
}

}

UnlockItemList::UnlockItemList(Game& game)
    : list_(game, {.cell = "SquareSlotUI",
                   .state = "SquareSlotBase",
                   .fill = std::bind_front(makeLevelUpListSlot, std::ref(game))}) {}

// A few squares stand in the middle; more than fit are scrolled.
void UnlockItemList::show(const Layout& window, const std::vector<Item>& items) {
    list_.show(window, "FW_LevelupItemList", items);
    const auto list = list_.widget();
    const engine::Size tray = list->parent()->size(), cell = list->getCellSize();
    // With cells 60 wide, a list of 300 and a tray of 320, 3 items give a width of 180 at x = 70,
    // and 10 items the full 300 at x = 10.
    const float width = std::min(cell.width * static_cast<float>(items.size()), list->size().width);
    list->setPosition({(tray.width - width) / 2, list->position().y});
    list->setSize({width, cell.height});
}

}
