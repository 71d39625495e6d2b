#pragma once
#include "game/lib/Module.h"

namespace game {

// Shows the errors that belong to no single screen, and recovers from them by a reload or a restart.
class GlobalEventHandler : public Module {
public:
    // The farm is about to be loaded again after a network error: a window that waits for an answer gives up.
    static constexpr Notice<> RELOAD{"GlobalEventHandler/reload"};

    explicit GlobalEventHandler(Game& game);

    // From now on a network error loads the farm again. Until this call only an error report can have failed,
    // of which the player needn't know.
    void reloadAfterNetworkErrors();

private:
    void showError(const char* textKey, const char* titleKey, std::function<void()> then) const;
    void onNetworkError(int status) const;
    void keepOpenState(const std::string& how);
    void reload() const;

    Token stayOnReturn_; // taken when the player comes back from a login in the Kakao app
};

}
