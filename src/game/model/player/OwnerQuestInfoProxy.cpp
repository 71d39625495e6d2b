/*
 * Keeps the player's quests in two maps, running and finished, and measures their goals. A login
 * replaces everything through `update`, later answers change single quests through `updateList`,
 * and both fill the maps through `store`, which keeps a quest in one map at a time. Progress isn't
 * stored: `getGoalCurrentNum` asks the module in charge at each call, and `checkComplete` and
 * `getGoalDoingStr` build on its number.
 */
#include "game/model/player/OwnerQuestInfoProxy.h"

#include "common/records/types/Quest.h"
#include "common/splitIds.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/DecoLists.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/CharmBattlePetInfoListProxy.h"
#include "game/model/player/ItemListProxy.h"
#include "game/model/player/UserActionProxy.h"

namespace game {

using common::QuestGoal;
using common::QuestRecord;
using common::QuestState;

OwnerQuestInfoProxy::OwnerQuestInfoProxy(Game& game)
    : Module(game) {
    auto& dispatch = use<DispatchResponseCmd>();
    dispatch.on(DispatchResponseCmd::LOGIN, "ownerQuests", [this](const Answer& list) {
        newest_.reset(list);
        update(list.as<Records>());
    });
    // Adds to what "ownerQuests" has stored. It has to be handled after that member, since
    // `update` empties both maps.
    dispatch.on(DispatchResponseCmd::LOGIN, "completedQuests",
                [this](const Answer& list) { updateList(list.as<Records>()); });
    dispatch.on(DispatchResponseCmd::CHANGES, "updatedQuests", [this](const Answer& list) {
        auto changed = list.as<Records>();
        // Judged quest by quest: a record that `newest_` turns down is dropped, while the others
        // in the same answer still count.
        std::erase_if(changed,
                      [&](const QuestRecord& quest) { return !newest_.accept(quest.questTypeId, list); });
        updateList(changed);
    });
}

void OwnerQuestInfoProxy::update(Records all) {
    doingQuesetList_.clear();
    completeQuesetList_.clear();
    // In a full list whatever isn't running counts as finished, an UNKNOWN state included, which
    // `store` would keep out of both maps. `updateList` has no such step.
    for (QuestRecord& quest : all)
        if (quest.state != QuestState::DOING) quest.state = QuestState::COMPLETE;
    store(all);
    send(UPDATE);
}

void OwnerQuestInfoProxy::updateList(const Records& changed) { send(UPDATE_LIST, store(changed)); }

// Returns the records of known quest types, which `updateList` sends along with its notice.
OwnerQuestInfoProxy::QuestList OwnerQuestInfoProxy::store(const Records& records) {
    QuestList stored;
    for (const QuestRecord& record : records) {
        const Id& id = record.questTypeId;
        // The methods below use the result of this same `find` without a null check for ids taken
        // from the maps. They can do so only because unknown types are dropped here.
        if (!use<EnvironmentData>().questTypeList.find(id)) continue;
        const OwnerQuestInfo& quest =
            stored.emplace_back(OwnerQuestInfo{record, common::splitIds(record.cashPass)});
        // Such a record is in the returned list, but the maps keep what they had for the quest.
        if (record.state == QuestState::UNKNOWN) continue;
        // Leaving one map and entering the other belong together: a running quest that arrives as
        // COMPLETE is erased from the running ones and then stored as finished.
        const bool isDoing = record.state == QuestState::DOING;
        (isDoing ? completeQuesetList_ : doingQuesetList_).erase(id);
        (isDoing ? doingQuesetList_ : completeQuesetList_)[id] = quest;
        // Sent for a running quest that was known before as well as for a new one, and while the
        // records after it are not yet stored.
        if (isDoing) send(QUEST_ADDED, quest);
    }
    return stored;
}

const OwnerQuestInfo* OwnerQuestInfoProxy::getQuest(const Id& questTypeId) const {
    for (const QuestMap* quests : {&doingQuesetList_, &completeQuesetList_})
        if (const auto found = quests->find(questTypeId); found != quests->end()) return &found->second;
    return nullptr;
}

OwnerQuestInfoProxy::QuestList OwnerQuestInfoProxy::getDoingQuestListByType(common::QUEST_TYPE kind) const {
    QuestList found;
    for (const auto& [id, quest] : doingQuesetList_)
        if (use<EnvironmentData>().questTypeList.find(id)->type == kind) found.push_back(quest);
    // The map yields the quests by id, and the stable sort keeps that order among equal
    // `createdAt`.
    std::ranges::stable_sort(found, {}, &QuestRecord::createdAt);
    return found;
}

int OwnerQuestInfoProxy::countDoingQuestByType(common::QUEST_TYPE kind) const {
    return static_cast<int>(getDoingQuestListByType(kind).size());
}

OwnerQuestInfoProxy::QuestList OwnerQuestInfoProxy::getCompleteQuestEventSceneInfoList() const {
    QuestList found;
    for (const auto& [id, quest] : completeQuesetList_) {
        const common::QuestType& type = *use<EnvironmentData>().questTypeList.find(id);
        if (!type.askScene.empty() || !type.completeScene.empty()) found.push_back(quest);
    }
    // The greatest `passCreatedAt` comes first, 300 before 20. Equal values stay in the order of
    // their ids.
    std::ranges::stable_sort(found, std::greater(), &QuestRecord::passCreatedAt);
    return found;
}

int64_t OwnerQuestInfoProxy::getGoalCurrentNum(const QuestGoal& goal) const {
    const auto& [attr, id, amount] = goal.requirements;
    switch (attr) {
        using enum common::Attr;
    case ITEM: return use<ItemListProxy>().getAvailableItemNum(id);
    case DECO:
        // Only the farm on screen can be counted, so during a visit elsewhere a deco goal drops to
        // 0 until the player is home again.
        return use<CurrentFarmInfoProxy>().isMyFarm() ? use<CurrentDecoListProxy>().getDecoCount(id) : 0;
    case PET: return use<OwnerPetListProxy>().getPetCount(id);
    // Locks read the server's counters alone, so a lock and a goal on the same action may see
    // different numbers.
    case ACTION: return use<UserActionProxy>().getActionNum(id);
    case EXTEND: return use<OwnerFarmInfoProxy>()->farmSize;
    case SCORE: return use<CharmBattlePetInfoListProxy>().getBattlePoint();
    // These kinds have no count here. They give 0, and a goal with an amount above 0 doesn't pass
    // `checkComplete`.
    case PLANT:
    case CHARGE:
    case UNKNOWN: break;
    }
    return 0;
}

// The amount is a minimum: a goal of 3 is met at 3 and stays met at 5, but is open again if the
// number falls to 2.
bool OwnerQuestInfoProxy::checkComplete(const QuestGoal& goal) const {
    return goal.requirements.amount <= getGoalCurrentNum(goal);
}

std::string OwnerQuestInfoProxy::getGoalDoingStr(const QuestGoal& goal) const {
    return "(" + std::to_string(getGoalCurrentNum(goal)) + " /" + std::to_string(goal.requirements.amount) +
           ")";
}

}
