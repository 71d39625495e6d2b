/*
 * Switches tab pictures and sets up the page label and arrows, where each arrow carries its target
 * page.
 */
#include "game/ui/TabsAndPages.h"

#include "game/ui/layout/Layout.h"
#include "lanholm/widgets/UIFlowButton.h"

namespace game {

void showTab(Layout& layout, const char* button, bool isChosen) {
    layout.setImage(button, isChosen ? "UI/tab_on__50p.png" : "UI/tab_off__50p.png");
}

void showPages(Layout& layout, const Pages& pages, const std::function<void(int)>& onTurn) {
    // Pages count from 0 and no pages count as one, so the label then shows 1 of 1.
    const int count = std::max(pages.count, 1), page = std::clamp(pages.page, 0, count - 1);
    if (pages.label)
        layout.setText(pages.label, std::to_string(page + 1) + pages.separator + std::to_string(count));
    for (const auto& [arrow, step] : {std::pair{pages.previous, -1}, {pages.next, 1}}) {
        // Adding count keeps the remainder from going negative: back from page 0 of 3 is (0 - 1 +
        // 3) % 3, page 2. Without wrapping it stays 0, which hides the arrow.
        const int to = pages.wraps ? (page + step + count) % count : std::clamp(page + step, 0, count - 1);
        layout.setVisible(arrow, to != page);
        if (const auto button = layout.getComponent<Lanholm::UIFlowButton>(arrow))
            button->setTouchEndHandler([onTurn, to] { onTurn(to); });
    }
}

}
