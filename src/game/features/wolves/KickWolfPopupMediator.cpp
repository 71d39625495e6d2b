/*
 * Shows the stages of a wolf's visit, from the call for help to its success or failure, for the
 * farm's owner and for helping friends. hearCalls finds news in the request list, and
 * checkSOSFarmArrived finds it on a friend's farm that has just loaded. onOpen turns the news it
 * was given into a layout state and its texts. News can wait before it is shown, so a call is
 * checked once more on opening. While the popup is open, onRefresh follows the wolf on the current
 * farm.
 */
#include "game/features/wolves/KickWolfPopupMediator.h"

#include "game/lib/LocalizeManager.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/TimeTexts.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/MonsterLists.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/friends/RequestLists.h"
#include "game/model/friends/knownUser.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/layout/UiEvents.h"

#include <iomanip>
#include <sstream>

namespace game {

namespace {

using Mediator = KickWolfPopupMediator;
using enum WolfNews::State;

constexpr const char* UI = "KickWolfPopupUI";
// From the middle of a helper's portrait to the lower edge of the name: 5 more than in the friend list.
constexpr float NAME_BELOW_FRAME = 41;
// Indexed by WolfNews::State, so the order here must be that of the enum.
constexpr const char* LAYOUT_STATES[] = {"CallSOS",       "AcceptSOS",    "ArrivedFarm",
                                         "LateFriend",    "SelectWeapon", "AttackMonster",
                                         "SuccessFriend", "SuccessOwner", "FailOwner"};

bool isCalledBy(const Id& caller, const OwnerRequestListProxy& requests) {
    return std::ranges::any_of(requests.getInfoList(), [&](const RequestInfo& request) {
        return request.has("monster") && request.senderId == caller;
    });
}

}

KickWolfPopupMediator::KickWolfPopupMediator(Game& game)
    : Popup(game, {.layout = UI, .frame = "UF_KW_Popup_base", .popsButtons = true})
    , helpers_(game, {.cell = "FriendSlotUI",
                      .state = "FriendSlot",
                      .perPage = 6,
                      .fill = std::bind_front(&Mediator::onMakeSuccessHelpFriendList, this)})
    , penalties_(game, {.cell = "VerticalSlotUI",
                        .state = "VerticalSlot1",
                        .perPage = 5,
                        .fill = [](Cell& row, const std::string& line) {
                            row.setText("UF_VerticalSlot_txt", line);
                        }}) {
    using enum UiEventKind;
    constexpr const char *CLOSE = "UF_KW_Popup_close_btn", *ACTION = "UF_KW_Popup_callSOS_btn";
    // Names the same states as LAYOUT_STATES; a new one has to be added to both, or its close
    // buttons do nothing.
    constexpr const char* ALL = "CallSOS AcceptSOS ArrivedFarm LateFriend SelectWeapon AttackMonster "
                                "SuccessFriend SuccessOwner FailOwner";
    // The action button calls for help in CallSOS and closes the popup in six other states.
    // LateFriend and SelectWeapon have no binding for it here.
    static constexpr Binding<Mediator> BINDINGS[] = {
        {UI, ALL, "flEmptyButton1", TOUCH_END, &Mediator::close},
        {UI, ALL, CLOSE, TOUCH_END, &Mediator::close},
        {UI, "CallSOS", ACTION, TOUCH_END, &Mediator::onTouchGoToSendRequestBtn},
        {UI, "AcceptSOS ArrivedFarm AttackMonster SuccessFriend SuccessOwner FailOwner", ACTION, TOUCH_END,
         &Mediator::close},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    // The same call can be met by both events; heardCalls_ sees to it that it is told once.
    observe(LoadOwnerDataCmd::COMPLETE, [this] { hearCalls(); });
    observe(OwnerRequestListProxy::UPDATE_LIST, [this](const auto&) { hearCalls(); });
    observe(LoadFriendDataCmd::COMPLETE, [this] { checkSOSFarmArrived(); });
}

void KickWolfPopupMediator::onOpen() {
    const WolfNews& news = param();
    // The player may have helped already, while the popup waited.
    if (news.state == POPUP_STATE_AcceptSOS && !isCalledBy(news.caller, use<OwnerRequestListProxy>()))
        return close();
    layout().setState(LAYOUT_STATES[news.state]);
    // Written in every state; news without rewards shows zeros.
    showRewards();
    if (news.state == POPUP_STATE_CallSOS) {
        // Shown at once from the news, without waiting for a refresh.
        showRemainTime(news.monsterInstanceInfo);
        send(CALL_OFFERED);
    }
    if (news.state == POPUP_STATE_AcceptSOS) showCaller();
    if (news.state == POPUP_STATE_LateFriend) {
        // A wolf without health was beaten by others. One that still has some but came here as
        // LateFriend is no longer at large, so it has bitten.
        const char* key =
            news.monsterInstanceInfo.hp <= 0 ? "TXT_ALREADY_MONSTER_DEAD" : "TXT_ALREADY_MONSTER_BITE";
        layout().setText("UF_KW_Popup_content", use<LocalizeManager>().getString(key));
    }
    // Without helpers the list gets one default Id, so that it has one slot instead of none.
    if (news.state == POPUP_STATE_SuccessOwner)
        helpers_.show(layout(), "UF_KW_Popup_helpFriendList",
                      news.helpFriendsList.empty() ? std::vector<Id>(1) : news.helpFriendsList);
    if (news.state == POPUP_STATE_FailOwner)
        penalties_.show(layout(), "UF_KW_Popup_fail_list", penaltyLines());
}

// Uses the wolf of the current farm, not the one in the news. If there is none, the popup stays as
// it is.
void KickWolfPopupMediator::onRefresh() {
    const MonsterInstanceInfo* wolf = use<CurrentFarmMonsterProxy>().getMonsterInfo();
    if (!wolf) return;
    // A weapon is of no use once the wolf is no longer at large; the other states stay open.
    if (param().state == POPUP_STATE_SelectWeapon && !wolf->isAtLarge()) return close();
    showRemainTime(*wolf);
}

void KickWolfPopupMediator::onTouchGoToSendRequestBtn() {
    close();
    use<InputModeProxy>().update(InputModeProxy::CALL_SOS);
}

// --- Answering a call for help

// Each call is told to the player once in a run, unless its time is up.
void KickWolfPopupMediator::hearCalls() {
    for (const RequestInfo& request : use<OwnerRequestListProxy>().getInfoList()) {
        // A negative expiration means that the call never runs out. Otherwise reaching the limit
        // is enough: with an expiration of 3600 a call is over at 3600, not only after it.
        const bool isOver = request.expiration >= 0 && request.passCreatedAt >= request.expiration;
        if (!request.has("monster") || isOver) continue;
        // The time of the call is part of the key, so a new call from the same friend is announced
        // again. emplace reports false for a pair that is known.
        if (heardCalls_.emplace(request.senderId, request.createdAt).second)
            announce({.state = POPUP_STATE_AcceptSOS, .caller = request.senderId});
    }
}

// The sentence is taken from the layout with a placeholder in it, so onOpen calls this after
// setting the state.
void KickWolfPopupMediator::showCaller() const {
    constexpr std::string_view PLACE = "<USER_ID>";
    std::string text(layout().at("UF_KW_Popup_content").text());
    // A text without the placeholder is put back unchanged.
    if (const auto at = text.find(PLACE); at != std::string::npos)
        text.replace(at, PLACE.size(), knownUser(game(), param().caller).name);
    layout().setText("UF_KW_Popup_content", text);
}

// Both the user and the farm must match, so a call from another farm of the same friend doesn't
// count. The result points into the request list and shouldn't be kept beyond a change of it. Null
// means that nobody called the player to this farm.
const RequestInfo* KickWolfPopupMediator::callForHelp() const {
    const auto& host = use<CurrentFarmInfoProxy>();
    for (const RequestInfo& request : use<OwnerRequestListProxy>().getInfoList())
        if (request.has("monster") && request.senderId == host->userId &&
            request.senderFarmId == host->farmId)
            return &request;
    return nullptr;
}

void KickWolfPopupMediator::checkSOSFarmArrived() {
    // Visits without a call pass without a popup.
    if (!callForHelp()) return;
    const MonsterInstanceInfo* wolf = use<CurrentFarmMonsterProxy>().getMonsterInfo();
    if (!wolf) {
        WolfNews news{POPUP_STATE_LateFriend};
        // There is no wolf to copy from, and zero health makes onOpen choose the text for a dead
        // one.
        news.monsterInstanceInfo.hp = 0;
        return show(news);
    }
    // Somebody who has already hit this wolf knows about it and gets no popup on coming back.
    if (use<CurrentFarmMonsterProxy>().checkAlreadyHitMonster(*wolf)) return;
    show({wolf->isAtLarge() ? POPUP_STATE_ArrivedFarm : POPUP_STATE_LateFriend, *wolf});
}

// --- What it shows

void KickWolfPopupMediator::showRemainTime(const MonsterInstanceInfo& wolf) const {
    const std::string time = use<TimeTexts>().getTimeFormatBySec(wolf.secondsLeft());
    layout().setText("UF_KW_Popup_sos_remain_time",
                     use<LocalizeManager>().getString("PET_STATUS_REMAIN_TIME", time));
}

void KickWolfPopupMediator::showRewards() const {
    const auto showGain = [this](const char* label, const Id& itemTypeId) {
        // Stays zero for a type that is not among the rewards. What counts is the amount last
        // added, not the stock; if a type occurs twice, the later entry wins.
        int64_t gain = 0;
        for (const common::ItemRecord& item : param().rewards)
            if (item.itemTypeId == itemTypeId) gain = item.lastAddedNum;
        layout().setText(label, std::to_string(gain));
    };
    showGain("UF_KW_Popup_expReward_txt", common::ItemType::EXP);
    showGain("UF_KW_Popup_goldReward_txt", common::ItemType::MONEY);
    showGain("UF_KW_Popup_itemReward_txt", common::ItemType::CASH);
}

// The slot of somebody who is no friend stays blank.
void KickWolfPopupMediator::onMakeSuccessHelpFriendList(Cell& slot, const Id& userId) const {
    // Hidden before the helper is looked up, so that a blank slot doesn't show them either.
    for (const char* unused :
         {"bookmark_sprite", "friendHelpCount_sprite", "StealCropCount_sprite", "friendFarm_enter_btn"})
        slot.setVisible(unused, false);
    engine::Node &frame = slot.at("friendSlot_thumb"), &name = slot.at("friendSlot_name");
    const FriendInfo* helper = use<FriendInfoListProxy>().getFriendInfoByUserId(userId);
    // Also done before the return below, so no earlier portrait remains in a blank slot.
    frame.removeAllChildren();
    slot.setText("friendSlot_name", helper ? helper->name : "");
    if (!helper) return;
    attachThumbnail(game(), frame, Thumbnail::PLAYER, helper->thumbnailURL, 0.8f);
    name.setPosition({name.position().x, frame.position().y - NAME_BELOW_FRAME});
}

std::vector<std::string> KickWolfPopupMediator::penaltyLines() const {
    std::vector<std::string> lines;
    for (const common::MonsterPenalty& penalty : param().penaltyList) {
        std::ostringstream percent;
        // A loss is held as a negative ratio: -0.125 becomes 12.5. The stream writes no trailing
        // zeros, so -0.5 becomes plain 50.
        percent << std::setprecision(14) << penalty.woolLoseRatio * -100;
        lines.push_back(use<LocalizeManager>().getString("TXT_FAIL_SOS", penalty.pet.name, percent.str()));
    }
    // Without penalties one empty line keeps a row in the list.
    if (lines.empty()) lines.emplace_back();
    return lines;
}

}
