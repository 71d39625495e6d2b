#include "game/ui/PopupWindowManager.h"

#include "engine/Engine.h"
#include "engine/Touch.h"
#include "game/lib/CommandLauncher.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/GameSceneMediator.h"
#include "game/ui/MessageBox.h"
#include "game/ui/Window.h"

namespace game {

static constexpr int BEFORE_ALL = -1; // a priority

PopupWindowManager::PopupWindowManager(Game& game)
    : Module(game) {
    observe(InputModeProxy::UPDATE, [this] { hideWhileLoading(); });
    // Once a frame, not at once: the farm is bare for an instant while the player goes to another screen.
    looksEachFrame_ = engine::Engine::get().eachFrame([this](float) { openByItself(); });
}

bool PopupWindowManager::isExistInQueue(const Module& mediator) const {
    return std::ranges::find(open_, &mediator) != open_.end() ||
           std::ranges::find(waiting_, &mediator, &PopupQueueEntry::mediator) != waiting_.end();
}

void PopupWindowManager::closeAll() {
    isLeaving_ = true;
    const Token left = onRelease([this] { isLeaving_ = false; });
    for (Window* popup : std::vector(open_.rbegin(), open_.rend())) popup->close();
    std::erase_if(waiting_, [](const PopupQueueEntry& entry) { return entry.turn != Turn::BY_ITSELF; });
}

// --- The queue

void PopupWindowManager::push(PopupQueueEntry entry) {
    if (entry.turn == Turn::ON_TOP && !entry.mediator->isOpen()) return open(entry);
    waiting_.push_back(std::move(entry));
    sortByPriority();
    next();
}

// An entry that is overtaken goes behind the others of its own priority.
void PopupWindowManager::sortByPriority() {
    for (size_t p = 0; p < waiting_.size(); ++p) {
        for (size_t q = p + 1; q < waiting_.size(); ++q) {
            if (waiting_[p].priority > waiting_[q].priority) std::swap(waiting_[p], waiting_[q]);
        }
    }
}

void PopupWindowManager::next() {
    if (isOpen() || isLeaving_) return;
    const auto asked = std::ranges::find_if(
        waiting_, [](const PopupQueueEntry& entry) { return entry.turn != Turn::BY_ITSELF; });
    if (asked != waiting_.end()) openWaiting(asked);
}

void PopupWindowManager::openWaiting(std::deque<PopupQueueEntry>::iterator entry) {
    const PopupQueueEntry taken = std::move(*entry);
    waiting_.erase(entry);
    open(taken);
}

void PopupWindowManager::open(const PopupQueueEntry& entry) {
    open_.push_back(entry.mediator);
    entry.open();
}

void PopupWindowManager::onClosed(const Window& mediator) {
    std::erase(open_, &mediator);
    if (isOpen()) return;
    use<GameSceneMediator>().popupLayer->removeAllChildren();
    next();
    cameByItself_ &= isOpen();
}

// --- What comes by itself

void PopupWindowManager::openByItself() {
    if (waiting_.empty() || !isFarmBare() || !use<CurrentFarmInfoProxy>().isMyFarm()) return;
    if (delayed_.isHeld()) {
        waiting_.front().priority = BEFORE_ALL; // nothing that comes meanwhile overtakes it
        return;
    }
    engine::Engine::get().touches().surprise(use<GameSceneMediator>().popupLayer);
    cameByItself_ = true;
    openWaiting(waiting_.begin());
}

// Not while a command runs: its answer may open a screen that the player has asked for. The HUD may be
// hidden, as a story scene leaves it.
bool PopupWindowManager::isFarmBare() const {
    return use<InputModeProxy>().is({InputModeProxy::DEFAULT, InputModeProxy::HIDE_UI}) && !isOpen() &&
           !held_.isHeld() && !use<MessageBox>().isVisible() && use<CommandLauncher>().workingCount() == 0 &&
           !engine::Engine::get().touches().isBusy();
}

// --- Loading another farm

// A popup that is open when another farm begins to load is hidden meanwhile.
void PopupWindowManager::hideWhileLoading() {
    if (!use<InputModeProxy>().isLoadingFarm())
        isLoadingDelayed_ = false;
    else if (isOpen())
        isLoadingDelayed_ = true;
    use<GameSceneMediator>().popupLayer->setVisible(!isLoadingDelayed_);
}

}
