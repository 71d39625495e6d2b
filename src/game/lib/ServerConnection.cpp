/*
 * Carries commands to the game server and sorts out what comes back. request() sends the encoded
 * query and hands on the body only if the status is OK and there was no transport error; other
 * outcomes become notices in onFailure(). callServerURL() builds on it: it decodes the body,
 * numbers the answer, applies its news, deals with a refusal and then calls the callback. The
 * numbers come from latest_, which the commands share, so their answers can be put in order.
 */
#include "game/lib/ServerConnection.h"

#include "common/Log.h"
#include "common/Refusals.h"
#include "common/Url.h"
#include "game/lib/Config.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/ErrorHook.h"
#include "game/lib/SendScriptReportCmd.h"
#include "lanholm/App.h"
#include "lanholm/Ciphers.h"
#include "lanholm/DeviceData.h"
#include "lanholm/Installation.h"
#include "lanholm/network/AsyncURL.h"

namespace game {

void ServerConnection::setLoginKey(const std::optional<std::string>& key) {
    // The member holds the key encrypted. Without a key it stays empty, and queryOf() then leaves
    // out the parameter.
    loginKey_.reset();
    if (key) loginKey_ = game().app().aesCrypt().encrypt(*key);
}

std::optional<std::string> ServerConnection::getLoginKey() const {
    if (!loginKey_) return std::nullopt;
    return game().app().aesCrypt().decrypt(*loginKey_);
}

std::string ServerConnection::textOf(Placeholder placeholder) const {
    if (placeholder == LANGUAGE) return use<Config>().currentLanguage;
    // Requests made before the user is known carry "nil" as the id.
    return userId_ ? userId_->text() : "nil";
}

std::string ServerConnection::queryOf(const BaseLanholmApiCmd& command) const {
    std::string query;
    const auto add = [&](const char* name, const std::string& escaped) {
        query += (query.empty() ? "" : "&") + std::string(name) + '=' + escaped;
    };
    // Placeholders are filled in only now, so they give the user and language at the time of
    // sending. They are escaped here, whereas the other values already are. Entries without a name
    // are skipped.
    for (const auto& [name, escaped, placeholder] : command.parameters_)
        if (name) add(name, placeholder ? common::urlEncode(textOf(*placeholder)) : escaped);
    if (command.sendsLoginKey && loginKey_) add("loginKey", *getLoginKey());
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
                               std::function<void(const std::string& body)> done) const {
    Lanholm::App& app = game().app();
    const std::string address = app.installation().getApiBaseURL() + command.endpoint_;
    common::log("Network Request : " + address);
    // This lambda uses `this`, which is gone once the run has ended; whileRunning below then drops
    // the answer.
    const auto onResponse = [this, done = std::move(done)](const Lanholm::HttpAnswer& http) {
        if (http.error != 0 || http.status != OK) return onFailure(http);
        done(http.body);
    };
    app.network().HTTPQueryAsync(address, game().whileRunning(onResponse),
                                 "p=" + common::urlEncode(app.farmCrypto().encode(queryOf(command))),
                                 clientHeaders());
}

void ServerConnection::onFailure(const Lanholm::HttpAnswer& http) const {
    // The two statuses with a meaning of their own are tested first and return, so a failure sends
    // exactly one notice.
    if (http.status == MAINTENANCE) {
        common::log("ServiceUnavailable");
        return send(SERVICE_UNAVAILABLE, http.body);
    }
    if (http.status == TOO_OLD) {
        common::log("Client Version Not Support");
        return send(VERSION_NOT_SUPPORT, http.body);
    }
    common::log("NetworkError!! status ? >>" + std::to_string(http.status) + ", errno ? >>" +
                std::to_string(http.error) + " errMsg : " + http.message);
    send(NETWORK_ERROR, http.status);
}

void ServerConnection::callServerURL(const BaseLanholmApiCmd& command, Done done) {
    // The command is copied into the callback because the caller's object may be gone when the
    // answer arrives.
    request(command, [this, command, done = std::move(done)](const std::string& body) {
        Answer answer = decodeJson(body);
        // Text that decodes but has no state is treated as damaged too.
        if (answer && answer.state().empty()) answer = reportDamaged(body);
        // Must come before the news is numbered, which builds on latest_: if this answer gets
        // serial 7 and arrival 4, its news gets 7 and 5.
        answer = numbered(answer);
        // The "reloadInfo" was read after the request had been carried out, so it is newer than the rest.
        const Answer news = answer["reloadInfo"].withOrder({latest_.serial, latest_.arrival + 1});
        if (command.appliesReloadInfo) use<DispatchResponseCmd>().run(news);
        // A refusal is handled first, but the callback still gets the answer, so it has to check
        // the state itself.
        if (answer.state() == "error") onRefusal(command, answer);
        done(answer);
    });
}

// An answer without a serial number counts as given when it arrives.
Answer ServerConnection::numbered(const Answer& answer) {
    answer["serial"].mergeInto(latest_.serial);
    // Rises with every answer, so that two with the same serial can still be told apart.
    ++latest_.arrival;
    return answer.withOrder(latest_);
}

void ServerConnection::onRefusal(const BaseLanholmApiCmd& command, const Answer& answer) const {
    // The command's own handler goes first. The general one follows only if there is none or it
    // returns false, and if the command reports errors.
    const bool isHandled = command.onRefusal && command.onRefusal(game(), answer);
    if (!isHandled && command.reportsErrors) apiErrorHandler(answer);
}

Answer ServerConnection::decodeJson(const std::string& text) const {
    const auto answer = Answer::decode(text);
    return answer ? *answer : reportDamaged(text);
}

Answer ServerConnection::reportDamaged(const std::string& text) const {
    // The whole text is passed on, since SendScriptReportCmd shortens and redacts it. The empty
    // answer returned below lets callServerURL() carry on to its callback.
    use<SendScriptReportCmd>().run("UserId : " + textOf(PLAYER) + '\n' + text);
    send(JSON_DECODE_ERROR);
    return {};
}

void ServerConnection::apiErrorHandler(const Answer& answer) const {
    if (answer.state() != "error") return;
    const std::string error = answer.error();
    // Errors with a notice of their own return early, so REFUSED is sent just for the remaining
    // ones, with the server's error as its value.
    if (error == common::INVALID_LOGIN_KEY) return send(MULTI_LOGIN_ERROR);
    if (error == common::BLOCK_USER) return send(BLOCK_USER_ERROR);
    if (error == common::REQUEST_RESTART) return send(REQUEST_RESTART_GAME);
    if (error == common::CANNOT_BUILD_THERE) return send(ErrorHook::SCRIPT_ERROR);
    common::log(common::inOneLine(error));
    send(REFUSED, error);
}

}
