#pragma once
#include "common/Token.h"
#include "game/lib/NoticeLib.h"

#include <functional>
#include <memory>
#include <string>
#include <typeinfo>
#include <unordered_map>
#include <vector>

namespace Lanholm {
class App;
}

namespace game {

class Module;
using common::onRelease;
using common::Token;

// One run of the game, from a start to the next restart. It is the service locator that owns the run's
// modules: one instance of each, created on first use and destroyed with it.
class Game {
public:
    explicit Game(Lanholm::App& app);
    ~Game();
    Game(const Game&) = delete;

    // What outlives the run: files, addresses, farm map, store.
    Lanholm::App& app() const { return app_; }

    // This run's instance of T, created on first use.
    template <class T> T& use() { return static_cast<T&>(use(typeid(T), make<T>)); }
    // Creates a module that only observes, so that it exists before the first notice.
    template <class T> void start() { use<T>(); }

    NoticeLib& notices() { return notices_; }
    template <class... Values>
    void send(const Notice<Values...>& notice, const std::type_identity_t<Values>&... values) {
        notices_.send(notice, values...);
    }

    // Wraps f so that it does nothing once this run has ended: for asynchronous callbacks (requests,
    // downloads, the store).
    template <class F> auto whileRunning(F f) {
        return [alive = std::weak_ptr<bool>(alive_), f = std::move(f)](auto&&... values) {
            if (!alive.expired()) f(std::forward<decltype(values)>(values)...);
        };
    }
    // Calls f(seconds since its last call) repeatedly until the run ends; 0 = every frame.
    int schedule(std::function<void(float)> f, float seconds);
    void stopSchedule(int id);
    // Calls f once after a delay, unless the run has ended.
    void after(float seconds, std::function<void()> f);

private:
    using Maker = Module* (*)(Game&);
    template <class T> static Module* make(Game& game) { return new T(game); }
    Module& use(const std::type_info& type, Maker maker);
    void checkForCycle(const std::type_info& type) const;

    Lanholm::App& app_;
    NoticeLib notices_;
    std::shared_ptr<bool> alive_ = std::make_shared<bool>(true);
    std::unordered_map<const std::type_info*, Module*> modules_;
    std::vector<std::unique_ptr<Module>> inOrder_;    // in order of creation; destroyed in reverse
    std::vector<const std::type_info*> constructing_; // modules whose constructors are running
    std::vector<int> schedules_;
};

}
