#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// The two folders the program knows: what is shipped with it, found by relative path (patched files first),
// and the writable one, where nothing is lost half written. Names come from outside too: none can leave its
// folder.
class Files {
public:
    Files(std::filesystem::path shipped, std::filesystem::path writable);

    // Shipped: writable folder "update/" first, then the program's own assets.
    std::optional<std::filesystem::path> find(std::string_view name) const;
    std::optional<std::string> readShipped(std::string_view name) const;
    std::vector<std::string> listShipped(std::string_view folder) const; // names of files, in their order

    std::optional<std::string> read(std::string_view name) const;
    // Writes to a temporary name, then renames. False (and a line in the log) when the disk refuses.
    // `secret`: only its owner may read it.
    bool write(std::string_view name, std::string_view content, bool secret = false) const;
    bool exists(std::string_view name) const;
    void remove(std::string_view name) const;
    // A damaged file keeps its content under the name "NAME.damaged". False when there was none.
    bool setAside(std::string_view name) const;
    std::optional<std::filesystem::path> writablePath(std::string_view name) const;

private:
    std::filesystem::path shipped_, writable_;
};

}
