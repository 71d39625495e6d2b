#pragma once
#include "common/StaticData.h"
#include <filesystem>

namespace server {

/// The game's content as people write it: a folder with one readable file for each list, joined to the one
/// document that the server plays by and hands to every game.
class Content {
public:
    explicit Content(const std::filesystem::path& folder);

    common::StaticData data;
    std::string packed; ///< the document, compressed
    std::string digest; ///< MD5 of the packed document

    /// What is wrong, each with file and line.
    std::vector<std::string> mistakes;
};

}
