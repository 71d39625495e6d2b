/*
 * Fetches craft orders and delivers finished ones. A fetched set replaces the old one in
 * CraftQuestInfoProxy and leaves at most one waiting letter, hasLetter_, which goes either to the
 * queue once letters are welcome or straight to the window when the player asks. A delivery starts
 * with the check of the goods, which notes the order's id; the request follows, and its answer
 * clears the id and shows the completion.
 */
#include "game/features/quests/CraftQuestCommands.h"

#include "common/records/types/Quest.h"
#include "game/features/quests/CraftQuests.h"
#include "game/features/quests/Letters.h"
#include "game/features/quests/QuestCommands.h"
#include "game/features/quests/QuestWindowMediator.h"
#include "game/lib/BaseLanholmApiCmd.h"
#include "game/lib/CommandLauncher.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"

namespace game {

using common::QuestType;

GetCraftQuestCmd::GetCraftQuestCmd(Game& game)
    : Module(game) {
    observe(Letters::WELCOME, [this] { announceLetter(); });
}

void GetCraftQuestCmd::run(bool inBackground, std::function<void()> onRefusal) {
    BaseLanholmApiCmd command("getCraftQuestList.php",
                              {{"farmId", use<CurrentFarmInfoProxy>()->farmId}, {"userId", PLAYER}});
    // The handler stores the orders itself with update(). The proxy's updateList(), which serves
    // changes in other answers, would drop orders that aren't in the set yet.
    command.appliesAnswer = false;
    const auto onAnswer = [this, inBackground, onRefusal](const Answer& answer) {
        auto& mode = use<InputModeProxy>();
        const bool isInBattle = mode.is({InputModeProxy::CHARMBATTLE_INGAME});
        if (answer.ok()) {
            const Answer orders = answer["updatedCraftQuests"];
            if (orders) use<CraftQuestInfoProxy>().update(orders.as<CraftQuestInfoProxy::Records>());
            use<CraftQuestConditionProxy>().update(answer["craftQuestCondition"]);
            // During a battle the new orders are stored, but no letter is kept for later.
            hasLetter_ = !orders.empty() && !isInBattle;
            // Opening the letter clears hasLetter_, so the announcement below finds nothing and
            // the same letter can't come twice.
            if (!inBackground) openWaitingLetter();
            if (use<Letters>().areWelcome()) announceLetter();
        } else {
            onRefusal();
        }
        if (!inBackground && !isInBattle) mode.update(InputModeProxy::DEFAULT);
    };
    inBackground ? runCmd(command, onAnswer) : runAsyncCmd(command, {.busy = true}, onAnswer);
}

void GetCraftQuestCmd::announceLetter() {
    if (std::exchange(hasLetter_, false))
        use<QuestWindowMediator>().announce(
            {.state = QuestOpening::POPUP_STATE_NewCraftQuestWindow, .letter = use<Letters>().add()},
            QuestWindowMediator::LETTER_PRIORITY);
}

// Unlike announceLetter(), this registers nothing with Letters, so it leaves their welcome as it
// is.
bool GetCraftQuestCmd::openWaitingLetter() {
    const bool waits = std::exchange(hasLetter_, false);
    if (waits)
        use<QuestWindowMediator>().show({QuestOpening::POPUP_STATE_NewCraftQuestWindow},
                                        QuestWindowMediator::LETTER_PRIORITY);
    return waits;
}

void CheckCompleteCraftQuestCmd::run(const Id& craftQuestTypeId) {
    const auto& orders = use<CraftQuestInfoProxy>();
    const common::CraftQuestInfo* order = orders.getQuestInfo(craftQuestTypeId);
    const QuestType* type = use<EnvironmentData>().craftQuestTypeList.find(craftQuestTypeId);
    // The page may still show an order whose delivery has been confirmed meanwhile.
    if (!order || order->state != common::QuestState::DOING || !type) return;
    if (!std::ranges::all_of(type->goals, [&](const auto& goal) { return orders.checkComplete(goal); }))
        return;
    auto& delivery = use<CompleteUserCraftQuestCmd>();
    // running() must be tested first. If the id were inserted while another delivery runs, no
    // answer would take it out again, and the order would stay blocked until the requests are
    // forgotten.
    if (!delivery.running() && completeRequestSendList.insert(type->id).second)
        delivery.run(*type, *orders.getQuestLevel(craftQuestTypeId));
}

void CompleteUserCraftQuestCmd::run(const QuestType& craftQuestTypeInfo, int questLevel) {
    running_ = true;
    BaseLanholmApiCmd command(
        "finishCraftQuest.php",
        {{"questLevel", questLevel}, {"userId", PLAYER}, {"farmId", use<CurrentFarmInfoProxy>()->farmId}});
    command.beforeDispatch = trackQuestStates;
    // The type is captured by reference and must outlive the request.
    runAsyncCmd(command, {.busy = true}, [this, &craftQuestTypeInfo](const Answer& answer) {
        // Both marks go before the answer is tested, so a refused delivery can be tried again.
        running_ = false;
        use<CheckCompleteCraftQuestCmd>().completeRequestSendList.erase(craftQuestTypeInfo.id);
        if (answer.ok()) {
            showCompletion(game(), craftQuestTypeInfo);
            use<CraftQuestConditionProxy>().update(answer["craftQuestCondition"]);
        }
    });
}

}
