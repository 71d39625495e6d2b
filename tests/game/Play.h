#pragma once
#include "engine/Driver.h"
#include "engine/Engine.h"
#include "game/Start.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/GameTimer.h"
#include "game/model/LoadEnvironmentDataCmd.h"
#include "game/model/LoadGameDataCmd.h"
#include "lanholm/App.h"
#include "lanholm/Installation.h"
#include "lanholm/network/AsyncURL.h"
#include "server/Server.h"

#include <gtest/gtest.h>
#include <unistd.h>

// The real game and the real server in one process: no window, no socket, and a clock that waits for nobody
// but for requests under way. A new player has just come to their first farm.
class Play {
public:
    Play() {
        connect();
        game::startFeatures(game);
        game.use<game::LoadEnvironmentDataCmd>().run(nullptr);
        until([&] { return game.use<game::LoadEnvironmentDataCmd>().loadComplete(); });
        const game::Answer guest = ask({"generateGuestID.php", {}});
        account = {guest.get<common::Id>("guestUserID"), guest.get<std::string>("key")};
        login();
        ask({"initializeUser.php", {{"userId", account.userId}, {"petName", "もも"}, {"reset", false}}});
        login();
        game.use<game::GameTimer>().begin();
    }
    ~Play() { std::filesystem::remove_all(folder); }

    // Asks the server past all lists.
    game::Answer ask(game::BaseLanholmApiCmd command) {
        command.appliesAnswer = false;
        std::optional<game::Answer> answer;
        outside.send(command, [&](const game::Answer& came) { answer = came; });
        until([&] { return answer.has_value(); });
        return *answer;
    }
    void login() {
        const game::Answer answer = ask(game::LoadGameDataCmd(game, account));
        ASSERT_TRUE(game::LoadGameDataCmd::takeIn(game, answer)) << answer.state() << answer.error();
    }

    // Frames pass until it is so, for at most a minute.
    void until(const std::function<bool()>& isSo) {
        for (int i = 0; i < 600 && !isSo(); ++i) driver.wait(0.1);
        ASSERT_TRUE(isSo());
    }
    void wait(double seconds) { driver.wait(seconds); }

    template <class T> T& use() { return game.use<T>(); }

    // Somebody in the game who can send commands.
    struct Outside : game::Module {
        using Module::Module;
        using Module::send;
    };

    const std::filesystem::path folder = "/dev/shm/lanholm_play_" + std::to_string(getpid());
    common::Clock clock{1'800'000'000};
    engine::Engine engine{{.headless = true, .assets = "assets", .home = folder / "home"}};
    engine::Driver driver{engine, clock};
    server::Server server{{folder / "server", "assets/data", &clock}};
    Lanholm::App app{{.keys = server.keys(), .clock = &clock, .headless = true}};
    game::Game game{app};
    Outside& outside = game.use<Outside>();
    game::LoadGameDataCmd::Account account;

private:
    void connect() {
        const std::string address = app.installation().getApiBaseURL();
        app.network().answerBy(address, [this, address](const Lanholm::HttpRequest& request) {
            const auto query = std::min(request.url.find('?'), request.url.size());
            const auto response =
                server.answer({.path = request.url.substr(address.size(), query - address.size()),
                               .query = request.url.substr(std::min(query + 1, request.url.size())),
                               .body = request.body});
            return Lanholm::HttpAnswer{.body = response.body, .status = response.status};
        });
    }
};
