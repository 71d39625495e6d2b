#pragma once
#include "common/Record.h"

namespace common {

inline constexpr std::size_t GUESTBOOK_LETTERS = 30; // of one message

// A line that a visitor has left in a guestbook.
struct GuestbookMessageInfo {
    Id userKey; // the id of the line itself
    Id userId;  // whose guestbook
    Id writerUserId;
    std::string writerUserNick, message;
    std::int64_t sec = 0;     // when it was written, as Unix time
    std::string date;         // the same moment as text
    std::string thumbnailURL; // the writer's; encrypted in answers

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::userKey>("userKey"),
        member<&R::userId>("userId"),
        member<&R::writerUserId>("writerUserId"),
        member<&R::writerUserNick>("writerUserNick"),
        member<&R::message>("message"),
        member<&R::sec>("sec"),
        member<&R::date>("date"),
        member<&R::thumbnailURL>("thumbnailURL"),
    };
};

// The "deleteOption" of a request to remove lines.
enum class GuestbookRemoval { ONE_LINE, ALL_OF_WRITER };

}
