#pragma once
#include <algorithm>
#include <functional>
#include <span>
#include <vector>

namespace game {

class Layout;

// Draws a button of a row of tabs.
void showTab(Layout& layout, const char* button, bool isChosen);

// "2 / 5" with its arrows. An arrow that leads nowhere is hidden.
struct Pages {
    const char *previous, *next; // the arrows
    const char* label = nullptr;
    int page = 0, count = 1; // the first page is 0
    bool wraps = false;      // the first page follows the last
    const char* separator = " / ";
};

// Draws label and arrows. An arrow calls onTurn with the new page; the caller redraws, these pages included.
void showPages(Layout& layout, const Pages& pages, const std::function<void(int page)>& onTurn);

// No rows make one empty page.
inline int pageCount(size_t rows, size_t perPage) {
    return std::max(1, static_cast<int>((rows + perPage - 1) / perPage));
}

template <class Row> std::span<const Row> rowsOnPage(const std::vector<Row>& rows, int page, size_t perPage) {
    const size_t first = std::min(static_cast<size_t>(page) * perPage, rows.size());
    return std::span(rows).subspan(first, std::min(perPage, rows.size() - first));
}

}
