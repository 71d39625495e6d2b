/*
 * Goes through the wolf decorations of the farm on screen until one guards the field; with no such
 * decoration the answer is false.
 */
#include "game/features/stealing/checkStealField.h"

#include "common/rules/Farms.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/DecoLists.h"

namespace game {

bool checkStealField(Game& game, const common::FieldRecord& field) {
    return std::ranges::any_of(
        game.use<CurrentDecoListProxy>().getWolfDecoList(), [&](const DecoRecord* guard) {
            return common::isGuarding(*guard, *game.use<EnvironmentData>().typeOf(*guard), field);
        });
}

}
