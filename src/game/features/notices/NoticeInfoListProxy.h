#pragma once
#include "common/records/NoticeInfo.h"
#include "game/lib/Module.h"

namespace game {

// The operator's announcements, in the order of their pages.
class NoticeInfoListProxy : public Module {
public:
    using Module::Module;
    using Notices = std::vector<common::NoticeInfo>;
    using Pictures = common::JsonText; // an object: the pictures' addresses by notice id

    static constexpr Notice<> UPDATE{"NoticeInfoListProxyM.UPDATE"};

    void update(Notices notices);
    const Notices& getNoticeList() const { return notices_; }
    int getNoticeNum() const { return static_cast<int>(notices_.size()); }
    bool haveCandyWindow() const { return candyNotice() != notices_.end(); }
    int getCandyWindowPage() const; // from 1; the first page when there is none
    Pictures getSaveNoticeList() const;
    bool checkNotice(const Pictures& saved) const; // whether the notices have changed since

private:
    Notices::const_iterator candyNotice() const;

    Notices notices_;
};

}
