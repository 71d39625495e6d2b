/*
 * Runs the life of a window from opening to closing. The token opening_ stands for one opening: it
 * is made in open, dropped in release, and callbacks that hold it weakly fall silent once it is
 * gone. While the window is open, a frame callback turns the outdated flag into at most one
 * onRefresh a frame. A window bound to input modes closes by way of the mode: close changes it,
 * and the observer of the change calls release.
 */
#include "game/ui/Window.h"

#include "engine/Action.h"
#include "engine/Engine.h"
#include "engine/Touch.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/GameTimer.h"
#include "game/ui/PopupWindowManager.h"
#include "game/ui/effects/CustomAction.h"

#include <stdexcept>

namespace game {

Window::Window(Game& game, const Style& style)
    : Module(game)
    , style_(style) {
    observe(DispatchResponseCmd::APPLIED, [this] { isOutdated_ = true; });
    observe(GameTimer::GLOBAL_TIMER, [this] { isOutdated_ = true; });
    observe(GameSceneMediator::RESHAPED, [this] {
        if (!isOpen()) layout_.reset(); // a layout that was kept has the old shape
    });
}

Layout& Window::layout() const {
    if (!layout_) throw std::logic_error(std::string(style_.layout) + " is used while its window is closed");
    return *layout_;
}

// The callback is bound to this opening because the root of a kept layout lives on after closing,
// and its actions with it.
void Window::after(float seconds, std::function<void()> f) const {
    layout().root()->run(
        action::sequence({action::delay(seconds), action::callback(whileOpen(std::move(f)))}));
}

// --- Opening

void Window::open() {
    if (isOpen()) return;
    opening_ = std::make_shared<bool>();
    // onOpen is about to fill the layout with present data, so older news needs no refresh.
    isOutdated_ = false;
    keepWhileOpen(use<PopupWindowManager>().hold());
    keepWhileOpen(engine::Engine::get().eachFrame([this](float) { refresh(); }));
    const std::weak_ptr opening = opening_; // any step may close the window
    // It stays true when a step throws. The window is then closed, unless that opening has ended
    // already; a newer one is left alone.
    bool failed = true;
    engine::Engine::get().guarded([&] {
        showLayout();
        if (!opening.expired()) onOpen();
        if (!opening.expired()) playOpeningMotion();
        failed = false;
    });
    if (failed && !opening.expired()) close();
}

std::shared_ptr<Layout> Window::makeLayout() {
    if (!style_.fillsScreen) return std::make_shared<Layout>(game(), style_.layout);
    const engine::Rect screen = engine::Engine::get().visible();
    auto made = std::make_shared<Layout>(game(), style_.layout, screen.size);
    made->root()->setPosition(screen.origin);
    return made;
}

void Window::showLayout() {
    if (!layout_) layout_ = makeLayout();
    const engine::NodePtr& root = layout_->root();
    // A kept layout still has its parent from the first opening and must not be added twice.
    if (!root->parent()) (use<GameSceneMediator>().*style_.layer)->add(root, style_.z);
    if (style_.keepsLayout) root->setVisible(true);
    if (style_.state) layout_->setState(style_.state);
}

void Window::playOpeningMotion() const {
    if (const auto frame = style_.frame ? layout_->getComponent(style_.frame) : nullptr)
        CustomAction::runWindowOpenAction(game(), *frame);
    if (style_.popsButtons) layout_->playButtonCreateAnimation();
}

// Once a frame, however many answers it has brought, and after their senders have heard of them.
void Window::refresh() {
    if (!isOutdated_ || engine::Engine::get().touches().isBusy()) return;
    // Cleared before the call, so that news arriving during onRefresh leads to another one.
    isOutdated_ = false;
    onRefresh();
}

// --- Closing

void Window::close() {
    if (isOpen() && isInItsMode()) return use<InputModeProxy>().update(InputModeProxy::DEFAULT);
    release();
}

void Window::release() {
    if (!isOpen()) return;
    opening_.reset();
    // The member is empty before the tokens are released, so tokens of a new opening can't be
    // mixed with the old ones.
    std::exchange(kept_, {}).clear();
    engine::Engine::get().guarded([this] { onClose(); });
    // The layout is in use again and must be neither hidden nor dropped.
    if (isOpen()) return; // onClose has opened it again
    if (layout_ && style_.keepsLayout)
        layout_->root()->setVisible(false);
    else
        layout_.reset();
    released();
}

// --- Input modes

void Window::openInModes(std::vector<InputModeProxy::Mode> modes) {
    modes_ = std::move(modes);
    // Both calls do nothing when the window is in that state already, so a change between two of
    // its modes leaves it open.
    observe(InputModeProxy::UPDATE, [this] { isInItsMode() ? open() : release(); });
}

bool Window::isInItsMode() const {
    return std::ranges::any_of(modes_, [this](auto mode) { return use<InputModeProxy>().is({mode}); });
}

}
