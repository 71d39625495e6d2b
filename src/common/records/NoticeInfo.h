#pragma once
#include "common/Record.h"

namespace common {

// An announcement of the operator: a picture with links.
struct NoticeInfo {
    Id id;
    int order = 0;                // smaller first
    std::string type;             // "candy" or "notice"
    std::string content;          // the picture's address; a relative one is on the game server
    std::vector<std::string> url; // links, each on a band of the picture, from the bottom up

    template <class R>
    static constexpr Member MEMBERS[] = {
        member<&R::id>("id"),           member<&R::order>("order"), member<&R::type>("type"),
        member<&R::content>("content"), member<&R::url>("url"),
    };
};

}
