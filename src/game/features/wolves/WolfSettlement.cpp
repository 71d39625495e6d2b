/*
 * Announces a new wolf to its owner and has the server settle a wolf that is finished. A wolf to
 * be greeted is noted in a file, and its popup is announced at once or, if notices are due, after
 * they have closed. List updates, the closing of the notices and a timer can all lead to `settle`,
 * which lets one request run at a time and spaces out repeated tries. The server's answer then
 * brings the popup with the result.
 */
#include "game/features/wolves/WolfSettlement.h"

#include "common/records/types/Farm.h"
#include "game/features/wolves/KickWolfPopupMediator.h"
#include "game/features/wolves/MonsterCommands.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/GameJSON.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/ui/NoticeBoard.h"

namespace game {

namespace {

// The server calls a wolf new at one login only. Should the game end or load anew before its greeting has
// opened, the greeting is still to come.
constexpr const char* GREETING_FILE = "wolf.dat";

struct Greeting {
    std::string wolfCreatedAt; // empty once the player has seen it
    template <class R>
    static constexpr common::Member MEMBERS[] = {common::member<&R::wolfCreatedAt>("wolfCreatedAt")};
};

}

WolfSettlement::WolfSettlement(Game& game)
    : Module(game) {
    observe(OwnerMonsterProxy::UPDATE, [this] { onOwnerUpdateMonster(); });
    observe(CurrentFarmMonsterProxy::UPDATE_LIST, [this](const auto&) { checkMyWolf(); });
    observe(KickWolfPopupMediator::CALL_OFFERED,
            [this] { use<GameJSON>().saveTable(GREETING_FILE, Greeting{}); });
    observe(NoticeBoard::CLOSED, [this] { onNoticesClosed(); });
    observe(GameTimer::PROXY_TIMER, [this](int) { wolfCheckTimer(); });
}

void WolfSettlement::onOwnerUpdateMonster() {
    isGreetingHeld_ = false;
    for (const MonsterInstanceInfo& wolf : use<OwnerMonsterProxy>().getList()) {
        if (!isToBeGreeted(wolf)) continue;
        // While notices are due the greeting is only marked as held, and `onNoticesClosed` gives
        // it later.
        isGreetingHeld_ = use<NoticeBoard>().isDue();
        if (!isGreetingHeld_) greet(wolf);
        return;
    }
}

bool WolfSettlement::isToBeGreeted(const MonsterInstanceInfo& wolf) const {
    const auto& files = use<GameJSON>();
    // Saved before the file is read, so a new wolf matches in this same call. At a later login the
    // flag is no longer set, but the saved time still matches until the greeting has been seen.
    if (wolf.isNewMonster.value_or(false)) files.saveTable(GREETING_FILE, Greeting{wolf.createdAt});
    const auto greeting = files.loadTable<Greeting>(GREETING_FILE);
    // A wolf without a time is ruled out, as it would match the emptied entry of a greeting
    // already seen.
    return greeting && !wolf.createdAt.empty() && greeting->wolfCreatedAt == wolf.createdAt;
}

// Once in a run: after a reload the first greeting may still wait.
void WolfSettlement::greet(const MonsterInstanceInfo& wolf) {
    // A second call for the same wolf finds its own time in `greeted_` and announces nothing,
    // while a wolf with another time is announced.
    if (std::exchange(greeted_, wolf.createdAt) != wolf.createdAt)
        use<KickWolfPopupMediator>().announce({WolfNews::POPUP_STATE_CallSOS, wolf});
}

void WolfSettlement::onNoticesClosed() {
    if (!isGreetingHeld_ || !use<CurrentFarmInfoProxy>().isMyFarm()) return;
    checkMyWolf(); // a friend may have helped already
    // `settle` clears the flag, so if the check above has begun to settle a wolf, no greeting
    // follows. The exchange keeps the next closing from greeting again.
    if (std::exchange(isGreetingHeld_, false)) greet(use<OwnerMonsterProxy>().getList().front());
}

void WolfSettlement::checkMyWolf() {
    if (!use<CurrentFarmInfoProxy>().isMyFarm()) return;
    for (const MonsterInstanceInfo& wolf : use<CurrentFarmMonsterProxy>().getList())
        if (wolf.state == common::MonsterState::DONE) settle(wolf);
}

void WolfSettlement::wolfCheckTimer() {
    const MonsterInstanceInfo* wolf = use<CurrentFarmMonsterProxy>().getMonsterInfo();
    if (!wolf || !use<CurrentFarmInfoProxy>().isMyFarm()) return;
    if (!use<EnvironmentData>().monsterTypeList.find(wolf->monsterType)) return;
    const bool isOver = wolf->passFinishedAt >= 0 || wolf->hp <= 0;
    // If another screen is open, nothing is lost, because the next tick of the timer checks again.
    if (!isOver || !use<InputModeProxy>().is({InputModeProxy::DEFAULT, InputModeProxy::HIDE_UI})) return;
    use<KickWolfPopupMediator>().close();
    settle(*wolf);
}

void WolfSettlement::settle(const MonsterInstanceInfo& wolf) {
    isGreetingHeld_ = false;
    // Several paths lead here for the same wolf, so the lock stops a second request while the
    // first is under way, and the backoff limits how soon a new one may follow.
    if (use<CommandLauncher>().isLocked(lockKey(wolf))) return;
    if (!backoff_.shouldTry(wolf.monsterType, use<GameTimer>().now())) return;
    // The type is copied because the answer may remove the wolf from the list to which the
    // reference points.
    runAsyncCmd(RemoveMonsterCmd(wolf), {.lock = lockKey(wolf)},
                [this, type = wolf.monsterType](const Answer& answer) {
                    if (!answer.ok()) return;
                    // Even after a good answer the backoff is kept if the wolf is still in the
                    // list, or the timer would ask again without a pause.
                    if (!use<CurrentFarmMonsterProxy>().find(type)) backoff_.reset(type);
                    showResult(answer);
                });
}

void WolfSettlement::showResult(const Answer& answer) const {
    if (!answer["monsterClearInfo"]) return;
    const auto result = answer.get<common::MonsterClearInfo>("monsterClearInfo");
    // The helpers are read from the removed record that comes with the answer. Without one the
    // popup gets an empty list.
    const auto removed = answer.list<MonsterInstanceInfo>("removedMonsters");
    use<KickWolfPopupMediator>().announce(
        {.state = result.success ? WolfNews::POPUP_STATE_SuccessOwner : WolfNews::POPUP_STATE_FailOwner,
         .rewards = result.rewardItemList,
         .helpFriendsList = removed.empty() ? std::vector<Id>() : removed.front().attackers(),
         .penaltyList = result.penaltyList});
}

}
