#pragma once
#include "common/records/Guestbook.h"
#include "common/records/StealLog.h"
#include "game/lib/Answer.h"
#include "game/lib/Module.h"

namespace game {

// The rows of the guestbook or the steal log that was loaded last, the oldest first.
class GuestbookInfoListProxy : public Module {
public:
    using Module::Module;

    void resetInfoList() { updateInfoList(Answer()); }
    // Takes whichever of the two lists the answer has.
    void updateInfoList(const Answer& answer) {
        lines_ = answer.list<common::GuestbookMessageInfo>("GuestbookList");
        thefts_ = answer.list<common::StealCropLogInfo>("StealCropList");
        count_ = answer.get<int>("count");
    }

    const std::vector<common::GuestbookMessageInfo>& getInfoList() const { return lines_; }
    const std::vector<common::StealCropLogInfo>& getStealLogInfoList() const { return thefts_; }
    int getCount() const { return count_; } // as the server says

private:
    std::vector<common::GuestbookMessageInfo> lines_;
    std::vector<common::StealCropLogInfo> thefts_;
    int count_ = 0;
};

}
