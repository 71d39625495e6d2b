/*
 * Tells whether at least one decoration on the farm on screen guards the given field, stopping at
 * the first that does; decorations of an unknown type are passed over.
 */
#include "game/model/checkStealField.h"

#include "common/rules/Farms.h"
#include "game/model/DecoLists.h"
#include "game/model/EnvironmentData.h"

namespace game {

bool checkStealField(Game& game, const common::FieldRecord& field) {
    return std::ranges::any_of(game.use<CurrentDecoListProxy>().getList(),
                               [&](const common::DecoRecord& deco) {
                                   const common::DecoType* type = game.use<EnvironmentData>().typeOf(deco);
                                   return type && common::isGuarding(deco, *type, field);
                               });
}

}
