/*
 * Turns touches and wheel notches into movement of `scroll_`, and draws a thin bar that shows how
 * far it has come. While on the stage it holds a token for the engine's frames, each of which
 * calls the derived class's `step`. Content isn't moved here: that `step` has to advance `scroll_`
 * and place its nodes by `at()`.
 */
#include "lanholm/widgets/ScrollWindow.h"

#include "engine/Canvas.h"
#include "engine/Engine.h"

using namespace engine;

namespace Lanholm {

static constexpr float WHEEL_STEP = 1 / 3.f; // of the view, per notch; at least a row
static constexpr float GLIDES = 10;          // points left to glide; with fewer the content seems to rest
static constexpr float BAR_WIDTH = 3, SHORTEST_THUMB = 12;
static constexpr Color TRACK{90, 61, 43, 30}, THUMB{181, 132, 84};

ScrollWindow::ScrollWindow(ScrollDirection direction, Size view)
    : Node(Placing::CORNER, view)
    , direction_(direction) {}

void ScrollWindow::entered() {
    frames_ = Engine::get().eachFrame([this](float seconds) { step(seconds); });
}

void ScrollWindow::exited() { frames_.reset(); }

// A plain wheel has one axis, so either axis scrolls the view in its own direction.
void ScrollWindow::scrollByWheel(Point notches) {
    if (scroll_.held()) return;
    const float view = vertical() ? size().height : size().width;
    scroll_.turn((notches.x - notches.y) * std::max(view * WHEEL_STEP, scroll_.row()));
}

bool ScrollWindow::glides() const { return !scroll_.held() && scroll_.wayLeft() > GLIDES; }

void ScrollWindow::draw(Canvas& canvas) {
    if (!hasBar_ || !vertical() || !canScroll()) return;
    const float view = size().height, left = size().width - BAR_WIDTH;
    // The thumb is to the bar as the view is to the content: a view of 100 with an end of 300
    // gives 100 * 100 / 400 = 25.
    const float thumb = std::max(SHORTEST_THUMB, view * view / (view + scroll_.end()));
    const float remaining = 1 - std::clamp(scroll_.at() / scroll_.end(), 0.f, 1.f);
    canvas.fill({{left, 0}, {BAR_WIDTH, view}}, TRACK);
    canvas.fill({{left, (view - thumb) * remaining}, {BAR_WIDTH, thumb}}, THUMB);
}

void ScrollWindow::touchBegan(const Touch& touch) {
    finger_ = touch.start;
    scroll_.hold();
}

void ScrollWindow::touchMoved(const Touch& touch) {
    // `finger_` keeps the touch's start until then, so the first drag also makes up the way gone
    // before it counted as one.
    if (!touch.dragged) return;
    const Point way = toLocal(touch.now) - toLocal(std::exchange(finger_, touch.now));
    scroll_.drag(vertical() ? way.y : -way.x);
}

void ScrollWindow::touchEnded(const Touch&) { scroll_.letGo(); }
void ScrollWindow::touchCancelled(const Touch&) { scroll_.letGo(); }

}
