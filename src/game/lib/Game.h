#pragma once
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
    template <class T> T& use() {
        if (const auto found = modules_.find(&KEY<T>); found != modules_.end())
            return static_cast<T&>(*found->second);
        const Making making(*this, &KEY<T>, typeid(T));
        return static_cast<T&>(keep(&KEY<T>, std::make_unique<T>(*this)));
    }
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
    template <class T> static constexpr char KEY = 0;

    // Names a module while it is made, so that a ring of them is reported and not run through for ever.
    class Making {
    public:
        Making(Game& game, const void* key, const std::type_info& type);
        ~Making() { game_.making_.pop_back(); }

    private:
        Game& game_;
    };
    Module& keep(const void* key, std::unique_ptr<Module> made);

    Lanholm::App& app_;
    NoticeLib notices_;
    std::shared_ptr<bool> alive_ = std::make_shared<bool>(true);
    std::unordered_map<const void*, Module*> modules_;
    std::vector<std::unique_ptr<Module>> inOrder_; // the last made ends first
    std::vector<std::pair<const void*, std::string>> making_;
    std::vector<int> schedules_;
};

}
