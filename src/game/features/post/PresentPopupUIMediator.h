#pragma once
#include "game/ui/Window.h"

namespace game {

// On a friend's farm: the player picks one of ten presents, then the message that sends it.
class PresentPopupUIMediator : public Window {
public:
    explicit PresentPopupUIMediator(Game& game);

private:
    void onOpen() override { showPresents(); }
    void showPresents();
    void presentSelectBtn(int slot);
    void sendPresent(int messageNumber);

    // With no present left for today, the popup that says so takes this one's place.
    bool leaveIfNoneLeft() const;
    void onTap(const std::string& button, std::function<void()> f) const;

    common::Id chosen_;
};

}
