#include "game/model/PetDefaultNameProxy.h"

#include "engine/Engine.h"
#include "engine/Files.h"
#include "game/lib/Config.h"

#include <sstream>

namespace game {

PetDefaultNameProxy::PetDefaultNameProxy(Game& game)
    : Module(game) {
    const std::string file = "text/names_" + use<Config>().currentLanguage + ".txt";
    std::istringstream lines(engine::Engine::get().files().readShipped(file).value_or(""));
    for (std::string line; std::getline(lines, line);)
        if (!line.empty() && line.front() != '#') names_.push_back(line);
}

std::string PetDefaultNameProxy::getRandomName() const {
    if (names_.empty()) return {};
    std::uniform_int_distribution<std::size_t> any(0, names_.size() - 1);
    return names_[any(engine::Engine::get().random())];
}

}
