// Levels: the player rises when they have gathered the experience.
#include "common/rules/Levels.h"
#include "server/core/Feature.h"

namespace server {
namespace {

using namespace common;

struct LevelSettings {
    static constexpr const char* FILE = "levels.json";

    int levelUpGold = 0; // times the new level
    int levelUpCandy = 0;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::levelUpGold>("levelUpGold"),
        member<&R::levelUpCandy>("levelUpCandy"),
    };
};

void levelUp(Call& call) {
    UserRecord user = call.user(call.player);
    const int span = getLevelSpan(user.level, call.data.settings);
    // Two requests can overlap; the second finds nothing left to do.
    const bool rises = span > 0 && call.items.num(ItemType::EXP) >= span;
    if (rises) {
        call.items.take(ItemType::EXP, span);
        ++user.level;
        const auto& settings = call.settings<LevelSettings>();
        call.items.add(ItemType::MONEY, settings.levelUpGold * user.level);
        call.items.add(ItemType::CASH, settings.levelUpCandy);
    }
    call.save(user);
    call.answer.set("updatedItems", std::vector<ItemRecord>());
    call.answer.set("levelUp", rises);
}

constexpr Endpoint ENDPOINTS[] = {{"levelUp.php", levelUp}};

}

extern const Feature LEVELS{.endpoints = ENDPOINTS, .load = loadSettings<LevelSettings>};

}
