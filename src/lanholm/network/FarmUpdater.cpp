/*
 * Brings the files in the patch folder in line with a list from the server. The steps follow each
 * other through callbacks: read the list, compare digests on the worker, then download, check and
 * write the changed files one at a time, and at last remove stale patches and record the version.
 * The first failure ends the chain by calling done_ with its reason. Each callback passes through
 * whileHere, so the chain also stops when the node is gone.
 */
#include "lanholm/network/FarmUpdater.h"

#include "common/Digest.h"
#include "engine/Engine.h"
#include "engine/Files.h"
#include "lanholm/App.h"
#include "lanholm/Installation.h"
#include "lanholm/Worker.h"
#include "lanholm/network/AsyncURL.h"
#include "lanholm/pim/PimObject.h"

#include <set>

namespace fs = std::filesystem;

namespace Lanholm {

namespace {

constexpr std::size_t LARGEST_UPDATE = 64 << 20;
const std::string FOLDER = "update/";
// Files in the patch folder that are downloaded separately.
const std::string SCENE_PACKS = "eventScene/";

const engine::Files& files() { return engine::Engine::get().files(); }

void show(const std::weak_ptr<PimObject>& bar, std::size_t total, std::size_t done) {
    // Without the test for 0, a transfer of unknown size would divide by zero.
    if (const auto there = bar.lock(); there && total > 0) there->gotoRatio(float(done) / float(total));
}

// The paths come from the server. One that leads out of the writable folder rejects the whole
// list, before anything is fetched.
bool staysInside(const PatchList& list) {
    return std::all_of(list.files.begin(), list.files.end(), [](const PatchList::File& file) {
        return files().writablePath(file.path).has_value();
    });
}

bool isUpToDate(const PatchList::File& file) {
    const std::optional<std::string> content = files().readShipped(file.path);
    // A file that can't be read counts as changed.
    return content && common::sha256(*content) == file.sha256;
}

// A patch that the server withdrew would shadow the installed file for ever.
void removeAllBut(const PatchList& list) {
    std::set<std::string> listed;
    for (const PatchList::File& file : list.files) listed.insert(file.path);
    const fs::path folder = *files().writablePath(FOLDER);
    std::error_code error;
    // Paths are collected first, as deleting during the walk could upset the iterator. If the
    // folder doesn't exist, the iterator starts at its end and nothing happens. With only
    // art/a.svg listed, update/art/b.svg goes, while anything under update/eventScene/ stays.
    std::vector<fs::path> old;
    for (fs::recursive_directory_iterator entry(folder, error), end; entry != end; entry.increment(error)) {
        const std::string name = entry->path().lexically_relative(folder).string();
        if (!entry->is_directory(error) && !listed.contains(name) && !name.starts_with(SCENE_PACKS))
            old.push_back(entry->path());
    }
    for (const fs::path& path : old) fs::remove(path, error);
}

}

// `here` also keeps the node alive until f returns, even if f causes the screen to be closed.
template <class F> auto FarmUpdater::whileHere(F f) {
    return [weak = weak_from_this(), f = std::move(f)](const auto&... values) {
        if (const engine::NodePtr here = weak.lock()) f(values...);
    };
}

void FarmUpdater::startUpdate(const std::string& patchBaseURL, Done done, std::shared_ptr<PimObject> totalBar,
                              std::shared_ptr<PimObject> downloadBar, const std::string& list) {
    base_ = patchBaseURL;
    done_ = std::move(done);
    totalBar_ = totalBar;
    downloadBar_ = downloadBar;
    // The base and the name are joined as they are, so the base has to end with its own slash.
    app_.network().HTTPQueryAsync(base_ + list,
                                  whileHere([this](const HttpAnswer& answer) { readList(answer); }));
}

void FarmUpdater::readList(const HttpAnswer& answer) {
    std::optional<PatchList> list;
    if (answer.error == 0 && answer.status == 200) list = PatchList::parse(answer.body);
    if (!list || !staysInside(*list)) return done_(NO_LIST);
    compare(std::move(*list));
}

void FarmUpdater::compare(PatchList list) {
    list_ = std::move(list);
    // The job works on copies, because it reads and hashes files in the background, where the node
    // may vanish meanwhile.
    app_.worker().run(
        [list = list_] {
            std::vector<PatchList::File> changed = list.files;
            std::erase_if(changed, isUpToDate);
            return changed;
        },
        whileHere([this](const std::vector<PatchList::File>& changed) {
            changed_ = changed;
            fetchNext();
        }));
}

void FarmUpdater::fetchNext() {
    // With 1 of 4 files done the bar stands at 0.25. If nothing has changed, show does nothing and
    // finish follows at once.
    show(totalBar_, changed_.size(), fetched_);
    if (fetched_ == changed_.size()) return finish();
    const PatchList::File& file = changed_[fetched_];
    const auto progress = [this](std::size_t total, std::size_t done) { show(downloadBar_, total, done); };
    // The listed size is also the limit: a file that turns out longer fails while it is still
    // downloading.
    app_.network().download(base_ + file.path, std::min(file.size, LARGEST_UPDATE), whileHere(progress),
                            whileHere([this, file](const HttpAnswer& answer) {
                                if (answer.error != 0 || answer.status != 200) return done_(NO_FILE);
                                keep(file, answer.body);
                            }));
}

void FarmUpdater::keep(const PatchList::File& file, const std::string& content) {
    app_.worker().run(
        [file, content] {
            // Checked before writing, so that content with a wrong digest never reaches the patch
            // folder.
            if (common::sha256(content) != file.sha256) return WRONG_DIGEST;
            return files().write(FOLDER + file.path, content) ? SUCCESS : NO_SPACE;
        },
        whileHere([this](Result result) {
            if (result != SUCCESS) return done_(result);
            // Counted only once the file is written; fetchNext takes its index from this.
            ++fetched_;
            fetchNext();
        }));
}

void FarmUpdater::finish() {
    app_.worker().run(
        [list = list_] {
            removeAllBut(list);
            return SUCCESS;
        },
        whileHere([this](Result result) {
            // Recorded after all files are in place, so an update that breaks off leaves the old
            // version number.
            if (!list_.version.empty()) app_.installation().setCurrentVersion(list_.version);
            done_(result);
        }));
}

}
