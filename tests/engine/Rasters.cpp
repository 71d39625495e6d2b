/*
 * Checks when pictures are rasterised, how much memory their rasters take and which photos are
 * refused. A drawing that counts its own rasterisations stands in for real ones, and beginFrame
 * tells the cache the time, the budget or the usual scale before pictures are asked for. The photo
 * tests write real PNG and JPEG files, some of them damaged on purpose, and load them through the
 * picture store.
 */
#include "common/wholeFiles.h"
#include "engine/Files.h"
#include "engine/PictureStore.h"

#include <SDL_image.h>
#include <gtest/gtest.h>

#include <filesystem>
#include <numeric>
#include <unistd.h>

using namespace engine;

namespace {

struct Square : Drawing {
    mutable int rasterised = 0;

    explicit Square(RasterCache& cache)
        : Drawing(cache) {
        size_ = {50, 50};
    }
    Raster rasterise(float scaleX, float scaleY) const override {
        ++rasterised;
        Raster raster(int(50 * scaleX), int(50 * scaleY));
        for (int y = 0; y < raster.height(); ++y) // colours that can't be packed
            std::iota(raster.row(y), raster.row(y) + raster.width(), 0xff000000u);
        return raster;
    }
    // Asking is also using: at() may rasterise and marks the picture as shown. Some tests
    // therefore call this and ignore the answer.
    bool isSharpAt(float scale) const { return exact(at(scale, scale), scale, scale); }
};

}

TEST(Rasters, WhatRestsIsSharpWithinHalfASecondOnABusyMachine) {
    const struct {
        const char* name;
        size_t pictures; // shown in turn
        double frameTime;
    } CASES[] = {{"a box", 1, 1 / 60.}, {"a box, slow frames", 1, 0.15}, {"an animation", 40, 1 / 60.}};
    for (const auto& [name, count, frameTime] : CASES) {
        RasterCache cache;
        std::vector<Square> pictures(count, Square(cache));
        size_t frame = 0;
        const auto showAt = [&, step = frameTime](float scale) {
            cache.beginFrame({.time = double(++frame) * step, .seconds = 0}); // never any time to spare
            return pictures[frame % pictures.size()].isSharpAt(scale);
        };
        // The scale grows from 1 to 1.975. In the animation, picture 0 comes up once in these 40
        // frames, in the last one.
        for (int i = 0; i < 40; ++i) showAt(1 + float(i) / 40);
        EXPECT_EQ(pictures[0].rasterised, 1) << name << ": not again in every frame of its growth";
        // With slow frames just three fit into the rest. At 60 frames a second about 30 do, fewer
        // than the animation has pictures, so some are first asked for at scale 3 in the loop
        // below and must be sharp at once.
        for (double rested = frameTime; rested < 0.5; rested += frameTime) showAt(3);
        for (size_t i = 0; i < count; ++i) ASSERT_TRUE(showAt(3)) << name;
    }
}

TEST(Rasters, MemoryStaysWithinItsBudgetAndWhatShowsIsKept) {
    constexpr size_t BUDGET = 200'000;
    RasterCache cache;
    const Square hud(cache), zoomed(cache);
    for (int step = 0; step < 100; ++step) {
        cache.beginFrame({.bytes = BUDGET});
        ASSERT_LE(cache.bytes(), BUDGET);
        EXPECT_TRUE(hud.isSharpAt(1));
        // The sides run from 50 to about 99 pixels. At four bytes a pixel, the fifty sizes
        // together would take over a million bytes, so old ones must go to keep the budget.
        EXPECT_TRUE(zoomed.isSharpAt(1 + float(step % 50) / 50));
    }
    for (int frame = 0; frame < 3; ++frame) {
        // Nothing fits into one byte, yet the raster that shows in each frame must stay, or the
        // count below would rise.
        cache.beginFrame({.bytes = 1});
        hud.isSharpAt(1);
    }
    EXPECT_EQ(hud.rasterised, 1);

    const size_t before = cache.bytes();
    // The temporary picture dies at the end of this statement, and its raster must not outlive it
    // in the count.
    Square(cache).isSharpAt(1);
    cache.beginFrame({});
    EXPECT_EQ(cache.bytes(), before) << "rasters go with their picture";
}

TEST(Rasters, WhatWasPreparedForAnotherWindowIsMadeAnew) {
    const Files files{"assets", {}};
    PictureStore pictures{files};
    for (const float scale : {3.0f, 2.0f}) {
        pictures.rasters().beginFrame({.usualScale = 2});
        pictures.prepare("UI/friendVisitBg");
        const auto& view = static_cast<const Drawing&>(*pictures.get("UI/friendVisitBg"));
        // The raster prepared for scale 2 is 1140 pixels wide; asked for scale 3, the store must
        // give 1710.
        EXPECT_EQ(view.at(scale, scale).raster.width(), 570 * scale);
    }
}

struct Photos : testing::Test {
    const Files files{"assets", {}};
    PictureStore pictures{files};
    // The name has no ending, so the format can be told from the content alone.
    const std::string path = std::filesystem::temp_directory_path() / ("photo-" + std::to_string(getpid()));

    ~Photos() override { std::filesystem::remove(path); }

    void save(int width, int height, bool isJpeg) const {
        SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24);
        ASSERT_EQ(isJpeg ? IMG_SaveJPG(surface, path.c_str(), 90) : IMG_SavePNG(surface, path.c_str()), 0);
        SDL_FreeSurface(surface);
    }
};

TEST_F(Photos, AreReadUnlessTheyWouldFillTheMemory) {
    const struct {
        int width, height;
        bool isRead;
    } CASES[] = {{40, 30, true}, {2048, 1, true}, {2049, 1, false}, {1, 2049, false}};
    for (const auto& [width, height, isRead] : CASES) {
        for (const bool isJpeg : {false, true}) {
            save(width, height, isJpeg);
            const PicturePtr photo = pictures.fromFile(path);
            // A refused photo is null and counts as an empty size, so one comparison covers both
            // outcomes.
            const Size wanted = isRead ? Size{float(width), float(height)} : Size{};
            EXPECT_EQ(photo ? photo->size() : Size{}, wanted) << width << (isJpeg ? " JPEG" : " PNG");
        }
    }
}

TEST_F(Photos, ShrinkWithoutPassingOverPixels) {
    constexpr int SIDE = 64;
    std::vector<uint32_t> stripes(SIDE * SIDE);
    // The side is a multiple of 4, so the white pixels line up as columns. At a quarter of the
    // size each pixel covers one white and three black ones: 255 / 4 is about 64. Picking single
    // pixels would give 0 or 255.
    for (int i = 0; i < SIDE * SIDE; ++i) stripes[size_t(i)] = i % 4 == 0 ? 0xffffffff : 0xff000000;
    // The surface borrows the pixels of the vector, which must live until the surface is freed.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(stripes.data(), SIDE, SIDE, 32, SIDE * 4,
                                                              SDL_PIXELFORMAT_ARGB8888);
    ASSERT_EQ(IMG_SavePNG(surface, path.c_str()), 0);
    SDL_FreeSurface(surface);
    const PicturePtr photo = pictures.fromFile(path);
    const Raster& small = static_cast<const Drawing&>(*photo).at(0.25f, 0.25f).raster;
    std::vector<uint32_t> row(SIDE / 4);
    small.unpack(8, 0, SIDE / 4, row.data());
    for (const uint32_t pixel : row) EXPECT_NEAR(pixel & 0xff, 64, 2);
}

TEST_F(Photos, ThatTheDecoderWouldReadForMinutesAreRefused) {
    save(40, 30, false);
    // The signature and header take 33 bytes; eight more hold the next chunk's length and type,
    // but none of its data.
    std::filesystem::resize_file(path, 41); // within the first chunk after the header
    EXPECT_EQ(pictures.fromFile(path), nullptr);

    save(3000, 3000, false);
    const std::string pixels = common::readFile(path).value().substr(33); // behind the header
    save(1, 1, false);
    // The header now promises a single pixel, while the data behind it is that of 3000 by 3000.
    ASSERT_FALSE(common::replaceFile(path, common::readFile(path).value().substr(0, 33) + pixels));
    EXPECT_EQ(pictures.fromFile(path), nullptr);

    save(40, 30, true);
    std::string jpeg = common::readFile(path).value();
    const std::string scan = jpeg.substr(jpeg.find("\xff\xda"));
    // Each copy leaves out the last two bytes, the end marker, and goes in before the one that
    // closes the file. The small picture thus has 1001 scans to decode.
    for (int i = 0; i < 1000; ++i) jpeg.insert(jpeg.size() - 2, scan, 0, scan.size() - 2);
    ASSERT_FALSE(common::replaceFile(path, jpeg));
    EXPECT_EQ(pictures.fromFile(path), nullptr);
}

// A drawing can keep its decoder busy for minutes, or crash it.
TEST_F(Photos, HideNoDrawing) {
    save(40, 30, true);
    std::string jpeg = common::readFile(path).value();
    std::string comment = R"(<svg width="64" height="64"><rect width="9" height="9"/></svg>)";
    comment.resize(255, ' ');
    // The comment goes behind the two bytes of the start marker. Its length field 0x0101 is 257:
    // the field's own two bytes and 255 of text.
    jpeg.insert(2, "\xff\xfe\x01\x01" + comment);
    jpeg.resize(jpeg.find("\xff\xda")); // without its pixels it isn't a JPEG to everybody
    ASSERT_FALSE(common::replaceFile(path, jpeg));
    EXPECT_EQ(pictures.fromFile(path), nullptr);
}
