/*
 * Reads the hints of the current language once, at construction, from a shipped JSON table and
 * hands out random ones.
 */
#include "game/loadingScreen/HintContentProxy.h"

#include "engine/Engine.h"
#include "engine/Files.h"
#include "game/lib/Answer.h"
#include "game/lib/Config.h"
#include "game/lib/chance.h"

namespace game {

HintContentProxy::HintContentProxy(Game& game)
    : Module(game) {
    const auto text = engine::Engine::get().files().readShipped("hint_table.json");
    const Answer tables = Answer::decode(text.value_or("")).value_or(Answer());
    hints_ = tables.get<std::vector<std::string>>(("hints_" + use<Config>().currentLanguage).c_str());
}

std::string HintContentProxy::getRandomHint() const {
    const std::string* hint = chance::oneOf(hints_);
    // Without a hint to pick the result is an empty text, so callers need no null check.
    return hint ? *hint : "";
}

}
