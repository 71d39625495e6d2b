// Choosing the three pets for the charm battle, and training them.
#include "common/records/types/Pet.h"
#include "common/splitIds.h"
#include "server/core/Feature.h"
#include "server/features/battle/Standing.h"
#include "server/model/Farm.h"
#include "server/model/Postbox.h"

#include <set>

namespace server {
namespace {

using namespace common;

constexpr int DRAWS = 10'000;

// A grown pet of the player, on any farm or in the stock.
std::optional<PetRecord> findAdult(Call& call, const Id& petId) {
    // The search is limited to the records of the calling player, so the id of somebody else's pet
    // finds nothing.
    const auto pet = call.storage.find<PetRecord>(call.player, petId);
    const PetType* type = pet ? call.data.typeOf(*pet) : nullptr;
    return type && !isBaby(*pet, *type) && pet->sheepartId == 0 ? pet : std::nullopt;
}

bool areDifferentAdults(Call& call, const std::vector<Id>& petIds) {
    // A set drops repeated ids, so a pet named twice makes it smaller than the list. An empty list
    // passes both tests; setCharmBattlePets therefore checks the size first, while prepare accepts
    // it as "no team".
    return std::set(petIds.begin(), petIds.end()).size() == petIds.size() &&
           std::ranges::all_of(petIds, [&](const Id& petId) { return findAdult(call, petId).has_value(); });
}

void setCharmBattlePets(Call& call) {
    BattleStanding standing = ownStanding(call);
    standing.team = call.ids("petId");
    if (standing.team.size() != BATTLE_TEAM_SIZE) throw Refusal{ARGUMENT, "the team isn't complete"};
    if (!areDifferentAdults(call, standing.team)) throw Refusal{NOT_FOUND_PET};
    // From here on rankOf gives a rank instead of 0, with whatever score the standing already has.
    standing.isRanked = true;
    call.storage.save(call.player, standing);
    call.answer.set("petIdList", joinIds(standing.team));
}

template <class Number> Number atLevel(const std::vector<Number>& table, int level) {
    // The table starts with level 1: level 3 reads index 2. The highest level is refused because
    // no training leads beyond it, and a table that is too short refuses the level as well.
    if (level < 1 || level >= MAX_CHARM_LEVEL || level > std::ssize(table))
        throw Refusal{ARGUMENT, "no such charm level"};
    return table[static_cast<std::size_t>(level) - 1];
}

// trainForGold and trainForCandy take the price of a training, and return the levels that it brings.
int trainForGold(Call& call, int level) {
    call.items.take(ItemType::MONEY, atLevel(call.data.charmBattle.upgradeCost, level));
    call.answer.set("useCandy", false);
    // The probability is a fraction: 0.25 lets the draws below 2,500 win. The gold is already
    // taken at this point, whatever the draw brings.
    return call.random(DRAWS) < atLevel(call.data.charmBattle.upgradeProbability, level) * DRAWS ? 1 : 0;
}

int trainForCandy(Call& call, int level) {
    call.items.take(ItemType::CASH, atLevel(call.data.charmBattle.upgradeCandy, level));
    return levelsForCandy(level);
}

// A failed training is an "ok" answer: the gold is spent.
void charmBattleTaraining(Call& call) {
    // Has to come before the pet is read. The copy read below is saved as a whole at the end and
    // would overwrite anything that settling changes in the same record.
    settleFarm(call, call.player);
    auto pet = findAdult(call, call.id("petId"));
    if (!pet) throw Refusal{NOT_FOUND_PET};
    // A reference into the record, so that raising it below changes what is saved. The training
    // functions get the old level by value, and price and chance both depend on that one.
    int& level = pet->charmBattleLevel;
    const int gained = call.number("useCandy") == 1 ? trainForCandy(call, level) : trainForGold(call, level);
    level += gained;
    call.storage.save(call.player, *pet);
    call.answer.add("updateCharmbattlePet", *pet);
    call.answer.set("upgradeSuccess", gained > 0);
    call.answer.set("charmBattleLevel", level);
}

void addToLogin(Call& call) {
    const auto& settings = call.settings<BattleSettings>();
    BattleStanding standing = ownStanding(call);
    // The exchange clears the prize in the same step that reads it, and saveStanding below stores
    // the zero, so a prize is posted once. The standing is saved without a prize too, which keeps
    // the rollover of ownStanding.
    if (const int candies = std::exchange(standing.prizeDue, 0))
        post(call, call.player,
             {settings.prizeSender, settings.prizeMessage,
              attachmentOf({Attr::ITEM, ItemType::CASH, candies})});
    saveStanding(call, standing, "updatedCharmBattlePets");
}

// "battle": {"team": [0, 1, 2], "score": 120, "freeBattles": 0}
struct TeamPlan {
    std::vector<Id> team;
    int score = 0;
    // Optional, because 0 is a real value here, "none left today", while a missing one keeps the
    // number from ownStanding.
    std::optional<int> freeBattles;

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::team>("team"),
        member<&R::score>("score"),
        member<&R::freeBattles>("freeBattles"),
    };
};

struct BattlePlan {
    // A plan without this part leaves the standing untouched.
    std::optional<TeamPlan> battle;
    template <class R> static constexpr Member MEMBERS[] = {member<&R::battle>("battle")};
};

// A plan that replaces the pets of its base may lack some of the base's team. Then the player has no team.
void prepare(Call& call, const BattlePlan& plan) {
    if (!plan.battle) return;
    if (plan.battle->team.size() > BATTLE_TEAM_SIZE)
        throw std::invalid_argument("plan: the team is too large");
    BattleStanding standing = ownStanding(call);
    // Fewer pets than a full team are accepted here, unlike in setCharmBattlePets. If a pet is
    // missing, the team of the standing stays as it was.
    if (areDifferentAdults(call, plan.battle->team)) standing.team = plan.battle->team;
    standing.score = plan.battle->score;
    standing.freeBattles = plan.battle->freeBattles.value_or(standing.freeBattles);
    // Follows from the team that is really set: a plan may give a score to a player without a
    // team, but no rank.
    standing.isRanked = !standing.team.empty();
    call.storage.save(call.player, standing);
}

constexpr Endpoint ENDPOINTS[] = {
    {"setCharmBattlePets.php", setCharmBattlePets},
    {"charmBattleTaraining.php", charmBattleTaraining},
};

}

// BattleSettings are loaded by this feature; the rankings and the standings read the same settings
// without loading them.
extern const Feature BATTLE_TEAMS{.endpoints = ENDPOINTS,
                                  .load = loadSettings<BattleSettings>,
                                  .addToLogin = addToLogin,
                                  .plan = planPart<BattlePlan, prepare>()};

}
