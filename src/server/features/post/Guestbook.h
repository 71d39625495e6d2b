#pragma once
#include "common/records/Guestbook.h"
#include "server/core/Storage.h"

namespace server {

// The lines of a guestbook, the oldest first.
template <> struct Shelf<common::GuestbookMessageInfo> {
    static constexpr std::string_view KIND = "guestbookLine";
    static common::Id key(const common::GuestbookMessageInfo& line) { return line.userKey; }
};

}
