#pragma once
#include "game/lib/Module.h"
#include "game/ui/layout/Layout.h"

namespace game {

class Answer;

// The screen in place of the game while it can't begin yet, or can't go on: new files are on their way, the
// server is looked after, or there is a newer game. Another try always leads back into the game.
class ServiceHandler : public Module {
public:
    explicit ServiceHandler(Game& game);

    Layout& show(std::string_view state);
    Layout& screen() { return screen_; }
    // With what the server says about it, which may be nothing.
    void onServiceUnavailable(const std::string& text);
    void onVersionNotSupport(const std::string& text);

private:
    void showWithPage(const std::string& state, const std::string& address);
    void onPage();
    void onRetry();

    Layout screen_;
    std::string page_; // that tells more
    Token hold_;
};

}
