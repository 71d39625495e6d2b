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

    // No complete response, or an HTTP status that is not in Status. Carries the status.
    static constexpr Notice<int> NETWORK_ERROR{"NetworkError"};
    // Maintenance, and an outdated client; both carry the server's message.
    static constexpr Notice<std::string> SERVICE_UNAVAILABLE{"ServiceUnavailable"};
    static constexpr Notice<std::string> VERSION_NOT_SUPPORT{"VersionNotSupport"};
    // A damaged response, which was reported to the server.
    static constexpr Notice<> JSON_DECODE_ERROR{"JsonDecodeError"};
    // The server refused a command; carries its error string.
    static constexpr Notice<std::string> REFUSED{"ServerConnection/refused"};
    // Fatal errors, after which the game must reload or restart.
    static constexpr Notice<> MULTI_LOGIN_ERROR{"MultiLoginError"};
    static constexpr Notice<> BLOCK_USER_ERROR{"BlockUserError"};
    static constexpr Notice<> REQUEST_RESTART_GAME{"RequestRestartGame"};

    // Who is logged in. The key is held encrypted.
    void setUserId(const common::Id& userId) { userId_ = userId; }
    void setLoginKey(const std::optional<std::string>& key);
    std::optional<std::string> getLoginKey() const;

    // Sends a command and reacts to a refusal. A damaged response, which is no JSON or has no state, is
    // passed as an empty Answer.
    void callServerURL(const BaseLanholmApiCmd& command, Done done);
    // Sends a command and leaves the response unread.
    void request(const BaseLanholmApiCmd& command, std::function<void(const std::string& body)> done) const;
    // An empty Answer for a damaged text.
    Answer decodeJson(const std::string& text) const;
    // The common reaction to a refusal.
    void apiErrorHandler(const Answer& answer) const;
    // The HTTP headers that identify this client.
    std::vector<std::pair<std::string, std::string>> clientHeaders() const;

private:
    std::string queryOf(const BaseLanholmApiCmd& command) const;
    std::string textOf(Placeholder placeholder) const;
    Answer reportDamaged(const std::string& text) const;
    void onFailure(const Lanholm::HttpAnswer& http) const;
    void onRefusal(const BaseLanholmApiCmd& command, const Answer& answer) const;
    Answer numbered(const Answer& answer);

    std::optional<common::Id> userId_;
    std::optional<std::string> loginKey_;
    Answer::Order latest_;
};

}
