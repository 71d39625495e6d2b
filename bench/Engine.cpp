/*
 * Times four things: a frame of a thousand moving sprites updated and drawn by the engine, the
 * same sprites copied by SDL alone, a step of ten thousand actions without drawing, and a whole
 * child process. The first two share start positions and path, so their difference is roughly the
 * price of the scene tree.
 */
#include "engine/Engine.h"

#include "engine/Action.h"
#include "engine/Sprite.h"

#include <SDL.h>
#include <SDL_image.h>
#include <benchmark/benchmark.h>

#include <cstdlib>

namespace {

using namespace engine;

constexpr int SPRITES = 1000, ACTIONS = 10'000;
constexpr float PIXELS = 2; // a point, in the usual window
constexpr float STEP = 1 / 60.f;

// Scatters without chance, so that runs compare: sprite 13 gets 481 % 480 = 1 and 689 % 320 = 49.
// The pattern repeats after 960 sprites.
Point placeOf(int sprite) { return {float(sprite * 37 % 480), float(sprite * 53 % 320)}; }

Action wander() {
    return action::repeatAction(
        action::sequence({action::moveBy({20, 10}, 1), action::moveBy({-20, -10}, 1)}));
}

// Sprites that each move by an action of their own.
void SpritesThroughTheTree(benchmark::State& state) {
    Engine engine({.headless = true, .assets = "assets"});
    for (int i = 0; i < SPRITES; ++i) {
        const auto sprite = engine.root().add(make<Sprite>("item/item101__50p"));
        sprite->setPosition(placeOf(i));
        sprite->run(wander());
    }
    for (auto _ : state) {
        engine.frame(STEP);
        engine.draw();
    }
}
BENCHMARK(SpritesThroughTheTree)->Unit(benchmark::kMillisecond);

// The same pixels on the same way, given to SDL's own software drawing without anything around.
void SpritesStraightToSdl(benchmark::State& state) {
    SDL_Surface* screen = SDL_CreateRGBSurfaceWithFormat(0, 960, 640, 32, SDL_PIXELFORMAT_ARGB8888);
    SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(screen);
    SDL_RWops* file = SDL_RWFromFile("assets/art/item/item101__50p.svg", "rb");
    SDL_Surface* natural = IMG_LoadSVG_RW(file);
    // The first load has read the stream to its end; the second needs it from the start.
    SDL_RWseek(file, 0, RW_SEEK_SET);
    const SDL_FPoint size{float(natural->w) * PIXELS, float(natural->h) * PIXELS};
    SDL_Surface* drawing = IMG_LoadSizedSVG_RW(file, int(size.x), int(size.y));
    SDL_Texture* texture = SDL_CreateTextureFromSurface(renderer, drawing);

    float time = 0;
    for (auto _ : state) {
        SDL_RenderClear(renderer);
        // Swings between 1 and 0 with wander()'s period of 2 seconds: 0.5 at 0.5 s, 0 at 1 s, 1
        // again at 2 s.
        const float way = std::abs(std::fmod(time += STEP, 2.f) - 1);
        for (int i = 0; i < SPRITES; ++i) {
            const Point at = placeOf(i) + Point{20, 10} * way;
            // Points count y upwards and name the middle, SDL counts downwards and wants a corner:
            // y = 49 becomes (320 - 49) * 2 = 542, less half the height.
            const SDL_FRect to{std::round(at.x * PIXELS - size.x / 2),
                               std::round((320 - at.y) * PIXELS - size.y / 2), size.x, size.y};
            SDL_RenderCopyF(renderer, texture, nullptr, &to);
        }
        // SDL may queue the copies; the flush makes their drawing part of the iteration that is
        // timed.
        SDL_RenderFlush(renderer);
    }
    SDL_DestroyTexture(texture);
    SDL_FreeSurface(drawing);
    SDL_FreeSurface(natural);
    SDL_RWclose(file);
    SDL_DestroyRenderer(renderer);
    SDL_FreeSurface(screen);
}
BENCHMARK(SpritesStraightToSdl)->Unit(benchmark::kMillisecond);

void RunningActions(benchmark::State& state) {
    Engine engine({.headless = true, .assets = "assets"});
    for (int i = 0; i < ACTIONS; ++i) engine.root().add(make<Node>())->run(wander());
    for (auto _ : state) engine.frame(STEP);
}
BENCHMARK(RunningActions)->Unit(benchmark::kMillisecond);

// From the process's begin: start/main.cpp does it.
void FirstFrame(benchmark::State& state) {
    for (auto _ : state)
        if (std::system(FIRST_FRAME) != 0) state.SkipWithError("it doesn't start");
}
// Real time, because the work is done in a child process, whose CPU time isn't counted as this
// one's.
BENCHMARK(FirstFrame)->Unit(benchmark::kMillisecond)->UseRealTime();

}
