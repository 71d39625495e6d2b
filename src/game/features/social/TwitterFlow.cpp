/*
 * Collects replies from LhTwitter and hands them out on ticks of the global timer. awaitText puts
 * a Wait into the list and returns a callback that merely fills it in, and handleReplies later
 * calls the handlers. awaitAnswer goes the same way and decodes the text first.
 */
#include "game/features/social/TwitterFlow.h"

#include "game/lib/GameTimer.h"
#include "game/lib/ServerConnection.h"
#include "game/model/friends/SnsProxy.h"
#include "game/ui/BusyIndicatorMediator.h"
#include "game/ui/MessageBox.h"

namespace game {

using Lanholm::LhTwitter;

TwitterFlow::TwitterFlow(Game& game)
    : Module(game) {
    observe(GameTimer::GLOBAL_TIMER, [this] { handleReplies(); });
}

bool TwitterFlow::refusesGuest() const {
    if (!use<SnsProxy>().guest) return false;
    use<MessageBox>().tell("TWITTER_DEACTIVATED_USER");
    return true;
}

LhTwitter::Reply TwitterFlow::awaitText(LhTwitter::Reply handle) {
    // A network error's message can hold the ticks until it is confirmed, so the indicator must not cover it.
    Token busy = use<MessageBox>().isVisible() ? nullptr : use<BusyIndicatorMediator>().show();
    // The callback keeps this iterator. It must stay valid while other waits come and go, which
    // std::list guarantees.
    const auto wait = waits_.insert(waits_.end(), {std::move(handle), std::move(busy)});
    return game().whileRunning([wait](const std::optional<std::string>& text) {
        wait->text = text;
        wait->hasReply = true;
    });
}

LhTwitter::Reply TwitterFlow::awaitAnswer(std::function<void(const Answer&)> handle) {
    return awaitText([this, handle = std::move(handle)](const std::optional<std::string>& text) {
        handle(use<ServerConnection>().decodeJson(text.value_or("{}")));
    });
}

void TwitterFlow::handleReplies() {
    while (true) {
        const auto answered = std::ranges::find_if(waits_, &Wait::hasReply);
        if (answered == waits_.end()) return;
        // The wait leaves the list before its handler runs, as the handler may start a new
        // request. The search then begins anew. The indicator is released first, so it doesn't
        // cover what the handler shows.
        Wait wait = std::move(*answered);
        waits_.erase(answered);
        wait.busy.reset();
        wait.handle(wait.text);
    }
}

}
