/*
 * Holds together what a play session needs: the locked home, the clock, an optional embedded
 * server and the app. The constructor builds them in the order of their declaration, routes the
 * app's API requests to the embedded server, checks the login and starts the first run. Later runs
 * come from makeRun, which checks the login again.
 */
#include "app/Session.h"

#include "app/Options.h"
#include "app/SavedLogin.h"
#include "common/Log.h"
#include "engine/Engine.h"
#include "game/Start.h"
#include "game/model/friends/SnsProxy.h"
#include "lanholm/Installation.h"
#include "lanholm/network/AsyncURL.h"
#include "server/Server.h"

#include <thread>

namespace app {

namespace {

constexpr int CUT_OFF = 18; // libcurl's error code

// Headless and in a script, the clock advances with the frames instead of real time.
common::Clock clockFor(const Options& options) {
    const bool isReal = !options.engine.headless && options.script.empty();
    // Without a start time, the clock that follows the frames begins at the present real time.
    return isReal ? common::Clock() : common::Clock(options.startTime.value_or(common::Clock().now()));
}

std::unique_ptr<server::Server> serverFor(const Options& options, common::Clock& clock) {
    // A null server stands for a standalone one, and the constructor tests for it. The embedded
    // server keeps a pointer to the clock, which must outlive it.
    if (!options.server.empty()) return nullptr;
    return std::make_unique<server::Server>(server::Server::Options{
        options.engine.home / "server", options.engine.assets / "data", &clock, options.engine.seed});
}

common::CipherKeys keysIn(const std::filesystem::path& file) {
    const auto keys = common::CipherKeys::load(file);
    if (!keys) throw std::invalid_argument(file.string() + " holds no keys of a server");
    return *keys;
}

}

// The order of the members in the class matters: the lock comes before anything that uses the
// home, the clock before the server and the app that point to it, and the server before the app,
// which takes its keys. Destruction runs the other way.
Session::Session(const Options& options)
    : homeLock_(options.engine.home, "it is already running in " + options.engine.home.string())
    , assets_(options.engine.assets)
    , playerName_(options.name)
    , clock_(clockFor(options))
    , server_(serverFor(options, clock_))
    , app_({.keys = server_ ? server_->keys() : keysIn(options.keys),
            .server = options.server,
            .platform = options.platform,
            .marketName = options.market,
            .clock = &clock_,
            .headless = options.engine.headless}) {
    // Set up before the first run starts, so that its requests already find the embedded server.
    if (server_)
        app_.network().answerBy(app_.installation().getApiBaseURL(),
                                [this](const Lanholm::HttpRequest& request) { return answer(request); });
    // A failure here leaves the constructor as an exception, unlike the one in makeRun, which ends
    // the game.
    ensureSavedLogin(app_, server_.get());
    app_.makeRun = [this](const std::string& entry) { return makeRun(entry); };
    app_.visitExternalFarm = options.visit;
    app_.restartGame(options.entry);
}

// Defined here because the unique_ptr needs the complete Server type to destroy it.
Session::~Session() = default;

common::Token Session::makeRun(std::string entry) {
    try {
        ensureSavedLogin(app_, server_.get()); // every run reads the login anew
    } catch (const std::runtime_error& problem) {
        common::log(std::string("The game can't go on: ") + problem.what());
        // Quitting is only requested; the caller still gets a run, so one that needs no login is
        // made.
        engine::Engine::get().quit(1);
        entry = "bootstrap"; // the splash logs nobody in
    }
    auto run = game::startRun(app_, entry);
    // Only borrowed: the returned token owns the run, so game_ is good until that token goes.
    game_ = run.get();
    // The name comes from the command line, as no social network tells it.
    if (!playerName_.empty()) run->use<game::SnsProxy>().nickName = playerName_;
    return run;
}

Lanholm::HttpAnswer Session::answer(const Lanholm::HttpRequest& request) {
    constexpr std::string_view SCHEME = "http://";
    const auto path = request.url.find('/', SCHEME.size());
    const auto query = std::min(request.url.find('?'), request.url.size());
    const auto response =
        server_->answer({.path = request.url.substr(path, query - path),
                         .query = request.url.substr(std::min(query + 1, request.url.size())),
                         .body = request.body});
    // Holds up the calling thread in real time, whatever the session's clock does.
    std::this_thread::sleep_for(std::chrono::duration<double>(response.delay));
    if (response.cutOff) return {.error = CUT_OFF, .message = "the answer broke off"};
    return {.body = response.body, .status = response.status};
}

}
