// Craft orders: a set a day, each delivered once.
#include "common/records/CraftQuest.h"
#include "common/records/types/Quest.h"
#include "server/core/Feature.h"
#include "server/features/quests/Goals.h"
#include "server/model/Deadlines.h"
#include "server/model/Farm.h"
#include "server/model/PlayerProgress.h"
#include "server/model/Rewards.h"

namespace server {

// The key is the order's place in the set, not its quest id, so finishCraftQuest can find it by
// the questLevel that the game sends.
template <> struct Shelf<common::CraftQuestInfo> {
    static constexpr std::string_view KIND = "craftOrder";
    static Id key(const common::CraftQuestInfo& order) { return order.questLevel; }
    static ChangeLists lists(const common::CraftQuestInfo&) { return {"updatedCraftQuests"}; }
};

// The key is the same for every row, so a player has one running time for the whole set.
template <> struct Shelf<common::CraftQuestCondition> {
    static constexpr std::string_view KIND = "craftOrderSet";
    static Id key(const common::CraftQuestCondition&) { return {}; }
};

namespace {

using namespace common;

struct CraftOrderSettings {
    static constexpr const char* FILE = "craftOrders.json";
    int orders = 0, seconds = 0; // of a set

    template <class R>
    static constexpr Member MEMBERS[] = {member<&R::orders>("orders"), member<&R::seconds>("seconds")};
};

// A player who never had a set gets a remaining time of 0, so getCraftQuestList can treat them
// like one whose set has run out.
CraftQuestCondition conditionOf(Call& call) {
    return call.storage.find<CraftQuestCondition>(call.player).value_or(CraftQuestCondition{.remainTime = 0});
}

// Shows what is stored and draws nothing, so a login can still show a set whose time is up. Only
// getCraftQuestList replaces it.
void addSet(Call& call) {
    call.answer.set("updatedCraftQuests", call.storage.all<CraftQuestInfo>(call.player));
    call.answer.set("craftQuestCondition", conditionOf(call));
}

// Sampling is without repetition, so no order comes twice in a set. With 3 open types and a
// setting of 5, all 3 are drawn. The sample keeps the order of the type list, and so the levels
// follow that list, too.
std::vector<Id> drawOrders(Call& call) {
    std::vector<Id> open, drawn;
    for (const QuestType& type : call.data.craftQuestTypeList)
        if (type.opened && !isLock(type.lockBy, call)) open.push_back(type.id);
    std::ranges::sample(open, std::back_inserter(drawn), call.settings<CraftOrderSettings>().orders,
                        call.world.random);
    return drawn;
}

// The old rows must go first, delivered or not. New ones overwrite only their own levels: after a
// set of 5, a set of 3 would otherwise leave the old levels 4 and 5 standing.
void beginSet(Call& call, const std::vector<Id>& typeIds) {
    for (const CraftQuestInfo& old : call.storage.all<CraftQuestInfo>(call.player))
        call.storage.remove(call.player, old);
    int level = 0;
    for (const Id& id : typeIds)
        call.storage.save(call.player, CraftQuestInfo{id, ++level, call.player, dateText(call.now())});
    const double seconds = call.settings<CraftOrderSettings>().seconds;
    call.storage.save(call.player, CraftQuestCondition{.remainTime = seconds});
}

void getCraftQuestList(Call& call) {
    if (isLock(call.data.settings.craftQuest, call)) throw Refusal{QUEST_NOT_AVAILABLE};
    // Even an empty draw stores a new time, so the next attempt waits until that has passed.
    if (isDue(conditionOf(call).remainTime)) beginSet(call, drawOrders(call));
    addSet(call);
}

// An order can be delivered until the game has asked for the next set.
void finishCraftQuest(Call& call) {
    auto order = call.storage.find<CraftQuestInfo>(call.player, call.number("questLevel"));
    const QuestType* type = order ? call.data.craftQuestTypeList.find(order->questId) : nullptr;
    // Without an order the type is null as well, so the first test also guards the access to
    // order->state. A delivered order is refused here, which keeps the rewards from being given
    // twice.
    if (!type || order->state != QuestState::DOING) throw Refusal{QUEST_NOT_AVAILABLE};
    // Every goal is checked before the first item is taken.
    for (const QuestGoal& goal : type->goals)
        if (!isMet(call, goal)) throw Refusal{NOT_ENOUGH_ITEM};
    // Only items are handed over. Goals of other kinds, such as decorations or pets, are just
    // counted.
    for (const QuestGoal& goal : type->goals)
        if (goal.requirements.attr == Attr::ITEM)
            call.items.take(goal.requirements.id, goal.requirements.amount);
    grant(call, type->rewards);
    // The row stays in storage as complete, so the list goes on showing it until beginSet clears
    // the set.
    order->state = QuestState::COMPLETE;
    order->updatedAt = dateText(call.now());
    call.save(*order);
    call.answer.set("craftQuestCondition", conditionOf(call));
}

struct CraftOrderPlan {
    std::vector<Id> craftOrders; // a set that has just begun
    template <class R> static constexpr Member MEMBERS[] = {member<&R::craftOrders>("craftOrders")};
};

// All ids are checked before beginSet removes anything. A plan without orders leaves the player's
// set as it is.
void prepare(Call& call, const CraftOrderPlan& plan) {
    for (const Id& id : plan.craftOrders)
        if (!call.data.craftQuestTypeList.find(id))
            throw std::invalid_argument("plan: there is no craft order " + id.text());
    if (!plan.craftOrders.empty()) beginSet(call, plan.craftOrders);
}

constexpr Endpoint ENDPOINTS[] = {
    {"getCraftQuestList.php", getCraftQuestList},
    {"finishCraftQuest.php", finishCraftQuest},
};

}

extern const Feature CRAFT_ORDERS{.endpoints = ENDPOINTS,
                                  .load = loadSettings<CraftOrderSettings>,
                                  .addToLogin = addSet,
                                  .plan = planPart<CraftOrderPlan, prepare>()};

}
