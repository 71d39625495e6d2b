/*
 * Appends a line to a text file for each event, the time and then its words parted by tabs, and
 * starts the file afresh once it has grown past 1 MiB.
 */
#include "lanholm/Analytics.h"

#include "common/Clock.h"
#include "engine/Files.h"

#include <fstream>

namespace Lanholm {

namespace {
constexpr const char* FILE_NAME = "events.txt";
constexpr std::uintmax_t LONGEST_FILE = 1 << 20;
}

void EventFile::add(std::initializer_list<std::string_view> words) const {
    const auto path = files_.writablePath(FILE_NAME);
    if (!path) return; // there is no writable folder
    std::error_code missing;
    // For a missing file file_size returns the largest possible number, so the error has to be
    // checked as well.
    const bool full = std::filesystem::file_size(*path, missing) > LONGEST_FILE && !missing;
    std::ofstream file(*path, full ? std::ios::trunc : std::ios::app);
    file << common::dateText(common::Clock().seconds());
    for (const std::string_view word : words) file << '\t' << word;
    file << '\n';
}

}
