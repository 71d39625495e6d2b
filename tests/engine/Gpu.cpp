/*
 * Compares the hardware painter with the software painter on sixty random scenes. Each scene is
 * recorded once into a display list, which is then replayed to both painters, so a difference
 * can't come from the scene itself. The fixed seed gives the same scenes in every run. Afterwards
 * the card's pixels are read back and compared channel by channel with some tolerance.
 */
#include "engine/DisplayList.h"
#include "engine/Engine.h"
#include "engine/HardwarePainter.h"
#include "engine/Label.h"
#include "engine/PaintedCanvas.h"
#include "engine/SoftwarePainter.h"
#include "engine/Sprite.h"

#include <gtest/gtest.h>

using namespace engine;

// There only under the sanitizers.
extern "C" {
// Weak symbols are null when nothing defines them, so each must be tested before it is called.
[[gnu::weak]] void __lsan_disable();
[[gnu::weak]] void __lsan_enable();
}

// Mesa draws without a screen or a GPU. A variable is stronger than the hint of a headless Screen.
TEST(Gpu, DrawsWhatTheSoftwarePainterDraws) {
    constexpr PixelBox SCREEN{0, 0, 480, 320};
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    Engine engine{{.headless = true, .assets = "assets"}};
    if (__lsan_disable) __lsan_disable(); // Mesa never frees some of its memory
    // Declared before the renderer, the window is destroyed after it.
    const std::unique_ptr<SDL_Window, decltype(&SDL_DestroyWindow)> window{
        SDL_CreateWindow("", 0, 0, SCREEN.width, SCREEN.height, 0), SDL_DestroyWindow};
    const std::unique_ptr<SDL_Renderer, decltype(&SDL_DestroyRenderer)> renderer{
        SDL_CreateRenderer(window.get(), -1, SDL_RENDERER_ACCELERATED), SDL_DestroyRenderer};
    ASSERT_TRUE(renderer) << SDL_GetError();
    HardwarePainter card(renderer.get());

    struct Viewport : Layer {
        using Layer::Layer;
        bool clips() const override { return true; }
    };
    std::mt19937 random{1};
    const auto below = [&](int limit) { return float(random() % unsigned(limit)); };
    for (int scene = 0; scene < 60; ++scene) {
        engine.root().removeAllChildren();
        engine.root().add(make<ColorLayer>(Color{151, 214, 96}, Size{480, 320}));
        const auto viewport = engine.root().add(make<Viewport>(Size{below(400) + 80, below(240) + 80}));
        for (int i = 0; i < 24; ++i) {
            // Multiples of 3 are buttons when even and icons when odd; the rest are items. Every
            // fifth node shows a label in place of its sprite.
            const auto sprite = make<Sprite>(i % 3   ? "item/item101__50p"
                                             : i % 2 ? "icon"
                                                     : "UI/yellow_button__50p");
            sprite->setAdditive(i % 8 == 7);
            const NodePtr node =
                i % 5 ? NodePtr(sprite)
                      : make<Label>("羊 " + std::to_string(scene * i), Font{.size = 20, .stroke = 1});
            (i % 2 ? *viewport : engine.root()).add(node)->setPosition({below(440), below(280)});
            // Every fourth node is mirrored by a width scale of -1; the others get 0.5 to 2.25 in
            // steps of a quarter.
            node->setScale(i % 4 ? 0.5f + below(8) / 4 : -1, 0.5f + below(8) / 4);
            node->setOpacity(i % 3 ? 255 : int(below(256)));
            node->setColor(i % 4 ? Color{} : Color{uint8_t(random()), uint8_t(random()), uint8_t(random())});
        }
        DisplayList commands;
        commands.begin(SCREEN.width, SCREEN.height);
        // The scene's y axis points up and that of the pixels down, so y is negated and shifted by
        // the height of 320.
        PaintedCanvas canvas(commands, {1, 0, 0, -1, 0, 320}, SCREEN);
        engine.root().visit(canvas);
        Raster expected(SCREEN.width, SCREEN.height), drawn(SCREEN.width, SCREEN.height);
        SoftwarePainter painter(expected);
        commands.replay(painter);
        commands.replay(card);
        // Drawing may still wait in a batch, which has to reach the renderer before its pixels are
        // read.
        card.flush();
        SDL_RenderReadPixels(renderer.get(), nullptr, SDL_PIXELFORMAT_ARGB8888, drawn.row(0),
                             SCREEN.width * 4);
        int wrong = 0;
        for (int i = 0; i < SCREEN.width * SCREEN.height; ++i) {
            // Blue, green and red are compared, not alpha. The break counts a pixel once, however
            // many of its channels differ. Fewer than 100 of the 153,600 pixels may be off by more
            // than 24.
            for (const int shift : {0, 8, 16}) {
                const auto part = [&](const Raster& r) { return int(r.row(0)[i] >> shift & 255); };
                if (std::abs(part(expected) - part(drawn)) > 24) {
                    ++wrong;
                    break;
                }
            }
        }
        EXPECT_LT(wrong, 100) << "scene " << scene;
    }
    engine.root().removeAllChildren();
    if (__lsan_enable) __lsan_enable();
}
