#include "game/loading/HintContentProxy.h"

#include "game/lib/Answer.h"
#include "game/lib/Config.h"
#include "game/lib/GameJSON.h"
#include "game/lib/chance.h"

namespace game {

HintContentProxy::HintContentProxy(Game& game)
    : Module(game) {
    const Answer tables = use<GameJSON>().loadStageTable("hint_table.json");
    hints_ = tables.get<std::vector<std::string>>(("hints_" + use<Config>().currentLanguage).c_str());
}

std::string HintContentProxy::getRandomHint() const {
    const std::string* hint = chance::oneOf(hints_);
    return hint ? *hint : "";
}

}
