#include "engine/PictureStore.h"

#include "common/Compression.h"
#include "common/TextReader.h"
#include "common/Token.h"
#include "common/wholeFiles.h"
#include "engine/Files.h"
#include "engine/PaintedCanvas.h"
#include "engine/SoftwarePainter.h"

#include <SDL_image.h>

#include <chrono>
#include <future>
#include <sstream>

namespace engine {

namespace {

using SurfacePtr = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
using Decoder = SDL_Surface*(SDL_RWops*);

// Reads a picture by a given decoder: SDL_image's own guess can take a JPEG for the SVG in its comment.
SurfacePtr readSurface(std::string_view content, Decoder* decode) {
    const std::unique_ptr<SDL_RWops, decltype(&SDL_RWclose)> source(
        SDL_RWFromConstMem(content.data(), int(content.size())), SDL_RWclose);
    return {decode(source.get()), SDL_FreeSurface};
}

uint32_t numberAt(std::string_view photo, size_t at) { // of two bytes
    return at + 2 <= photo.size() ? uint32_t(uint8_t(photo[at])) << 8 | uint8_t(photo[at + 1]) : 0;
}
uint32_t longNumberAt(std::string_view photo, size_t at) {
    return numberAt(photo, at) << 16 | numberAt(photo, at + 2);
}

constexpr std::string_view PNG_START = "\x89PNG\r\n\x1a\n";
constexpr uint32_t LARGEST = 2048; // pixels per side of a photo: enough to fill the screen

// A PNG with only what its pixels need: a few kilobytes of texts can unpack to gigabytes, and so can what
// follows the last pixel. Empty for a file that ends before its last chunk, where the decoder would read on
// for ever.
std::string pixelsOf(std::string_view png) {
    constexpr size_t MOST_UNPACKED = 4 * LARGEST * (LARGEST + 1); // each row has a byte of its own
    std::string pixels(PNG_START), packed;
    png.remove_prefix(PNG_START.size());
    while (png.size() >= 12) {
        const uint64_t length = uint64_t(longNumberAt(png, 0)) + 12;
        if (length > png.size()) break;
        const std::string_view chunk = png.substr(0, length), name = chunk.substr(4, 4);
        const bool isNeeded = (name[0] & 0x20) == 0 || name == "tRNS";
        if (isNeeded) pixels += chunk;
        if (name == "IDAT") packed += chunk.substr(8, length - 12);
        if (name == "IEND") return common::decompress(packed, MOST_UNPACKED) ? pixels : std::string();
        png.remove_prefix(length);
    }
    return {};
}

// What a photo says of itself before it is unpacked.
struct PhotoHeader {
    Decoder* decoder = nullptr; // null: it is neither a PNG nor a JPEG, or would take minutes
    uint32_t width = 0, height = 0;
};

// Each scan of a JPEG passes over all of its pixels. Photos have ten or so at most; thousands take minutes.
bool hasTooManyScans(std::string_view jpeg) {
    constexpr std::string_view SCAN = "\xff\xda";
    int left = 100;
    for (size_t at = jpeg.find(SCAN); at != jpeg.npos && left > 0; at = jpeg.find(SCAN, at + 2)) --left;
    return left == 0;
}

PhotoHeader headerOf(std::string_view photo) {
    const auto number = [&](size_t at) { return numberAt(photo, at); };
    if (photo.starts_with(PNG_START) && photo.find("IHDR", 12) == 12)
        return {IMG_LoadPNG_RW, longNumberAt(photo, 16), longNumberAt(photo, 20)};
    if (!photo.starts_with("\xff\xd8") || hasTooManyScans(photo)) return {};
    // The segments before the frame have a length, which the decoder follows too.
    const auto isPassedOver = [](uint32_t marker) {
        return marker == 0xffc4 || marker == 0xffcc || (marker > 0xffda && marker < 0xffff);
    };
    size_t at = 2;
    while (isPassedOver(number(at))) at += 2 + number(at + 2);
    const bool isFrame = number(at) >= 0xffc0 && number(at) < 0xffd0;
    return isFrame ? PhotoHeader{IMG_LoadJPG_RW, number(at + 7), number(at + 5)} : PhotoHeader{};
}

int wholePixels(float length) { return std::max(1, int(std::ceil(length - 0.01f))); }

class SvgDrawing : public Drawing {
public:
    SvgDrawing(RasterCache& cache, std::string key, std::string content, const Rect& insets)
        : Drawing(cache)
        , content_(std::move(content)) {
        key_ = std::move(key);
        insets_ = insets;
        rootEnd_ = content_.find('>', content_.find("<svg"));
        if (rootEnd_ == std::string::npos) throw std::runtime_error("not an SVG drawing");
        if (content_[rootEnd_ - 1] == '/') --rootEnd_;
        std::istringstream box(attribute("viewBox"));
        if (!(box >> box_.origin.x >> box_.origin.y >> box_.size.width >> box_.size.height)) box_ = {};
        size_ = {std::strtof(attribute("width").c_str(), nullptr),
                 std::strtof(attribute("height").c_str(), nullptr)};
        if (size_.empty()) size_ = box_.size;
        if (box_.size.empty()) box_ = {{}, size_};
        if (size_.empty()) throw std::runtime_error("an SVG drawing without a size");
    }

    void prepare(float scale) const override {
        if (isPreparedFor(scale, scale) || isMadeFor(scale)) return;
        preparedFor_ = scale;
        prepared_ = std::async(std::launch::async, [this, scale] { return render(scale, scale); });
    }
    // Releasing a picture that is still being prepared would wait for the other thread.
    bool returnsSoon() const override {
        using namespace std::chrono_literals;
        return prepared_.valid() && prepared_.wait_for(0s) != std::future_status::ready;
    }

protected:
    // What is being prepared for another scale isn't waited for.
    Raster rasterise(float scaleX, float scaleY) const override {
        return isPreparedFor(scaleX, scaleY) ? prepared_.get() : render(scaleX, scaleY);
    }

private:
    bool isPreparedFor(float scaleX, float scaleY) const {
        const auto isSame = [this](float length, float scale) {
            return wholePixels(length * scale) == wholePixels(length * preparedFor_);
        };
        return prepared_.valid() && isSame(size_.width, scaleX) && isSame(size_.height, scaleY);
    }

    // The SVG is scaled by giving its root a new size and, where the picture ends within a pixel, a viewBox
    // enlarged by the remainder. Of duplicate attributes the later one wins.
    Raster render(float scaleX, float scaleY) const {
        const int width = wholePixels(size_.width * scaleX), height = wholePixels(size_.height * scaleY);
        std::ostringstream root;
        root << " width=\"" << width << "\" height=\"" << height
             << "\" preserveAspectRatio=\"none\" viewBox=\"" << box_.origin.x << ' ' << box_.origin.y << ' '
             << box_.size.width * width / (size_.width * scaleX) << ' '
             << box_.size.height * height / (size_.height * scaleY) << '"';
        std::string scaled = content_;
        scaled.insert(rootEnd_, root.str());
        const SurfacePtr surface = readSurface(scaled, IMG_LoadSVG_RW);
        if (!surface) {
            common::log("picture " + key_ + " can't be drawn: " + IMG_GetError());
            return Raster(width, height);
        }
        return Raster(*surface);
    }

    std::string attribute(const std::string& name) const {
        const std::string start = " " + name + "=\"";
        const size_t at = content_.find(start, content_.find("<svg"));
        if (at == std::string::npos || at > rootEnd_) return {};
        const size_t value = at + start.size();
        return content_.substr(value, content_.find('"', value) - value);
    }

    std::string content_;
    size_t rootEnd_;
    Rect box_;                             // the SVG's viewBox, y down
    mutable float preparedFor_ = 0;        // the scale of `prepared_`
    mutable std::future<Raster> prepared_; // last, so that its thread ends before the members that it reads
};

// A surface on the raster's own pixels, for as long as it isn't sealed.
SurfacePtr surfaceOf(Raster& raster) {
    return {SDL_CreateRGBSurfaceWithFormatFrom(raster.row(0), raster.width(), raster.height(), 32,
                                               raster.width() * 4, SDL_PIXELFORMAT_ARGB8888),
            SDL_FreeSurface};
}

class PhotoDrawing : public Drawing {
public:
    PhotoDrawing(RasterCache& cache, std::string key, SDL_Surface& surface)
        : Drawing(cache)
        , pixels_(surface) {
        key_ = std::move(key);
        size_ = {float(surface.w), float(surface.h)};
    }

protected:
    // Scales smoothly, by half at most in each step: more would skip pixels. SDL always reads two columns.
    Raster rasterise(float scaleX, float scaleY) const override {
        const int width = std::max(2, wholePixels(size_.width * scaleX));
        const int height = wholePixels(size_.height * scaleY);
        Raster scaled(std::max(2, pixels_.width()), pixels_.height());
        for (int y = 0; y < scaled.height(); ++y) pixels_.unpack(y, 0, scaled.width(), scaled.row(y));
        while (scaled.width() != width || scaled.height() != height) {
            Raster next(std::max(width, (scaled.width() + 1) / 2),
                        std::max(height, (scaled.height() + 1) / 2));
            SDL_SoftStretchLinear(surfaceOf(scaled).get(), nullptr, surfaceOf(next).get(), nullptr);
            scaled = std::move(next);
        }
        return scaled;
    }

private:
    Raster pixels_;
};

class ComposedDrawing : public Drawing {
public:
    ComposedDrawing(RasterCache& cache, std::string key, const Rect& bounds,
                    std::function<void(Canvas&)> draw, bool figure)
        : Drawing(cache)
        , draw_(std::move(draw))
        , figure_(figure) {
        key_ = std::move(key);
        size_ = bounds.size;
        corner_ = bounds.origin;
    }

    bool returnsSoon() const override { return figure_ && isMade(); } // a sheep repeats its motions

protected:
    Raster rasterise(float scaleX, float scaleY) const override {
        Raster raster(wholePixels(size_.width * scaleX), wholePixels(size_.height * scaleY));
        SoftwarePainter painter(raster);
        PaintedCanvas canvas(
            painter, {scaleX, 0, 0, -scaleY, -corner_.x * scaleX, (corner_.y + size_.height) * scaleY},
            {0, 0, raster.width(), raster.height()});
        const auto outer = std::exchange(cache_.composing, RasterCache::Composition{});
        const common::Token restore = common::onRelease([&] { cache_.composing = outer; });
        if (figure_) cache_.composing->figureScale = scaleX;
        draw_(canvas);
        return raster;
    }

    bool mayPopIn() const override { return false; }

private:
    std::function<void(Canvas&)> draw_;
    bool figure_;
};

constexpr auto PLACEHOLDER =
    R"(<svg width="32" height="32">
        <rect x="1" y="1" width="30" height="30" rx="6" fill="#fff4d6" stroke="#c9bca6" stroke-width="2"/>
    </svg>)";

class Placeholder : public SvgDrawing {
public:
    Placeholder(RasterCache& cache, std::string key)
        : SvgDrawing(cache, std::move(key), PLACEHOLDER, {}) {
        missing_ = true;
    }
};

// "a/b.png?#fffaf0>#ffd9c0,#ecdfd0>#f0a58a" is the drawing a/b in other colours; a further "?" swaps colours
// of the result. "?*>#b5e68a" gives all colours one: a silhouette.
std::string swapColors(std::string drawing, std::string_view swaps) {
    while (!swaps.empty()) {
        swaps.remove_prefix(1);
        const std::string_view round = swaps.substr(0, swaps.find('?'));
        const std::string_view forAll = round.starts_with("*>") ? round.substr(2, 7) : "";
        std::string swapped;
        for (size_t at = 0; at < drawing.size();) {
            const size_t color = std::min(drawing.find('#', at), drawing.size());
            swapped.append(drawing, at, color - at);
            const std::string_view name = std::string_view(drawing).substr(color, 7);
            const size_t swap = name.empty() ? round.npos : round.rfind(std::string(name) + '>');
            if (!forAll.empty() && !name.empty())
                swapped += forAll;
            else
                swapped += swap == round.npos ? name : round.substr(swap + 8, 7);
            at = color + name.size();
        }
        drawing = std::move(swapped);
        swaps.remove_prefix(round.size());
    }
    return drawing;
}

std::string withoutEnding(std::string_view key) {
    if (key.starts_with("./")) key.remove_prefix(2);
    const size_t dot = key.rfind('.');
    const size_t folder = key.rfind('/');
    const bool hasEnding = dot != key.npos && (folder == key.npos || dot > folder);
    return std::string(key.substr(0, hasEnding ? dot : key.size()));
}

}

PictureStore::PictureStore(const Files& files)
    : files_(files) {
    readNineSlices();
}

void PictureStore::readNineSlices() {
    constexpr const char* FILE_NAME = "art/nineslices.txt";
    common::readLines(
        files_.readShipped(FILE_NAME).value_or(""), FILE_NAME, [this](const common::TextLine& line) {
            common::Words words(line.text);
            const std::string key = withoutEnding(words.next());
            nineSlices_[key] = {{words.number(), words.number()}, {words.number(), words.number()}};
        });
}

// A downloaded pack keeps its drawings in its own folder, outside "art".
static std::string drawingOf(const Files& files, const std::string& name) {
    const std::string shipped = "art/" + name + ".svg";
    return files.find(shipped) ? shipped : name + ".svg";
}

PicturePtr PictureStore::get(std::string_view key) {
    const std::string_view colors = key.substr(std::min(key.find('?'), key.size()));
    const std::string file = withoutEnding(key.substr(0, key.size() - colors.size()));
    const std::string name = file + std::string(colors);
    if (const auto known = drawings_.find(name); known != drawings_.end()) return known->second;
    const auto insets = nineSlices_.find(file);
    try {
        if (const auto content = files_.readShipped(drawingOf(files_, file))) {
            auto drawing =
                std::make_shared<SvgDrawing>(cache_, std::string(key), swapColors(*content, colors),
                                             insets == nineSlices_.end() ? Rect{} : insets->second);
            drawings_[name] = drawing;
            return drawing;
        }
        if (logged_.insert(name).second) common::log("no picture " + std::string(key));
    } catch (const std::exception& e) {
        if (logged_.insert(name).second) common::log("picture " + std::string(key) + ": " + e.what());
    }
    return std::make_shared<Placeholder>(cache_, std::string(key));
}

bool PictureStore::exists(std::string_view key) {
    const std::string name = withoutEnding(key.substr(0, key.find('?')));
    return drawings_.contains(name) || files_.find(drawingOf(files_, name)).has_value();
}

PicturePtr PictureStore::prepare(std::string_view key) {
    PicturePtr picture = get(key);
    static_cast<const Drawing&>(*picture).prepare(cache_.usualScale());
    return picture;
}

// A downloaded picture may come from anybody, and a few kilobytes can unpack to gigabytes.
PicturePtr PictureStore::fromFile(const std::string& path) {
    std::string content = common::readFile(path).value_or("");
    if (content.starts_with(PNG_START)) content = pixelsOf(content);
    const PhotoHeader header = headerOf(content);
    if (!header.decoder || header.width > LARGEST || header.height > LARGEST) return nullptr;
    const SurfacePtr loaded = readSurface(content, header.decoder);
    if (!loaded) return nullptr;
    // A raster can't read pictures with a palette.
    const SurfacePtr surface{SDL_ConvertSurfaceFormat(loaded.get(), SDL_PIXELFORMAT_ARGB8888, 0),
                             SDL_FreeSurface};
    if (!surface) return nullptr;
    return std::make_shared<PhotoDrawing>(cache_, path, *surface);
}

PicturePtr PictureStore::compose(std::string key, const Rect& bounds, std::function<void(Canvas&)> draw,
                                 bool figure) {
    if (key.empty()) return std::make_shared<ComposedDrawing>(cache_, key, bounds, std::move(draw), figure);
    std::shared_ptr<const Drawing>& known = drawings_[key];
    if (!known) known = std::make_shared<ComposedDrawing>(cache_, key, bounds, std::move(draw), figure);
    return known;
}

void PictureStore::releaseUnused() {
    // Releasing a composed picture may leave its parts unused.
    const auto isUnused = [](const auto& entry) {
        return entry.second.use_count() == 1 && !entry.second->returnsSoon();
    };
    while (std::erase_if(drawings_, isUnused) > 0) {
    }
    cache_.releaseUnused();
}

}
