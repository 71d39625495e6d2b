#include "common/Disk.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace common {

namespace fs = std::filesystem;

void renameDurably(const fs::path& from, const fs::path& to, std::error_code& error) {
    fs::rename(from, to, error);
    if (!error) error = syncToDisk(to.has_parent_path() ? to.parent_path() : ".");
}

std::error_code syncToDisk(const fs::path& path) {
    const int descriptor = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    // Some file systems can't sync a folder, and say so with EINVAL.
    const bool synced = descriptor >= 0 && (fsync(descriptor) == 0 || errno == EINVAL);
    const std::error_code error(synced ? 0 : errno, std::generic_category());
    if (descriptor >= 0) close(descriptor);
    return error;
}

FolderLock::FolderLock(const fs::path& folder, const std::string& whenTaken) {
    fs::create_directories(folder);
    descriptor_ = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (descriptor_ < 0) throw std::system_error(errno, std::generic_category(), folder.string());
    // Where the file system has no locks, the folder is used without one.
    if (flock(descriptor_, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
    close(descriptor_);
    throw std::runtime_error(whenTaken);
}

FolderLock::~FolderLock() { close(descriptor_); }

}
