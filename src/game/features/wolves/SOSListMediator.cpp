/*
 * Lets the player tick friends and sends each of them a request for help against the wolf on the
 * farm. Opening the screen ticks a first selection, taps change it, and the cells are drawn from
 * the same set. `isCalledAlready` decides who can still be ticked, and each refresh uses it to
 * drop friends who have been called or have struck in the meantime. The screen closes on refresh
 * once the wolf is gone, beaten or out of time.
 */
#include "game/features/wolves/SOSListMediator.h"

#include "game/lib/LocalizeManager.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/MonsterLists.h"
#include "game/model/friends/RequestLists.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/RequestCommands.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/layout/UiEvents.h"

namespace game {

using Mediator = SOSListMediator;

static constexpr int PER_PAGE = 3;

SOSListMediator::SOSListMediator(Game& game)
    : HudScreen(game, {InputModeProxy::CALL_SOS})
    , friends_(game, {.cell = "SOSSlotUI",
                      .state = "SOSSlot",
                      .perPage = PER_PAGE,
                      .fill = std::bind_front(&Mediator::onFactorySendSlot, this),
                      .tap = std::bind_front(&Mediator::onSelectSendSosSlot, this)}) {
    using enum UiEventKind;
    static constexpr Binding<Mediator> BINDINGS[] = {
        {"MainUI", "CallSOS", "UF_KickWolf_CallSOS_sendBtn", TOUCH_END, &Mediator::onTouchSendRequestBtn},
        {"MainUI", "CallSOS", "UF_KickWolf_CallSOS_closeBtn", TOUCH_END, &Mediator::close},
        {"MainUI", "CallSOS", "flEmptyButton13", TOUCH_END, &Mediator::close},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

void SOSListMediator::onOpen() {
    const auto& all = use<FriendInfoListProxy>().getInfoList();
    // Must come before the list is shown, because the cells read the selection to draw their
    // ticks.
    chooseFirst(all);
    UiFlow::fitToScreen(layout().at("UF_KickWolf_CallSOS_bg"));
    if (const MonsterInstanceInfo* wolf = use<CurrentFarmMonsterProxy>().getMonsterInfo()) showHint(wolf->hp);
    layout().setVisible("sos_nobody", all.empty());
    layout().setVisible("sos_more", std::ssize(all) > PER_PAGE);
    friends_.show(layout(), "UF_KickWolf_CallSOS_friendList", all);
}

// Friends may have come meanwhile, or it is too late for any.
void SOSListMediator::onRefresh() {
    const MonsterInstanceInfo* wolf = use<CurrentFarmMonsterProxy>().getMonsterInfo();
    if (!wolf || wolf->hp <= 0 || wolf->secondsLeft() == 0) return close();
    showHint(wolf->hp);
    // Drops those friends before the cells are redrawn. Nobody is ticked in their place, so a
    // refresh can only shrink the selection.
    std::erase_if(selectedFriendList_, [this](const Id& userId) { return isCalledAlready(userId); });
    friends_.refresh();
}

void SOSListMediator::showHint(int hp) const {
    layout().setText("sos_hint", use<LocalizeManager>().getString("SOS_HINT_TXT", hp));
}

// Ticks as many friends as it still takes hits to drive the wolf away.
void SOSListMediator::chooseFirst(const std::vector<FriendInfo>& friends) {
    // For a wolf with a health of 2 and five friends, the first of whom has been called, this
    // ticks the second and the third. Without a wolf nobody is ticked.
    const MonsterInstanceInfo* wolf = use<CurrentFarmMonsterProxy>().getMonsterInfo();
    selectedFriendList_.clear();
    for (const FriendInfo& info : friends)
        if (wolf && std::ssize(selectedFriendList_) < wolf->hp && !isCalledAlready(info.userId))
            selectedFriendList_.insert(info.userId);
}

// A call that is older than the wolf was about another one.
bool SOSListMediator::isCalledAlready(const Id& userId) const {
    const MonsterInstanceInfo* wolf = use<CurrentFarmMonsterProxy>().getMonsterInfo();
    if (!wolf) return false;
    // A request is looked up by receiver, sender and type, and the sender is the wolf's owner.
    const RequestInfo* call = use<OwnerSendRequestListProxy>().find(
        {userId, wolf->userId, common::RequestType::monster(wolf->monsterType)});
    // A friend who has hit the wolf counts as called even without a request. A call made at the
    // very time the wolf came counts as being about this wolf.
    return wolf->wasHitBy(userId) || (call && call->createdAt >= wolf->createdAt);
}

// Fills a cell for the list and also redraws a single cell after a tap, so it has to set every
// part that a tap can change.
void SOSListMediator::onFactorySendSlot(Cell& slot, const FriendInfo& info) const {
    const bool isCalled = isCalledAlready(info.userId);
    slot.setText("name", info.name);
    slot.setText("level", "Lv." + std::to_string(info.level));
    attachThumbnail(game(), slot.at("portrait"), Thumbnail::PLAYER, info.thumbnailURL, 0.75f);
    slot.setVisible("called", isCalled);
    slot.setVisible("check_box", !isCalled);
    slot.setVisible("tick", selectedFriendList_.contains(info.userId));
}

void SOSListMediator::onSelectSendSosSlot(Cell& slot, const FriendInfo& info) {
    if (isCalledAlready(info.userId)) return;
    send(SoundMediator::PLAY_EFFECT, SoundMediator::BUTTON_BASIC);
    // Erasing returns 0 if the friend wasn't ticked, and only then is the friend added. The player
    // may tick more friends than the wolf has health.
    if (!selectedFriendList_.erase(info.userId)) selectedFriendList_.insert(info.userId);
    onFactorySendSlot(slot, info);
}

void SOSListMediator::onTouchSendRequestBtn() {
    // Each request gets a copy of this callback, and the copies share `isTold`. Three good answers
    // thus give one message. The flag is set only after `ok` is checked, so a failed first answer
    // doesn't use the message up.
    const auto onAnswer = [this, isTold = std::make_shared<bool>()](const Answer& answer) {
        if (answer.ok() && !std::exchange(*isTold, true)) use<MessageBox>().tell("SOS_SENT_TXT");
    };
    // Each call expires when the wolf's time is up, so `secondsLeft` is read at the moment of
    // sending.
    if (const MonsterInstanceInfo* wolf = use<CurrentFarmMonsterProxy>().getMonsterInfo())
        for (const Id& userId : selectedFriendList_)
            SendRequestCmd::RUN(game(),
                                {.recverId = userId,
                                 .senderId = use<OwnerInfoProxy>()->userId,
                                 .requestType = common::RequestType::monster(wolf->monsterType),
                                 .senderFarmId = use<OwnerFarmInfoProxy>()->farmId,
                                 .expiration = wolf->secondsLeft()},
                                onAnswer);
    // Closes without waiting for the answers, which is why `isTold` lives in the callback and not
    // in the screen.
    close();
}

}
