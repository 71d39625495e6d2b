#include "lanholm/widgets/ScrollWindow.h"

#include "engine/Engine.h"
#include "engine/Touch.h"

using namespace engine;

namespace Lanholm {

ScrollWindow::ScrollWindow(ScrollDirection direction, Size view)
    : Node(Placing::CORNER, view)
    , direction_(direction) {}

void ScrollWindow::entered() {
    frames_ = Engine::get().eachFrame([this](float seconds) { step(seconds); });
}

void ScrollWindow::exited() { frames_.reset(); }

void ScrollWindow::touchBegan(const Touch& touch) {
    finger_ = touch.start;
    scroll_.hold();
}

void ScrollWindow::touchMoved(const Touch& touch) {
    if (!touch.dragged) return;
    const Point way = toLocal(touch.now) - toLocal(std::exchange(finger_, touch.now));
    scroll_.drag(vertical() ? way.y : -way.x);
}

void ScrollWindow::touchEnded(const Touch&) { scroll_.letGo(); }
void ScrollWindow::touchCancelled(const Touch&) { scroll_.letGo(); }

}
