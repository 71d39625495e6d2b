#pragma once
#include "game/ui/layout/Layout.h"

#include <algorithm>
#include <functional>
#include <memory>
#include <vector>

namespace Lanholm {
class UIFlowScrollList;
}

namespace game {

class Cell;

// What a ListView shows, type-erased: `fill` and `tap` hold the rows.
struct ListContent {
    const char *cell, *state;
    int perPage, count;
    std::function<void(Cell&)> fill, tap;
};

// The layout that shows one row of a list. It is reused for other rows as the list scrolls, so whoever fills
// it sets everything that differs between rows.
class Cell : public Layout {
public:
    using Layout::Layout;

    int row() const { return row_; } // from 0
    // What a button of the present state does, until the cell is filled again. `f` may refer to the row.
    void onTap(std::string_view button, std::function<void()> f);

private:
    friend class ListViewBase;
    void reset(int row, std::shared_ptr<const ListContent> content);

    int row_ = 0;
    std::shared_ptr<const ListContent> content_;
    std::vector<std::weak_ptr<Lanholm::UIFlowButton>> boundButtons_;
};

// The part of a ListView that doesn't depend on the type of its rows.
class ListViewBase {
public:
    void refresh();         // fills the cells in view again
    void scrollTo(int row); // brings it into view
    // For size, bouncing and a saved scroll index. Null when the layout has left the list's state.
    std::shared_ptr<Lanholm::UIFlowScrollList> widget() const { return widget_.lock(); }

protected:
    explicit ListViewBase(Game& game)
        : game_(game) {}
    void show(const Layout& layout, std::string_view list, ListContent content);

private:
    Game& game_;
    std::weak_ptr<Lanholm::UIFlowScrollList> widget_;
};

// Shows rows of any type in a scroll list of a layout, the first on top or at the left.
//
//     food_(game, {.cell = "EatFruitsSlot",
//                  .fill = [](Cell& cell, const ItemRecord& item) { cell.setText("itemNum", ...); },
//                  .tap = [this](Cell&, const ItemRecord& item) { feed(item); }})
//     ...
//     food_.show(card_, "itemList", use<ItemListProxy>().eatableItem());
template <class Row> class ListView : public ListViewBase {
public:
    using RowFunction = std::function<void(Cell&, const Row&)>;
    struct Setup {
        const char* cell;            // the name of the cells' layout
        const char* state = nullptr; // of that layout, unless `fill` chooses one
        int perPage = 0;             // so many rows fill the view; 0: each has the list's cell size
        RowFunction fill;
        RowFunction tap = nullptr; // a tap that no button of the cell took
    };

    ListView(Game& game, Setup setup)
        : ListViewBase(game)
        , setup_(std::move(setup)) {}

    // Call it when the layout has entered the list's state, and again whenever the rows change: the list
    // keeps its scroll place. A tap function may call it, or close the window.
    void show(const Layout& layout, std::string_view list, std::vector<Row> rows) {
        rows_ = std::make_shared<const std::vector<Row>>(std::move(rows));
        ListViewBase::show(layout, list,
                           {setup_.cell, setup_.state, setup_.perPage, static_cast<int>(rows_->size()),
                            withRow(setup_.fill), withRow(setup_.tap)});
    }
    // Like `show`, but with the first row at the bottom.
    void showBottomFirst(const Layout& layout, std::string_view list, std::vector<Row> rows) {
        std::ranges::reverse(rows);
        show(layout, list, std::move(rows));
    }
    const std::vector<Row>& rows() const { return *rows_; }

private:
    std::function<void(Cell&)> withRow(const RowFunction& f) const {
        if (!f) return nullptr;
        return [f, rows = rows_](Cell& cell) { f(cell, rows->at(static_cast<size_t>(cell.row()))); };
    }

    Setup setup_;
    std::shared_ptr<const std::vector<Row>> rows_ = std::make_shared<const std::vector<Row>>();
};

}
