#pragma once
#include "app/Options.h"
#include "app/Session.h"
#include "engine/Driver.h"
#include "game/lib/Answer.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/Module.h"

#include <gtest/gtest.h>

inline const std::string VETERAN = "tests/plans/veteran.json";

// The real game and the real server in one process: no window, no socket, and a clock that only waits for
// requests in flight. The game has just been started for the first time, and no frame has passed. Chance and
// date are fixed, so a test plays the same way every time.
class Launch {
public:
    explicit Launch(const std::string& platform = "android");
    ~Launch();

    // Script commands, one after the other: run("tap object pet first", "wait 2").
    template <class... Lines> void run(const Lines&... lines) { (driver.command(lines), ...); }
    // Frames pass until the condition holds, for at most a minute.
    void until(const std::function<bool()>& condition);
    void wait(double seconds) { driver.wait(seconds); }

    // Whether the dump of the screen has this text in it: on a label, or in a name or a number there.
    bool shows(const std::string& text) { return driver.dump().find(text) != std::string::npos; }
    // Whether the message box shows the text of this key, up to its first line break or unfilled place.
    bool says(const char* key, const std::string& argument = "{1}");

    template <class T> T& use() { return session.game().use<T>(); }
    // How many pieces the player has according to the server.
    std::int64_t serverItems(const common::Id& itemTypeId);

    const std::filesystem::path folder;
    const app::Options options;
    engine::Engine engine{options.engine};
    app::Session session{options};
    common::Clock& clock = session.clock();
    server::Server& server = *session.server();
    Lanholm::App& app = session.app();
    engine::Driver driver{engine, clock};
};

// A player on their bare farm, past the tutorial.
class Play : public Launch {
public:
    Play();
    // The farm is as the plan says (server/model/Plan.h): JSON text or the name of a file.
    // No quest is given or finished unless the test asks for that: letters and rewards would be in its way.
    // The same goes for the notices and the daily gift. All this holds until the game restarts.
    enum Quests { WITHOUT_QUESTS, WITH_QUESTS, WITH_NOTICES };
    explicit Play(const std::string& plan, Quests quests = WITHOUT_QUESTS,
                  const std::string& platform = "android");

    // Sends a command and returns its answer, of which the game's lists take only the news (`reloadInfo`).
    game::Answer ask(game::BaseLanholmApiCmd command);
    // Reloads everything from the server.
    void login();

    // A module through which a test sends commands and notices.
    struct Outside : game::Module {
        using Module::Module;
        using Module::runAsyncCmd;
        using Module::runCmd;
        using Module::send;
    };

    Outside& outside;
    game::Game& game; // until it restarts
    const struct {
        common::Id userId;
    } account;

private:
    Outside& comeToFarm(const std::string& plan, Quests quests);
};
