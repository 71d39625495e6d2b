/*
 * Starts game and server in the test's own process and takes the player to a farm made from a
 * plan. Launch builds the parts and registers the script commands; Play then lets the game start,
 * puts its resting modules in place, hands over the plan and goes to the farm. That order matters:
 * the modules must be listening before the login's quest update, and the server needs the plan
 * before the farm is loaded.
 */
#include "Play.h"

#include "app/Script.h"
#include "common/records/types/Quest.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/EnvironmentData.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/model/player/QuestTypeInfoProxy.h"
#include "game/ui/MessageBox.h"
#include "server/Server.h"

#include <unistd.h>

namespace {

// Marks every quest as if a request for it were under way.
struct QuestsAtRest : game::Module {
    explicit QuestsAtRest(game::Game& run)
        : Module(run) {
        // Runs at each update and not just once, so that it holds after another login too.
        observe(game::OwnerQuestInfoProxy::UPDATE, [this] {
            auto& types = use<game::QuestTypeInfoProxy>();
            for (const common::QuestType* type : types.getQuestInfoList()) types.lock(type->id);
        });
    }
};

// Locks the notices and the daily gift during every login.
struct NoticesAtRest : game::Module {
    explicit NoticesAtRest(game::Game& run)
        : Module(run) {
        observe(game::OwnerQuestInfoProxy::UPDATE, [this] {
            auto& settings = use<game::EnvironmentData>().settings;
            settings.noticeWindow.lockBy.emplace().minLevel = 1000;
            // Copies the whole setting, lock included, so this has to follow the line above.
            settings.dailyGiftWindow = settings.noticeWindow;
        });
    }
};

// A test that was killed may have left its own there.
std::filesystem::path emptyFolder() {
    const std::filesystem::path folder = "/dev/shm/lanholm_play_" + std::to_string(getpid());
    std::filesystem::remove_all(folder);
    return folder;
}

// SEED=7 plays with other luck.
std::uint64_t seed() {
    const char* wanted = std::getenv("SEED");
    // A SEED that isn't a number makes stoull throw, so the test fails instead of playing with
    // other luck.
    return wanted ? std::stoull(wanted) : 1;
}

}

Launch::Launch(const std::string& platform)
    : folder(emptyFolder())
    , options{.engine = {.headless = true, .assets = "assets", .home = folder, .seed = seed()},
              .entry = "main",
              .platform = platform,
              .startTime = 1'800'000'000} {
    app::addCommands(driver, session);
}

Launch::~Launch() { std::filesystem::remove_all(folder); }

bool Launch::says(const char* key, const std::string& argument) {
    // The default argument puts "{1}" back in its own place, where the comparison then stops.
    const std::string text = use<game::LocalizeManager>().getString(key, argument);
    // "Hello {1}!" is looked for as "Hello ". An empty text is refused first, as it would be found
    // in any dump.
    return !text.empty() && use<game::MessageBox>().isVisible() &&
           shows(text.substr(0, text.find_first_of("\n{")));
}

void Launch::until(const std::function<bool()>& condition) {
    for (int i = 0; i < 600 && !condition(); ++i) driver.wait(0.1);
    // The condition is asked once more here, so it must bear repeated calls. A failed assertion
    // leaves only this function; the caller goes on.
    ASSERT_TRUE(condition());
}

std::int64_t Launch::serverItems(const common::Id& itemTypeId) {
    return server.itemCount(use<game::OwnerInfoProxy>()->userId, itemTypeId);
}

Play::Play()
    : Play("{}") {}

// The members are set in the order of their declaration: comeToFarm() has finished the login by
// the time game and account are read.
Play::Play(const std::string& plan, Quests quests, const std::string& platform)
    : Launch(platform)
    , outside(comeToFarm(plan, quests))
    , game(session.game())
    , account{use<game::OwnerInfoProxy>()->userId} {}

Play::Outside& Play::comeToFarm(const std::string& plan, Quests quests) {
    wait(0.02); // the game starts with the first frame
    // The default locks both; WITH_QUESTS still locks the notices, and WITH_NOTICES still locks
    // the quests.
    if (quests != WITH_QUESTS) use<QuestsAtRest>();
    if (quests != WITH_NOTICES) use<NoticesAtRest>();
    server.setPlan(plan);
    run("farm");
    return use<Outside>();
}

game::Answer Play::ask(game::BaseLanholmApiCmd command) {
    command.appliesAnswer = false;
    std::optional<game::Answer> answer;
    outside.runCmd(command, [&](const game::Answer& came) { answer = came; });
    until([&] { return answer.has_value(); });
    // If no answer came within the minute, until() has recorded the failure and value() throws.
    return answer.value();
}

void Play::login() {
    use<game::LoadOwnerDataCmd>().run();
    until([&] { return !driver.sees("LoadingScreenUI"); });
}
