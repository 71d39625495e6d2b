#pragma once
#include "common/Id.h"

#include <vector>

namespace common {

// "3,4" as ids; empty pieces are dropped.
inline std::vector<Id> splitIds(std::string_view text, char separator = ',') {
    std::vector<Id> ids;
    while (!text.empty()) {
        const std::string_view piece = text.substr(0, text.find(separator));
        if (!piece.empty()) ids.emplace_back(std::string(piece));
        text.remove_prefix(std::min(piece.size() + 1, text.size()));
    }
    return ids;
}

inline std::string joinIds(const std::vector<Id>& ids) {
    std::string text;
    for (const Id& id : ids) text += (text.empty() ? "" : ",") + id.text();
    return text;
}

}
