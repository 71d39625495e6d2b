#pragma once
#include <cstddef>
#include <functional>
#include <string>

namespace engine {
class Files;
}

namespace Lanholm {

class AsyncURL;
class Installation;
class Worker;

// Downloads files into the writable folder, each atomically.
class FarmDownloader {
public:
    using Progress = std::function<void(std::size_t total, std::size_t done)>;
    using End = std::function<void(bool success)>;

    FarmDownloader(AsyncURL& network, Worker& worker, const engine::Files& files,
                   const Installation& installation);

    void download(const std::string& url, const std::string& file, End onEnd);
    // Calls done(local path), or with an empty string when the URL gives no PNG or JPEG. The URL may come
    // from a stranger.
    void getSpriteWithURL(const std::string& url, const std::string& file,
                          std::function<void(const std::string& path)> done);

    // Downloads a zip file and extracts it into a folder; one pack at a time.
    void downloadAndUnzip(const std::string& url, const std::string& folder, Progress onDownload,
                          Progress onUnzip, End onEnd);
    void cancelDownload(); // of the pack; nothing is called any more

private:
    // In the background, as it waits for the disk.
    void write(const std::string& file, const std::string& content, End onEnd);

    AsyncURL& network_;
    Worker& worker_;
    const engine::Files& files_;
    const Installation& installation_;
    int pack_ = 0, transfer_ = 0;
};

}
