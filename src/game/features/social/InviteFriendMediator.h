#pragma once
#include "game/ui/Popup.h"

namespace game {

// The retweet event: the player tweets a link to their farm; 10, 20, 30 and 40 retweets bring gifts by post.
class InviteFriendMediator : public Popup<> {
public:
    explicit InviteFriendMediator(Game& game);

    // Counts the retweets of the player's promotion tweet, if there is one, and opens the window.
    void onTouchInviteFriendBtn();

private:
    void onOpen() override { init(); }
    void init() const;
    void showTier(int tier) const;
    void onTouchDoBtn();
    void onTouchEndCloseInviteFriend();

    void writePromotionTweet();
    void countRetweets(const std::string& tweetId, std::function<void()> then);
    std::string storedTweetId() const; // empty: none

    int totalInviteNum_ = 0;  // the last count that could be read
    bool isActiveRT_ = false; // the count could be read in this opening
};

}
