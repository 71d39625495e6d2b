/*
 * Unpacks a zip archive from memory into a folder, in two stages. All entries are first written to
 * a sibling folder ending in .part, and only if each one succeeds are they moved to their place.
 * So a damaged or oversized pack leaves the existing files as they were.
 */
#include "lanholm/network/Zip.h"

#include "common/Log.h"
#include "engine/Files.h"

#include <zip.h>

namespace fs = std::filesystem;

namespace Lanholm {

namespace {

constexpr std::size_t LARGEST = 64 << 20; // unpacked
constexpr zip_int64_t MOST_FILES = 10000;

using Archive = std::unique_ptr<zip_t, decltype(&zip_discard)>;
using Entry = std::unique_ptr<zip_file_t, decltype(&zip_fclose)>;

// `pack` must outlive the archive.
Archive open(const std::string& pack) {
    zip_source_t* source = zip_source_buffer_create(pack.data(), pack.size(), 0, nullptr);
    zip_t* archive = source ? zip_open_from_source(source, ZIP_RDONLY, nullptr) : nullptr;
    // An opened archive owns its source; after a failure the source still has to be freed here.
    if (!archive) zip_source_free(source);
    return {archive, zip_discard};
}

// Nothing when it is damaged or larger than `limit`, whatever size it claims.
std::optional<std::string> read(zip_t* archive, zip_uint64_t index, std::size_t limit) {
    const Entry entry{zip_fopen_index(archive, index, 0), zip_fclose};
    if (!entry) return std::nullopt;
    std::string content;
    char block[1 << 16];
    while (true) {
        const zip_int64_t count = zip_fread(entry.get(), block, sizeof block);
        if (count == 0) return content;
        // Tested before appending, so the content never grows beyond the limit.
        if (count < 0 || content.size() + std::size_t(count) > limit) return std::nullopt;
        content.append(block, std::size_t(count));
    }
}

bool unpackAll(const engine::Files& files, zip_t* archive, const std::string& folder,
               const std::function<void(std::size_t, std::size_t)>& progress) {
    const zip_int64_t count = zip_get_num_entries(archive, 0);
    // An empty archive fails as well; exactly 10000 entries pass.
    if (count <= 0 || count > MOST_FILES) return false;
    std::size_t left = LARGEST;
    for (zip_int64_t i = 0; i < count; ++i) {
        const char* const inside = zip_get_name(archive, zip_uint64_t(i), 0);
        // The name is tested without the folder, because "../b" behind "packs/a.part/" would still
        // lie within the writable folder.
        if (!inside || !files.writablePath(inside)) return false;
        const std::string name = inside;
        if (!name.ends_with('/')) {
            const std::optional<std::string> content = read(archive, zip_uint64_t(i), left);
            if (!content || !files.write(folder + '/' + name, *content)) return false;
            // The limit holds for all entries together: after one of 40 MB, 24 MB are left for the
            // rest.
            left -= content->size();
        }
        progress(std::size_t(count), std::size_t(i) + 1);
    }
    return true;
}

void moveAll(const fs::path& from, const fs::path& to) {
    fs::create_directories(to);
    for (const fs::directory_entry& entry : fs::directory_iterator(from)) {
        const fs::path place = to / entry.path().filename();
        // A rename can't replace a folder that has content. Entries of the same name are thus
        // replaced whole, not merged, and others in the folder stay.
        fs::remove_all(place);
        fs::rename(entry.path(), place);
    }
}

}

bool unzip(const engine::Files& files, std::string pack, const std::string& folder,
           const std::function<void(std::size_t total, std::size_t done)>& progress) {
    const std::string unfinished = folder + ".part";
    const std::optional<fs::path> from = files.writablePath(unfinished), to = files.writablePath(folder);
    const Archive archive = open(pack);
    if (!archive || !from || !to) return false;
    std::error_code error;
    // Leftovers of an interrupted run would otherwise be moved along with the new pack.
    fs::remove_all(*from, error);
    bool good = unpackAll(files, archive.get(), unfinished, progress);
    if (good) {
        try {
            moveAll(*from, *to);
        } catch (const fs::filesystem_error& e) {
            common::log(std::string("can't put a pack in its place: ") + e.what());
            good = false;
        }
    }
    // After a success this removes the emptied folder, after a failure whatever was unpacked.
    fs::remove_all(*from, error);
    return good;
}

}
