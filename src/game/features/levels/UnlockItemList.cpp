#include "game/features/levels/UnlockItemList.h"

#include "game/ui/SlotThumbnail.h"
#include "lanholm/widgets/UIFlowScrollList.h"

namespace game {

namespace {

constexpr float THUMBNAIL_SCALE = 0.8f;

Thumbnail thumbnailOf(std::string_view unlockType) {
    using enum Thumbnail;
    constexpr std::pair<std::string_view, Thumbnail> KINDS[] = {
        {"newSlot", GOLD_FIELD}, {"plant", CROP}, {"expand", EXPANSION}, {"pet", PET},
        {"deco", DECO},          {"gold", GOLD},  {"candy", CANDY},
    };
    for (const auto& [name, kind] : KINDS)
        if (name == unlockType) return kind;
    return ITEM;
}

void makeLevelUpListSlot(Game& game, Cell& slot, const UnlockItemList::Item& item) {
    const Thumbnail kind = thumbnailOf(item.unlockType);
    const bool isAmount = kind == Thumbnail::GOLD || kind == Thumbnail::CANDY;
    slot.setText("FW_SquareSlot_txtNum", isAmount ? item.name : "");
    attachThumbnail(game, *slot.getComponent("FW_SquareSlot_thumb"), kind, item.id, THUMBNAIL_SCALE);
}

}

UnlockItemList::UnlockItemList(Game& game)
    : list_(game, {.cell = "SquareSlotUI",
                   .state = "SquareSlotBase",
                   .fill = std::bind_front(makeLevelUpListSlot, std::ref(game))}) {}

// A few stand in the middle; more than fit are scrolled.
void UnlockItemList::show(const Layout& window, const std::vector<Item>& items) {
    list_.show(window, "FW_LevelupItemList", items);
    const auto list = list_.widget();
    const engine::Size tray = list->parent()->size(), cell = list->getCellSize();
    const float width = std::min(cell.width * static_cast<float>(items.size()), list->size().width);
    list->setPosition({(tray.width - width) / 2, list->position().y});
    list->setSize({width, cell.height});
}

}
