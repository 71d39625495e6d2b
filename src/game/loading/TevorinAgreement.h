#pragma once
#include "game/ui/Window.h"

namespace game {

struct UiEvent;

// The terms, which a new player accepts once before the first game.
class TevorinAgreement : public Window {
public:
    explicit TevorinAgreement(Game& game);

    bool isAccepted() const;
    // Asks the player; `next` once they have accepted.
    void setAgreementText(std::function<void()> next);

private:
    void onOpen() override;
    void fillSlot(const UiEvent& event);
    void changeXBtn();
    void onAgreementBtn();
    void onGameStartBtn();

    bool acceptedNow_ = false;               // in this run; the file may fail to keep it
    std::vector<std::string> agreementText_; // its paragraphs
    std::function<void()> next_;
};

}
