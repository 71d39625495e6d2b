#pragma once
#include "game/lib/Module.h"
#include "game/lib/SequenceCmd.h"

namespace game {

struct UiEvent;

// A new player's first login: the prologue, which ends with naming their lamb.
class Tutorial : public Module {
public:
    explicit Tutorial(Game& game);

private:
    void LaunchEventSceneCmd(NextStep next);
    void addNameField(const UiEvent& event);
    void showConfirmSoon(const UiEvent& event);
    void onConfirm(const UiEvent& event);

    bool isNamed_ = false;
    NextStep next_; // of the login that waits for the prologue
};

}
