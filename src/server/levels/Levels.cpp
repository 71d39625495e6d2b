// Levels: the player rises when they have gathered the experience.
#include "common/rules/Levels.h"
#include "server/Call.h"

namespace server {
namespace {

using namespace common;

void levelUp(Call& call) {
    UserRecord user = call.user(call.player);
    const int span = getLevelSpan(user.level, call.data.settings);
    // Two requests can overlap; the second finds nothing left to do.
    const bool rises = span > 0 && call.items.num(ItemType::EXP) >= span;
    if (rises) {
        call.items.take(ItemType::EXP, span);
        ++user.level;
        call.storage.save(call.player, user);
        call.items.add(ItemType::MONEY, call.settings.levelUpGold * user.level);
        call.items.add(ItemType::CASH, call.settings.levelUpCandy);
    }
    call.answer.set("user", call.sealed(user));
    call.answer.set("updatedItems", std::vector<ItemRecord>());
    call.answer.set("levelUp", rises);
}

constexpr Endpoint ENDPOINTS[] = {{"levelUp.php", levelUp}};

}

extern const Feature LEVELS;
const Feature LEVELS{ENDPOINTS};

}
