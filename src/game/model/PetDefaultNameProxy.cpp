/*
 * Loads the default pet names for the current language once, a name per line without blank and '#'
 * lines, and hands out a random one.
 */
#include "game/model/PetDefaultNameProxy.h"

#include "engine/Engine.h"
#include "engine/Files.h"
#include "game/lib/Config.h"
#include "game/lib/chance.h"

#include <sstream>

namespace game {

PetDefaultNameProxy::PetDefaultNameProxy(Game& game)
    : Module(game) {
    const std::string file = "text/names_" + use<Config>().currentLanguage + ".txt";
    // An unreadable file counts as empty text, so names_ stays empty.
    std::istringstream lines(engine::Engine::get().files().readShipped(file).value_or(""));
    for (std::string line; std::getline(lines, line);)
        if (!line.empty() && line.front() != '#') names_.push_back(line);
}

std::string PetDefaultNameProxy::getRandomName() const {
    const std::string* name = chance::oneOf(names_);
    return name ? *name : "";
}

}
