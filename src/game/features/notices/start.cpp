#include "game/features/notices/NoticePopupWindowMediator.h"

namespace game {

void startNotices(Game& game) { game.start<NoticePopupWindowMediator>(); }

}
