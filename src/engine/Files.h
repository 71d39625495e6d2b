#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// File access to two folders: the read-only assets (patched files first) and the writable one, where writes
// are atomic. Names may be untrusted: path traversal is rejected.
class Files {
public:
    Files(std::filesystem::path shipped, std::filesystem::path writable);

    // Shipped files: first those in the writable folder's "update/", then the program's own assets.
    std::optional<std::filesystem::path> find(std::string_view name) const;
    std::optional<std::string> readShipped(std::string_view name) const;
    std::vector<std::string> listShipped(std::string_view folder) const; // "FOLDER/FILE", sorted

    std::optional<std::string> read(std::string_view name) const;
    std::vector<std::string> listWritten() const; // file names, sorted; without folders
    // Atomic: writes a temporary file, then renames it. False (and logged) on failure. `secret`: readable by
    // its owner only.
    bool write(std::string_view name, std::string_view content, bool secret = false) const;
    bool exists(std::string_view name) const;
    // Something has that name, but `read` fails on it.
    bool isUnreadable(std::string_view name) const;
    // Renames a corrupt file to "NAME.damaged", the next to "NAME.damaged2". False when it doesn't exist.
    bool setAside(std::string_view name) const;
    std::optional<std::filesystem::path> writablePath(std::string_view name) const;

private:
    std::filesystem::path shipped_, writable_;
};

}
