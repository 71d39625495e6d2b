#include "game/lib/SendScriptReportCmd.h"

#include "common/Log.h"
#include "common/Url.h"
#include "game/lib/ServerConnection.h"

namespace game {

static constexpr std::size_t LONGEST_REPORT = 2000;

void SendScriptReportCmd::run(const std::string& text) const {
    // Cut twice, so that no secret loses its end before it is recognised.
    const std::string report =
        common::withoutSecrets(text.substr(0, 2 * LONGEST_REPORT)).substr(0, LONGEST_REPORT);
    if (use<ScriptErrorMessageProxy>().checkAlreadySendMessage(report)) return;
    common::log(report);
    // The server takes the double slash in the address, and expects the text escaped twice.
    BaseLanholmApiCmd command("/procedure/report.php",
                              {{"userId", PLAYER}, {"err", common::urlEncode(report)}});
    command.sendsLoginKey = false;
    use<ServerConnection>().request(command, [](const std::string&) {});
}

}
