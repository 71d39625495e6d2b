/*
 * Collects the chapter files that a script names, relative to the script's own folder.
 */
#include "app/Tour.h"

#include "common/TextReader.h"

#include <fstream>

namespace app {

std::vector<std::filesystem::path> chaptersOf(const std::filesystem::path& script) {
    constexpr std::string_view COMMAND = "chapter ";
    std::vector<std::filesystem::path> chapters;
    std::ifstream in(script);
    // A file that can't be opened gives no lines and so no chapters.
    for (std::string line; std::getline(in, line);)
        if (line.starts_with(COMMAND))
            chapters.push_back(script.parent_path() / common::trimmed(line).substr(COMMAND.size()));
    return chapters;
}

}
