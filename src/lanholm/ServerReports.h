#pragma once
#include "common/Cipher.h"

#include <functional>

namespace Lanholm {

class AsyncURL;
class Installation;

// What the stand-ins for outside services tell the game's server by themselves, as the real ones would.
class ServerReports {
public:
    ServerReports(const common::CipherKeys& keys, const Installation& installation, AsyncURL& network)
        : cipher_(keys.requestCipher())
        , installation_(installation)
        , network_(network) {}

    // `done` learns whether the server believes it.
    void send(const std::string& endpoint, const std::string& query,
              std::function<void(bool isAccepted)> done) const;

private:
    const common::Cipher cipher_;
    const Installation& installation_;
    AsyncURL& network_;
};

}
