#include "game/ui/PopupWindowManager.h"

#include "game/model/screen/InputModeProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/Window.h"

namespace game {

PopupWindowManager::PopupWindowManager(Game& game)
    : Module(game) {
    observe(InputModeProxy::UPDATE, [this] { hideWhileLoading(); });
}

bool PopupWindowManager::isExistInQueue(const Module& mediator) const {
    return std::ranges::any_of(queue_, [&](const auto& entry) { return entry.mediator == &mediator; });
}

void PopupWindowManager::closeOpenPopup() {
    if (isOpen()) queue_.front().mediator->close();
}

void PopupWindowManager::push(Window& mediator, std::function<void()> open, int priority) {
    queue_.push_back({&mediator, std::move(open), priority});
    sortByPriority();
    if (queue_.size() == 1) next();
}

// The open popup stays first. An entry that is overtaken goes behind the others of its own priority.
void PopupWindowManager::sortByPriority() {
    for (size_t p = 1; p < queue_.size(); ++p) {
        for (size_t q = p + 1; q < queue_.size(); ++q) {
            if (queue_[p].priority > queue_[q].priority) std::swap(queue_[p], queue_[q]);
        }
    }
}

void PopupWindowManager::next() {
    if (queue_.empty()) return;
    const auto open = std::move(queue_.front().open); // the entry may be gone before it returns
    open();
}

void PopupWindowManager::onClosed() {
    queue_.pop_front();
    use<GameSceneMediator>().popupLayer->removeAllChildren();
    next();
}

// A popup that is open when another farm begins to load is hidden until the default mode returns.
void PopupWindowManager::hideWhileLoading() {
    const auto& mode = use<InputModeProxy>();
    if (isOpen() && mode.isLoadingFarm())
        isLoadingDelayed_ = true;
    else if (mode.is({InputModeProxy::DEFAULT}))
        isLoadingDelayed_ = false;
    use<GameSceneMediator>().popupLayer->setVisible(!isLoadingDelayed_);
}

}
