/*
 * Runs the retweet window from the friend list's button to the rewards. Opening it reads the id of
 * the stored tweet and, if there is one, asks for its count before the window is shown. The count
 * and the flag isActiveRT_ then decide what init draws and whether the window's button opens the
 * tweet or writes a new one. A tweet that was sent has its id stored, is counted at once, and the
 * window is drawn again.
 */
#include "game/features/social/InviteFriendMediator.h"

#include "common/records/types/Shop.h"
#include "game/features/social/TwitterCommands.h"
#include "game/features/social/TwitterFlow.h"
#include "game/features/social/WriteTweetPopupMediator.h"
#include "game/lib/CommandLauncher.h"
#include "game/lib/GameJSON.h"
#include "game/lib/LocalizeManager.h"
#include "game/model/player/OwnerInfoProxy.h"
#include "game/model/player/PackInfo.h"
#include "game/ui/MessageBox.h"
#include "game/ui/SlotThumbnail.h"
#include "game/ui/layout/UiEvents.h"
#include "lanholm/BrowserSwitcher.h"
#include "lanholm/Installation.h"

namespace game {

namespace {

using Mediator = InviteFriendMediator;
constexpr const char *LAYOUT = "InviteFriend", *STATE = "inviteFriendsBase";
// The tier times RETWEETS_PER_TIER is both the key in the reward list and a part of a label's id:
// tier 3 looks up 30 and writes to "fw_30friendInvite_txt".
constexpr int TIERS = 4, RETWEETS_PER_TIER = 10;

struct PromotionTweet {
    static constexpr const char* FILE_NAME = "rt_event.dat";
    std::string id;
    template <class R> static constexpr common::Member MEMBERS[] = {common::member<&R::id>("id")};
};

// A reward that is neither an item nor a pet is drawn as a decoration.
Thumbnail thumbnailOf(const common::InviteGift& reward) {
    if (reward.type == common::Attr::ITEM) return Thumbnail::ITEM;
    return reward.type == common::Attr::PET ? Thumbnail::PET : Thumbnail::DECO;
}

}

InviteFriendMediator::InviteFriendMediator(Game& game)
    : Popup(game, {.layout = LAYOUT, .state = STATE}) {
    using enum UiEventKind;
    static constexpr Binding<Mediator> BINDINGS[] = {
        {"FriendListUI", "friendList friendFarmFriendList", "friendList_kakaofriend_btn", TOUCH_END,
         &Mediator::onTouchInviteFriendBtn},
        {LAYOUT, STATE, "rt_do_btn", TOUCH_END, &Mediator::onTouchDoBtn},
        {LAYOUT, STATE, "flEmptyButton13", TOUCH_END, &Mediator::onTouchEndCloseInviteFriend},
        {LAYOUT, STATE, "UF_KickWolf_CallSOS_closeBtn", TOUCH_END, &Mediator::onTouchEndCloseInviteFriend},
    };
    use<UiEvents>().bind(*this, BINDINGS);
}

void InviteFriendMediator::onTouchInviteFriendBtn() {
    if (use<TwitterFlow>().refusesGuest()) return;
    // Each opening starts without a readable count, and only a successful answer in countRetweets
    // sets the flag again. totalInviteNum_ isn't reset, so after a failed count the window shows
    // the last number that was read.
    isActiveRT_ = false;
    const auto finish = [this] {
        use<InputModeProxy>().update(InputModeProxy::HIDE_UI);
        show();
    };
    const std::string tweetId = storedTweetId();
    // Without a stored tweet no request is made and the window opens at once. Otherwise it opens
    // when the count was answered, be it good or bad, so init draws with the newest number.
    tweetId.empty() ? finish() : countRetweets(tweetId, finish);
}

void InviteFriendMediator::onTouchEndCloseInviteFriend() {
    // Leads back to the friend list, which the HIDE_UI mode replaced when the window was opened.
    close();
    use<InputModeProxy>().update(InputModeProxy::FRIEND_LIST);
}

// --- Filling

void InviteFriendMediator::init() const {
    // Runs at each opening and once more after a new tweet was counted, so everything here must
    // bear being repeated on the same layout.
    for (int tier = 1; tier <= TIERS; ++tier) showTier(tier);
    if (isActiveRT_) layout().setText("rt_do_label", use<LocalizeManager>().getString("TWITTER_GO_TO_TWEET"));
    layout().setText("fw_QVNL_invite_num_label", std::to_string(totalInviteNum_) + "人");
    // The list skips 9, so "flScale9Sprite9" is left as it is.
    for (const int blank : {2, 3, 4, 5, 6, 7, 8, 10})
        layout().setVisible("flScale9Sprite" + std::to_string(blank), false);
}

// A tier without a reward keeps its empty frame.
void InviteFriendMediator::showTier(int tier) const {
    const int retweets = tier * RETWEETS_PER_TIER;
    const std::string n = std::to_string(tier), slot = "fs_rewardInfo" + n;
    if (const common::InviteGift* reward = use<inviteFriendRewardListProxy>().getRewardListById(retweets)) {
        const Thumbnail kind = thumbnailOf(*reward);
        attachThumbnail(game(), layout().at(slot + "_selectedBg"), kind, reward->typeId,
                        kind == Thumbnail::ITEM ? 0.7f : 0.6f);
        layout().setText("fs_rewardNum" + n + "_txt" + n, reward->description);
    }
    layout().setText("fw_" + std::to_string(retweets) + "friendInvite_txt",
                     std::to_string(retweets) + "人 RT");
    // With 25 retweets the marks of tiers 1 and 2 (10 and 20) show, and those of tiers 3 and 4 are
    // hidden. Reaching the number exactly is enough.
    for (const char* mark : {"_icon", "_icon2"})
        layout().setVisible(slot + mark, retweets <= totalInviteNum_);
}

// --- The promotion tweet

void InviteFriendMediator::onTouchDoBtn() {
    // The flag, not the stored id, chooses the action: the tweet's page is opened only if its
    // count could be read in this opening.
    if (!isActiveRT_) return writePromotionTweet();
    Lanholm::App& app = game().app();
    app.browser().switchBrowser(app.installation().getTwitterPages() + "statuses/" + storedTweetId());
}

void InviteFriendMediator::writePromotionTweet() {
    using Outcome = WriteTweetPopupMediator::Outcome;
    // Each outcome is reported, but only a sent tweet goes further. Its id is saved before the
    // count, because storedTweetId reads it back from the table when the button opens the tweet's
    // page and at the next opening of the window.
    const auto onClosed = [this](Outcome outcome, const std::string& tweetId) {
        use<WriteTweetPopupMediator>().report(outcome);
        if (outcome != Outcome::SENT) return;
        use<GameJSON>().saveTable(PromotionTweet::FILE_NAME, PromotionTweet{tweetId});
        countRetweets(tweetId, whileOpen([this] { init(); }));
    };
    const std::string link = game().app().installation().getFarmPages() + use<OwnerInfoProxy>()->externalId;
    use<WriteTweetPopupMediator>().show(use<LocalizeManager>().getString("TWITTER_DEFAULT_TWEET"),
                                        "#Lanholm " + link, std::nullopt, onClosed);
}

// `then` is called also when the count can't be read.
void InviteFriendMediator::countRetweets(const std::string& tweetId, std::function<void()> then) {
    // `then` is moved into the handler, since the answer comes after this method has returned.
    const auto onAnswer = [this, then = std::move(then)](const Answer& answer) {
        if (answer.get<int>("ret") == 1) {
            isActiveRT_ = true;
            totalInviteNum_ = answer.get<int>("rtCount");
            // Sent after each successful count, also one below the first tier. Nothing here waits
            // for its answer: `then` runs right after.
            runAsyncCmd(RewardRetweetCmd(game().app().twitter(), totalInviteNum_),
                        CommandProgress{.busy = true});
        } else {
            use<MessageBox>().tell("TWITTER_FAIL_RTCOUNT_CHECK");
        }
        then();
    };
    game().app().twitter().retweetCount(tweetId, use<TwitterFlow>().awaitAnswer(onAnswer));
}

std::string InviteFriendMediator::storedTweetId() const {
    // If the table can't be loaded, a default PromotionTweet stands in and its empty id means that
    // there is no tweet.
    return use<GameJSON>().loadTable<PromotionTweet>(PromotionTweet::FILE_NAME).value_or(PromotionTweet()).id;
}

}
