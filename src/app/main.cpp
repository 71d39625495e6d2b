#include "app/Meadow.h"
#include "app/Options.h"

#include <cstdio>

int main(int count, char** arguments) {
    app::Options options;
    try {
        options = app::readOptions({arguments + 1, arguments + count});
    } catch (const std::invalid_argument& mistake) {
        std::fprintf(stderr, "%s\n\n%s", mistake.what(), app::HELP);
        return 2;
    }
    if (options.help) return std::fputs(app::HELP, stdout), 0;

    engine::Engine engine(options.engine);
    app::showMeadow(engine.root());
    engine.run();
    return engine.quitStatus().value_or(0);
}
