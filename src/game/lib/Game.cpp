#include "game/lib/Game.h"

#include "engine/Engine.h"
#include "game/lib/Module.h"

#include <cxxabi.h>
#include <stdexcept>

namespace game {

namespace {

std::string nameOf(const std::type_info& type) {
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr), std::free);
    return name ? name.get() : type.name();
}

}

Game::Game(Lanholm::App& app)
    : app_(app) {}

Game::~Game() {
    alive_.reset();
    for (const int id : schedules_) engine::Engine::get().stopSchedule(id);
    while (!inOrder_.empty()) inOrder_.pop_back();
}

Game::Making::Making(Game& game, const void* key, const std::type_info& type)
    : game_(game) {
    auto& making = game.making_;
    const auto begun =
        std::find_if(making.begin(), making.end(), [&](const auto& m) { return m.first == key; });
    if (begun != making.end()) {
        std::string ring;
        for (auto m = begun; m != making.end(); ++m) ring += m->second + " needs ";
        throw std::logic_error("while they are made, " + ring + nameOf(type));
    }
    making.emplace_back(key, nameOf(type));
}

Module& Game::keep(const void* key, std::unique_ptr<Module> made) {
    modules_[key] = made.get();
    return *inOrder_.emplace_back(std::move(made));
}

int Game::schedule(std::function<void(float)> f, float seconds) {
    const int id = engine::Engine::get().schedule(std::move(f), seconds);
    schedules_.push_back(id);
    return id;
}

void Game::stopSchedule(int id) {
    std::erase(schedules_, id);
    engine::Engine::get().stopSchedule(id);
}

void Game::after(float seconds, std::function<void()> f) {
    const auto id = std::make_shared<int>();
    *id = schedule(
        [this, id, f = std::move(f)](float) {
            stopSchedule(*id);
            f();
        },
        seconds);
}

}
