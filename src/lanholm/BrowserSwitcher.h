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
    // The pages under this address belong to a stand-in, which shows them itself.
    void showInstead(std::string address, std::function<void(const std::string& url)> show) {
        standInAddress_ = std::move(address);
        showByStandIn_ = std::move(show);
    }

private:
    Launch launch_;
    std::string standInAddress_;
    std::function<void(const std::string&)> showByStandIn_;
};

}
