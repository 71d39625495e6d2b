/*
 * Fetches files through AsyncURL and writes them on the worker, so the disk doesn't hold up the
 * caller. Single files and pictures are independent of each other, while a zip pack is exclusive:
 * pack_ numbers the packs, and the callbacks of an older number fall silent. Failures of the
 * network and of the disk end in the same callback, as false or an empty path.
 */
#include "lanholm/network/FarmDownloader.h"

#include "engine/Files.h"
#include "lanholm/Installation.h"
#include "lanholm/Worker.h"
#include "lanholm/network/AsyncURL.h"
#include "lanholm/network/Zip.h"

namespace Lanholm {

namespace {

constexpr std::size_t LARGEST_PICTURE = 4 << 20, LARGEST_FILE = 64 << 20, LARGEST_PACK = 64 << 20;

// An error page also arrives with error 0, so the status must be checked too, or the page would be
// saved as the file.
bool arrived(const HttpAnswer& answer) { return answer.error == 0 && answer.status == 200; }

// Judges by the first bytes, not by the URL or a header.
bool isPicture(const std::string& content) {
    return content.starts_with("\x89PNG\r\n\x1a\n") || content.starts_with("\xff\xd8\xff");
}

}

FarmDownloader::FarmDownloader(AsyncURL& network, Worker& worker, const engine::Files& files,
                               const Installation& installation)
    : network_(network)
    , worker_(worker)
    , files_(files)
    , installation_(installation) {}

void FarmDownloader::write(const std::string& file, const std::string& content, End onEnd) {
    worker_.run([this, file, content] { return files_.write(file, content); }, std::move(onEnd));
}

void FarmDownloader::download(const std::string& url, const std::string& file, End onEnd) {
    network_.download(url, LARGEST_FILE, nullptr, [this, file, onEnd](const HttpAnswer& answer) {
        if (!arrived(answer)) return onEnd(false);
        write(file, answer.body, onEnd);
    });
}

void FarmDownloader::getSpriteWithURL(const std::string& url, const std::string& file,
                                      std::function<void(const std::string& path)> done) {
    // Any other URL could ask a service on the player's own machine, in their name.
    const bool isAllowed = url.starts_with("https://") || url.starts_with(installation_.getApiBaseURL());
    // The refusal also goes through the worker, like a written picture's result, instead of
    // calling done from within this call.
    if (!isAllowed) return worker_.run([] { return std::string(); }, std::move(done));
    network_.download(url, LARGEST_PICTURE, nullptr, [this, file, done](const HttpAnswer& answer) {
        if (!arrived(answer) || !isPicture(answer.body)) return done("");
        write(file, answer.body, [this, file, done](bool isWritten) {
            done(isWritten ? files_.writablePath(file)->string() : "");
        });
    });
}

void FarmDownloader::downloadAndUnzip(const std::string& url, const std::string& folder, Progress onDownload,
                                      Progress onUnzip, End onEnd) {
    // Must come before whileWanted copies pack_: the number rises here, and callbacks that hold
    // the old one would never run.
    cancelDownload();
    // Wraps f so that it does nothing once the pack was cancelled or replaced.
    const auto whileWanted = [this, pack = pack_](auto f) {
        return [this, pack, f](auto... values) {
            if (pack == pack_) f(values...);
        };
    };
    transfer_ = network_.download(
        url, LARGEST_PACK, std::move(onDownload),
        [=, this, onUnzip = whileWanted(onUnzip), onEnd = whileWanted(onEnd)](const HttpAnswer& answer) {
            if (!arrived(answer)) return onEnd(false);
            const auto report = [this, onUnzip](std::size_t total, std::size_t done) {
                worker_.post([=] { onUnzip(total, done); });
            };
            // The job gets its own copy of the body, as it outlasts this handler. A cancel doesn't
            // interrupt the unpacking; it only silences the callbacks.
            worker_.run([=, this, pack = answer.body] { return unzip(files_, pack, folder, report); }, onEnd);
        });
}

void FarmDownloader::cancelDownload() {
    // Silences the unpacking, while stop ends the download with its progress. Before the first
    // pack transfer_ is 0, an id that AsyncURL never gives out.
    ++pack_;
    network_.stop(transfer_);
}

}
