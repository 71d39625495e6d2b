/*
 * Turns the command line into an Options value in one pass over the arguments. Defaults are set
 * first, each option then overwrites its field or adds to a list, and rules that concern several
 * options are checked last, so their order on the command line doesn't matter. The helpers check
 * single values, and bad input leaves as std::invalid_argument with a text meant for the user.
 */
#include "app/Options.h"

#include "common/letters.h"

#include <charconv>
#include <cstdlib>

namespace app {

// Printed as it stands, both for --help and after a mistake in the options. Nothing ties it to the
// chain of comparisons in readOptions, so a change there needs one here too.
const char* const HELP = R"(Usage: ./play [OPTION]...

  --size 1138x640   the window's size in pixels
  --home DIR        keep all files that the game writes in this folder
  --seed N          fix chance
  --headless        no window and no sound; time passes as fast as the machine can
  --script FILE     follow a script of one command a line
  --server URL      play on a server that runs by itself (farmserver)
  --keys FILE       the keys that it wrote into its data folder
  --name NAME       what other players call you: up to ten letters
  --visit WORD      begin with a visit to the farm that has this address word
  --platform NAME   the phone to stand in for: android, ios or win32
  --market NAME     its store, on android: google
  --pim FILE        the frames of an animation (art/...); more often given: of several
  --skin FILE       dressed in this skin
  --layout NAME     a screen as its layout file has it; NAME/STATE for one of its states
  --shot FILE.png   save a picture of that and end
  --help            this text
)";

namespace {

// An unset variable becomes an empty path, which isn't absolute, so it is passed over just like a
// relative one. With only HOME=/home/me the result is /home/me/.local/share/lanholm; with neither
// variable it is a folder in the working directory.
std::filesystem::path usualHome() {
    const auto folderIn = [](const char* variable) {
        const char* value = std::getenv(variable);
        return std::filesystem::path(value ? value : "");
    };
    if (const auto data = folderIn("XDG_DATA_HOME"); data.is_absolute()) return data / "lanholm";
    if (const auto home = folderIn("HOME"); home.is_absolute()) return home / ".local/share/lanholm";
    return std::filesystem::absolute("lanholm-home");
}

template <class Number> Number readNumber(std::string_view text, const char* option) {
    Number number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text must be a number: "12x" stops early at the x, while an empty text and a value
    // too large for the type report an error. An unsigned type refuses "-1" as well.
    if (error != std::errc{} || end != text.data() + text.size())
        throw std::invalid_argument(std::string(option) + " can't be \"" + std::string(text) + "\"");
    return number;
}

std::string readName(std::string_view text) {
    // The message spells the limit out, so it has to change together with LONGEST_NAME.
    if (common::countLetters(text) > common::LONGEST_NAME)
        throw std::invalid_argument("--name has room for ten letters");
    return std::string(text);
}

void readSize(std::string_view text, engine::EngineOptions& options) {
    // "800x600" splits at 3 into "800" and "600". Without an x the position is the text's end, the
    // height is then empty and readNumber refuses it.
    const size_t x = std::min(text.find('x'), text.size());
    options.width = readNumber<int>(text.substr(0, x), "--size");
    options.height = readNumber<int>(text.substr(std::min(x + 1, text.size())), "--size");
    // Both limits are allowed values.
    const auto fits = [](int length) { return length >= 100 && length <= 8192; };
    if (!fits(options.width) || !fits(options.height)) throw std::invalid_argument("--size is out of reach");
}

}

Options readOptions(std::span<char*> arguments) {
    Options options;
    options.engine.width = 1138; // 16:9
    options.engine.height = 640;
    options.engine.assets = std::filesystem::absolute("assets");
    options.engine.home = usualHome();
    // An option given twice keeps its last value, except --pim and --skin, which collect all of
    // theirs.
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string_view option = arguments[i];
        // Moves the loop's own index on, so the value isn't read as an option next. `option` was
        // taken before that and still names the option in the message. Whatever follows counts as
        // the value, even if it begins with dashes.
        const auto value = [&] {
            if (++i == arguments.size()) throw std::invalid_argument(std::string(option) + " needs a value");
            return std::string_view(arguments[i]);
        };
        if (option == "--headless") {
            options.engine.headless = true;
        } else if (option == "--script") {
            options.script = value();
        } else if (option == "--server") {
            options.server = value();
        } else if (option == "--keys") {
            options.keys = value();
        } else if (option == "--name") {
            options.name = readName(value());
        } else if (option == "--visit") {
            options.visit = value();
        } else if (option == "--platform") {
            options.platform = value();
        } else if (option == "--market") {
            options.market = value();
        } else if (option == "--pim") {
            options.animations.emplace_back(value());
        } else if (option == "--skin") {
            options.skins.emplace_back(value());
        } else if (option == "--layout") {
            options.layout = value();
        } else if (option == "--shot") {
            // Made absolute here, so a relative path counts from the working directory at this
            // moment.
            options.shot = std::filesystem::absolute(value());
        } else if (option == "--size") {
            readSize(value(), options.engine);
        } else if (option == "--home") {
            options.engine.home = std::filesystem::absolute(value());
        } else if (option == "--assets") {
            options.engine.assets = std::filesystem::absolute(value());
        } else if (option == "--seed") {
            options.engine.seed = readNumber<uint64_t>(value(), "--seed");
        } else if (option == "--help") {
            options.help = true;
        } else {
            throw std::invalid_argument("unknown option " + std::string(option));
        }
    }
    // A picture needs a preview to show. It also turns headless on, whether or not --headless was
    // given.
    if (!options.shot.empty()) {
        if (options.animations.empty() && options.layout.empty())
            throw std::invalid_argument("--shot belongs to --pim or --layout");
        options.engine.headless = true;
    }
    // Either both are empty, for the embedded server, or both are given.
    if (options.server.empty() != options.keys.empty())
        throw std::invalid_argument("--server and --keys belong together");
    return options;
}

}
