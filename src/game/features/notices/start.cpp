#include "game/features/notices/NoticePopupWindowMediator.h"

namespace game {

// The server lists the announcements in assets/data/server/notices.json, each day with another one in front,
// and the game downloads their pictures.
void startNotices(Game& game) {
    game.start<NoticePopupWindowMediator>(); // announcements, and the calendar of daily gifts
}

}
