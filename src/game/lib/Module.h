#pragma once
#include "game/lib/Game.h"

namespace Lanholm {
class FarmFacade;
}

namespace game {

class Answer;
class BaseLanholmApiCmd;
struct CommandProgress;

// A part of the game that lives as long as a run: a proxy that holds data, a mediator that shows, a handler
// that answers taps. Its observers are removed when it is destroyed.
class Module {
public:
    explicit Module(Game& game)
        : game_(game) {}
    virtual ~Module() = default;
    Module(const Module&) = delete;

protected:
    Game& game() const { return game_; }
    Lanholm::FarmFacade& farm() const; // the map
    template <class T> T& use() const { return game_.use<T>(); }

    template <class... Values, class F> void observe(const Notice<Values...>& notice, F f) {
        observations_.push_back(game_.notices().observe(notice, std::move(f)));
    }
    template <class... Values>
    void send(const Notice<Values...>& notice, const std::type_identity_t<Values>&... values) const {
        game_.send(notice, values...);
    }

    // Sends a command to the game server. `done` is called for every answer, but not on a network error. The
    // game timer pauses until the command ends; with a CommandProgress the player sees it running.
    using Done = std::function<void(const Answer&)>;
    void runAsyncCmd(const BaseLanholmApiCmd& command, Done done = {}) const;
    void runAsyncCmd(const BaseLanholmApiCmd& command, CommandProgress progress, Done done = {}) const;
    // The same in the background: it doesn't count in `workingCount`, so nothing waits for it.
    void runCmd(const BaseLanholmApiCmd& command, Done done = {}) const;

private:
    Game& game_;
    std::vector<NoticeLib::Observation> observations_;
};

}
