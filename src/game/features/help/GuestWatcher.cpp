/*
 * Others' deeds reach the farm on screen in two ways: the guest list is loaded as a step of
 * loading a farm, and the server is asked for news when the app comes back or a new day begins.
 * Good answers queue in news_ until no cut scene runs, then go through DispatchResponseCmd. Its
 * notice in turn leads to meetNewHelpers, which refreshes the guest list if a helper is unknown.
 */
#include "game/features/help/GuestWatcher.h"

#include "game/features/help/HelpCommands.h"
#include "game/lib/GameTimer.h"
#include "game/lib/NativeNotices.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/farm/CurrentFarmGuestListProxy.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FarmViewProxy.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/pets/PetLists.h"
#include "game/model/screen/EffectStateProxy.h"

namespace game {

GuestWatcher::GuestWatcher(Game& game)
    : Module(game) {
    // `next` is handed on to load, which thereby decides when the loading chain continues.
    const auto LoadGuestInfoCmd = [this](NextStep next) { use<CurrentFarmGuestListProxy>().load(next); };
    use<LoadOwnerDataCmd>().addStep(LoadOwnerDataCmd::AFTER_LOGIN, LoadGuestInfoCmd);
    use<LoadFriendDataCmd>().addStep(LoadGuestInfoCmd);
    for (const auto* comesBack :
         {&NativeNotices::APPLICATION_ENTER_FOREGROUND, &NativeNotices::WINDOW_BACK_IN_FOCUS})
        observe(*comesBack, [this] { askWhatFriendsDid(); });
    observe(GameTimer::NEW_DAY, [this] { // the answer also says what the player may do there today
        if (!use<CurrentFarmInfoProxy>().isMyFarm()) askWhatFriendsDid();
    });
    observe(EffectStateProxy::UPDATED, [this] { applyNews(); });
    observe(DispatchResponseCmd::DISPATCHED, [this](const Answer& changes) { meetNewHelpers(changes); });
}

void GuestWatcher::askWhatFriendsDid() {
    // Before the first load is complete there is no farm to ask about. An NPC's farm and a running
    // game are left alone too.
    if (!use<LoadOwnerDataCmd>().hadLoadComplete() || use<CurrentUserInfoProxy>().isNpc() ||
        use<FarmViewProxy>().isGamePlaying())
        return;
    const auto& shown = use<CurrentFarmInfoProxy>();
    runAsyncCmd(CheckCurrentFarmFriendAction(shown->userId, shown->farmId), [this](const Answer& answer) {
        if (answer.ok()) news_.push_back(answer);
        applyNews();
    });
}

// The farm keeps still during a cut scene. The server tells its news only once, so they wait.
void GuestWatcher::applyNews() {
    if (use<EffectStateProxy>().isRunning()) return;
    // news_ is emptied before the first answer is applied, so a call of applyNews from within the
    // dispatch can't apply one twice or change the list being walked.
    for (const Answer& answer : std::exchange(news_, {})) use<DispatchResponseCmd>().run(answer);
}

template <class Record> bool GuestWatcher::hasNewHelper(const std::vector<Record>& changed) const {
    return std::ranges::any_of(changed, [&](const Record& record) {
        // -1 means that nobody has helped.
        return record.helpFriendUserId != -1 &&
               !use<CurrentFarmGuestListProxy>().getGuestInfo(record.helpFriendUserId);
    });
}

// Who isn't in the guest list has neither name nor face, and a field shows no balloon to thank them.
void GuestWatcher::meetNewHelpers(const Answer& changes) const {
    // One refresh covers all unknown helpers, in fields and pets alike.
    if (use<CurrentFarmInfoProxy>().isMyFarm() && (hasNewHelper(changes.list<FieldRecord>("updatedFields")) ||
                                                   hasNewHelper(changes.list<PetRecord>("updatedPets"))))
        use<CurrentFarmGuestListProxy>().refresh();
}

}
