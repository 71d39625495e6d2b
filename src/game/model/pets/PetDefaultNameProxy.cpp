/*
 * Reads the names for the run's language once, at construction, with English for languages other
 * than Korean and Japanese. The random pick may repeat a name in use. The fresh pick first strikes
 * out the names of all the player's pets, stock included, and falls back to the random pick when
 * none is left.
 */
#include "game/model/pets/PetDefaultNameProxy.h"

#include "common/TextReader.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "game/lib/Config.h"
#include "game/lib/chance.h"
#include "game/model/pets/PetLists.h"

namespace game {

PetDefaultNameProxy::PetDefaultNameProxy(Game& game)
    : Module(game) {
    const std::string& language = use<Config>().currentLanguage;
    const std::string file =
        "text/names_" + (language == "ko" || language == "ja" ? language : "en") + ".txt";
    const std::string text = engine::Engine::get().files().readShipped(file).value_or("");
    for (const common::TextLine& line : common::linesOf(text, file)) names_.emplace_back(line.text);
}

std::string PetDefaultNameProxy::getRandomName() const {
    const std::string* name = chance::oneOf(names_);
    return name ? *name : "";
}

std::string PetDefaultNameProxy::getFreshName() const {
    auto names = names_;
    for (const common::PetRecord& pet : use<OwnerPetListProxy>().getTotalPetList())
        std::erase(names, pet.name);
    const std::string* name = chance::oneOf(names);
    return name ? *name : getRandomName();
}

}
