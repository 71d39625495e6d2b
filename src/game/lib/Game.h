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

// One run of the game, from a start to the next restart. Everything that the run makes belongs to it: there
// is one object of each module in it, made when it is first used, and all of them end with it.
class Game {
public:
    explicit Game(Lanholm::App& app);
    ~Game();
    Game(const Game&) = delete;

    // What outlives the run: files, addresses, farm map, store.
    Lanholm::App& app() const { return app_; }

    // The one T of this run.
    template <class T> T& use() { return static_cast<T&>(use(typeid(T), make<T>)); }
    // For modules that only listen: whoever starts a feature starts them, before the first notice.
    template <class T> void start() { use<T>(); }

    NoticeLib& notices() { return notices_; }
    template <class... Values>
    void send(const Notice<Values...>& notice, const std::type_identity_t<Values>&... values) {
        notices_.send(notice, values...);
    }

    // f, or nothing once this run has ended: for whoever calls back late (requests, downloads, the store).
    template <class F> auto whileRunning(F f) {
        return [alive = std::weak_ptr<bool>(alive_), f = std::move(f)](auto&&... values) {
            if (!alive.expired()) f(std::forward<decltype(values)>(values)...);
        };
    }
    // f(seconds since its last call) every so often until the run ends; 0 = every frame.
    int schedule(std::function<void(float)> f, float seconds);
    void stopSchedule(int id);
    // f once, so many seconds from now, unless the run has ended.
    void after(float seconds, std::function<void()> f);

private:
    using Maker = Module* (*)(Game&);
    template <class T> static Module* make(Game& game) { return new T(game); }
    Module& use(const std::type_info& type, Maker maker);
    void refuseCycle(const std::type_info& type) const;

    Lanholm::App& app_;
    NoticeLib notices_;
    std::shared_ptr<bool> alive_ = std::make_shared<bool>(true);
    std::unordered_map<const std::type_info*, Module*> modules_;
    std::vector<std::unique_ptr<Module>> inOrder_; // the last made ends first
    std::vector<const std::type_info*> making_;    // whose constructors are running
    std::vector<int> schedules_;
};

}
