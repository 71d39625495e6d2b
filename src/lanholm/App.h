#pragma once
#include "lanholm/Worker.h"
#include "lanholm/network/AsyncURL.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace Lanholm {

// What outlives the runs of the game: the network, the device, files and accounts. It makes a run, ends it
// and makes the next.
class App {
public:
    App();
    ~App();
    App(const App&) = delete;

    // Makes the run of the game that starts at an entry: "bootstrap", "updater" or "main". The app keeps it
    // until the next restart.
    std::function<std::shared_ptr<void>(const std::string& entry)> makeRun;
    // At the end of this frame the run ends with all it made, and a new one starts. Of several calls in one
    // frame the first counts.
    void restartGame(const std::string& entry);

    AsyncURL& network() { return network_; }

private:
    void startAnew();

    Worker worker_;
    AsyncURL network_{worker_};

    std::optional<std::string> nextEntry_;
    std::shared_ptr<void> run_;
};

}
