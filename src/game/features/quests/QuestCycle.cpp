/*
 * Decides when a running quest is finished and which quest is asked for next.
 * CheckCompleteQuestCmd wakes on every dispatched answer and when the owner's data has loaded; it
 * announces progress, sends the requests to finish and then runs TryGenerateQuestCmd. Both lean on
 * Letters for what the player has read and on the locks in QuestTypeInfoProxy for what is still
 * being added. The marks in completeRequestSendList keep repeated checks from sending the same
 * request twice.
 */
#include "game/features/quests/QuestCycle.h"

#include "common/records/types/Quest.h"
#include "game/features/quests/Letters.h"
#include "game/features/quests/QuestCommands.h"
#include "game/lib/DispatchResponseCmd.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/LoadEnvironmentDataCmd.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/LockConditions.h"
#include "game/model/player/OwnerQuestInfoProxy.h"
#include "game/model/player/QuestTypeInfoProxy.h"
#include "game/model/screen/InputModeProxy.h"

namespace game {

using common::Attr;
using common::QuestGoal;
using common::QuestType;

namespace {

// Where an answer lists the changes of what a goal counts.
constexpr struct {
    // SCORE and EXTEND have no row here, since announceProgress() deals with them after the table.
    Attr attr;
    const char *list, *key;
} COUNTED[] = {
    {Attr::ITEM, "updatedItems", "itemTypeId"},
    {Attr::DECO, "updatedDecos", "decoTypeId"},
    {Attr::PET, "updatedPets", "petTypeId"},
    {Attr::ACTION, "updatedActions", "actionId"},
};

}

void TryGenerateQuestCmd::run() const {
    const auto& letters = use<Letters>();
    // A running quest whose letter was lost does not count, as the player has nothing to go on
    // with until it is given again.
    const bool hasQuest =
        std::ranges::any_of(use<OwnerQuestInfoProxy>().getDoingQuestList(),
                            [&](const auto& running) { return !letters.isLost(running.first); });
    // One request at a time. The callback passed below is empty and exists for its capture, which
    // keeps the letter registered while the request holds on to it.
    if (use<AddUserQuestCmd>().isUnderWay() || (hasQuest && !letters.areWelcome())) return;
    // The letter is registered before the answer, as the letter of new craft orders may arrive in between.
    if (const QuestType* type = findGeneratableQuest())
        use<AddUserQuestCmd>().run(type->id, [letter = use<Letters>().add(type)] {});
    else
        use<Letters>().noneIsLeft();
}

// The order of the list decides: the first match wins, and null means that nothing can be asked
// for now.
const QuestType* TryGenerateQuestCmd::findGeneratableQuest() const {
    for (const QuestType* type : use<QuestTypeInfoProxy>().getQuestInfoList())
        if (isGeneratable(*type)) return type;
    return nullptr;
}

bool TryGenerateQuestCmd::isGeneratable(const QuestType& type) const {
    // A running quest is given again if its letter was lost.
    if (use<OwnerQuestInfoProxy>().isDoingQuest(type.id))
        return use<Letters>().isLost(type.id) && !use<QuestTypeInfoProxy>().isLocked(type.id);
    // From here on the quest is not running. An empty createInUIState below fits every mode;
    // otherwise the quest waits until the player is in that one.
    if (!type.opened || use<LockConditions>().isLock(type.lockBy)) return false;
    if (!type.createInUIState.empty() && type.createInUIState != use<InputModeProxy>().currentUIState())
        return false;
    // Running quests were dealt with above, so getQuest() here turns away those that the player
    // has on record in some other way, such as finished ones.
    if (checkConflict(type) || use<OwnerQuestInfoProxy>().getQuest(type.id)) return false;
    return !use<QuestTypeInfoProxy>().isLocked(type.id) && type.type != common::QUEST_TYPE::ACHIEVEMENT;
}

bool TryGenerateQuestCmd::checkConflict(const QuestType& type) const {
    return std::ranges::any_of(use<OwnerQuestInfoProxy>().getDoingQuestList(), [&](const auto& running) {
        // A running quest that the data does not know cannot conflict and is passed over.
        const QuestType* other = use<QuestTypeInfoProxy>().getQuestInfo(running.first);
        return other && QuestTypeInfoProxy::isConflictGoal(*other, type);
    });
}

CheckCompleteQuestCmd::CheckCompleteQuestCmd(Game& game)
    : QuestRequests(game) {
    observe(DispatchResponseCmd::DISPATCHED, [this](const Answer& answer) { onNeedCompleteCheck(&answer); });
    // The thanks are repeated after the first load only; later loads just check again. run()
    // passes no answer, so such a check finishes quests without announcing progress.
    observe(LoadOwnerDataCmd::COMPLETE, [this] {
        if (std::exchange(isFirstLogin_, false)) repeatLostThanks();
        run();
    });
    observe(LoadFriendDataCmd::FAIL, [this](const Answer&) { forgetRequests(); });
}

// Shows the thanks for finished quests that the player had not seen when the game ended.
void CheckCompleteQuestCmd::repeatLostThanks() const {
    for (const auto& [id, quest] : use<OwnerQuestInfoProxy>().getCompleteQuestInfoList())
        if (const QuestType* type = use<QuestTypeInfoProxy>().getQuestInfo(id);
            type && use<Letters>().isUnread(id))
            showCompletion(game(), *type);
}

void CheckCompleteQuestCmd::onNeedCompleteCheck(const Answer* dispatched) {
    // Goals can only be judged with both sets of data. Answers that come earlier are let go, as
    // the end of loading the owner's data brings a check of its own.
    if (!use<LoadEnvironmentDataCmd>().loadComplete() || !use<LoadOwnerDataCmd>().hadLoadComplete()) return;
    completeCheck(dispatched);
    use<TryGenerateQuestCmd>().run();
}

// The insert stands last in the condition, so an id is marked only when its request is sent at
// once. Placed earlier, it would also mark quests that fail a later test, and those would never be
// sent.
void CheckCompleteQuestCmd::completeCheck(const Answer* dispatched) {
    for (const auto& [id, quest] : use<OwnerQuestInfoProxy>().getDoingQuestList()) {
        const QuestType* type = use<QuestTypeInfoProxy>().getQuestInfo(id);
        if (!type) continue;
        // Progress needs an answer that shows what has changed, and a goal that was bought has
        // none left to announce.
        for (const QuestGoal& goal : type->goals)
            if (dispatched && !quest.isPassed(goal.id)) announceProgress(goal, *dispatched);
        // A quest is locked while it is being added. CompleteUserQuestCmd would then send nothing, and the id
        // would stay in completeRequestSendList and keep the quest from being finished.
        if (!use<Letters>().isUnread(id) && areAllFinished(*type) &&
            !use<QuestTypeInfoProxy>().isLocked(id) && completeRequestSendList.insert(id).second)
            use<CompleteUserQuestCmd>().run(*type);
    }
}

// A goal counts when it is met or when it was bought. A type without goals is finished from the
// start.
bool CheckCompleteQuestCmd::areAllFinished(const QuestType& type) const {
    const auto& quests = use<OwnerQuestInfoProxy>();
    const OwnerQuestInfo* quest = quests.getQuest(type.id);
    return std::ranges::all_of(type.goals, [&](const QuestGoal& goal) {
        return quests.checkComplete(goal) || (quest && quest->isPassed(goal.id));
    });
}

void CheckCompleteQuestCmd::announceProgress(const QuestGoal& goal, const Answer& dispatched) const {
    const auto& [attr, id, amount] = goal.requirements;
    const auto& quests = use<OwnerQuestInfoProxy>();
    // These two are counted on the farm on screen, which may be a friend's.
    if ((attr == Attr::DECO || attr == Attr::SCORE) && !use<CurrentFarmInfoProxy>().isMyFarm()) return;
    const int64_t num =
        attr == Attr::ITEM ? use<ItemListProxy>().getItemNum(id) : quests.getGoalCurrentNum(goal);
    OwnerQuestInfoProxy::GoalProgress progress{goal.name, num, amount};

    // For a goal of 5 items of which the player now holds 3, an answer whose updatedItems names
    // that item sends the goal's name with 3 and 5. Answers that change other things send nothing.
    for (const auto& counted : COUNTED) {
        if (counted.attr != attr) continue;
        for (const Answer& changed : dispatched[counted.list].records())
            if (changed.get<Id>(counted.key) == id) send(OwnerQuestInfoProxy::QUEST_GOAL_PROGRESS, progress);
    }
    // These kinds are announced only once the amount is reached, and EXTEND only with an answer
    // that changes a farm. Without that last test every later answer would announce it again.
    if (num >= amount &&
        (attr == Attr::SCORE || (attr == Attr::EXTEND && !dispatched["updatedFarms"].empty()))) {
        progress.attr = attr;
        send(OwnerQuestInfoProxy::QUEST_GOAL_PROGRESS, progress);
    }
}

}
