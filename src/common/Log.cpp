#include "common/Log.h"
#include <cstdio>
#include <mutex>

namespace common {
namespace {

std::mutex mutex;
std::function<void(std::string_view)> currentSink;

}

void log(std::string_view line) {
    std::lock_guard lock(mutex);
    if (currentSink) return currentSink(line);
    std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
}

void setLogSink(std::function<void(std::string_view)> sink) {
    std::lock_guard lock(mutex);
    currentSink = std::move(sink);
}

}
