// Levels: the player rises when they have gathered the experience.
#include "common/rules/Levels.h"

#include "common/records/types/Settings.h"
#include "server/core/Feature.h"
#include "server/model/Farm.h"
#include "server/model/Postbox.h"

namespace server {
namespace {

using namespace common;

// What the village writes to a player who reaches this level.
struct LevelLetter {
    int level = 0;
    Letter letter;

    template <class R>
    static constexpr Member MEMBERS[] = {member<&R::level>("level"), member<&R::letter>("letter")};
};

struct LevelSettings {
    static constexpr const char* FILE = "levels.json";

    int levelUpGold = 0; // times the new level
    int levelUpCandy = 0;
    std::vector<LevelLetter> letters;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::levelUpGold>("levelUpGold"),
        member<&R::levelUpCandy>("levelUpCandy"),
        member<&R::letters>("letters"),
    };
};

// A beginner's crops don't wither. From here on they do, as if they had ripened just now.
void startWithering(Call& call) {
    for (FieldRecord& field : call.storage.all<FieldRecord>(call.player)) {
        if (field.state != FieldState::BEARED) continue;
        field.passUpdatedAt = 0;
        call.save(field);
    }
}

void levelUp(Call& call) {
    UserRecord user = call.user(call.player);
    const int span = getLevelSpan(user.level, call.data.settings);
    // Two requests can overlap; the second finds nothing left to do.
    const bool rises = span > 0 && call.items.num(ItemType::EXP) >= span;
    const bool wasProtected = isProtected(call, call.player, &NewbieAdvantage::N1);
    if (rises) {
        call.items.take(ItemType::EXP, span);
        ++user.level;
        const auto& settings = call.settings<LevelSettings>();
        call.items.add(ItemType::MONEY, settings.levelUpGold * user.level);
        call.items.add(ItemType::CASH, settings.levelUpCandy);
        for (const auto& [level, letter] : settings.letters)
            if (level == user.level) post(call, call.player, letter);
    }
    call.save(user);
    if (wasProtected && !isProtected(call, call.player, &NewbieAdvantage::N1)) startWithering(call);
    call.answer.setEmpty("updatedItems");
    call.answer.set("levelUp", rises);
}

constexpr Endpoint ENDPOINTS[] = {{"levelUp.php", levelUp}};

}

extern const Feature LEVELS{.endpoints = ENDPOINTS, .load = loadSettings<LevelSettings>};

}
