/*
 * Cuts separated text into pieces and turns it into ids and back; the pieces are views, so the
 * text must outlive them.
 */
#pragma once
#include "common/Id.h"

#include <vector>

namespace common {

// Empty pieces are dropped.
inline std::vector<std::string_view> split(std::string_view text, char separator) {
    std::vector<std::string_view> pieces;
    while (!text.empty()) {
        const std::string_view piece = text.substr(0, text.find(separator));
        if (!piece.empty()) pieces.push_back(piece);
        // The last piece has no separator behind it, hence the limit: in "3,4" the "3" removes two
        // characters, the "4" just one.
        text.remove_prefix(std::min(piece.size() + 1, text.size()));
    }
    return pieces;
}

// "3,4" as ids.
inline std::vector<Id> splitIds(std::string_view text, char separator = ',') {
    std::vector<Id> ids;
    for (const std::string_view piece : split(text, separator)) ids.emplace_back(std::string(piece));
    return ids;
}

inline std::string joinIds(const std::vector<Id>& ids) {
    std::string text;
    for (const Id& id : ids) text += (text.empty() ? "" : ",") + id.text();
    return text;
}

}
