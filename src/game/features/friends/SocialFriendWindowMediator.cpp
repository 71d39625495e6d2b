/*
 * Runs the window for making and parting from friends: it fetches recommendations, fills two lists
 * and sends the player's decisions to the server. A tap in the friend panel fetches first and
 * opens the window with the answer. From then on a row's command goes through runAndRefresh, which
 * redraws both lists from SocialFriendInfoProxy before any follow-up step. The switch that turns
 * the feature on or off takes the same path, with the layout state following the player's profile.
 * Parting from a friend and switching off are refused while sheep are on either side's farm.
 */
#include "game/features/friends/SocialFriendWindowMediator.h"

#include "common/Constants.h"
#include "engine/Engine.h"
#include "engine/Touch.h"
#include "game/features/friends/FriendListPanelMediator.h"
#include "game/features/help/GuestWatcher.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/LocalizeManager.h"
#include "game/loading/GlobalEventHandler.h"
#include "game/loading/LoadFriendDataCmd.h"
#include "game/model/TimeTexts.h"
#include "game/model/farm/FarmOnScreen.h"
#include "game/model/friends/FriendInfoListProxy.h"
#include "game/model/friends/SocialFriendCommands.h"
#include "game/model/pets/PetLists.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SoundMediator.h"
#include "game/ui/WebPictures.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/widgets/UIFlowScrollList.h"

namespace game {

namespace {

using Mediator = SocialFriendWindowMediator;
using Infos = SocialFriendInfoProxy::Infos;

constexpr const char *LAYOUT = "SocialFriendWindow", *BOTH_STATES = "SocialFriendOn SocialFriendOff";
constexpr int ROWS_A_PAGE = 3;
constexpr float SMALL_PORTRAIT = 24, PORTRAIT_MARGIN = 12;

std::string levelAndName(const SocialFriendInfo& info) {
    return "lv ." + std::to_string(info.level.value_or(0)) + " " + info.name.value_or("");
}

void showPortrait(Game& game, engine::Node& holder, const SocialFriendInfo& info, engine::Size size,
                  engine::Point middle) {
    // A holder may be filled more than once, and without this the new portrait would be added to
    // the old one.
    holder.removeAllChildren();
    holder.add(game.use<WebPictures>().getSpriteWithURL({info.thumbnailURL.value_or(""), size}))
        ->setPosition(middle);
}

// From the list's lower end: the friends, then the requests, each with the longest absent first. So the
// player sees on top who is waiting for an answer, and who was here last.
Infos managementRows(const SocialFriendInfoProxy& model) {
    Infos rows;
    for (const FriendState state : {FriendState::ACCEPT, FriendState::REQUEST_RECV}) {
        Infos group = model.getListByState(state);
        // Greatest value first. A missing login time counts as the greatest of all, so whoever has
        // none is taken for the longest absent of the group.
        std::ranges::stable_sort(group, std::greater(), [](const SocialFriendInfo& info) {
            return info.loginAtSec.value_or(INT64_MAX);
        });
        rows.insert(rows.end(), group.begin(), group.end());
    }
    // Friends with 50 and 900 and requests with 20 and no time stand here as 900, 50, none, 20.
    // Reversed, the rows are 20, none, 50, 900: requests on top, the latest visitor first in each
    // group.
    std::ranges::reverse(rows);
    return rows;
}

}

SocialFriendWindowMediator::SocialFriendWindowMediator(Game& game)
    : Popup(game, {.layout = LAYOUT})
    , addSocialFriendList_(game, {.cell = "RecommendFriendSlotUI",
                                  .state = "default",
                                  .perPage = ROWS_A_PAGE,
                                  .fill = std::bind_front(&Mediator::addSocialFriendOnFactory, this)})
    , controlSocialFriendList_(game,
                               {.cell = "WideFriendSlotUI",
                                .perPage = ROWS_A_PAGE,
                                .fill = std::bind_front(&Mediator::controlSocialFriendOnFactory, this)}) {
    using enum UiEventKind;
    // The first entry belongs to the friend panel's layout, not to this window's, and is what
    // opens the window. The last one is bound in the switched-on state alone, while the others of
    // this window work in both.
    static constexpr Binding<Mediator> BINDINGS[] = {
        {"FriendListUI", "friendList friendFarmFriendList", "friendList_search_btn", TOUCH_END,
         &Mediator::socialFriendBtnOnClick},
        {LAYOUT, BOTH_STATES, "flButton1", TOUCH_END, &Mediator::hide},
        {LAYOUT, BOTH_STATES, "flEmptyButton2", TOUCH_END, &Mediator::hide},
        {LAYOUT, BOTH_STATES, "flButton2", TOUCH_END, &Mediator::changeControlSocialFriendLock},
        {LAYOUT, POPUP_STATE_SOCIAL_FRIEND_ON, "flButton4", TOUCH_END,
         &Mediator::changeControlSocialFriendLock},
    };
    use<UiEvents>().bind(*this, BINDINGS);
    // Plain close() rather than hide(): a reload must not set the input mode to the friend list or
    // play the closing sound.
    observe(GlobalEventHandler::RELOAD, [this] { close(); });
}

void SocialFriendWindowMediator::socialFriendBtnOnClick() {
    // The mode changes before the fetch, so each way out of the answer has to settle it: without
    // recommendations it goes back to the friend list, otherwise the window opens and hide() does
    // so later.
    use<InputModeProxy>().update(InputModeProxy::HIDE_UI);
    const GetRecmSocialFriendListCmd fetch(use<FriendInfoListProxy>().getAppFriendUserIdList());
    runAsyncCmd(fetch, {.busy = true}, [this](const Answer& answer) {
        const Answer recommended = answer["updatedSocialFriends"];
        if (!recommended) return use<InputModeProxy>().update(InputModeProxy::FRIEND_LIST);
        // The model is filled before show(), because onOpen() builds the lists from it.
        use<SocialFriendInfoProxy>().updateList(recommended);
        show(isSwitchedOn() ? POPUP_STATE_SOCIAL_FRIEND_ON : POPUP_STATE_SOCIAL_FRIEND_OFF);
    });
}

// Who has come since the last time is on top, so a longer list opens there.
void SocialFriendWindowMediator::onOpen() {
    // Forgets whom the player asked during an earlier opening, so that the note about them doesn't
    // turn up again.
    asked_ = {};
    layout().setState(param());
    update();
    const auto list = controlSocialFriendList_.widget();
    // Closed at index 4 with 8 slots, the list returns to 4 if it now has 8 or fewer, but not if
    // it has 9. This has to follow update(), which puts in the rows that are counted.
    if (list && list->getMaxSlotNum() <= lastRows_) list->setScrollIndex(scrollIndex_);
}

void SocialFriendWindowMediator::onClose() {
    const auto list = controlSocialFriendList_.widget();
    // Without a list there is no position to note, and the values of an earlier closing stay.
    if (!list) return;
    scrollIndex_ = list->getScrollIndex();
    lastRows_ = list->getMaxSlotNum();
}

void SocialFriendWindowMediator::hide() {
    // The player's way out. Unlike close() alone, it also gives the input mode back to the friend
    // list.
    close();
    use<InputModeProxy>().update(InputModeProxy::FRIEND_LIST);
    send(SoundMediator::PLAY_EFFECT, SoundMediator::POP_MENU);
}

void SocialFriendWindowMediator::update() {
    // Layout and profile must both say on. Just after a switch they disagree, as runAndRefresh
    // calls this before the follow-up step has changed the layout, and then the lists are left
    // alone.
    if (layout().currentState() != POPUP_STATE_SOCIAL_FRIEND_ON || !isSwitchedOn()) return;
    const auto& model = use<SocialFriendInfoProxy>();
    Infos recommended = model.getListByState(FriendState::RECOMMEND);
    std::ranges::sort(recommended, {}, &SocialFriendInfo::arrival); // the server's order
    addSocialFriendList_.show(layout(), "flScrollList3", std::move(recommended));
    controlSocialFriendList_.show(layout(), "flScrollList1", managementRows(model));
    layout().setVisible("ControlSocialFriendLack_sprite2", false);
    layout().setVisible("no_recommended", addSocialFriendList_.rows().empty());
    layout().setVisible("no_friends", controlSocialFriendList_.rows().empty());
    // Exactly one of the two texts shows. The note about the request stays only while the model
    // has that player as asked, so it goes by itself with the next update after an answer.
    const bool waits = model.stateOf(asked_) == FriendState::REQUEST_SEND;
    layout().setVisible("asked", waits);
    layout().setVisible("limits", !waits);
}

bool SocialFriendWindowMediator::isSwitchedOn() const { return use<OwnerInfoProxy>().getsocialFriendOn(); }

// --- Rows

void SocialFriendWindowMediator::addSocialFriendOnFactory(Cell& slot, const SocialFriendInfo& info) {
    showPortrait(game(), slot.at("thumb"), info, {SMALL_PORTRAIT, SMALL_PORTRAIT},
                 {SMALL_PORTRAIT / 2, -SMALL_PORTRAIT / 2});
    slot.setText("name", levelAndName(info));
    // The taps hold a reference to the row's info, not a copy, so the rows handed to the list must
    // live as long as their buttons can be tapped.
    slot.onTap("request", [this, &info] { request(info); });
    slot.onTap("visit", [this, &info] { visit(info.friendId); });
}

// Whoever is asked leaves the list, so the window says what became of them, until they have answered.
void SocialFriendWindowMediator::request(const SocialFriendInfo& info) {
    // Set before the command is sent, since the update() after the answer looks up this id to
    // decide whether the note shows.
    asked_ = info.friendId;
    layout().setText("asked",
                     use<LocalizeManager>().getString("SOCIAL_FRIEND_REQUESTED", info.name.value_or("")));
    runAndRefresh(RequestSocialFriendCmd(info.friendId));
}

void SocialFriendWindowMediator::controlSocialFriendOnFactory(Cell& slot, const SocialFriendInfo& info) {
    // managementRows() lets in just two kinds of rows, so whoever isn't an accepted friend here is
    // a request waiting for an answer.
    slot.setState(info.state == FriendState::ACCEPT ? "RemoveFirend" : "FriendForm");
    engine::Node& holder = slot.at("friendSlot_thumb");
    showPortrait(game(), holder, info,
                 {holder.size().width - PORTRAIT_MARGIN, holder.size().height - PORTRAIT_MARGIN},
                 holder.box().center());
    slot.setText("friendSlot_name", info.loginAtSec
                                        ? use<LocalizeManager>().getString("TXT_LOGIN") + " " +
                                              use<TimeTexts>().getLastLoginTimeBySec(*info.loginAtSec)
                                        : "");
    slot.setText("friendSlot_lv", levelAndName(info));
    slot.onTap("AcceptSocialFriend_Btn", [this, &info] {
        runAndRefresh(AcceptSocialFriendCmd(info.friendId), [this] {
            // Who was accepted is still there, but further down.
            engine::Engine::get().touches().rowsMoved(controlSocialFriendList_.widget());
        });
    });
    slot.onTap("RejectSocialFriend_Btn", [this, &info] {
        runAndRefresh(RejectSocialFriendCmd(info.friendId), [this] {
            // After the last request, a friend's door has come to lie there.
            if (use<SocialFriendInfoProxy>().getListByState(FriendState::REQUEST_RECV).empty())
                engine::Engine::get().touches().openedByTap(layout().root());
        });
    });
    slot.onTap("RemoveSocialFriend_Btn", [this, &info] { askToRemove(info); });
    slot.onTap("VisitFarm_btn", [this, &info] { visit(info.friendId); });
}

void SocialFriendWindowMediator::runAndRefresh(const BaseLanholmApiCmd& command, std::function<void()> then) {
    // update() runs before the follow-up step, because those steps tell the touch handling about
    // rows that have already changed. whileOpen ties the answer to the open window, whose layout
    // both of them use.
    runAsyncCmd(command, {.busy = true}, whileOpen([this, then = std::move(then)](const Answer&) {
                    update();
                    if (then) then();
                }));
}

void SocialFriendWindowMediator::askToRemove(const SocialFriendInfo& info) {
    // The id is copied, as the player may answer much later, when an update has replaced the rows
    // that info refers to.
    const auto remove = [this, friendId = info.friendId] {
        // The sheep are looked up after the yes and not before the question, so that the state at
        // the moment of parting counts.
        if (refusesForPets(friendId)) return;
        runAndRefresh(RemoveSocialFriendCmd(friendId), [this] {
            use<FriendListPanelMediator>().refreshFriendList();
            // Behind the question's yes lies the button that asks a stranger.
            engine::Engine::get().touches().openedByTap(layout().root());
        });
    };
    use<MessageBox>().ask(use<LocalizeManager>().getString("TXT_DELETE_FRIEND", info.name.value_or("")),
                          whileOpen(remove));
}

void SocialFriendWindowMediator::visit(Id friendId) {
    // Only the game knows an NPC's farm, so what is under way there would be lost.
    if (use<CurrentUserInfoProxy>().isNpc() && use<CommandLauncher>().workingCount() > 0)
        return use<MessageBox>().tell("CANNOT_GO_UNTIL_HELP_COMPLETE", "");
    // hide() sets the input mode to the friend list, so it comes before the panel closes and the
    // load begins. The id is a parameter by value, since the row it came from belongs to the
    // window being closed.
    hide();
    use<FriendListPanelMediator>().close();
    use<LoadFriendDataCmd>().run(friendId);
}

// --- The switch

void SocialFriendWindowMediator::changeControlSocialFriendLock() {
    // Switching on needs just a yes. Switching off would part the player from the friends made
    // here, so the first of them with a sheep in the way ends it, with a single message and no
    // question.
    if (!isSwitchedOn()) return askToSwitch("SOCIAL_FRIEND_ON", [this] { switchOn(); });
    for (const FriendInfo& info : use<FriendInfoListProxy>().getInfoList())
        if (info.isSocial && refusesForPets(info.userId)) return;
    askToSwitch("SOCIAL_FRIEND_OFF", [this] { switchOff(); });
}

// After either switch the window shows what the profile says: a refusal leaves it as it was.
void SocialFriendWindowMediator::switchOff() {
    runAndRefresh(UpdateOwnerSocialFriendOnCmd(common::SocialFriend::OFF), [this] {
        if (!isSwitchedOn()) layout().setState(POPUP_STATE_SOCIAL_FRIEND_OFF);
    });
}

void SocialFriendWindowMediator::switchOn() {
    runAndRefresh(UpdateOwnerSocialFriendOnCmd(common::SocialFriend::ON), [this] {
        if (!isSwitchedOn()) return;
        // The update() before this step passed over the lists, as the layout was still in the
        // switched-off state. Opening the window anew sets the state and fills them.
        hide();
        show(POPUP_STATE_SOCIAL_FRIEND_ON);
        // Needed again, because hide() has just set the mode to the friend list.
        use<InputModeProxy>().update(InputModeProxy::HIDE_UI);
    });
}

void SocialFriendWindowMediator::askToSwitch(const char* question, std::function<void()> onYes) {
    const auto onAnswer = [onYes = std::move(onYes)](MessageBox::Choice answer) {
        // Any answer but yes changes nothing.
        if (answer == MessageBox::Choice::YES) onYes();
    };
    use<MessageBox>().show(
        {use<LocalizeManager>().getString(question), MessageBox::Kind::SOCIAL_FRIEND, whileOpen(onAnswer)});
}

// Refuses, and says why, while a sheep of one player stands on the other's farm. During a visit, only the
// server knows which sheep stand on the player's own farm.
bool SocialFriendWindowMediator::refusesForPets(const Id& friendId) const {
    // Either sheep is enough to refuse. If both are there, the message names the player's own,
    // which the player can do something about from here.
    const bool hasMyPet = use<OwnerPetListProxy>().getNumberOfPetInFriendUser(friendId) > 0;
    const bool hostsPet = use<CurrentFarmInfoProxy>().isMyFarm() &&
                          use<CurrentPetListProxy>().getNumberOfPetOfTargetUser(friendId) > 0;
    if (!hasMyPet && !hostsPet) return false;
    // This call refuses in any case; what the question brings to light can only help a later try.
    use<GuestWatcher>().askWhatFriendsDid(); // the sheep may have left unnoticed
    const char* reason = hasMyPet ? "CANNOT_REMOVE_FRIEND_HAS_MY_PET" : "CANNOT_REMOVE_FRIEND_PET_IN_MY_FARM";
    use<MessageBox>().tell(reason);
    return true;
}

}
