#include "game/ui/TabsAndPages.h"

#include "game/ui/layout/Layout.h"
#include "lanholm/widgets/UIFlowButton.h"

namespace game {

namespace {

// A tap on the button leads from one tab or page to another; to the same one, it does nothing.
void link(Layout& layout, const char* id, int from, int to, const std::function<void(int)>& go) {
    const auto button = layout.getComponent<Lanholm::UIFlowButton>(id);
    if (!button) return;
    button->setTouchEndHandler([=] {
        if (to != from) go(to);
    });
}

}

void showTabs(Layout& layout, const Tabs& tabs, const std::function<void(int)>& onChoose) {
    for (int tab = 0; const char* button : tabs.buttons) {
        layout.setImage(button, tab == tabs.chosen ? tabs.chosenPicture : tabs.otherPicture);
        link(layout, button, tabs.chosen, tab++, onChoose);
    }
}

void showPages(Layout& layout, const Pages& pages, const std::function<void(int)>& onTurn) {
    const int count = std::max(pages.count, 1), page = std::clamp(pages.page, 0, count - 1);
    layout.setText(pages.label, std::to_string(page + 1) + pages.separator + std::to_string(count));
    for (const auto& [arrow, step] : {std::pair{pages.previous, -1}, {pages.next, 1}}) {
        const int to = pages.wraps ? (page + step + count) % count : std::clamp(page + step, 0, count - 1);
        layout.setVisible(arrow, to != page);
        link(layout, arrow, page, to, onTurn);
    }
}

}
