#include "app/Session.h"

#include "app/Options.h"
#include "engine/Driver.h"
#include "engine/Touch.h"
#include "game/Start.h"
#include "lanholm/Installation.h"
#include "lanholm/farm/FarmFacade.h"
#include "lanholm/network/AsyncURL.h"
#include "server/Server.h"

#include <sstream>
#include <thread>

namespace app {

using engine::Driver;
using engine::Engine;
using engine::Point;

namespace {

constexpr int CUT_OFF = 18; // as libcurl counts errors

// Without a window nobody waits for the clock: it goes on with the frames.
common::Clock clockFor(const Options& options) {
    return options.engine.headless ? common::Clock(common::Clock().now()) : common::Clock();
}

std::unique_ptr<server::Server> serverFor(const Options& options, common::Clock& clock) {
    if (!options.server.empty()) return nullptr;
    return std::make_unique<server::Server>(
        server::Server::Options{options.engine.home / "server", options.engine.assets / "data", &clock});
}

common::CipherKeys keysIn(const std::filesystem::path& file) {
    const auto keys = common::CipherKeys::load(file);
    if (!keys) throw std::invalid_argument(file.string() + " holds no keys of a server");
    return *keys;
}

Lanholm::HttpAnswer answerOf(server::Server& server, const std::string& address,
                             const Lanholm::HttpRequest& request) {
    const auto query = std::min(request.url.find('?'), request.url.size());
    const auto response = server.answer({.path = request.url.substr(address.size(), query - address.size()),
                                         .query = request.url.substr(std::min(query + 1, request.url.size())),
                                         .body = request.body});
    std::this_thread::sleep_for(std::chrono::duration<double>(response.delay));
    if (response.cutOff) return {.error = CUT_OFF, .message = "the answer broke off"};
    return {.body = response.body, .status = response.status};
}

// Where a tap selects the object, say "1_17", or any that begins so.
Point placeOf(Lanholm::FarmFacade& farm, const std::string& object, bool any) {
    constexpr float STEP = 5;
    std::string seen;
    std::vector<Point> places;
    const engine::Rect screen = Engine::get().visible();
    for (float y = screen.bottom() + STEP; y < screen.top(); y += STEP) {
        for (float x = screen.left() + STEP; x < screen.right(); x += STEP) {
            if (Engine::get().touches().takerAt({x, y}).get() != &farm) continue;
            const std::string here = farm.getTapTextAt({x, y});
            if (any && places.empty() && here.starts_with(object)) return placeOf(farm, here, false);
            if (here == object) places.push_back({x, y});
            if (!here.empty() && seen.find(' ' + here) == std::string::npos) seen += ' ' + here;
        }
    }
    if (places.empty()) throw Driver::Failure("not in sight; there are:" + seen);
    return places[places.size() / 2];
}

// As a new player, who accepts the terms, or as one who comes back.
void comeToFarm(Driver& driver) {
    const auto isThere = [&] { return driver.sees("MainUI/default") && !driver.sees("LoadingScreenUI"); };
    for (int i = 0; i < 300 && !isThere(); ++i) {
        if (driver.sees("LogoSplashUI/tevorinAgreement")) {
            driver.tap("LogoSplashUI/Ag_Dummy_Btn1");
            driver.tap("LogoSplashUI/Ag_gameStart_btn");
        }
        driver.wait(0.1);
    }
    if (!isThere()) throw Driver::Failure("it didn't come; there is\n" + driver.dump());
}

}

Session::Session(const Options& options)
    : clock_(clockFor(options))
    , server_(serverFor(options, clock_))
    , app_({.keys = server_ ? server_->keys() : keysIn(options.keys),
            .server = options.server,
            .clock = &clock_,
            .headless = options.engine.headless}) {
    if (server_) connect();
    app_.makeRun = [this](const std::string& entry) {
        auto run = game::startRun(app_, entry);
        game_ = run.get();
        return run;
    };
    app_.restartGame(options.entry);
}

Session::~Session() = default;

void Session::connect() {
    const std::string address = app_.installation().getApiBaseURL();
    app_.network().answerBy(address, [this, address](const Lanholm::HttpRequest& request) {
        return answerOf(*server_, address, request);
    });
}

void Session::addCommands(Driver& driver) {
    driver.add("farm", [&driver](const std::string&) { comeToFarm(driver); });
    driver.add("tap object", [this, &driver](const std::string& rest) {
        static const std::map<std::string, Lanholm::FarmObjectKind> KINDS = {
            {"pet", Lanholm::FARM_OBJECT_PET},
            {"field", Lanholm::FARM_OBJECT_SLOT},
            {"deco", Lanholm::FARM_OBJECT_DECO}};
        std::istringstream words(rest);
        std::string kind, key;
        words >> kind >> key;
        if (!KINDS.contains(kind) || key.empty()) throw Driver::Failure("is written \"tap object pet KEY\"");
        const bool any = key == "first";
        driver.tap(placeOf(app_.farm(), std::to_string(KINDS.at(kind)) + '_' + (any ? "" : key), any));
    });
    driver.add("network", [this](const std::string& state) {
        if (state != "on" && state != "off") throw Driver::Failure("is \"on\" or \"off\"");
        app_.network().setOnline(state == "on");
    });
    driver.add("server", [this](const std::string& order) {
        if (!server_ || !server_->command(order)) throw Driver::Failure("the server doesn't understand that");
    });
}

}
