#include "game/ui/PopupWindowManager.h"

#include "engine/Engine.h"
#include "game/model/InputModeProxy.h"
#include "game/ui/GameSceneMediator.h"

namespace game {

void PopupMediator::push(std::function<void()> onOpen, int priority) {
    use<PopupWindowManager>().push(*this, std::move(onOpen), priority);
}

void PopupMediator::close() { use<PopupWindowManager>().close(*this); }

PopupWindowManager::PopupWindowManager(Game& game)
    : Module(game) {
    observe(InputModeProxy::UPDATE, [this] { hideWhileLoading(); });
}

void PopupWindowManager::push(PopupMediator& popup, std::function<void()> onOpen, int priority) {
    queue_.push_back({&popup, std::move(onOpen), priority});
    sortByPriority();
    if (queue_.size() == 1) next();
}

// The open popup stays where it is. Whoever is overtaken goes behind the others of its own priority.
void PopupWindowManager::sortByPriority() {
    for (size_t p = 1; p < queue_.size(); ++p) {
        for (size_t q = p + 1; q < queue_.size(); ++q) {
            if (queue_[p].priority > queue_[q].priority) std::swap(queue_[p], queue_[q]);
        }
    }
}

void PopupWindowManager::next() {
    if (queue_.empty()) return;
    bool opened = false;
    engine::Engine::get().guarded([&] {
        const auto onOpen = queue_.front().onOpen;
        if (const auto node = queue_.front().popup->getNode()) use<GameSceneMediator>().popupLayer->add(node);
        onOpen();
        opened = true;
    });
    if (!opened) finish(); // a popup that fails doesn't keep the others waiting
}

void PopupWindowManager::close(const PopupMediator& popup) {
    if (isOpen(popup)) finish();
}

void PopupWindowManager::finish() {
    queue_.pop_front();
    use<GameSceneMediator>().popupLayer->removeAllChildren();
    next();
}

// A popup that is open when the player sets out for another farm waits, unseen, until a farm is back.
void PopupWindowManager::hideWhileLoading() {
    const auto& mode = use<InputModeProxy>();
    if (isOpen() && mode.isLoadingFarm())
        hidden_ = true;
    else if (mode.is({InputModeProxy::DEFAULT}))
        hidden_ = false;
    use<GameSceneMediator>().popupLayer->setVisible(!hidden_);
}

}
