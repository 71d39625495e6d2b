#include "lanholm/network/FarmDownloader.h"

#include "engine/Files.h"
#include "lanholm/Worker.h"
#include "lanholm/network/AsyncURL.h"
#include "lanholm/network/Zip.h"

namespace Lanholm {

namespace {

constexpr std::size_t LARGEST_PICTURE = 4 << 20, LARGEST_FILE = 64 << 20, LARGEST_PACK = 64 << 20;
constexpr std::size_t MOST_PIXELS = 4096 * 4096;

bool arrived(const HttpAnswer& answer) { return answer.error == 0 && answer.status == 200; }

std::size_t number(std::string_view bytes) {
    std::size_t value = 0;
    for (const char byte : bytes) value = value << 8 | static_cast<unsigned char>(byte);
    return value;
}

// How many pixels a PNG or JPEG file unpacks to; 0 for anything else.
std::size_t pixelsOf(std::string_view file) {
    if (file.starts_with("\x89PNG\r\n\x1a\n") && file.size() > 24)
        return number(file.substr(16, 4)) * number(file.substr(20, 4));
    if (!file.starts_with("\xff\xd8")) return 0;
    // Segments, each with its kind and length; one of the kinds c0 to cf tells the size.
    for (std::size_t at = 2; at + 9 < file.size(); at += 2 + number(file.substr(at + 2, 2))) {
        const std::size_t kind = number(file.substr(at, 2));
        if (kind < 0xff00) return 0;
        if (kind >= 0xffc0 && kind <= 0xffcf && kind != 0xffc4 && kind != 0xffc8 && kind != 0xffcc)
            return number(file.substr(at + 5, 2)) * number(file.substr(at + 7, 2));
    }
    return 0;
}

bool isPicture(std::string_view file) {
    const std::size_t pixels = pixelsOf(file);
    return pixels > 0 && pixels <= MOST_PIXELS;
}

}

FarmDownloader::FarmDownloader(AsyncURL& network, Worker& worker, const engine::Files& files)
    : network_(network)
    , worker_(worker)
    , files_(files) {}

void FarmDownloader::download(const std::string& url, const std::string& file, End onEnd) {
    fetch(
        url, file, LARGEST_FILE, [](std::string_view) { return true; }, std::move(onEnd));
}

void FarmDownloader::getSpriteWithURL(const std::string& url, const std::string& file,
                                      std::function<void(const std::string& path)> done) {
    fetch(url, file, LARGEST_PICTURE, isPicture,
          [this, file, done](bool success) { done(success ? files_.writablePath(file)->string() : ""); });
}

void FarmDownloader::fetch(const std::string& url, const std::string& file, std::size_t sizeLimit,
                           bool (*isGood)(std::string_view content), End onEnd) {
    network_.download(url, sizeLimit, nullptr, [=, this](const HttpAnswer& answer) {
        if (!arrived(answer) || !isGood(answer.body)) return onEnd(false);
        worker_.run([this, file, content = answer.body] { return files_.write(file, content); }, onEnd);
    });
}

void FarmDownloader::downloadAndUnzip(const std::string& url, const std::string& folder, Progress onDownload,
                                      Progress onUnzip, End onEnd) {
    cancelDownload();
    // f, unless the pack was cancelled or another one has taken its place.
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
                worker_.tell([=] { onUnzip(total, done); });
            };
            worker_.run([=, this, pack = answer.body] { return unzip(files_, pack, folder, report); }, onEnd);
        });
}

void FarmDownloader::cancelDownload() {
    ++pack_;
    network_.stop(transfer_);
}

}
