#pragma once
#include "app/Options.h"
#include "app/Script.h"
#include "app/Session.h"
#include "engine/Driver.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/Game.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/LoadGameDataCmd.h"
#include "game/model/OwnerInfoProxy.h"
#include "lanholm/Installation.h"
#include "lanholm/network/AsyncURL.h"
#include "server/Server.h"

#include <gtest/gtest.h>
#include <unistd.h>

// The real game and the real server in one process: no window, no socket, and a clock that waits for nobody
// but for requests under way. A new player has just come to their first farm.
class Play {
public:
    Play() = default;
    ~Play() { std::filesystem::remove_all(folder); }

    // Asks the server past all lists.
    game::Answer ask(game::BaseLanholmApiCmd command) {
        command.appliesAnswer = false;
        std::optional<game::Answer> answer;
        outside.runAsyncCmd(command, [&](const game::Answer& came) { answer = came; });
        until([&] { return answer.has_value(); });
        return *answer;
    }
    // Everything anew from the server.
    void login() {
        use<game::LoadOwnerDataCmd>().run();
        until([&] { return !driver.sees("LoadingScreenUI"); });
    }

    // Frames pass until it is so, for at most a minute.
    void until(const std::function<bool()>& isSo) {
        for (int i = 0; i < 600 && !isSo(); ++i) driver.wait(0.1);
        ASSERT_TRUE(isSo());
    }
    void wait(double seconds) { driver.wait(seconds); }

    template <class T> T& use() { return session.game().use<T>(); }

    // Somebody in the game who can send commands.
    struct Outside : game::Module {
        using Module::Module;
        using Module::runAsyncCmd;
        using Module::send;
    };

private:
    Outside& comeToFarm() {
        app::addCommands(driver, session);
        driver.command("farm");
        return use<Outside>();
    }

public:
    const std::filesystem::path folder = "/dev/shm/lanholm_play_" + std::to_string(getpid());
    const app::Options options{.engine = {.headless = true, .assets = "assets", .home = folder, .seed = 1},
                               .entry = "main"};
    engine::Engine engine{options.engine};
    app::Session session{options};
    common::Clock& clock = session.clock();
    server::Server& server = *session.server();
    Lanholm::App& app = session.app();
    engine::Driver driver{engine, clock};
    Outside& outside = comeToFarm();
    game::Game& game = session.game(); // until it starts anew
    const game::LoadGameDataCmd::Account account{use<game::OwnerInfoProxy>()->userId, {}};
};
