#pragma once
#include "common/records/Guestbook.h"
#include "common/records/StealLog.h"
#include "game/ui/ListView.h"

namespace game {

// One row on screen: a line of a guestbook, the paper for a new one, or a theft.
class GuestbookSlots : public Cell {
public:
    explicit GuestbookSlots(Game& game);

    // `isMine`: the guestbook is the player's own, where each line has buttons.
    void showLine(const common::GuestbookMessageInfo& line, bool isMine);
    void showTheft(const common::StealCropLogInfo& theft);
    void showWritingPaper();
    void refresh(); // the row's age, and whether the player may write today
    std::string typedText() const;

private:
    template <class Record> void showWhoAndWhen(const Record& record);
    void showPortrait(const std::string& address);
    void createEditBox();

    Game& run_;
    int64_t writtenAt_ = 0;
    std::string date_;
    std::weak_ptr<engine::Node> editBoxLabel_;
};

}
