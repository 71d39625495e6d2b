#pragma once
#include "lanholm/Launch.h"

namespace Lanholm {

// Shows web pages in the desktop's browser; the game goes on.
class BrowserSwitcher {
public:
    explicit BrowserSwitcher(Launch launch)
        : launch_(std::move(launch)) {}

    // URLs may come from a server: only http and https are opened.
    void switchBrowser(const std::string& url) const;

private:
    Launch launch_;
};

}
