/*
 * Plays the game by script until a wanted state shows. Steps are read from text files, each naming
 * a screen and the commands that get past it, and are tried against whatever is on the stage at
 * every tick. Both entry points poll in this way: one ends when nothing has covered the farm for a
 * while, the other as soon as a named screen is seen. When time runs out, they fail with the last
 * step's error and a dump of the stage.
 */
#include "app/FarmCommand.h"

#include "app/Session.h"
#include "common/TextReader.h"
#include "common/wholeFiles.h"
#include "engine/Driver.h"
#include "engine/Engine.h"
#include "game/lib/Game.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/ui/PopupWindowManager.h"

#include <set>

namespace app {

using engine::Driver;

namespace {

constexpr double INTERVAL = 0.1, TIMEOUT = 180; // seconds
// Seconds for which the farm must stay bare: quests and levels are checked half a second after an answer.
constexpr double QUIET = 0.7;

std::vector<FarmStep> readSteps(const std::filesystem::path& folder) {
    constexpr std::string_view WHEN = "when ";
    std::vector<FarmStep> steps;
    // A directory is listed in no particular order; the set sorts the paths, so steps are tried in
    // the same order everywhere.
    const std::set<std::filesystem::path> files(std::filesystem::directory_iterator(folder), {});
    for (const auto& file : files) {
        const std::string text = common::readFile(file).value_or(""), name = file.string();
        for (const common::TextLine& line : common::linesOf(text, name)) {
            if (line.text.starts_with(WHEN))
                steps.push_back({std::string(line.text.substr(WHEN.size()))});
            else if (line.indented && !steps.empty())
                steps.back().commands.emplace_back(line.text);
            else
                throw Driver::Failure(line.place() + ": is neither \"when NAME\" nor a command below one");
        }
    }
    return steps;
}

// False when no step applies. A step may fail while its window moves or is covered: it is tried again.
bool takeSteps(Driver& driver, const std::vector<FarmStep>& steps, std::string& lastFailure) {
    bool applies = false;
    const std::set<std::string> layouts = driver.layoutsOnStage(); // so that most steps need no search
    for (const FarmStep& step : steps) {
        // Cuts "MainUI/default" down to "MainUI" for the cheap test; a name without a slash stays
        // whole. The layouts are those from before the first step, so one that a step opens may
        // have to wait for the next call.
        if (!layouts.contains(step.screen.substr(0, step.screen.find('/'))) || !driver.sees(step.screen))
            continue;
        // Set before the commands run, so that a failed step still counts as busy. Its remaining
        // commands are skipped, and the next attempt begins with its first one again.
        applies = true;
        try {
            for (const std::string& command : step.commands) driver.command(command);
        } catch (const Driver::Failure& failure) {
            lastFailure = "the step for " + step.screen + " failed: " + failure.what() + "\n";
        }
    }
    return applies;
}

// Throws outside takeSteps(), which would otherwise swallow the failure and go on trying until the
// timeout.
void waitForNext(Driver& driver) {
    driver.wait(INTERVAL);
    if (engine::Engine::get().quitStatus()) throw Driver::Failure("the program ended before");
}

// Whether nothing covers the farm, nor is about to. Popups that wait while the player visits another farm
// open only at home.
bool isBare(Driver& driver, Session& session) {
    if (!driver.sees("MainUI/default") || driver.sees("LoadingScreenUI") || driver.sees("MessageBoxUI"))
        return false;
    const auto& popups = session.game().use<game::PopupWindowManager>();
    const bool isAtHome = session.game().use<game::CurrentFarmInfoProxy>().isMyFarm();
    // Away from home, waiting popups mustn't count: they wouldn't open, and the farm would never
    // pass as bare.
    return !popups.isOpen() && !(isAtHome && popups.isWaiting());
}

}

void comeToFarm(Driver& driver, Session& session, std::vector<FarmStep> steps) {
    std::ranges::move(readSteps(session.assets() / "script/farm"), std::back_inserter(steps));
    std::string lastFailure;
    double quiet = 0;
    for (double waited = 0; waited < TIMEOUT; waited += INTERVAL) {
        const bool isBusy = takeSteps(driver, steps, lastFailure) || !isBare(driver, session);
        // One busy check starts the count anew; it takes seven bare ones in a row to reach QUIET.
        // Only the pauses count towards the timeout, not the time that commands take.
        quiet = isBusy ? 0 : quiet + INTERVAL;
        if (quiet >= QUIET) return;
        waitForNext(driver);
    }
    throw Driver::Failure("the bare farm didn't show; " + lastFailure + "there is\n" + driver.dump());
}

void comeToScreen(Driver& driver, Session& session, const std::string& name) {
    const std::vector<FarmStep> steps = readSteps(session.assets() / "script/farm");
    std::string lastFailure;
    for (double waited = 0; !driver.sees(name); waited += INTERVAL) {
        if (waited >= TIMEOUT)
            throw Driver::Failure("it didn't show; " + lastFailure + "there is\n" + driver.dump());
        // Steps go in singly, with a look for the screen before each, so that none plays on past
        // the screen that was asked for.
        for (const FarmStep& step : steps)
            if (!driver.sees(name)) takeSteps(driver, {step}, lastFailure);
        waitForNext(driver);
    }
}

}
