/*
 * Has the server add, finish or pass quests, then queues the scene or window that tells the
 * player. Adding and finishing both go through runMarked(), which locks the quest type until its
 * answer has been handled; forgetRequests() releases the locks of requests that are given up. A
 * scene named by the type takes precedence over a window. The two functions at the end also serve
 * the delivery of craft orders.
 */
#include "game/features/quests/QuestCommands.h"

#include "common/Refusals.h"
#include "common/records/types/Quest.h"
#include "game/features/inventory/InventoryPopupMediator.h"
#include "game/features/quests/Letters.h"
#include "game/features/quests/QuestCompleteWindowMediator.h"
#include "game/features/quests/QuestCycle.h"
#include "game/features/quests/QuestWindowHandler.h"
#include "game/features/quests/QuestWindowMediator.h"
#include "game/features/story/DownloadEventScene.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/refusedFor.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/player/OwnerPostBoxListProxy.h"
#include "game/model/player/QuestTypeInfoProxy.h"
#include "game/ui/Prices.h"
#include "lanholm/Analytics.h"
#include "lanholm/App.h"

#include <utility>

namespace game {

using common::QUEST_TYPE;
using common::QuestType;

namespace {

void showNewQuest(Game& game, const QuestType& type) {
    // A quest that has no scene and isn't a main quest starts without any letter.
    if (type.askScene.empty() && type.type != QUEST_TYPE::MAIN) return;
    // The token goes along with the announcement in both branches. As long as it is held, isLost()
    // is false for this quest and a farm tap welcomes no further letter.
    const Token unread = game.use<Letters>().add(&type);
    EventSceneScript::prepare(type.askScene);
    if (!type.askScene.empty())
        game.use<DownloadEventScene>().announce({.scene = type.askScene,
                                                 .state = SceneLaunch::ASK_SCENE,
                                                 .questTypeId = type.id,
                                                 .mode = SceneMode::QUEST,
                                                 .held = unread},
                                                QuestWindowMediator::LETTER_PRIORITY);
    else
        game.use<QuestWindowMediator>().announce({QuestOpening::POPUP_STATE_NewMainQuestAdded, &type, unread},
                                                 QuestWindowMediator::LETTER_PRIORITY);
}

}

void MarkedQuestCmd::runMarked(const Id& questTypeId, const BaseLanholmApiCmd& command, Done handle,
                               std::function<void()> then) {
    // If the lock is refused, nothing is sent, and neither `handle` nor `then` is ever called.
    if (!use<QuestTypeInfoProxy>().lock(questTypeId)) return;
    marked_.insert(questTypeId);
    runAsyncCmd(command, [this, questTypeId, handle, then](const Answer& answer) {
        handle(answer);
        // The erase finds nothing if forgetRequests() has run meanwhile. The lock is then already
        // released, and may even belong to a newer request, so it must not be released again.
        if (marked_.erase(questTypeId) > 0) use<QuestTypeInfoProxy>().release(questTypeId);
        // By now the type is free, so `then` may start another request for the same quest.
        if (then) then();
    });
}

void MarkedQuestCmd::forgetRequests() {
    // The set is emptied before the first release, so an answer that comes late finds no mark of
    // its own.
    for (const Id& id : std::exchange(marked_, {})) use<QuestTypeInfoProxy>().release(id);
}

void AddUserQuestCmd::run(const Id& questTypeId, std::function<void()> callback) {
    const BaseLanholmApiCmd command("addQuest.php", {{"lang", LANGUAGE},
                                                     {"userId", PLAYER},
                                                     {"farmId", use<OwnerFarmInfoProxy>()->farmId},
                                                     {"isMyFarm", use<CurrentFarmInfoProxy>().isMyFarm()},
                                                     {"questTypeId", questTypeId}});
    const auto handle = [this, questTypeId](const Answer& answer) {
        // The type is looked up when the answer comes. If there is none for the id, only the scene
        // or letter is left out; the callback still runs.
        const QuestType* type = use<QuestTypeInfoProxy>().getQuestInfo(questTypeId);
        if (answer.ok() && type) showNewQuest(game(), *type);
    };
    // The callback runs after a refusal too, so it can't be taken as a sign that the quest was
    // added.
    runMarked(questTypeId, command, handle, std::move(callback));
}

void CompleteUserQuestCmd::run(const QuestType& type) {
    BaseLanholmApiCmd command(
        "finishQuest.php",
        {{"questTypeId", type.id}, {"userId", PLAYER}, {"farmId", use<CurrentFarmInfoProxy>()->farmId}});
    command.beforeDispatch = trackQuestStates;
    command.onRefusal = [this](Game&, const Answer& answer) {
        auto& shortage = use<InventoryPopupMediator>();
        // The queue is checked so that repeated refusals for missing decorations don't pile up
        // several shortage windows.
        if (refusedFor(answer, "deco") && !shortage.isExistInQueue())
            shortage.announce(
                {.state = InventoryOpening::POPUP_STATE_SHORTAGE, .invenType = common::InvenType::DECO});
        return false;
    };
    // The type is captured by reference, and showCompletion() passes its address on, so the caller
    // must hand over a lasting record, not a temporary.
    runMarked(type.id, command, [this, &type](const Answer& answer) {
        // This comes before the test of the answer, so the entry goes after a refusal as well.
        use<CheckCompleteQuestCmd>().completeRequestSendList.erase(type.id);
        if (!answer.ok()) return;
        applyPostboxes(game(), answer);
        showCompletion(game(), type);
    });
    game().app().adBrix().firstTimeExperience("CompleteUserQuest_" + type.id.text());
}

void passQuestCmd::run(const QuestType& type, int goalIndex, std::function<void()> after) const {
    BaseLanholmApiCmd command("passQuest.php", {{"questTypeId", type.id},
                                                {"userId", PLAYER},
                                                {"farmId", use<CurrentFarmInfoProxy>()->farmId},
                                                {"goalIndex", goalIndex}});
    command.onRefusal = [this](Game&, const Answer& answer) {
        if (answer.error() != common::NOT_ENOUGH_CASH) return false;
        offerCandy();
        return true;
    };
    // `after` runs whether or not the goal was bought; the caller has to look at the quest's state
    // to tell.
    runAsyncCmd(command, {.busy = true}, [after = std::move(after)](const Answer&) { after(); });
}

void passQuestCmd::offerCandy() const {
    // The player may have closed the quest window before the refusal arrived, hence the test.
    if (use<QuestWindowMediator>().isOpenWindow()) use<QuestWindowHandler>().onCloseQuestWindowBtn();
    use<Prices>().offerCandy();
}

void trackQuestStates(Game& game, const Answer& answer) {
    // Sends one event for each quest record in the answer, with the state that the server reports
    // for it.
    for (const Answer& quest : answer["updatedQuests"].records())
        game.app().tracker().trackEvent("Quest", quest.state(), quest.get<Id>("questTypeId").text(), 1);
}

// All of these windows and scenes wait for the bare farm, also that of an achievement: the player who has
// claimed it may have gone on to another screen.
void showCompletion(Game& game, const QuestType& type) {
    using Complete = QuestCompleteWindowMediator;
    // Leaves a mark for main quests alone: markUnread() passes over achievements and craft orders.
    game.use<Letters>().markUnread(type);
    EventSceneScript::prepare(type.completeScene);
    // Without a scene only main quests and achievements get a window; other types end with
    // neither.
    if (!type.completeScene.empty()) {
        // Ids can't tell the two apart. If a craft order and a quest both have id 12, the lookup
        // returns the quest's record, whose address differs from that of the order's type, so the
        // flag is true.
        const bool isCraftQuest = game.use<QuestTypeInfoProxy>().getQuestInfo(type.id) != &type;
        game.use<DownloadEventScene>().announce({.scene = type.completeScene,
                                                 .state = SceneLaunch::COMPLETE_SCENE,
                                                 .questTypeId = type.id,
                                                 .mode = SceneMode::QUEST,
                                                 .isCraftQuest = isCraftQuest},
                                                Complete::PRIORITY);
    } else if (type.type == QUEST_TYPE::MAIN) {
        // The announcement carries a pointer, so the type must still exist when the window opens.
        game.use<Complete>().announce({Complete::POPUP_STATE_CompleteQuestWindow, &type});
    } else if (type.type == QUEST_TYPE::ACHIEVEMENT) {
        game.use<Complete>().announce({Complete::POPUP_STATE_CompleteAchieveWindow, &type});
    }
}

}
