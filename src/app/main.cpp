#include "app/LayoutSheet.h"
#include "app/Options.h"
#include "app/PimSheet.h"
#include "app/Script.h"
#include "app/Session.h"
#include "app/Tour.h"
#include "engine/Driver.h"
#include "server/Server.h"

#include <SDL.h>

#include <csignal>
#include <cstdio>

namespace fs = std::filesystem;

namespace {

// Previews animations and layouts.
int showSheet(engine::Engine& engine, const app::Options& options) {
    std::optional<app::LayoutSheet> layouts;
    if (options.animations.empty())
        layouts.emplace(options.layout);
    else
        app::showPimSheet(engine.root(), options.animations, options.skins);
    if (!options.shot.empty()) return engine.screenshot(options.shot) ? 0 : 1;
    engine.run();
    return 0;
}

// Runs the script, or else the interactive frame loop.
int run(engine::Engine& engine, engine::Driver& driver, const app::Options& options) {
    if (!options.script.empty()) return driver.follow(options.script);
    if (options.engine.headless)
        driver.wait(INFINITY); // until the game ends; the driver advances the clock
    else
        engine.run();
    return engine.quitStatus().value_or(0);
}

int play(const app::Options& options, const fs::path& shotFolder = {}) {
    engine::Engine engine(options.engine);
    if (!options.animations.empty() || !options.layout.empty()) return showSheet(engine, options);
    app::Session session(options);
    engine::Driver driver(engine, session.clock());
    driver.setShotFolder(shotFolder);
    app::addCommands(driver, session);
    const int status = run(engine, driver, options);
    if (session.server()) session.server()->keepSoundCopy();
    return status;
}

// Plays each chapter on a farm of its own, and leaves its pictures in a folder of its name. Chance is fixed,
// so that a sheep changes its breed at the first try and two tours can be compared.
int showTour(app::Options options, const std::vector<fs::path>& chapters) {
    if (!options.engine.seed) options.engine.seed = 1;
    const fs::path folder = fs::temp_directory_path() / "lanholm-tour";
    fs::remove_all(folder);
    int status = 0;
    for (const fs::path& chapter : chapters) {
        const fs::path pictures = folder / chapter.stem();
        fs::create_directories(pictures);
        options.engine.home = pictures / "home";
        options.script = chapter;
        status |= play(options, pictures);
    }
    std::printf("The pictures of the tour are in %s\n", folder.c_str());
    return status;
}

// Who has started the game by an icon sees no terminal. The system's box doesn't break lines by itself.
void showProblem(const std::string& title, std::string text) {
    constexpr size_t LINE = 70;
    for (size_t at = text.find(' ', LINE); at != text.npos; at = text.find(' ', at + LINE)) text[at] = '\n';
    // SDL turns these signals into events for the frame loop, which has ended.
    for (const int end : {SIGINT, SIGTERM}) std::signal(end, SIG_DFL);
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}

int playOrShow(app::Options options) {
    try {
        const auto chapters = app::chaptersOf(options.script);
        return chapters.empty() ? play(options) : showTour(options, chapters);
    } catch (const engine::NoDisplay& reason) {
        std::printf("There is no display to open a window on (%s).\n", reason.what());
        if (!options.animations.empty() || !options.layout.empty()) return 1;
        options.engine.headless = true;
        if (!options.script.empty()) return playOrShow(options);
        return showTour(options, {app::chaptersOf(options.engine.assets / "tour.txt").at(0)});
    }
}

}

int main(int count, char** arguments) {
    app::Options options;
    try {
        options = app::readOptions({arguments + 1, arguments + count});
    } catch (const std::invalid_argument& mistake) {
        std::fprintf(stderr, "%s\n\n%s", mistake.what(), app::HELP);
        return 2;
    }
    if (options.help) {
        std::fputs(app::HELP, stdout);
        return 0;
    }
    try {
        return playOrShow(options);
    } catch (const std::invalid_argument& mistake) {
        std::fprintf(stderr, "%s\n", mistake.what());
        return 2;
    } catch (const std::exception& problem) {
        std::fprintf(stderr, "The game can't go on: %s\n", problem.what());
        if (!options.engine.headless && options.script.empty())
            showProblem(options.engine.title, problem.what());
        return 1;
    }
}
