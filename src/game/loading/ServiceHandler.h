#pragma once
#include "game/lib/Module.h"
#include "game/ui/layout/Layout.h"

namespace game {

// The screen shown in place of the game during an update, during server maintenance, or when a newer version
// is required. Its retry button restarts the updater.
class ServiceHandler : public Module {
public:
    explicit ServiceHandler(Game& game);

    Layout& show(std::string_view state);
    Layout& screen() { return screen_; }
    // `text` is the response's body, which may be empty.
    void onServiceUnavailable(const std::string& text);
    void onVersionNotSupport(const std::string& text);

private:
    void showWithPage(const std::string& state, const std::string& address);
    void onPage();
    void onRetry();

    Layout screen_;
    std::string page_; // the web page that its button opens
    Token hold_, stayOnReturn_;
};

}
