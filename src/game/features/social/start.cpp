#include "game/features/social/InviteFriendMediator.h"
#include "game/features/social/TwitterFlow.h"
#include "game/features/social/TwitterLink.h"
#include "game/features/social/WriteTweetPopupMediator.h"

namespace game {

// lanholm/LhTwitter stands in for Twitter: its user, tweets and pictures are files in the home's folder
// social/, and it shows its own pages in place of a browser. The secret of a login is its signature, and
// it reports retweets to the server itself. A tweet gathers them as it ages; in a script, "social retweets
// 25" fixes the count of the latest. The game takes its replies at the next tick (TwitterFlow).
void startSocial(Game& game) {
    game.start<TwitterLink>();             // login and logout in the options
    game.start<TwitterFlow>();             // what all tweets have in common
    game.start<WriteTweetPopupMediator>(); // writing a tweet
    game.start<InviteFriendMediator>();    // rewards for retweets of the farm's address
}

}
