/*
 * Packs folders into zip archives in memory and loads the files of a folder, both as maps from
 * file name to content. zipSubfolders calls zipped for each subfolder; that writes the archive to
 * a libzip buffer, closes it and has contentOf copy the bytes out. A step of the packing that
 * fails throws with the path concerned.
 */
#include "server/content/Packs.h"

#include "common/wholeFiles.h"

#include <zip.h>

namespace server {

namespace fs = std::filesystem;

namespace {

using Source = std::unique_ptr<zip_source_t, decltype(&zip_source_free)>;

void require(bool succeeded, const fs::path& path) {
    if (!succeeded) throw std::runtime_error("can't pack " + path.string());
}

std::string contentOf(zip_source_t* source) {
    std::string content;
    if (zip_source_open(source) != 0) return content;
    char block[4096];
    for (zip_int64_t count; (count = zip_source_read(source, block, sizeof block)) > 0;)
        content.append(block, static_cast<std::size_t>(count));
    zip_source_close(source);
    return content;
}

std::string zipped(const fs::path& folder) {
    const Source buffer{zip_source_buffer_create(nullptr, 0, 0, nullptr), zip_source_free};
    zip_t* archive = zip_open_from_source(buffer.get(), ZIP_TRUNCATE, nullptr);
    require(archive, folder);
    zip_source_keep(buffer.get()); // the archive gives its own reference up when it is closed
    for (const auto& entry : fs::directory_iterator(folder)) {
        const fs::path& file = entry.path();
        const fs::path name = folder.filename() / file.filename();
        // libzip reads the file only in zip_close, so it must stay in place until then.
        require(zip_file_add(archive, name.c_str(), zip_source_file(archive, file.c_str(), 0, 0), 0) >= 0,
                file);
    }
    // The buffer holds the finished archive only after this, so it is read afterwards.
    require(zip_close(archive) == 0, folder);
    return contentOf(buffer.get());
}

}

std::map<std::string, std::string> zipSubfolders(const fs::path& folder) {
    std::map<std::string, std::string> packs;
    std::error_code noFolder;
    // With an error code, a missing folder gives an empty range instead of an exception.
    for (const auto& entry : fs::directory_iterator(folder, noFolder))
        if (entry.is_directory()) packs[entry.path().filename().string() + ".zip"] = zipped(entry.path());
    return packs;
}

std::map<std::string, std::string> readFiles(const fs::path& folder) {
    std::map<std::string, std::string> files;
    std::error_code noFolder;
    // An entry for which readFile gives nothing is left out.
    for (const auto& entry : fs::directory_iterator(folder, noFolder))
        if (auto content = common::readFile(entry.path()))
            files[entry.path().filename().string()] = std::move(*content);
    return files;
}

}
