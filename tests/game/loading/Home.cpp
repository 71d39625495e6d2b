// The player's folder: its small files get lost, a second game comes, the disk fills up.
#include "Play.h"
#include "app/Script.h"
#include "engine/Files.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "server/HttpListener.h"

#include <csignal>
#include <sys/resource.h>
#include <unistd.h>

namespace fs = std::filesystem;

namespace {

void restart(Launch& play) {
    play.app.restartGame("main");
    play.wait(0.1);
}

// Starts a second game with the same engine, and so the same small files.
std::string whyItDoesNotStart(const app::Options& options) try {
    const app::Session second(options);
    return "it starts";
} catch (const std::runtime_error& error) {
    return error.what();
}

// One sitting of the same home, with the server inside it or on a village's. A new player begins at
// `newLevel`.
int levelOn(engine::Engine& engine, const fs::path& home, const fs::path& village, int newLevel) {
    app::Options options{.engine = {.headless = true, .assets = "assets", .home = home, .seed = 1},
                         .entry = "main",
                         .startTime = 1'800'000'000};
    std::optional<server::Server> other;
    std::optional<server::HttpListener> http;
    if (!village.empty()) {
        other.emplace(server::Server::Options{village, "assets/data"});
        options.server = http.emplace(*other).url();
        options.keys = village / "keys";
    }
    app::Session session(options);
    engine::Driver driver(engine, session.clock());
    app::addCommands(driver, session);
    (other ? *other : *session.server()).setPlan(R"({"level": )" + std::to_string(newLevel) + "}");
    driver.wait(3);
    if (driver.sees("MessageBoxUI")) driver.tap("MessageBoxUI/FW_MessageBox_ok"); // begins a new farm
    driver.command("farm");
    return session.game().use<game::OwnerInfoProxy>()->level;
}

}

TEST(Home, ALostLoginIsRecovered) {
    Play play;
    const engine::Files& files = play.engine.files();
    for (const std::string name : {"login.dat", "device.key"}) {
        for (const char* content : {"(removed)", "", "garbage"}) {
            SCOPED_TRACE(name + ": " + content);
            files.write(name, content);
            if (*content == '(') fs::remove(play.folder / name);
            restart(play);
            play.run("farm");
            ASSERT_EQ(play.use<game::OwnerInfoProxy>()->userId, play.account.userId);
        }
        EXPECT_EQ(files.read(name + ".damaged2"), "garbage");
    }
}

TEST(Home, AFileThatCannotBeReadStopsTheGame) {
    Play play;
    const auto login = play.engine.files().read("login.dat");
    // Permissions would not stop root; a link to a disk that is gone stops everybody.
    fs::remove(play.folder / "device.key");
    fs::create_symlink("/gone/device.key", play.folder / "device.key");
    restart(play);
    EXPECT_EQ(play.engine.quitStatus(), 1);
    EXPECT_TRUE(fs::is_symlink(play.folder / "device.key"));
    EXPECT_EQ(play.engine.files().read("login.dat"), login);
}

TEST(Home, TakesOneGameAndNeverSwapsAFarmOnAnotherServer) {
    Play play;
    app::Options options = play.options;
    options.server = "http://127.0.0.1:1/";
    options.keys = play.folder / "server/keys";
    EXPECT_TRUE(whyItDoesNotStart(options).starts_with("it is already running"));

    options.engine.home = play.folder / "unlocked";
    fs::remove(play.folder / "login.dat");
    EXPECT_TRUE(whyItDoesNotStart(options).starts_with("your login is lost"));
}

// As when somebody who lives in a village forgets --server once, or plays there and forgets --home.
TEST(Home, KeepsAFarmOnEachServer) {
    const fs::path home = "/dev/shm/lanholm_home_" + std::to_string(getpid());
    const fs::path own, village = home / "village", copy = home / "copy";
    fs::remove_all(home);
    engine::Engine engine({.headless = true, .assets = "assets", .home = home, .seed = 1});
    const auto levelOn = [&](const fs::path& server, int newLevel) {
        return ::levelOn(engine, home, server, newLevel);
    };
    EXPECT_EQ(levelOn(own, 5), 5);
    EXPECT_EQ(levelOn(village, 7), 7);
    EXPECT_EQ(levelOn(own, 9), 5);
    EXPECT_EQ(levelOn(village, 9), 7);

    fs::create_directory(copy); // the village as it was before anybody came
    fs::copy(village / "keys", copy);
    EXPECT_EQ(levelOn(copy, 6), 6);
    EXPECT_EQ(levelOn(village, 9), 7);
    EXPECT_EQ(levelOn(copy, 9), 6);
    fs::remove(village / "keys");
    EXPECT_EQ(levelOn(village, 9), 7) << "with new keys";

    fs::remove(home / "login.dat");
    EXPECT_EQ(levelOn(own, 9), 5) << "the server inside knows who played there last";
    fs::remove_all(home);
}

TEST(Home, AFullDiskIsToldAsSuchAndPlayGoesOnWithRoom) {
    Play play;
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit usual{};
    getrlimit(RLIMIT_FSIZE, &usual);
    const rlimit full{0, usual.rlim_max};
    setrlimit(RLIMIT_FSIZE, &full);
    restart(play);
    play.until([&] { return play.driver.sees("MessageBoxUI"); });
    setrlimit(RLIMIT_FSIZE, &usual);
    EXPECT_TRUE(play.shows("ディスクがいっぱい")) << play.driver.dump();
    play.run("tap MessageBoxUI/FW_MessageBox_confirm", "farm");
    EXPECT_EQ(play.use<game::OwnerInfoProxy>()->userId, play.account.userId);
}
