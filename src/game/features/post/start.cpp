#include "game/features/post/GuestBookPopupMediator.h"
#include "game/features/post/PresentPopupUIMediator.h"
#include "game/features/post/RequestWindowMediator.h"

namespace game {

// Whatever is set aside for a player is a letter (server/model/Postbox.h): a coupon's gifts, a friend's
// present, what the village writes at some levels (assets/data/server/levels.json). Its gift is given when
// the letter is taken, in the transaction that deletes it. Guestbook and steal log are one screen, fetched
// at every opening; the server keeps the last hundred rows of each, and signs lines and presents with the
// account's own name.
void startPost(Game& game) {
    game.start<RequestWindowMediator>();  // the postbox: letters and their gifts
    game.start<PresentPopupUIMediator>(); // a present for a friend
    game.start<GuestBookPopupMediator>(); // the guestbook, and the log of what was stolen
}

}
