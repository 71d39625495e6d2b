/*
 * Reads whole files into memory and replaces them by way of a temporary neighbour. The new content
 * is written and synced to a ".part" file, which then takes the target's name. The target itself
 * is not opened for writing, so a failed write leaves it as it was.
 */
#include "common/wholeFiles.h"

#include "common/Disk.h"

#include <fcntl.h>
#include <fstream>
#include <unistd.h>

namespace common {

namespace fs = std::filesystem;

std::optional<std::string> readFile(const fs::path& file) {
    std::ifstream in(file, std::ios::binary);
    std::string content;
    char block[1 << 14];
    // The last block is usually short: read() then fails, but gcount() still tells how many bytes
    // arrived, and they belong to the content.
    while (in.read(block, sizeof block) || in.gcount() > 0)
        content.append(block, static_cast<std::size_t>(in.gcount()));
    return in.is_open() && !in.bad() ? std::optional(std::move(content)) : std::nullopt;
}

// Writes the content and syncs it to disk. On failure errno says why.
static bool writeWhole(const fs::path& path, std::string_view content, mode_t mode) {
    const int file = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, mode);
    if (file < 0) return false;
    bool good = true;
    while (good && !content.empty()) {
        // write() may take just a part, so the rest goes into the next round; EINTR means a signal
        // came first and the same bytes are tried again.
        const ssize_t written = ::write(file, content.data(), content.size());
        if (written > 0)
            content.remove_prefix(static_cast<std::size_t>(written));
        else
            good = written < 0 && errno == EINTR;
    }
    good = fsync(file) == 0 && good;
    return close(file) == 0 && good;
}

std::error_code replaceFile(const fs::path& file, std::string_view content, mode_t mode) {
    fs::path unfinished = file;
    unfinished += ".part";
    std::error_code error;
    fs::remove(unfinished, error); // a leftover file would keep its old permissions
    if (writeWhole(unfinished, content, mode))
        renameDurably(unfinished, file, error);
    else
        error = std::error_code(errno, std::generic_category());
    std::error_code ignored;
    if (error) fs::remove(unfinished, ignored);
    return error;
}

}
