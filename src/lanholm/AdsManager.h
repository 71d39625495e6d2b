#pragma once
#include "common/Cipher.h"
#include "common/Clock.h"
#include "common/Token.h"

#include <functional>
#include <memory>

namespace engine {
class Files;
class Node;
}

namespace Lanholm {

class ServerReports;

// Stands in for a service of rewarded videos: a card with a count-down. It reports a view that was watched to
// its end to the server, which pays for no other.
class AdsManager {
public:
    using Finish = std::function<void(const std::string& json)>; // {"ret": 1}: watched

    AdsManager(const engine::Files& files, const common::Clock& clock, const common::CipherKeys& keys,
               const ServerReports& reports)
        : files_(files)
        , clock_(clock)
        , keys_(keys)
        , reports_(reports) {}

    int countToday() const; // videos watched on this local day
    // Calls `finish` once, unless the run ends first.
    void view(const std::string& account, Finish finish);
    void viewFin() { silence_.reset(); } // the game is done with the view: its music is heard again
    void endRun();

private:
    std::string today() const;
    void report(const std::string& account);
    void end(bool watched);

    const engine::Files& files_;
    const common::Clock& clock_;
    const common::CipherKeys keys_;
    const ServerReports& reports_;

    Finish finish_;
    std::weak_ptr<engine::Node> screen_;
    common::Token silence_;
};

}
