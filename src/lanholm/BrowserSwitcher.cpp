#include "lanholm/BrowserSwitcher.h"

#include "common/Log.h"

namespace Lanholm {

void BrowserSwitcher::switchBrowser(const std::string& url) const {
    if (showByStandIn_ && url.starts_with(standInAddress_)) return showByStandIn_(url);
    const bool web = url.starts_with("https://") || url.starts_with("http://");
    // Refuses spaces, control characters and bytes beyond ASCII.
    const bool plain = std::all_of(url.begin(), url.end(), [](char c) { return c > ' ' && c <= '~'; });
    if (web && plain)
        launch_({"xdg-open", url});
    else
        common::log("not an address for the browser");
}

}
