#pragma once
#include "game/lib/Answer.h"

namespace game {

// A placeholder for the player's user id in a command's parameters.
enum Sender { PLAYER };

// A request to the game server: its endpoint and parameters. A command is a
// small class whose constructor says it all:
//
//     struct HarvestCropCmd : BaseLanholmApiCmd {
//         explicit HarvestCropCmd(const FieldRecord& field)
//             : BaseLanholmApiCmd("harvestCrop.php", {{"fieldId", field.fieldId}, {"actorUserId", PLAYER}}) {
//             progressText = "PROGRESS_TXT5";
//         }
//     };
//
// Any module sends it (Module::runAsyncCmd). The answer's changes are applied to the lists before the
// sender's callback runs.
class BaseLanholmApiCmd {
public:
    class Parameter {
    public:
        // The string may contain any characters.
        Parameter(const char* name, std::string text)
            : name_(name)
            , text_(std::move(text)) {}
        Parameter(const char* name, const char* text)
            : Parameter(name, std::string(text)) {}
        Parameter(const char* name, const Id& id)
            : Parameter(name, id.text()) {}
        template <std::integral Number>
        Parameter(const char* name, Number number)
            : name_(name) {
            if constexpr (std::same_as<Number, bool>)
                text_ = number ? "true" : "false";
            else
                text_ = std::to_string(number);
        }
        Parameter(const char* name, Sender)
            : name_(name) {}

    private:
        friend class ServerConnection;
        const char* name_;
        std::optional<std::string> text_; // absent: the player's id
    };

    // `more`: parameters that a subclass adds to those of its base.
    BaseLanholmApiCmd(const char* endpoint, std::vector<Parameter> parameters,
                      const std::vector<Parameter>& more = {})
        : endpoint_(endpoint)
        , parameters_(std::move(parameters)) {
        parameters_.insert(parameters_.end(), more.begin(), more.end());
    }

    const char* progressText = nullptr; // key of the text on the progress bar
    bool appliesAnswer = true;          // off: the answer is not dispatched as changes, as with a login
    bool reportsErrors = true;          // off: the sender shows server errors itself

private:
    friend class ServerConnection;
    const char* endpoint_;
    std::vector<Parameter> parameters_;
};

}
