#include "game/features/help/GuestWatcher.h"

#include "game/features/help/HelpCommands.h"
#include "game/lib/NativeNotices.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/farm/CurrentFarmGuestListProxy.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FarmViewProxy.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/screen/EffectStateProxy.h"

namespace game {

GuestWatcher::GuestWatcher(Game& game)
    : Module(game) {
    const auto LoadGuestInfoCmd = [this](NextStep next) { use<CurrentFarmGuestListProxy>().load(next); };
    use<LoadOwnerDataCmd>().addStep(LoadOwnerDataCmd::AFTER_LOGIN, LoadGuestInfoCmd);
    use<LoadFriendDataCmd>().addStep(LoadGuestInfoCmd);
    observe(NativeNotices::APPLICATION_ENTER_FOREGROUND, [this] { onEnterForeground(); });
    observe(DispatchResponseCmd::DISPATCHED, [this](const Answer& changes) { meetNewHelpers(changes); });
}

void GuestWatcher::onEnterForeground() const {
    if (!use<LoadOwnerDataCmd>().hadLoadComplete() || use<CurrentUserInfoProxy>().isNpc() ||
        use<FarmViewProxy>().isGamePlaying())
        return;
    const auto& shown = use<CurrentFarmInfoProxy>();
    runAsyncCmd(CheckCurrentFarmFriendAction(shown->userId, shown->farmId), [this](const Answer& answer) {
        if (answer.ok() && !use<EffectStateProxy>().isRunning()) use<DispatchResponseCmd>().run(answer);
    });
}

// A field shows no balloon for a helper who isn't in the guest list, so its owner could not thank them.
void GuestWatcher::meetNewHelpers(const Answer& changes) const {
    auto& guests = use<CurrentFarmGuestListProxy>();
    const auto hasNewHelper = [&guests](const FieldRecord& field) {
        return field.helpFriendUserId != -1 && !guests.getGuestInfo(field.helpFriendUserId);
    };
    if (use<CurrentFarmInfoProxy>().isMyFarm() &&
        std::ranges::any_of(changes.list<FieldRecord>("updatedFields"), hasNewHelper))
        guests.refresh();
}

}
