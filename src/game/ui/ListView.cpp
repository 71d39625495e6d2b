/*
 * Connects typed rows to a scroll list widget that asks for its cells by index. Showing a list
 * installs a factory handler that finds or makes the slot's cell, resets it to a row and lets the
 * content fill it. Content is shared between the handlers and the cells, so rows stay alive as
 * long as a drawn cell may still refer to them.
 */
#include "game/ui/ListView.h"

#include "engine/Engine.h"
#include "engine/Touch.h"
#include "lanholm/widgets/UIFlowButton.h"
#include "lanholm/widgets/UIFlowScrollList.h"

namespace game {

using engine::NodePtr;
using Lanholm::UIFlowScrollList;

namespace {

// Made when the slot is first used; it ends with the slot.
std::shared_ptr<Cell> cellOf(Game& game, engine::Node& slot, const char* layout) {
    const auto* known = std::any_cast<std::shared_ptr<Cell>>(&slot.extra);
    // A slot that was filled from another layout gets a new cell.
    if (known && (*known)->name() == layout) return *known;
    const auto cell = std::make_shared<Cell>(game, layout);
    slot.add(cell->root());
    slot.extra = cell;
    return cell;
}

}

void Cell::onTap(std::string_view button, std::function<void()> f) {
    const auto node = getComponent<Lanholm::UIFlowButton>(button);
    if (!node) return;
    // The handler owns a share of the content, so a reference to the row that f captured stays
    // valid after the list has received new rows.
    node->setTouchEndHandler([f = std::move(f), keepsRow = content_] { f(); });
    boundButtons_.push_back(node);
}

void Cell::reset(int row, std::shared_ptr<const ListContent> content) {
    // Otherwise a button that the new row doesn't bind would still act for the previous one.
    for (const auto& bound : std::exchange(boundButtons_, {}))
        if (const auto button = bound.lock()) button->setTouchEndHandler(nullptr);
    row_ = row;
    content_ = std::move(content);
}

void ListViewBase::show(const Layout& layout, std::string_view list, ListContent content) {
    const auto widget = layout.getComponent<UIFlowScrollList>(list);
    const bool isNew = std::exchange(widget_, widget).lock() != widget;
    if (!widget) return;
    const auto shown = std::make_shared<const ListContent>(std::move(content));
    widget->setFactoryHandler([&game = game_, shown](UIFlowScrollList& from, const NodePtr& slot, int index) {
        const auto cell = cellOf(game, *slot, shown->cell);
        cell->reset(from.rowOf(index), shown);
        if (shown->state) cell->setState(shown->state);
        shown->fill(*cell);
    });
    // A tap is for the row that the cell shows, also when new rows have come since it was drawn.
    const auto select = [](UIFlowScrollList&, const NodePtr& slot, int) {
        const auto cell = std::any_cast<std::shared_ptr<Cell>>(slot->extra);
        // This copy keeps the content alive while its own tap function runs, even if that function
        // shows new rows and the cell is reset.
        const auto drawn = cell->content_;
        if (drawn->tap) drawn->tap(*cell);
    };
    widget->setSelectHandler(shown->tap ? UIFlowScrollList::SlotHandler(select) : nullptr);
    widget->setSlotNumPerPage(shown->perPage);
    if (!isNew && widget->getMaxSlotNum() != shown->count) engine::Engine::get().touches().rowsMoved(widget);
    // The count comes last: refresh() relies on this same call to fill the cells again, so the new
    // handlers must be in place by then.
    widget->setMaxSlotNum(shown->count);
}

void ListViewBase::refresh() {
    if (const auto list = widget()) list->setMaxSlotNum(list->getMaxSlotNum());
}

void ListViewBase::scrollTo(int row) {
    // The same mapping turns an index into a row in the factory handler, so it has to be its own
    // inverse.
    if (const auto list = widget()) list->setScrollIndex(list->rowOf(row));
}

}
