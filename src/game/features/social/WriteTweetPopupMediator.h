#pragma once
#include "game/ui/Window.h"

#include <optional>

namespace engine {
class EditBox;
}

namespace game {

// Lets the player write one tweet and sends it. It lies on the popup layer without waiting in the queue, so
// it can open over another popup.
class WriteTweetPopupMediator : public Window {
public:
    enum class Outcome { CANCELLED, FAILED, SENT };
    using Callback = std::function<void(Outcome, const std::string& tweetId)>;

    explicit WriteTweetPopupMediator(Game& game);

    // The tail follows the player's text and can't be edited. The callback is called once, when the popup
    // closes; for a guest it doesn't open.
    void show(std::string defaultText, std::string tailText, std::optional<std::string> mediaId,
              Callback callback);
    // Tells the player whether their tweet went out.
    void report(Outcome outcome) const;

private:
    void onOpen() override;
    void onClose() override;
    void onRefresh() override { update(); }
    void makeEditBox();
    std::string currentText() const;
    void update();
    void modifyText();
    void tweet();

    std::string defaultText_, tailText_, tweetId_;
    std::optional<std::string> mediaId_;
    Callback callback_;
    Outcome outcome_ = Outcome::CANCELLED;
    std::weak_ptr<engine::EditBox> writeLabel_;
};

}
