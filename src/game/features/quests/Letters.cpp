#include "game/features/quests/Letters.h"

#include "game/lib/NativeNotices.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/farm/FarmOnScreen.h"

#include <algorithm>

namespace game {

Letters::Letters(Game& game)
    : Module(game) {
    const auto wait = [this] {
        areWelcome_ = false;
        haveGathered_ = true;
    };
    observe(LoadFriendDataCmd::BEGIN, wait); // what comes during a visit would meet them at home
    observe(LoadOwnerDataCmd::BEGIN, wait);
    observe(NativeNotices::SELECT_FARM_TILE, [this] { onFarmTap(); });
}

void Letters::onFarmTap() {
    const auto isTaken = [](const auto& letter) { return letter.second.isTaken(); };
    if (areWelcome_ || !use<CurrentFarmInfoProxy>().isMyFarm() || std::ranges::any_of(unread_, isTaken))
        return;
    areWelcome_ = true;
    send(WELCOME);
}

Token Letters::add(const Id& questTypeId) {
    if (haveGathered_) areWelcome_ = false;
    return unread_[questTypeId].take();
}

bool Letters::isUnread(const Id& questTypeId) const {
    const auto found = unread_.find(questTypeId);
    return found != unread_.end() && found->second.isTaken();
}

}
