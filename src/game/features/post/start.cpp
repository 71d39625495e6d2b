#include "game/features/post/GuestBookPopupMediator.h"
#include "game/features/post/PresentPopupUIMediator.h"
#include "game/features/post/RequestWindowMediator.h"

namespace game {

// These come as letters (server/model/Postbox.h): a coupon's gifts, a friend's present, prizes for battles
// and retweets, what the village writes at some levels (assets/data/server/levels.json). A gift is given when
// its letter is taken, in the transaction that deletes it. Guestbook and steal log are one screen, fetched
// at every opening; the server keeps the last hundred rows of each, and signs lines and presents with the
// account's own name.
void startPost(Game& game) {
    game.start<RequestWindowMediator>();  // the postbox: letters and their gifts
    game.start<PresentPopupUIMediator>(); // a present for a friend
    game.start<GuestBookPopupMediator>(); // the guestbook, and the log of what was stolen
}

}
