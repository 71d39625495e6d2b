#pragma once
#include "game/lib/Answer.h"

#include <functional>

namespace game {

class Game;

// Placeholders in the parameters of a command: the player's user id and the language of the game.
enum Placeholder { PLAYER, LANGUAGE };

// A request to the game server: its endpoint and parameters. A command is a small class whose constructor
// says it all:
//
//     struct UseCouponCmd : BaseLanholmApiCmd {
//         explicit UseCouponCmd(const std::string& code)
//             : BaseLanholmApiCmd("useCoupon.php", {{"userId", PLAYER}, {"couponNo", code}}) {
//             beforeDispatch = applyPostboxes;
//         }
//     };
//
// Any module sends it (Module::runAsyncCmd). An accepted command goes through `beforeDispatch`, the lists
// and the sender's callback; a refused one through its "reloadInfo", `onRefusal`, the common error
// handler and the sender's callback.
class BaseLanholmApiCmd {
public:
    class Parameter {
    public:
        // A text may hold any characters.
        Parameter(const char* name, const std::string& text);
        Parameter(const char* name, const char* text)
            : Parameter(name, std::string(text)) {}
        Parameter(const char* name, const Id& id)
            : Parameter(name, id.text()) {}
        // Joined by commas.
        Parameter(const char* name, const std::vector<Id>& ids);
        template <std::integral Number>
        Parameter(const char* name, Number number)
            : name_(name) {
            if constexpr (std::same_as<Number, bool>)
                escaped_ = number ? "true" : "false";
            else
                escaped_ = std::to_string(number);
        }
        Parameter(const char* name, Placeholder placeholder)
            : name_(name)
            , placeholder_(placeholder) {}
        // Left out of the request when absent.
        template <class T>
        Parameter(const char* name, const std::optional<T>& value)
            : Parameter(value ? Parameter(name, *value) : Parameter(nullptr, "")) {}

    private:
        friend class ServerConnection;
        const char* name_;
        std::string escaped_;
        std::optional<Placeholder> placeholder_;
    };

    // `more`: what a command adds to the parameters of its family.
    BaseLanholmApiCmd(const char* endpoint, std::vector<Parameter> parameters,
                      const std::vector<Parameter>& more = {});

    const char* progressText = nullptr; // key of the text on the progress bar
    bool sendsLoginKey = true;
    bool appliesAnswer = true;     // off: the records are not dispatched; the sender takes what it needs
    bool appliesAtOnce = false;    // on: the records are dispatched while the progress bar still runs
    bool appliesReloadInfo = true; // the answer's "reloadInfo": news, and what a refusal corrects
    bool reportsErrors = true;     // off: refusals don't go to the common error handler

    // False: nothing is sent, and the sender's callback gets an error at once.
    std::function<bool(Game&)> canBeSent;
    // Applies what the dispatcher doesn't read from an accepted answer; runs also without `appliesAnswer`.
    std::function<void(Game&, const Answer&)> beforeDispatch;
    // The command's own reaction to a refusal. If it returns true, the common error handler is not called.
    std::function<bool(Game&, const Answer&)> onRefusal;

private:
    friend class ServerConnection;
    const char* endpoint_;
    std::vector<Parameter> parameters_;
};

}
