/*
 * Puts windows on the popup layer and leaves it to PopupWindowManager when they open.
 */
#include "game/ui/Popup.h"

namespace game {

namespace {

Window::Style onPopupLayer(Window::Style style) {
    style.layer = &GameSceneMediator::popupLayer;
    return style;
}

}

QueuedWindow::QueuedWindow(Game& game, Style style)
    : Window(game, onPopupLayer(style)) {}

bool QueuedWindow::isExistInQueue() const { return use<PopupWindowManager>().isExistInQueue(*this); }

void QueuedWindow::push(std::function<void()> setParam, int priority, Turn turn) {
    // The parameter is set only when the turn comes, as an earlier opening of this window may
    // still be using its own.
    const auto takeTurn = [this, setParam = std::move(setParam)] {
        setParam();
        open();
    };
    use<PopupWindowManager>().push({this, takeTurn, priority, turn});
}

void QueuedWindow::released() {
    // Cleared before the report, since onClosed may open this window again at once with a new
    // parameter.
    clearParam();
    use<PopupWindowManager>().onClosed(*this);
}

}
