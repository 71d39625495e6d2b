#pragma once
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/Module.h"

namespace Lanholm {
struct HttpAnswer;
}

namespace game {

// The client of the game server's API. Requests are encrypted. A network error is broadcast as a notice, and
// the request's callback is not called.
class ServerConnection : public Module {
public:
    using Module::Module;
    using Done = std::function<void(const Answer&)>;
    enum Status { OK = 200, MAINTENANCE = 503, TOO_OLD = 605 };

    // No response, or an invalid one; carries the HTTP status.
    static constexpr Notice<int> NETWORK_ERROR{"NetworkError"};
    // Maintenance, and an outdated client; both carry the server's message.
    static constexpr Notice<std::string> SERVICE_UNAVAILABLE{"ServiceUnavailable"};
    static constexpr Notice<std::string> VERSION_NOT_SUPPORT{"VersionNotSupport"};
    static constexpr Notice<> JSON_DECODE_ERROR{"JsonDecodeError"};
    // The server refused a command; carries its error string.
    static constexpr Notice<std::string> REFUSED{"ServerConnection/refused"};
    // Fatal errors, after which the game must reload or restart.
    static constexpr Notice<> MULTI_LOGIN_ERROR{"MultiLoginError"};
    static constexpr Notice<> BLOCK_USER_ERROR{"BlockUserError"};
    static constexpr Notice<> REQUEST_RESTART_GAME{"RequestRestartGame"};

    // Sets the logged-in player, whose login key goes with every request.
    void setPlayer(const common::Id& userId, std::string_view loginKey);

    // An unparsable response is passed as an empty Answer.
    void callServerURL(const BaseLanholmApiCmd& command, Done done);
    void apiErrorHandler(const Answer& answer) const;
    // Sends an error report to the server, fire and forget.
    void report(const std::string& text) const;
    // The HTTP headers that identify this client.
    std::vector<std::pair<std::string, std::string>> clientHeaders() const;

private:
    void request(const BaseLanholmApiCmd& command,
                 std::function<void(const Lanholm::HttpAnswer&)> handler) const;
    std::string queryOf(const BaseLanholmApiCmd& command) const;
    void onResponse(const Lanholm::HttpAnswer& http, bool reportsErrors, const Done& done) const;
    Answer decodeJson(const std::string& text) const;

    common::Id userId_;
    std::string loginKey_; // kept encrypted
};

}
