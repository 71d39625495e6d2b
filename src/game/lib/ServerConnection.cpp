#include "game/lib/ServerConnection.h"

#include "common/Log.h"
#include "common/Url.h"
#include "game/lib/Config.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/ErrorHook.h"
#include "lanholm/App.h"
#include "lanholm/Ciphers.h"
#include "lanholm/DeviceData.h"
#include "lanholm/Installation.h"
#include "lanholm/network/AsyncURL.h"

namespace game {

void ServerConnection::setPlayer(const common::Id& userId, std::string_view loginKey) {
    userId_ = userId;
    loginKey_ = game().app().aesCrypt().encrypt(loginKey);
}

std::string ServerConnection::queryOf(const BaseLanholmApiCmd& command) const {
    std::string query;
    for (const auto& [name, text] : command.parameters_)
        query += std::string(name) + '=' + common::urlEncode(text.value_or(userId_.text())) + '&';
    if (!loginKey_.empty()) query += "loginKey=" + game().app().aesCrypt().decrypt(loginKey_);
    return query;
}

std::vector<std::pair<std::string, std::string>> ServerConnection::clientHeaders() const {
    Lanholm::App& app = game().app();
    return {
        {"Accept-Language", use<Config>().currentLanguage},
        {"CLIENT_ENGINE_VER", app.installation().getCurrentBuildVersion()},
        {"CLIENT_PLATFORM", app.device().getMeta("platform")},
        {"CLIENT_MARKET_NAME", app.device().getMeta("marketName")},
    };
}

void ServerConnection::request(const BaseLanholmApiCmd& command,
                               std::function<void(const Lanholm::HttpAnswer&)> handler) const {
    Lanholm::App& app = game().app();
    const std::string hidden = app.farmCrypto().encode(queryOf(command));
    app.network().HTTPQueryAsync(app.installation().getApiBaseURL() + command.endpoint_, std::move(handler),
                                 "p=" + common::urlEncode(hidden), clientHeaders());
}

void ServerConnection::callServerURL(const BaseLanholmApiCmd& command, Done done) {
    request(command, game().whileRunning([this, reportsErrors = command.reportsErrors,
                                          done = std::move(done)](const Lanholm::HttpAnswer& http) {
        onResponse(http, reportsErrors, done);
    }));
}

void ServerConnection::report(const std::string& text) const {
    request({"procedure/report.php", {{"userId", PLAYER}, {"err", text}}}, [](const auto&) {});
}

void ServerConnection::onResponse(const Lanholm::HttpAnswer& http, bool reportsErrors,
                                  const Done& done) const {
    if (http.error == 0 && http.status == OK) {
        const Answer answer = decodeJson(http.body);
        // A refusal may carry fresh copies of records that are stale here.
        if (const Answer current = answer["reloadInfo"]; !current.empty())
            use<DispatchResponseCmd>().run(current);
        if (reportsErrors) apiErrorHandler(answer);
        return done(answer);
    }
    common::log("no answer: status " + std::to_string(http.status) + ", " + http.message);
    if (http.status == MAINTENANCE) return send(SERVICE_UNAVAILABLE, http.body);
    if (http.status == TOO_OLD) return send(VERSION_NOT_SUPPORT, http.body);
    send(NETWORK_ERROR, http.status);
}

Answer ServerConnection::decodeJson(const std::string& text) const {
    if (const auto answer = Answer::decode(text)) return *answer;
    use<ErrorHook>().report("an answer is no JSON: " + text);
    send(JSON_DECODE_ERROR);
    return {};
}

void ServerConnection::apiErrorHandler(const Answer& answer) const {
    if (answer.state() != "error") return;
    const std::string error = answer.error();
    if (error == "invalid loginKey") return send(MULTI_LOGIN_ERROR);
    if (error == "block user") return send(BLOCK_USER_ERROR);
    if (error == "request restart") return send(REQUEST_RESTART_GAME);
    send(REFUSED, error);
}

}
