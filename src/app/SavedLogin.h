#pragma once

namespace Lanholm {
class App;
}
namespace server {
class Server;
}

namespace app {

// Sees to it that a run doesn't take a returning player for a new one. A login that is lost or corrupt is
// recovered from the embedded server, if there is one. Otherwise, and for a file that can't be read at all,
// it throws std::runtime_error and leaves the files as they are.
void ensureSavedLogin(Lanholm::App& app, server::Server* embedded);

}
