#pragma once
#include "game/lib/Answer.h"

namespace game {

// Stands for the player's user id in the parameters of a command.
enum Sender { PLAYER };

// An order or a question to the game server: the name of its endpoint and what goes along. A command is a
// small class whose constructor says it all:
//
//     struct HarvestCropCmd : BaseLanholmApiCmd {
//         explicit HarvestCropCmd(const FieldRecord& field)
//             : BaseLanholmApiCmd("harvestCrop.php", {{"fieldId", field.fieldId}, {"actorUserId", PLAYER}}) {
//             progressText = "PROGRESS_TXT5";
//         }
//     };
//
// Any module sends it (Module::runAsyncCmd). The changes that the answer brings are in the lists before the
// sender hears of it.
class BaseLanholmApiCmd {
public:
    class Parameter {
    public:
        // A text may hold any letters.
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
        friend class ServerRoad;
        const char* name_;
        std::optional<std::string> text_; // absent: the player's id
    };

    // `more`: what a command adds to those of its family.
    BaseLanholmApiCmd(const char* endpoint, std::vector<Parameter> parameters,
                      const std::vector<Parameter>& more = {})
        : endpoint_(endpoint)
        , parameters_(std::move(parameters)) {
        parameters_.insert(parameters_.end(), more.begin(), more.end());
    }

    const char* progressText = nullptr; // key of the text on the progress bar
    bool appliesAnswer = true;          // off: its records are not changes, as with a login
    bool reportsErrors = true;          // off: its sender tells the player what the server refused

private:
    friend class ServerRoad;
    const char* endpoint_;
    std::vector<Parameter> parameters_;
};

}
