/*
 * Takes the player to another farm, whether by a tap on a slot, the button for the next friend, a
 * screen link or a user id. Slots and the next-friend button go through onSelectFriendSlot(),
 * which refuses while work or an effect is running and tells invitation, NPC farms and friends
 * apart by the number. Friends are loaded through visitFriend(), which first records the slot so
 * that onNextFriend() can go on from there.
 */
#include "game/features/friends/FriendListUIHandler.h"

#include "game/features/friends/FriendListPanelMediator.h"
#include "game/features/social/InviteFriendMediator.h"
#include "game/hud/MainUIMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/NpcFarmVisitCmd.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/NpcFarmListProxy.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/screen/EffectStateProxy.h"
#include "game/model/screen/InputModeProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/ScreenLinks.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

FriendListUIHandler::FriendListUIHandler(Game& game)
    : Module(game) {
    use<MainUIMediator>().setCommand(MainUIMediator::NEXT_FRIEND, {[this] {
                                         send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
                                         onNextFriend();
                                     }});
    use<ScreenLinks>().add("friendlist/npc01", [this](const ScreenLink&) { onSelectFriendSlot(0); });
    use<ScreenLinks>().add("friendlist/npc02", [this](const ScreenLink&) { onSelectFriendSlot(1); });
}

void FriendListUIHandler::onSelectFriendSlot(int slot) {
    send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
    if (use<CommandLauncher>().workingCount() > 0 || use<EffectStateProxy>().isRunning())
        return refuse(use<CurrentFarmInfoProxy>().isMyFarm() ? "CANNOT_GO_UNTIL_FINISH_WORK"
                                                             : "CANNOT_GO_UNTIL_HELP_COMPLETE");
    // INVITE_SLOT is a marker and no place in the list, so it is sorted out before any arithmetic
    // with the number.
    if (slot == INVITE_SLOT) return use<InviteFriendMediator>().onTouchInviteFriendBtn();
    const int first = firstFriendSlot();
    // NPC farms are passed as negative numbers: with three of them, slot 0 becomes -3 and slot 2
    // becomes -1.
    if (slot >= 0 && slot < first) return use<NpcFarmVisitCmd>().run(slot - first);
    const FriendInfo* info = use<FriendInfoListProxy>().getFriendInfo(slot - first + 1);
    if (!info) return;
    if (info->userId == use<OwnerInfoProxy>()->userId) return refuse("ERROR_CANNOT_VISIT_MY_FARM_1");
    SoundMediator::allStopEffect();
    visitFriend(info->userId, slot);
}

void FriendListUIHandler::onNextFriend() {
    const auto& friends = use<FriendInfoListProxy>();
    if (friends.getTotalFriendNum() == 0) return refuse("ERROR_CANNOT_VISIT_NO_HAVE_FRIEND");
    const int first = firstFriendSlot();
    const auto friendIn = [&](int slot) { return friends.getFriendInfo(slot - first + 1); };
    // Behind the last friend it starts again at the first: with 3 NPC farms and 2 friends, slot 4
    // is followed by slot 3.
    const auto after = [&](int slot) { return friendIn(slot + 1) ? slot + 1 : first; };
    const int next = after(friends.getVisitFriendNum());
    // If the next slot holds the user whose farm is already shown, one more is skipped. With a
    // single friend this leads back to the same slot.
    onSelectFriendSlot(friendIn(next)->userId == use<CurrentUserInfoProxy>()->userId ? after(next) : next);
}

void FriendListUIHandler::gotoFriendFarmByUserId(const Id& userId) {
    if (use<InputModeProxy>().is({InputModeProxy::FRIEND_VISIT_LOADING})) return;
    if (userId == use<OwnerInfoProxy>()->userId) return refuse("ERROR_CANNOT_VISIT_MY_FARM_1");
    // A user who is not in the friend list has position 0, which gives the slot before the first
    // friend, so the next-friend button then begins with the first.
    visitFriend(userId, firstFriendSlot() + use<FriendInfoListProxy>().getFriendNumByUserId(userId) - 1);
}

void FriendListUIHandler::visitFriend(const Id& userId, int slot) {
    use<FriendInfoListProxy>().setVisitFriendNum(slot);
    use<LoadFriendDataCmd>().run(userId);
}

int FriendListUIHandler::firstFriendSlot() const { return use<NpcFarmListProxy>().getTotalNpcFarmNum(); }

void FriendListUIHandler::refuse(const char* textKey) const { use<MessageBox>().tell(textKey, ""); }

FriendSlotUIHandler::FriendSlotUIHandler(Game& game)
    : Module(game) {
    static constexpr Binding<FriendSlotUIHandler> BINDINGS[] = {
        {"FriendSlotUI", "FriendSlot", "friendFarm_enter_btn", UiEventKind::TOUCH_END,
         &FriendSlotUIHandler::onTouchSlot},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

void FriendSlotUIHandler::onTouchSlot(const UiEvent& tap) {
    // The tag tells the slot at the time of drawing. The list may have changed since, so the panel
    // translates it before the visit.
    const auto slot = use<FriendListPanelMediator>().currentSlotOf(tap.component->tag() - tagOfSlot(0));
    if (!slot) return use<MessageBox>().tell("TXT_CANNOT_REMOVE_FRIEND"); // "no longer friends"
    use<FriendListUIHandler>().onSelectFriendSlot(*slot);
}

}
