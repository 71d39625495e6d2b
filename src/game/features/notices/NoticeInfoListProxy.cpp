/*
 * Keeps the notices sorted and turns their contents into one text, by which checkNotice() sees
 * whether they differ from a saved state.
 */
#include "game/features/notices/NoticeInfoListProxy.h"

#include <nlohmann/json.hpp>

#include <algorithm>

namespace game {

using common::NoticeInfo;

void NoticeInfoListProxy::update(Notices notices) {
    notices_ = std::move(notices);
    // Notices of equal order keep the sequence they came in.
    std::ranges::stable_sort(notices_, {}, &NoticeInfo::order);
    send(UPDATE);
}

NoticeInfoListProxy::Notices::const_iterator NoticeInfoListProxy::candyNotice() const {
    return std::ranges::find(notices_, std::string("candy"), &NoticeInfo::type);
}

int NoticeInfoListProxy::getCandyWindowPage() const {
    // Pages count from 1: index 2 is page 3.
    return haveCandyWindow() ? static_cast<int>(candyNotice() - notices_.begin()) + 1 : 1;
}

NoticeInfoListProxy::Pictures NoticeInfoListProxy::getSaveNoticeList() const {
    auto pictures = nlohmann::json::object();
    // A JSON object sorts its keys, so a new order of the notices alone doesn't change the text.
    for (const NoticeInfo& notice : notices_) pictures[notice.id.text()] = notice.content;
    return {pictures.dump()};
}

bool NoticeInfoListProxy::checkNotice(const Pictures& saved) const {
    return saved.text != getSaveNoticeList().text;
}

}
