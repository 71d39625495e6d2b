/*
 * Runs the popup in which a thief is reported, its fate is decided and the outcome is told. The
 * state it is opened with selects the layout, the buttons that work and the member of ThiefCase
 * that is read. Thieves on a farm open it through show, while news found among the player's
 * requests after loading is announced and waits its turn. The button handlers start their command
 * from the popup's parameter and close without waiting for the answer, so whatever follows an
 * answer works on copies and looks up the lists again.
 */
#include "game/features/stealing/VuverirozuvPopupMediator.h"

#include "common/Constants.h"
#include "common/records/Item.h"
#include "common/records/types/Crop.h"
#include "common/records/types/Farm.h"
#include "common/records/types/Rows.h"
#include "game/features/pets/PetVisits.h"
#include "game/features/stealing/ReportCommands.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/LoadOwnerDataCmd.h"
#include "game/model/EnvironmentData.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/farm/FieldLists.h"
#include "game/model/farm/NpcFarmListProxy.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/friends/RequestLists.h"
#include "game/model/pets/PetCommands.h"
#include "game/model/pets/PetLists.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/UserActionProxy.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/farm/FarmFacade.h"

namespace game {

using common::PetStealState;
using Mediator = VuverirozuvPopupMediator;

namespace {

constexpr const char* LAYOUT = "VuverirozuvPopupUI";
constexpr const char *PORTRAIT = "VuverirozuvPopupFriendThumb", *MESSAGE = "VuverirozuvPopupContentLabel";
constexpr const char* OK = "VuverirozuvPopupOkBtn";
// The width to which the portrait of an NPC is scaled, whatever the size of its picture.
constexpr float NPC_WIDTH = 62;
// An opacity that is also a marker: onTouchAllowStealBtn ignores taps as long as the button has
// exactly this value.
constexpr int PALE = 110;

// Of several rows for one item, the last counts.
int amountOf(const std::vector<common::DropRow>& rewards, const Id& itemTypeId) {
    // Searches from the back. Rows of 5 and then 8 for the same item give 8, and an item without a
    // row gives 0.
    const auto row =
        std::ranges::find(rewards.rbegin(), rewards.rend(), itemTypeId, &common::DropRow::itemId);
    return row == rewards.rend() ? 0 : row->num;
}

}

VuverirozuvPopupMediator::VuverirozuvPopupMediator(Game& game)
    : Popup(game, {.layout = LAYOUT, .frame = "window"}) {
    using enum UiEventKind;
    constexpr const char* CLOSE = "VuverirozuvPopupCloseBtn";
    constexpr const char* FOUND = "VuverirozuvPopupFindThief VuverirozuvPopupFindThiefNpcFarmAllow "
                                  "VuverirozuvPopupFindThiefNpcFarmKick";
    constexpr const char* REPORTED = "VuverirozuvPopupAcceptReport VuverirozuvPopupReportComplete";
    // OK is bound in every state, each time for that state alone, so the state decides what it
    // does. In CaughtUp the close buttons share OK's handler, because the request has to be
    // removed whichever way the popup is left.
    static constexpr Binding<Mediator> BINDINGS[] = {
        {LAYOUT, POPUP_STATE_FindThief, OK, TOUCH_END, &Mediator::onTouchSendReportThiefBtn},
        {LAYOUT, POPUP_STATE_FindThief_npcFarm_Allow, OK, TOUCH_END,
         &Mediator::onTouchSendReportAndAllowThiefInNpcFarmBtn},
        {LAYOUT, POPUP_STATE_FindThief_npcFarm_Kick, OK, TOUCH_END,
         &Mediator::onTouchSendReportAndKickThiefInNpcFarmBtn},
        {LAYOUT, FOUND, CLOSE, TOUCH_END, &Mediator::onCloseBtn},
        {LAYOUT, FOUND, "flEmptyButton3", TOUCH_END, &Mediator::onCloseBtn},
        {LAYOUT, POPUP_STATE_AcceptReport, OK, TOUCH_END, &Mediator::onTouchAllowStealBtn},
        {LAYOUT, POPUP_STATE_AcceptReport, "VuverirozuvPopupNoBtn", TOUCH_END,
         &Mediator::onTouchAcceptReportBtn},
        {LAYOUT, POPUP_STATE_ReportComplete, OK, TOUCH_END, &Mediator::onCloseBtn},
        {LAYOUT, REPORTED, CLOSE, TOUCH_END, &Mediator::onCloseBtn},
        {LAYOUT, REPORTED, "flEmptyButton1", TOUCH_END, &Mediator::onCloseBtn},
        {LAYOUT, POPUP_STATE_CaughtUp, OK, TOUCH_END, &Mediator::onTouchCloseCaughtPopup},
        {LAYOUT, POPUP_STATE_CaughtUp, "VuverirozuvPopupCloseBtn2", TOUCH_END,
         &Mediator::onTouchCloseCaughtPopup},
        {LAYOUT, POPUP_STATE_CaughtUp, "flEmptyButton2", TOUCH_END, &Mediator::onTouchCloseCaughtPopup},
        {LAYOUT, POPUP_STATE_Reward, OK, TOUCH_END, &Mediator::onTouchAcceptRewardBtn},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    observe(LoadOwnerDataCmd::COMPLETE, [this] { checkMyReportAndRequest(); });
    // A thief is dealt with on the farm where it eats; a link may lead away from there.
    observe(CurrentFarmInfoProxy::UPDATE, [this](bool) {
        // An id of 0 means that there is no thief to deal with, as in the states that read
        // requestInfo. Such a popup stays open when the farm changes.
        const Id host = isOpen() ? param().thiefSheep.currentUserId : Id();
        if (host != 0 && host != use<CurrentFarmInfoProxy>()->userId) close();
    });
}

void VuverirozuvPopupMediator::showOnNpcFarm(const PetRecord& thief) {
    // Anything but "allow", even an empty value, leads to the kick.
    const bool isAllowed = thief.howNpcFarmVuverirozuv == "allow";
    show({isAllowed ? POPUP_STATE_FindThief_npcFarm_Allow : POPUP_STATE_FindThief_npcFarm_Kick, thief});
}

void VuverirozuvPopupMediator::checkMyReportAndRequest() {
    for (const RequestInfo& request : use<OwnerRequestListProxy>().getInfoList()) {
        // The request type tells the two kinds of news apart, and requests with neither mark are
        // skipped.
        const bool isReward = request.has("result_report");
        if (!isReward && !request.has("kicked")) continue;
        // Since an earlier load, the popup of this request may still wait in the queue.
        if (!announced_.emplace(request.senderId, request.requestType).second) continue;
        // The entry made above lasts until onClose, so loading again while the popup waits or is
        // open doesn't announce the request twice.
        announce({.state = isReward ? POPUP_STATE_Reward : POPUP_STATE_CaughtUp, .requestInfo = request});
    }
}

// Closes the popup's question when the thief's meal is over.
void VuverirozuvPopupMediator::onRefresh() {
    // Just these two states ask about a meal that is still going on. The popups on NPC farms and
    // the news stay open.
    const std::string state = layout().currentState();
    if (state != POPUP_STATE_FindThief && state != POPUP_STATE_AcceptReport) return;
    // A thief that is no longer on the farm counts as finished too.
    const PetRecord* thief = use<CurrentPetListProxy>().find(makePetId(param().thiefSheep));
    if (!thief || thief->state != common::PetState::EAT) close();
}

// From here on the request may be announced again if a later load still finds it. For a popup
// about a thief, requestInfo is empty and there is nothing to erase.
void VuverirozuvPopupMediator::onClose() {
    announced_.erase({param().requestInfo.senderId, param().requestInfo.requestType});
}

// --- What it shows

void VuverirozuvPopupMediator::onOpen() {
    // The three FindThief states need nothing beyond the layout's own content; the others fill in
    // names, pictures or amounts below.
    const std::string& state = param().state;
    layout().setState(state);
    if (state == POPUP_STATE_AcceptReport) {
        showFriend(param().thiefSheep.userId, "TXT_SOMEONE_STEAL_YOUR_CROP");
        // This button gives the crop away, and may lie where somebody taps on along a row of fields: it takes
        // no taps until it can have been seen.
        constexpr float SEEN = 3;
        // This just makes the button pale. The tap is turned down in onTouchAllowStealBtn, which
        // compares the opacity, so a change to one needs the other.
        layout().at(OK).setOpacity(PALE);
        after(SEEN, [this] { layout().at(OK).setOpacity(255); });
    }
    if (state == POPUP_STATE_ReportComplete)
        showFriend(param().requestInfo.senderId, "TXT_ACCEPT_REPORT_COMPLETE");
    if (state == POPUP_STATE_CaughtUp) showCaughtPet();
    if (state == POPUP_STATE_Reward) showReward();
}

// A user who isn't in the friend list is called "Ghost", and the node "stranger" takes the place
// of the portrait.
void VuverirozuvPopupMediator::showFriend(const Id& userId, const char* textKey) const {
    const FriendInfo* known = use<FriendInfoListProxy>().getFriendInfoByUserId(userId);
    layout().setText(MESSAGE, use<LocalizeManager>().getString(textKey, known ? known->name : "Ghost"));
    layout().setVisible("stranger", !known);
    engine::Node& portrait = layout().at(PORTRAIT);
    // Emptied even for a stranger, so that no earlier friend's picture remains.
    portrait.removeAllChildren();
    if (known) attachThumbnail(game(), portrait, Thumbnail::PLAYER, known->thumbnailURL, 0.8f);
}

void VuverirozuvPopupMediator::showCaughtPet() const {
    const auto pieces = param().requestInfo.pieces(); // "kicked", user, farm, pet
    // The pet's id is the fourth piece, so a request with fewer has no pet to show. If the player
    // no longer owns the sheep, the labels are left as they are.
    const PetRecord* pet = pieces.size() > 3 ? use<OwnerPetListProxy>().getPet(pieces[3]) : nullptr;
    if (!pet) return;
    attachThumbnail(game(), layout().at("VuverirozuvPopupSheepThumb"), Thumbnail::PET, pet->petTypeId, 0.65f);
    layout().setText("VuverirozuvPopupNameLabel", pet->name);
    layout().setText("VuverirozuvPopupPenaltyLabel",
                     use<LocalizeManager>().getString("TXT_KICKED_SHEEP_INFORM", pet->name));
}

void VuverirozuvPopupMediator::showReward() const {
    const auto& data = use<EnvironmentData>();
    const auto& rewards = data.settings.reportRewards;
    // The amounts come from the settings and not from the request.
    layout().setText("VuverirozuvPopupExpRewardLabel",
                     std::to_string(amountOf(rewards, common::ItemType::EXP)));
    layout().setText("VuverirozuvPopupGoldRewardLabel",
                     std::to_string(amountOf(rewards, common::ItemType::MONEY)));

    const Id& sender = param().requestInfo.senderId;
    // NPCs have negative ids, so other senders skip this lookup. An NPC that isn't in the list is
    // treated like a player by showFriend.
    const common::NpcInfo* npc = sender.number() < 0 ? data.npcList.find(sender) : nullptr;
    if (!npc) return showFriend(sender, "TXT_THANKYOU_FOR_REPORT");
    layout().setText(MESSAGE, use<LocalizeManager>().getString("TXT_THANKYOU_FOR_REPORT", npc->name));
    const auto picture = attachThumbnail(game(), layout().at(PORTRAIT), Thumbnail::NPC, npc->id);
    // A picture 124 wide gets the scale 62 / 124 = 0.5. The lower bound of 1 prevents a division
    // by zero when the width is 0.
    picture->setScale(NPC_WIDTH / std::max(picture->size().width, 1.0f));
}

// --- A visitor reports

void VuverirozuvPopupMediator::onTouchSendReportThiefBtn() {
    const PetRecord& thief = param().thiefSheep;
    // The field is needed for its crop, which sets how long the meal lasts.
    const FieldRecord* field = use<CurrentFieldListProxy>().getField(thief.currentFieldId);
    const common::CropType* crop = field ? use<EnvironmentData>().cropOn(*field) : nullptr;
    // The report expires with the meal: an eatDuration of 600 with 450 already passed leaves 150.
    // A meal that has run over gives 0, and so does a field or crop that can't be found.
    const RequestInfo report{.recverId = use<CurrentFarmInfoProxy>()->userId,
                             .senderId = use<OwnerInfoProxy>()->userId,
                             .requestType = common::RequestType::report(thief),
                             .senderFarmId = use<OwnerFarmInfoProxy>()->farmId,
                             .expiration = crop ? std::max(crop->eatDuration - thief.passFeedStart, 0) : 0};
    // TheftTaps checks the same lock, so tapping this thief again does nothing while the report is
    // under way.
    runAsyncCmd(SendReportCmd(report, thief, use<OwnerInfoProxy>()->name), {.lock = lockKey(thief)});
    close();
}

// No request is sent to anybody here. The action is recorded for the player, and the thief's new
// state is stored without waiting for an answer.
void VuverirozuvPopupMediator::onTouchSendReportAndAllowThiefInNpcFarmBtn() {
    runAsyncCmd(AddUserActionCmd(common::ACTION_TYPE::ACTION_REPORT_STEAL_PET));
    settleOnNpcFarm(param().thiefSheep, PetStealState::ALLOWED);
    close();
}

// The NPC's thanks for the report wait at home, like those of any player.
void VuverirozuvPopupMediator::onTouchSendReportAndKickThiefInNpcFarmBtn() {
    // A copy, because its state is changed below and the callback needs it after the popup has
    // closed.
    PetRecord thief = param().thiefSheep;
    // The roles are the reverse of those in a report to a player: the NPC is the sender and the
    // player receives the result, which checkMyReportAndRequest can then find among the player's
    // own requests.
    const RequestInfo result{.recverId = use<OwnerInfoProxy>()->userId,
                             .senderId = use<CurrentUserInfoProxy>()->userId,
                             .requestType = common::RequestType::resultReport(thief),
                             .senderFarmId = use<CurrentFarmInfoProxy>()->farmId};
    thief.stealState = PetStealState::REPORTED; // a tap doesn't ask again; saved once the server knows
    use<CurrentPetListProxy>().updateList({thief});
    SendRequestFromNpcFarmCmd::RUN(game(), result, farm().getPet(makePetId(thief)),
                                   [this, thief](const Answer& answer) {
                                       settleOnNpcFarm(thief, PetStealState::REPORTED);
                                       if (answer.ok()) use<MessageBox>().tell("TXT_COMPLETE_REPORT");
                                   });
    close();
}

// Takes the thief's present record from the list and changes only its stealState, so whatever else
// has changed since the popup opened is kept. If the thief isn't on the current farm, for instance
// because the player has moved on, nothing is changed or saved.
void VuverirozuvPopupMediator::settleOnNpcFarm(const PetRecord& settled, PetStealState outcome) {
    auto& pets = use<CurrentPetListProxy>();
    if (const PetRecord* found = pets.find(makePetId(settled))) {
        PetRecord thief = *found;
        thief.stealState = outcome;
        pets.updateList({thief});
        // Has to follow updateList, so that the saved farm includes the outcome.
        use<NpcFarmListProxy>().saveCurrentNpcFarm();
    }
}

// --- The farm's owner decides

void VuverirozuvPopupMediator::onTouchAllowStealBtn() {
    // For the first three seconds the button is still pale and the tap is dropped, leaving the
    // popup open.
    if (layout().at(OK).opacity() == PALE) return;
    // Under this lock, onThiefAtHome ignores taps on the thief until the command is done.
    runAsyncCmd(AllowStealPetCmd(param().thiefSheep), {.lock = lockKey(param().thiefSheep)});
    close();
}

void VuverirozuvPopupMediator::onTouchAcceptReportBtn() {
    // If no report is found, the reporter becomes 0, and the popup that follows shows the sender
    // as a stranger.
    const PetRecord& thief = param().thiefSheep;
    // Looked up before the kick, whose answer removes the report.
    const Id reporter = use<OwnerRequestListProxy>().getVuverirozuvUserId(thief).value_or(0);
    // The news is announced, not shown, as the player may have opened another screen by then.
    const auto onKicked = [this, reporter](const Answer& answer) {
        // A refused kick announces nothing. This news has no request type and isn't entered in
        // announced_, since it doesn't come from the request list.
        if (answer.ok())
            announce({.state = POPUP_STATE_ReportComplete, .requestInfo = {.senderId = reporter}});
    };
    // Comes before close(), as the thief is still read from the popup's parameter.
    use<PetVisits>().kick(thief, onKicked);
    close(); // a late answer doesn't keep back what the player opens meanwhile
}

// --- Back at home

void VuverirozuvPopupMediator::onTouchCloseCaughtPopup() {
    // Without this the request would stay in the list, and the next load would announce the same
    // news again, since closing clears its entry in announced_.
    RemoveRequestCmd::RUN(game(), param().requestInfo);
    close();
}

// The one button bound in the Reward state, so leaving the popup by its buttons always asks for
// the reward. If it had been taken already, GainReportRewardCmd keeps the refusal quiet.
void VuverirozuvPopupMediator::onTouchAcceptRewardBtn() {
    runAsyncCmd(GainReportRewardCmd(param().requestInfo));
    close();
}

}
