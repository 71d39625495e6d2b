#pragma once
#include "game/lib/Game.h"

namespace game {

// A part of the game that lives as long as a run: a proxy that holds data, a mediator that shows, a handler
// that answers taps. What it observes ends with it.
class Module {
public:
    explicit Module(Game& game)
        : game_(game) {}
    virtual ~Module() = default;
    Module(const Module&) = delete;

protected:
    Game& game() const { return game_; }
    template <class T> T& use() const { return game_.use<T>(); }

    template <class... Values, class F> void observe(const Notice<Values...>& notice, F f) {
        observations_.push_back(game_.notices().observe(notice, std::move(f)));
    }
    template <class... Values>
    void send(const Notice<Values...>& notice, const std::type_identity_t<Values>&... values) const {
        game_.send(notice, values...);
    }

private:
    Game& game_;
    std::vector<NoticeLib::Observation> observations_;
};

}
