#pragma once
#include "game/features/post/GuestbookSlots.h"
#include "game/hud/HudScreen.h"

namespace game {

// The guestbook of the farm on screen and, at home, the steal log: four rows a page, the newest first. In a
// friend's guestbook the first place is for a line of the player's. GuestBookPopupUIHandler answers the rows'
// buttons.
class GuestBookPopupMediator : public HudScreen {
public:
    explicit GuestBookPopupMediator(Game& game);

    // Fetches the book that is open, and shows its first page.
    void load();

private:
    void onTabEnter() override { load(); }
    void onClose() override { slots_.clear(); }
    void onRefresh() override;
    void gotoGuestbook();
    void gotoStealCropLog();

    bool showsGuestbook() const;
    bool hasWriteSlot() const;
    void showPage(int page);
    void createSlots(int page);
    GuestbookSlots& addSlot(int place);
    void addWriteSlot();
    void addLine(int place, const common::GuestbookMessageInfo& line);
    void addTheft(int place, const common::StealCropLogInfo& theft);

    std::vector<std::unique_ptr<GuestbookSlots>> slots_;
};

}
