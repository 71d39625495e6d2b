/*
 * Loads the stored switches once at construction, or takes the defaults when there is no table.
 * Each toggle is saved before its notice goes out.
 */
#include "game/options/OptionProxy.h"

#include "game/lib/GameJSON.h"

namespace game {

namespace {

constexpr const char* FILE_NAME = "userPreference.dat";

}

OptionProxy::OptionProxy(Game& game)
    : Module(game)
    , options_(use<GameJSON>().loadTable<Options>(FILE_NAME).value_or(Options{})) {}

void OptionProxy::toggleOption(bool Options::*option) {
    options_.*option = !(options_.*option);
    use<GameJSON>().saveTable(FILE_NAME, options_);
    send(UPDATE);
}

}
