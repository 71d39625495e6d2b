/*
 * Maps relative names to files in two places: a writable folder, and the shipped files, which an
 * "update" folder inside the writable one can override. Every name passes through `inside` before
 * the disk is touched, and a refused name is treated like a missing file. Failures come back as
 * empty results or false, some with a log entry.
 */
#include "engine/Files.h"

#include "common/Disk.h"
#include "common/Log.h"
#include "common/wholeFiles.h"

#include <set>

namespace fs = std::filesystem;

namespace engine {

namespace {

// Resolves a relative name within a folder; empty if it would escape the folder.
std::optional<fs::path> inside(const fs::path& folder, std::string_view name) {
    // A null byte would end the name early for the operating system, which would then open another
    // file than the one checked here.
    if (folder.empty() || name.find('\0') != name.npos) return std::nullopt;
    fs::path way;
    for (const fs::path& part : fs::path(name)) {
        // The check goes by the parts of the name alone: "a/./b" becomes a/b, but "a/../b" is
        // refused although it would stay inside.
        if (part == ".." || part.is_absolute()) return std::nullopt;
        if (part != ".") way /= part;
    }
    // "" and "." would name the folder itself.
    if (way.empty()) return std::nullopt;
    return folder / way;
}

bool isFile(const fs::path& path) {
    std::error_code error;
    return fs::is_regular_file(path, error);
}

}

Files::Files(fs::path shipped, fs::path writable)
    : shipped_(std::move(shipped))
    , writable_(std::move(writable)) {
    std::error_code error;
    // A failure is only logged, and construction goes on. With no writable folder at all, `inside`
    // refuses every name for it, so reads find nothing and writes return false.
    if (!writable_.empty()) fs::create_directories(writable_, error);
    if (error) common::log("can't make the folder " + writable_.string() + ": " + error.message());
}

std::optional<fs::path> Files::find(std::string_view name) const {
    // The order makes an updated file win over the shipped one of the same name.
    for (const fs::path& folder : {writable_ / "update", shipped_}) {
        const std::optional<fs::path> path = inside(folder, name);
        if (path && isFile(*path)) return path;
    }
    return std::nullopt;
}

std::vector<std::string> Files::listShipped(std::string_view name) const {
    // The set drops a name that occurs in both folders and sorts the rest. The results keep the
    // folder's name, as in "art/icon.svg", so they can go straight to `readShipped`.
    std::set<std::string> names;
    for (const fs::path& folder : {writable_ / "update", shipped_}) {
        const std::optional<fs::path> path = inside(folder, name);
        std::error_code error;
        if (!path || !fs::is_directory(*path, error)) continue;
        for (const auto& entry : fs::directory_iterator(*path, error)) {
            if (isFile(entry)) names.insert(std::string(name) + "/" + entry.path().filename().string());
        }
    }
    return {names.begin(), names.end()};
}

std::optional<std::string> Files::readShipped(std::string_view name) const {
    const std::optional<fs::path> path = find(name);
    return path ? common::readFile(*path) : std::nullopt;
}

std::optional<fs::path> Files::writablePath(std::string_view name) const { return inside(writable_, name); }

std::optional<std::string> Files::read(std::string_view name) const {
    const std::optional<fs::path> path = writablePath(name);
    return path ? common::readFile(*path) : std::nullopt;
}

std::vector<std::string> Files::listWritten() const {
    std::set<std::string> names;
    std::error_code error;
    // Lists the top level only; a folder that can't be opened gives an empty list.
    for (const auto& entry : fs::directory_iterator(writable_, error))
        if (isFile(entry)) names.insert(entry.path().filename().string());
    return {names.begin(), names.end()};
}

bool Files::write(std::string_view name, std::string_view content, bool secret) const {
    const std::optional<fs::path> path = writablePath(name);
    if (!path) return false;
    std::error_code error;
    fs::create_directories(path->parent_path(), error);
    // This overwrites an error from making the folders, as only the outcome of the writing counts.
    // A secret file is readable by its owner alone.
    error = common::replaceFile(*path, content, secret ? 0600 : 0644);
    if (error) common::log("can't write " + path->string() + ": " + error.message());
    return !error;
}

bool Files::exists(std::string_view name) const {
    const std::optional<fs::path> path = writablePath(name);
    return path && isFile(*path);
}

bool Files::isUnreadable(std::string_view name) const {
    const std::optional<fs::path> path = writablePath(name);
    std::error_code error;
    // `symlink_status` doesn't follow links, so a link to nowhere counts as present but
    // unreadable, as does a folder. A missing file doesn't count.
    return path && fs::symlink_status(*path, error).type() != fs::file_type::not_found &&
           !common::readFile(*path);
}

bool Files::setAside(std::string_view name) const {
    const std::optional<fs::path> path = writablePath(name);
    if (!path || !isFile(*path)) return false;
    fs::path aside = path->string() + ".damaged";
    // Earlier copies are kept: "a.json" goes to "a.json.damaged", then to "a.json.damaged2",
    // "a.json.damaged3" and so on.
    for (int number = 2; isFile(aside); ++number)
        aside.replace_extension(".damaged" + std::to_string(number));
    std::error_code error;
    common::renameDurably(*path, aside, error);
    return true;
}

}
