#pragma once
#include <cstddef>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Lanholm {

// The files in which the game on the server differs from the one that was installed:
// <packed version="7"><file path="art/UI/ok.svg" size="812" sha256="..."/></packed>
struct PatchList {
    struct File {
        std::string path, sha256;
        std::size_t size = 0;
    };
    std::string version; // empty: the installed version number stays
    std::vector<File> files;

    // Nothing when it is damaged or cut off.
    static std::optional<PatchList> parse(std::string_view xml);
};

}
