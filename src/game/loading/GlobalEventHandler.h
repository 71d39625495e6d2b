#pragma once
#include "game/lib/Module.h"

namespace game {

// Shows the errors that belong to no single screen, and recovers from them by a reload or a restart.
class GlobalEventHandler : public Module {
public:
    // The farm is about to be loaded again after a network error: a window that waits for an answer gives up.
    static constexpr Notice<> RELOAD{"GlobalEventHandler/reload"};

    explicit GlobalEventHandler(Game& game);

    // From now on a network error loads the farm again. Before the first login only a report can have failed.
    void reloadAfterNetworkErrors();

private:
    void showError(const char* textKey, const char* titleKey, std::function<void()> then) const;
    void onNetworkError(int status) const;
    void keepOpenState(const std::string& how);
    void reload() const;

    Token stayOnReturn_; // after a login by another app
};

}
