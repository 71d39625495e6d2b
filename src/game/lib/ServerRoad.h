#pragma once
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/Module.h"

namespace Lanholm {
struct HttpAnswer;
}

namespace game {

// The road to the game server and back. What is asked travels hidden; what goes wrong on the way is told to
// all, and then whoever asked hears nothing.
class ServerRoad : public Module {
public:
    using Module::Module;
    using Done = std::function<void(const Answer&)>;
    enum Status { OK = 200, MAINTENANCE = 503, TOO_OLD = 605 };

    // No answer came, or none that is one: the status.
    static constexpr Notice<int> NETWORK_ERROR{"NetworkError"};
    // Maintenance, and a game that is too old: the server's text.
    static constexpr Notice<std::string> SERVICE_UNAVAILABLE{"ServiceUnavailable"};
    static constexpr Notice<std::string> VERSION_NOT_SUPPORT{"VersionNotSupport"};
    static constexpr Notice<> JSON_DECODE_ERROR{"JsonDecodeError"};
    // What the server refused, in its words.
    static constexpr Notice<std::string> REFUSED{"ServerRoad/refused"};
    // Refusals after which the game can't go on as it is.
    static constexpr Notice<> MULTI_LOGIN_ERROR{"MultiLoginError"};
    static constexpr Notice<> BLOCK_USER_ERROR{"BlockUserError"};
    static constexpr Notice<> REQUEST_RESTART_GAME{"RequestRestartGame"};

    // Who plays, from a login on: its key goes with every request.
    void setPlayer(const common::Id& userId, std::string_view loginKey);

    // An answer that could not be read comes as an empty one.
    void callServerURL(const BaseLanholmApiCmd& command, Done done);
    void apiErrorHandler(const Answer& answer) const;
    // Tells the server what went wrong with the game itself. Nobody learns whether it arrived.
    void report(const std::string& text) const;
    // What every request tells of the game that sends it.
    std::vector<std::pair<std::string, std::string>> clientHeaders() const;

private:
    void ask(const BaseLanholmApiCmd& command, std::function<void(const Lanholm::HttpAnswer&)> handler) const;
    std::string queryOf(const BaseLanholmApiCmd& command) const;
    void arrived(const Lanholm::HttpAnswer& http, bool reportsErrors, const Done& done) const;
    Answer decodeJson(const std::string& text) const;

    common::Id userId_;
    std::string loginKey_; // hidden, as it would be on the road
};

}
