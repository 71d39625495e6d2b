/*
 * Keeps the present craft orders and the time left until the next set. A login fills both; later
 * changes touch just the orders already in the set. When a condition arrives whose time is up, a
 * background fetch is scheduled, and each refusal doubles the wait before the next try. A fetch
 * that finds the orders locked sends nothing and sets wasLocked_, so that the next change to the
 * quest list schedules another.
 */
#include "game/features/quests/CraftQuests.h"

#include "common/records/types/Quest.h"
#include "game/features/quests/CraftQuestCommands.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/lib/GameTimer.h"
#include "game/model/EnvironmentData.h"
#include "game/model/player/LockConditions.h"
#include "game/model/player/OwnerQuestInfoProxy.h"

#include <cmath>
#include <utility>

namespace game {

using common::CraftQuestInfo;

CraftQuestInfoProxy::CraftQuestInfoProxy(Game& game)
    : Module(game) {
    auto& dispatch = use<DispatchResponseCmd>();
    // The quests come first in a login, and clear the old orders should it lack new ones (today none does).
    observe(OwnerQuestInfoProxy::UPDATE, [this] { quests_.clear(); });
    dispatch.on(DispatchResponseCmd::LOGIN, "updatedCraftQuests",
                [this](const Answer& list) { update(list.as<Records>()); });
    dispatch.on(DispatchResponseCmd::CHANGES, "updatedCraftQuests",
                [this](const Answer& list) { updateList(list.as<Records>()); });
}

void CraftQuestInfoProxy::update(const Records& all) {
    quests_.clear();
    for (const CraftQuestInfo& quest : all) quests_[quest.questId] = quest;
    send(UPDATE, quests_);
}

void CraftQuestInfoProxy::updateList(const Records& changed) {
    for (const CraftQuestInfo& quest : changed)
        if (quests_.contains(quest.questId)) quests_[quest.questId] = quest;
}

// The pointer is good until the next update() or quest notice, both of which clear the map.
const CraftQuestInfo* CraftQuestInfoProxy::getQuestInfo(const Id& questId) const {
    const auto found = quests_.find(questId);
    return found == quests_.end() ? nullptr : &found->second;
}

std::optional<int> CraftQuestInfoProxy::getQuestLevel(const Id& questId) const {
    const CraftQuestInfo* quest = getQuestInfo(questId);
    return quest ? std::optional(quest->questLevel) : std::nullopt;
}

CraftQuestInfoProxy::Records CraftQuestInfoProxy::getDoingQuestList() const {
    Records open;
    // Orders of an unknown type must be dropped here, because isReady() uses the type it finds
    // without a test for null.
    for (const auto& [id, quest] : quests_)
        if (quest.state == common::QuestState::DOING && use<EnvironmentData>().craftQuestTypeList.find(id))
            open.push_back(quest);
    // The partition keeps the order by id within both groups: of orders 1, 2 and 3 with only 1
    // ready, the result is 2, 3, 1.
    std::ranges::stable_partition(open, [this](const CraftQuestInfo& quest) { return !isReady(quest); });
    return open;
}

bool CraftQuestInfoProxy::isReady(const CraftQuestInfo& quest) const {
    return std::ranges::all_of(use<EnvironmentData>().craftQuestTypeList.find(quest.questId)->goals,
                               [this](const common::QuestGoal& goal) { return checkComplete(goal); });
}

bool CraftQuestInfoProxy::checkComplete(const common::QuestGoal& goal) const {
    return use<OwnerQuestInfoProxy>().checkComplete(goal);
}

bool CraftQuestInfoProxy::isCraftLock() const {
    const auto& condition = use<EnvironmentData>().settings.craftQuestIcon;
    return !condition || use<LockConditions>().isLock(condition) || countDoingQuest() == 0;
}

CraftQuestConditionProxy::CraftQuestConditionProxy(Game& game)
    : Module(game) {
    use<DispatchResponseCmd>().on(DispatchResponseCmd::LOGIN, "craftQuestCondition",
                                  [this](const Answer& condition) { update(condition); });
    observe(GameTimer::PROXY_TIMER, [this](int seconds) { countDown(seconds); });
    // The first set follows the quest that unlocks the orders, not the next login.
    observe(OwnerQuestInfoProxy::UPDATE_LIST, [this] {
        // The exchange lets one notice schedule one fetch. If the orders are still locked by then,
        // fetch() sets the flag again.
        if (std::exchange(wasLocked_, false)) fetchLater();
    });
}

void CraftQuestConditionProxy::update(const Answer& condition) {
    if (!condition) return;
    condition.mergeInto(condition_);
    delay_ = FIRST_DELAY;
    if (condition_.remainTime <= 0) fetchLater();
    send(UPDATE);
}

int CraftQuestConditionProxy::getRemainTime() const {
    constexpr double LIMIT = 1e9; // the number comes from outside
    // The clamp comes before the cast, since a double beyond the range of int has no defined
    // result. 59.4 gives 59, and 1e12 gives 1000000000.
    return static_cast<int>(std::floor(std::clamp(condition_.remainTime, -LIMIT, LIMIT)));
}

// With 3 seconds left, a step of 5 gives -2 and one last notice; after that the count rests.
// Running out starts no fetch here.
void CraftQuestConditionProxy::countDown(int seconds) {
    if (condition_.remainTime <= 0) return;
    condition_.remainTime -= seconds;
    send(UPDATE_TIMER);
}

void CraftQuestConditionProxy::fetchLater() {
    // A new token replaces the old one, whose timer then finds its weak pointer expired. So of
    // several scheduled fetches only the latest runs.
    pendingFetch_ = std::make_shared<bool>();
    game().after(delay_, [this, pending = std::weak_ptr(pendingFetch_)] {
        if (!pending.expired()) fetch(true);
    });
}

void CraftQuestConditionProxy::fetch(bool inBackground) {
    wasLocked_ = use<LockConditions>().isLock(use<EnvironmentData>().settings.craftQuest);
    if (wasLocked_) return;
    pendingFetch_.reset();
    use<GetCraftQuestCmd>().run(inBackground, [this, inBackground] {
        if (!inBackground) return;
        // Refusals in a row give waits of 10, 20, 40, 80, 160 and then 300 seconds, until a
        // condition arrives and sets the delay back to 5.
        delay_ = std::min(delay_ * 2, LONGEST_DELAY);
        fetchLater();
    });
}

}
