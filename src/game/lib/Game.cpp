/*
 * Makes each module when it is first used and finds it by type afterwards. A module enters
 * inOrder_ only when its constructor has returned, so those it used there stand before it, and
 * destruction from the back lets them outlive it. The game also keeps the ids of its timers, to
 * stop them before the modules go.
 */
#include "game/lib/Game.h"

#include "engine/Engine.h"
#include "game/lib/Module.h"

#include <cxxabi.h>
#include <stdexcept>

namespace game {

namespace {

std::string nameOf(const std::type_info& type) {
    // The demangled name is allocated with malloc, hence std::free. It is null on failure, and the
    // raw name serves instead.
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

Module& Game::use(const std::type_info& type, Maker maker) {
    if (const auto found = modules_.find(&type); found != modules_.end()) return *found->second;
    checkForCycle(type);
    constructing_.push_back(&type);
    // Pops also when the constructor throws, so a later use can try again without being taken for
    // a cycle.
    const Token pop = onRelease([this] { constructing_.pop_back(); });
    std::unique_ptr<Module> made(maker(*this));
    modules_[&type] = made.get();
    return *inOrder_.emplace_back(std::move(made));
}

// Reports a dependency cycle between module constructors by name, instead of overflowing the stack.
void Game::checkForCycle(const std::type_info& type) const {
    // If A uses B and B uses A, the message ends in "A needs B needs A". Modules begun before the
    // first A are left out.
    const auto begun = std::ranges::find(constructing_, &type);
    if (begun == constructing_.end()) return;
    std::string cycle;
    for (auto each = begun; each != constructing_.end(); ++each) cycle += nameOf(**each) + " needs ";
    throw std::logic_error("while they are made, " + cycle + nameOf(type));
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
    // The function needs the id that schedule returns only after taking it, so both share a place
    // for it.
    const auto id = std::make_shared<int>();
    *id = schedule(
        [this, id, f = std::move(f)](float) {
            // Schedules repeat. Stopping before the call keeps it to one run even if `f` throws.
            stopSchedule(*id);
            f();
        },
        seconds);
}

}
