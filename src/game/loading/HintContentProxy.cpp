/*
 * Reads the hints once, at construction, and then picks one at random for each request.
 */
#include "game/loading/HintContentProxy.h"

#include "game/lib/Answer.h"
#include "game/lib/Config.h"
#include "game/lib/GameJSON.h"
#include "game/lib/chance.h"

namespace game {

HintContentProxy::HintContentProxy(Game& game)
    : Module(game) {
    const Answer tables = use<GameJSON>().loadStageTable("hint_table.json");
    // A language without a list of its own falls back to the English hints.
    const Answer own = tables[("hints_" + use<Config>().currentLanguage).c_str()];
    hints_ = (own ? own : tables["hints_en"]).as<std::vector<std::string>>();
}

std::string HintContentProxy::getRandomHint() const {
    // An empty list gives null, which becomes an empty text.
    const std::string* hint = chance::oneOf(hints_);
    return hint ? *hint : "";
}

}
