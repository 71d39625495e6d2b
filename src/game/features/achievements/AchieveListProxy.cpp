/*
 * Keeps the achievements, builds their sorted list and announces those that have become claimable.
 * Loading the owner's data fills achievements_ and forgets earlier announcements; after that each
 * dispatched response triggers a check. The list is rebuilt on request from quest and lock state,
 * while announced_ carries over between checks so that one achievement isn't announced again and
 * again. Progress texts are worked out from the lock condition when asked for.
 */
#include "game/features/achievements/AchieveListProxy.h"

#include "common/records/types/Quest.h"
#include "common/records/types/Rows.h"
#include "common/rules/Locks.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/player/LockConditions.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/model/player/QuestTypeInfoProxy.h"
#include "game/model/player/UserActionProxy.h"
#include "game/model/screen/InputModeProxy.h"

namespace game {

using common::QuestType;

AchieveListProxy::AchieveListProxy(Game& game)
    : Module(game) {
    observe(LoadOwnerDataCmd::COMPLETE, [this] {
        onGameSceneMediatorInit();
        onUserAchieveCompleteCheck();
    });
    observe(DispatchResponseCmd::DISPATCHED, [this] { onUserAchieveCompleteCheck(); });
}

void AchieveListProxy::onGameSceneMediatorInit() {
    // Must be empty before the check that follows loading, or achievements announced earlier would
    // stay silent.
    announced_.clear();
    achievements_ = use<QuestTypeInfoProxy>().getQuestListByType(common::QUEST_TYPE::ACHIEVEMENT);
    questTypeInfoListSort();
}

bool AchieveListProxy::waitsForPrecede(const QuestType& type) const {
    // An earlier quest that isn't among the achievements holds nothing back, even when incomplete.
    return type.precede && std::ranges::count(achievements_, *type.precede, &QuestType::id) > 0 &&
           !use<OwnerQuestInfoProxy>().isCompleteQuest(*type.precede);
}

void AchieveListProxy::questTypeInfoListSort() {
    const auto& quests = use<OwnerQuestInfoProxy>();
    sorted_.clear();
    for (const QuestType* type : achievements_) {
        if (quests.isCompleteQuest(type->id))
            sorted_.push_back({type, Achievement::COMPLETE});
        else if (!quests.isDoingQuest(type->id) && !waitsForPrecede(*type))
            sorted_.push_back(
                {type, use<LockConditions>().isLock(type->lockBy) ? Achievement::LOCKED : Achievement::OPEN});
    }
    // Descending order puts what belongs on top at the end: OPEN with ranks 1 and 2 and LOCKED
    // with rank 1 become LOCKED 1, OPEN 2, OPEN 1.
    std::ranges::stable_sort(sorted_, std::greater(),
                             [](const Achievement& one) { return std::pair(one.sortNum, one.type->rank); });
}

void AchieveListProxy::onUserAchieveCompleteCheck() {
    const auto& locks = use<LockConditions>();
    // Returning before the loop also leaves announced_ untouched, so what becomes claimable while
    // the window is open can still be announced later.
    if (use<InputModeProxy>().is({InputModeProxy::ACHEIVE_WINDOW})) return;
    if (locks.isLock(use<EnvironmentData>().settings.achieveIcon)) return;
    for (const QuestType* type : achievements_) {
        const bool canBeClaimed = !use<OwnerQuestInfoProxy>().getQuest(type->id) &&
                                  !locks.isLock(type->lockBy) && !waitsForPrecede(*type);
        // checkCompleteList records the id as it tests it, so it must come after canBeClaimed. The
        // return limits a check to one notice; further achievements wait for the next response.
        if (canBeClaimed && checkCompleteList(type->id)) return send(ACHIEVE_COMPLETE);
    }
}

std::string AchieveListProxy::getLockDoingStr(const std::optional<common::LockBy>& lockBy) const {
    if (!lockBy) return "";
    const auto [current, goal] = progressOf(*lockBy);
    // Both are zero when no condition is set, and then there is no count to show.
    if (current == 0 && goal == 0) return "";
    return "(" + std::to_string(current) + " /" + std::to_string(goal) + ")";
}

// The player's count and the goal. They are those of the first kind of condition below that is set; of
// several conditions of that kind, the last one counts.
std::pair<int64_t, int64_t> AchieveListProxy::progressOf(const common::LockBy& lock) const {
    const auto player = use<LockConditions>().progress();
    using common::Progress;
    // The order of the rows decides: with maxLevel 10 and minLevel 5 both set, a player of level 3
    // gets 3 of 10. Each row pairs a bound with the count that it limits.
    const std::pair<std::optional<int>, int (Progress::*)() const> bounds[] = {
        {lock.maxLevel, &Progress::level},           {lock.minLevel, &Progress::level},
        {lock.sizeMin, &Progress::farmSize},         {lock.sizeMax, &Progress::farmSize},
        {lock.petNumMin, &Progress::adultPetNum},    {lock.petNumMax, &Progress::adultPetNum},
        {lock.babyPetNumMin, &Progress::babyPetNum}, {lock.babyPetNumMax, &Progress::babyPetNum},
        {lock.friendNumMin, &Progress::friendNum},   {lock.friendNumMax, &Progress::friendNum},
    };
    for (const auto& [bound, count] : bounds)
        if (bound) return {(*player.*count)(), *bound};
    if (!lock.petHave.empty()) return {player->petNum(lock.petHave.back().id), lock.petHave.back().num};
    if (!lock.itemHave.empty()) return {player->itemNum(lock.itemHave.back().id), lock.itemHave.back().num};
    if (!lock.decoPlaced.empty())
        return {use<CurrentDecoListProxy>().getDecoCount(lock.decoPlaced.back().id),
                lock.decoPlaced.back().num};
    // Searched from the back, skipping goals of zero: with the goals 5, 3 and 0, the 3 counts.
    for (auto counted = lock.action.rbegin(); counted != lock.action.rend(); ++counted)
        if (counted->num > 0) return {use<UserActionProxy>().getActionNum(counted->id), counted->num};
    return {};
}

}
