/*
 * Wraps zlib for whole texts in memory: compress() packs in a single call, while decompress()
 * grows its buffer in rounds because the unpacked size isn't known beforehand.
 */
#include "common/Compression.h"

#include <zlib.h>

#include <algorithm>
#include <stdexcept>

namespace common {
namespace {

// 15 is the largest window; zlib takes 16 more as gzip, and 32 more as detecting gzip or zlib by
// the header.
constexpr int GZIP = 15 + 16;
constexpr int GZIP_OR_ZLIB = 15 + 32;

void setInput(z_stream& stream, std::string_view bytes) {
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
}

}

std::string compress(std::string_view bytes) {
    z_stream stream{};
    if (deflateInit2(&stream, Z_BEST_COMPRESSION, Z_DEFLATED, GZIP, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw std::runtime_error("no memory to compress");
    std::string packed(deflateBound(&stream, bytes.size()), '\0');
    setInput(stream, bytes);
    stream.next_out = reinterpret_cast<Bytef*>(packed.data());
    stream.avail_out = static_cast<uInt>(packed.size());
    deflate(&stream, Z_FINISH);
    packed.resize(stream.total_out);
    deflateEnd(&stream);
    return packed;
}

std::optional<std::string> decompress(std::string_view packed, std::size_t limit) {
    z_stream stream{};
    if (inflateInit2(&stream, GZIP_OR_ZLIB) != Z_OK) return std::nullopt;
    setInput(stream, packed);
    std::string bytes;
    int result = Z_OK;
    while (result == Z_OK && bytes.size() < limit) {
        const std::size_t done = bytes.size();
        // 100 packed bytes start with room for 464, then 928 and so on, doubling up to the limit.
        bytes.resize(std::min(limit, std::max<std::size_t>(done * 2, packed.size() * 4 + 64)));
        stream.next_out = reinterpret_cast<Bytef*>(bytes.data() + done);
        stream.avail_out = static_cast<uInt>(bytes.size() - done);
        result = inflate(&stream, Z_NO_FLUSH);
        bytes.resize(stream.total_out);
    }
    inflateEnd(&stream);
    // Input that ends early, or output cut off by the limit, doesn't reach the stream's end.
    if (result != Z_STREAM_END) return std::nullopt;
    return bytes;
}

}
