// Quests and achievements. The game asks for each step; the server counts for itself.
#include "common/records/types/Quest.h"
#include "common/records/types/Rows.h"
#include "common/rules/Prices.h"
#include "common/splitIds.h"
#include "server/core/Feature.h"
#include "server/features/quests/Goals.h"
#include "server/model/PlayerProgress.h"
#include "server/model/Rewards.h"

namespace server {
namespace {

using namespace common;

const QuestType& requestedType(Call& call) {
    const QuestType* type = call.data.questTypeList.find(call.id("questTypeId"));
    if (!type) throw Refusal{QUEST_NOT_AVAILABLE};
    return *type;
}

// For steps that need a quest already begun; one that was never added is refused.
QuestRecord recordOf(Call& call, const QuestType& type) {
    const auto quest = call.storage.find<QuestRecord>(call.player, type.id);
    if (!quest) throw Refusal{QUEST_NOT_AVAILABLE};
    return *quest;
}

QuestRecord newQuest(Call& call, const Id& questTypeId, QuestState state) {
    return {questTypeId, call.player, state, "", dateText(call.now())};
}

// cashPass holds the ids of the passed goals, separated by commas. It is split, not searched as
// text: in "3,17" goal 17 is passed, but goal 7 is not.
bool isPassed(const QuestRecord& quest, const QuestGoal& goal) {
    return std::ranges::count(splitIds(quest.cashPass), goal.id) > 0;
}

void addQuest(Call& call) {
    const QuestType& type = requestedType(call);
    // Comes before the lock check, so a repeated request gets the stored record back. A finished
    // quest is not reset to DOING, and a quest that has been locked since stays with the player.
    if (const auto quest = call.storage.find<QuestRecord>(call.player, type.id)) return call.save(*quest);
    if (!type.opened || isLock(type.lockBy, call)) throw Refusal{QUEST_NOT_AVAILABLE};
    call.save(newQuest(call, type.id, QuestState::DOING));
}

// After the rewards were given: a decoration among them must not lie beyond the player's slots.
void checkDecoSlots(Call& call, const std::vector<PriceRow>& rewards) {
    // Keeps only the slots that the player doesn't own. This relies on the usable slots being the
    // first ones of the full list: of 12 slots with 10 usable, the last 2 remain.
    auto beyond = call.items.slots(InvenType::DECO);
    beyond.erase(beyond.begin(), beyond.begin() + std::ssize(call.items.usableSlots(InvenType::DECO)));
    // It is enough that one stack of the reward's type lies beyond the limit. The refusal also
    // undoes the rewards that were just granted.
    for (const PriceRow& reward : rewards)
        if (reward.attr == Attr::DECO &&
            std::ranges::count(beyond, reward.id, &InventoryRecord::itemTypeId) > 0)
            throw Refusal{NO_DECO_SLOT};
}

// The goods that a goal asks for are only shown, not taken.
void finishQuest(Call& call) {
    const QuestType& type = requestedType(call);
    QuestRecord quest = recordOf(call, type);
    if (quest.state == QuestState::COMPLETE) return call.save(quest); // the first answer was lost
    // A goal that was paid for isn't counted at all, so its amount may still be short.
    for (const QuestGoal& goal : type.goals)
        if (!isPassed(quest, goal) && !isMet(call, goal)) throw Refusal{QUEST_NOT_COMPLETE};
    grant(call, type.rewards);
    checkDecoSlots(call, type.rewards);
    quest.state = QuestState::COMPLETE;
    call.save(quest);
}

void passQuest(Call& call) {
    const QuestType& type = requestedType(call);
    QuestRecord quest = recordOf(call, type);
    // A negative index turns into a huge unsigned number, so the one comparison below refuses it
    // together with an index past the end.
    const auto index = static_cast<std::size_t>(call.number("goalIndex"));
    if (index >= type.goals.size() || type.goals[index].passPrice <= 0) throw Refusal{QUEST_NOT_AVAILABLE};
    const QuestGoal& goal = type.goals[index];
    // Reckoned from the progress that the server counts at this moment; the request has no say in
    // the price.
    const int price = getPassPrice(goal, goalCount(call, goal));
    // A goal already passed, a finished quest or a price of 0 costs nothing and is answered with
    // the unchanged record. So a request that is repeated doesn't charge twice.
    if (quest.state == QuestState::DOING && !isPassed(quest, goal) && price > 0) {
        call.items.take(ItemType::CASH, price);
        // Grows from "" to "3" and then to "3,17", the form that isPassed splits.
        quest.cashPass += (quest.cashPass.empty() ? "" : ",") + goal.id.text();
    }
    call.save(quest);
}

void addToLogin(Call& call) {
    // Both lists must be in the answer even when the player has no quest for one of them.
    for (const char* list : {"ownerQuests", "completedQuests"}) call.answer.setEmpty(list);
    // Whatever isn't DOING goes to the completed ones.
    for (const QuestRecord& quest : call.storage.all<QuestRecord>(call.player))
        call.answer.add(quest.state == QuestState::DOING ? "ownerQuests" : "completedQuests", quest);
}

struct QuestPlan {
    std::vector<Id> questsDoing, questsDone; // one that stands in both is done
    template <class R>
    static constexpr Member MEMBERS[] = {member<&R::questsDoing>("questsDoing"),
                                         member<&R::questsDone>("questsDone")};
};

// The order of the two calls settles duplicates: records are kept by quest type, so the later
// COMPLETE overwrites DOING.
void prepare(Call& call, const QuestPlan& plan) {
    const auto give = [&](const std::vector<Id>& ids, QuestState state) {
        for (const Id& id : ids) {
            if (!call.data.questTypeList.find(id))
                throw std::invalid_argument("plan: there is no quest " + id.text());
            call.save(newQuest(call, id, state));
        }
    };
    give(plan.questsDoing, QuestState::DOING);
    give(plan.questsDone, QuestState::COMPLETE);
}

constexpr Endpoint ENDPOINTS[] = {
    {"addQuest.php", addQuest},
    {"finishQuest.php", finishQuest},
    {"passQuest.php", passQuest},
};

}

extern const Feature QUESTS{
    .endpoints = ENDPOINTS, .addToLogin = addToLogin, .plan = planPart<QuestPlan, prepare>()};

}
