#pragma once
#include <filesystem>
#include <string>

namespace common {

// Renames a file and waits until the disk has the new name, so that a power failure can't undo it.
void renameDurably(const std::filesystem::path& from, const std::filesystem::path& to,
                   std::error_code& error);
// Waits until the disk has a file's content, or a folder's names.
std::error_code syncToDisk(const std::filesystem::path& path);

// Keeps other programs of ours from working in a folder. The system releases it when its process dies.
class FolderLock {
public:
    // Makes the folder when it is missing. Throws std::runtime_error with `whenTaken` when it is locked.
    FolderLock(const std::filesystem::path& folder, const std::string& whenTaken);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

private:
    int descriptor_;
};

}
